using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>Messages with presents, one for some of the first days, and what was paid for in an event and left there.</summary>
static class Inboxes
{
    const string LeftBehind = "left-behind";
    const int LeftBehindDays = 14;

    public static void Map(Routes routes)
    {
        routes.Get(Api.Inbox, call => new InAppMessageRespone
        {
            // The newest on top.
            data = [.. LeftInEvent(call), .. ServerTables.Inbox.Where(row => Expiry(call.Player, row) > call.Seconds).Select(row => View(call.Player, row)).Reverse()],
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

    static List<MessageData> LeftInEvent(PlayerCall call) => Carnivals.PaidAndOver(call.Player, call.Seconds) is { } carnival && Carnivals.UnclaimedPaidRewards(carnival) is { Count: > 0 } rewards
        ? [LeftMessage(call, carnival, MessageStatus.CanClaim, rewards)] : [];

    static MessageData LeftMessage(PlayerCall call, CarnivalRecord carnival, MessageStatus status, List<BaseRewardData> rewards) => new()
    {
        id = LeftBehind,
        userId = call.Player.Id,
        status = status,
        title = "You left this behind",
        message = "The carnival has moved on, but what you paid for is yours. I kept it dry.\nThe Quartermaster",
        // It lies there until the event after the next one. Whoever comes even later has at least this day.
        expiryTime = (int)Math.Max(Carnivals.End(carnival) + LeftBehindDays * PlayerRecord.SecondsOfDay, (call.Player.Day + 1) * PlayerRecord.SecondsOfDay),
        listReward = rewards,
    };

    static object ClaimLeft(PlayerCall call)
    {
        var carnival = Carnivals.PaidAndOver(call.Player, call.Seconds) ?? throw new Refusal("This message is gone.", 404, 404);
        var rewards = call.Once("message", $"{LeftBehind} {carnival.Start}", () =>
        {
            var left = Carnivals.UnclaimedPaidRewards(carnival);
            Carnivals.TakePaidDays(carnival);
            return Rewards.Give(call, left, true);
        });
        return new ClaimRewardMessageRespone { data = new ClaimRewardMessage { itemList = rewards, messageData = LeftMessage(call, carnival, MessageStatus.Claimed, rewards), user = call.User() } };
    }

    static object Claim(PlayerCall call)
    {
        if (call.Ids[0] == LeftBehind)
        {
            return ClaimLeft(call);
        }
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
