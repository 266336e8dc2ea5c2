/*
 * Carries events from a sender to the callbacks registered under an EventID. PostEvent calls them
 * one after the other, in order of registration, before it returns. Lists are made at the first
 * registration and leave the dictionary with their last callback, so an id in it has at least one
 * listener. Components go through the extension methods, which do nothing without an
 * EventDispatcher instance.
 */
namespace AshBastion.Game;

public enum EventID
{
    None, ChangeGold, ChangeGem, ChangeStamina, LoadAvatarState, ResetAvatarState, LoadAvatar, LoadPlayerInfo, LoadMoveSpeedInfo,
    LoadBoosterTimeInfo, LoadDebuffTimeInfo, ResetPlayerInfo, LoadEmojiChat, SelectWhisperFriend, LoadPrivateMessage, LoadClothesData,
    LoadCustomizesData, CoolDownStartAction, CoolDownAction, AddWaitingRoomPlayer, AddWaittingRoomBots, MasterClientSwitch,
    ControlDragMove, ControlJump, ControlPush, ControlDragMoveUpdate, FollowNextPlayer, OnLocalPlayFinished, InviteMinigame, ChatMessage,
    GetOnlineFriends, LoadOnlineFriends, AcceptInviteStatus, PlayerExtraMove, OnPlayerFinish,
}

/// <summary>The bus of the resource kit, by number instead of name. New code uses <see cref="NotificationCenter"/>.</summary>
public sealed class EventDispatcher : PersistentSingleton<EventDispatcher>
{
    readonly Dictionary<EventID, List<Action<Component?, object?>>> _listenersDict = [];

    public void RegisterListener(EventID eventID, Action<Component?, object?> callback)
    {
        if (!_listenersDict.TryGetValue(eventID, out var listeners))
        {
            _listenersDict[eventID] = listeners = [];
        }

        listeners.Add(callback);
    }

    public void PostEvent(EventID eventID, Component? sender, object? param = null)
    {
        if (!_listenersDict.TryGetValue(eventID, out var listeners))
        {
            return;
        }

        // The count is fixed before the loop, so a listener added during the event waits for the
        // next one. The second test in the loop covers a list that a callback has made shorter.
        int count = listeners.Count;
        for (int i = 0; i < count && i < listeners.Count; i++)
        {
            Action<Component?, object?> callback = listeners[i];
            try
            {
                callback(sender, param);
            }
            catch (Exception e)
            {
                Log.Error($"A listener of {eventID} failed and is dropped", e);
                if (listeners.Remove(callback) && listeners.Count == 0)
                {
                    _listenersDict.Remove(eventID);
                }
                // The list has closed the gap, so the same index now holds the next listener. If
                // the one at index 1 of 3 fails, i drops to 0, the loop raises it to 1 again, and
                // count is 2.
                i--;
                count--;
            }
        }
    }

    public void RemoveListener(EventID eventID, Action<Component?, object?> callback)
    {
        // Takes out one registration, so a callback that was registered twice is still called
        // once.
        if (_listenersDict.TryGetValue(eventID, out var listeners) && listeners.Remove(callback) && listeners.Count == 0)
        {
            _listenersDict.Remove(eventID);
        }
    }

    public void RemoveEventByID(EventID eventID) => _listenersDict.Remove(eventID);

    /// <summary>Drops the callbacks of objects that are gone.</summary>
    public void RemoveRedundancies()
    {
        // Walks over a copy, because ids are removed from the dictionary on the way.
        foreach ((EventID id, var listeners) in _listenersDict.ToArray())
        {
            // Only a callback whose target is itself an EngineObject can be recognised. A static
            // method or a lambda that captures local variables has no such target and stays.
            listeners.RemoveAll(callback => callback.Target is EngineObject { IsDestroyed: true });
            if (listeners.Count == 0)
            {
                _listenersDict.Remove(id);
            }
        }
    }

    public void ClearAllListener() => _listenersDict.Clear();

    /// <summary>
    /// Counts the ids that have listeners, not the callbacks: two callbacks for ChangeGold give 1.
    /// </summary>
    public int ListenerCount() => _listenersDict.Count;
}

public static class EventDispatcherExtension
{
    public static void RegisterListener(this Component sender, EventID eventID, Action<Component?, object?> callback) =>
        EventDispatcher.Instance?.RegisterListener(eventID, callback);

    public static void PostEvent(this Component sender, EventID eventID, object? param = null) =>
        EventDispatcher.Instance?.PostEvent(eventID, sender, param);

    /// <summary>
    /// The sender does not narrow this down: the listeners of all other components for this event
    /// go too. RemoveListener takes out a single callback.
    /// </summary>
    public static void RemoveEvent(this Component sender, EventID eventID) => EventDispatcher.Instance?.RemoveEventByID(eventID);
}
