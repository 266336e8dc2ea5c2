namespace AshBastion.Contract;

public enum MessageStatus
{
    CanClaim = 0,
    Claimed = 3,
}

public sealed class InAppMessageRespone
{
    public int errorCode;
    public List<MessageData> data;
}

public sealed class MessageData
{
    public string id;
    public string userId;
    public MessageStatus status;
    public string title;
    public string message;
    public int expiryTime;
    public List<BaseRewardData> listReward;
}

public sealed class ClaimRewardMessageRespone
{
    public int errorCode;
    public ClaimRewardMessage data;
}

public sealed class ClaimRewardMessage
{
    public List<BaseRewardData> itemList;
    public MessageData messageData;
    public LoginData user;
}

public sealed class TrickTipRespone
{
    public int errorCode;
    public TrickTipDataRespone data;
}

public sealed class TrickTipDataRespone
{
    public string name;
    public string file_name;
    public string version;
    public List<TrickTipConfig> config;
}

public sealed class TrickTipConfig
{
    public int tip_id;
    public string tip_content;
}

public sealed class BossMainQuestRespone
{
    public int errorCode;
    public BossMainQuestData data;
}

public sealed class BossMainQuestData
{
    public string name;
    public string file_name;
    public string version;
    public List<BossTaskConfig> config;
}

public sealed class BossTaskConfig
{
    public int task_index;
    public int boss_id;
}
