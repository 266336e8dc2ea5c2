namespace AshBastion.Game;

/// <summary>Keeps the server's last word on each value pack across scenes. The lobby's buttons ask anew instead.</summary>
public static class ValuePackCache
{
    static readonly Dictionary<IAPValuePackType, IAPValuePackRespone> replies = [];

    static ValuePackCache() => World.WasReset += replies.Clear;

    extension(ValuePackManager)
    {
        public static IAPValuePackRespone? eqptGetPack => replies.GetValueOrDefault(IAPValuePackType.Eqpt);
        public static IAPValuePackRespone? adventureGetPack => replies.GetValueOrDefault(IAPValuePackType.Adventure);
        public static IAPValuePackRespone? combatCareGetPack => replies.GetValueOrDefault(IAPValuePackType.CombatCare);

        /// <summary>Asks for the offer, for the adventure pack only until it is known, and notes it as shown.</summary>
        /// <param name="success">Is not called: the reply is only kept.</param>
        public static void LoadData(IAPValuePackType type, Action<IAPValuePackRespone>? success)
        {
            if (ValuePackTheme.Of(type) is not { } theme)
            {
                return;
            }
            if (type != IAPValuePackType.Adventure || !replies.ContainsKey(type))
            {
                Protocol_Set.Protocol_GetIAPValuePack_Request(reply => replies[type] = reply, theme.Path, null);
            }
            Preferences.SetInt(theme.Key, 1);
        }

        /// <summary>True while the offer is not known to be over. A reply without an offer says that it is.</summary>
        public static bool CheckOverTime(IAPValuePackType type) => ValuePackTheme.Of(type) is { } theme
            && (!replies.TryGetValue(type, out var reply) || (reply.data is [var pack, ..] && ServerTime.Now < theme.End(pack)));

        /// <summary>Shown or loaded, and not bought since.</summary>
        public static bool WasShowIcon(IAPValuePackType type) => ValuePackTheme.Of(type) is { } theme && Preferences.HasKey(theme.Key);

        /// <summary>No value pack stays active: all that it holds is given at once.</summary>
        public static bool CheckWasActivePack(IAPValuePackType type) => false;
    }
}
