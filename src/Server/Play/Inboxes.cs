using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>Messages with presents, one for some of the first days.</summary>
static class Inboxes
{
    public static void Map(Routes routes)
    {
        routes.Get(Api.Inbox, call => new InAppMessageRespone
        {
            // The newest on top.
            data = [.. ServerTables.Inbox.Where(row => Expiry(call.Player, row) > call.Seconds).Select(row => View(call.Player, row)).Reverse()],
        });
        routes.Post(Api.InboxItem, Claim);
    }

    /// <summary>A new day may bring a message.</summary>
    public static void Deliver(PlayerRecord player, long day)
    {
        foreach (var row in ServerTables.Inbox.Where(row => row.dayCount == player.DayCount + 1))
        {
            player.Until["message " + row.id] = (day + row.expiryDays) * PlayerRecord.SecondsOfDay;
        }
    }

    static long Expiry(PlayerRecord player, InboxRow row) => player.Until.GetValueOrDefault("message " + row.id);

    static MessageData View(PlayerRecord player, InboxRow row) => new()
    {
        id = row.id,
        userId = player.Id,
        status = player.Used.ContainsKey("message " + row.id) ? MessageStatus.Claimed : MessageStatus.CanClaim,
        title = row.title,
        message = row.message,
        expiryTime = (int)Expiry(player, row),
        listReward = row.listReward,
    };

    static object Claim(PlayerCall call)
    {
        var row = ServerTables.Inbox.Find(row => row.id == call.Ids[0]) ?? throw new Refusal("There is no such message.", 404, 404);
        var rewards = call.Once("message", row.id, () =>
        {
            if (Expiry(call.Player, row) <= call.Seconds)
            {
                throw new Refusal("This message is gone.", 404, 404);
            }
            call.Player.Used["message " + row.id] = 1;
            return Rewards.Give(call, row.listReward);
        });
        return new ClaimRewardMessageRespone { data = new ClaimRewardMessage { itemList = rewards, messageData = View(call.Player, row), user = call.User() } };
    }
}
