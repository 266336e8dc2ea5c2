/*
 * Passes named events from senders to observers through one shared table: name, then sender, then
 * the list of handlers. Observers that take any sender are filed under the center itself.
 * AddObserver and RemoveObserver edit these lists; PostNotification looks them up and lets Call
 * run them. While Call walks a list its Invoking is above 0, and an edit then puts a changed copy
 * into the table instead, so a handler may add, remove or post. The extension methods forward to
 * the shared instance.
 */
namespace AshBastion.Game;

/// <summary>Takes the sender and what it has to tell.</summary>
public delegate void NotificationHandler(object? sender, object? args);

/// <summary>
/// Named notifications between parts that do not know each other. A post calls all handlers before it returns: first
/// those that wait for this sender, then those that take any.
/// </summary>
public sealed class NotificationCenter
{
    public static readonly NotificationCenter instance = new();

    /// <summary>Handlers of one name and sender. While a post walks the list, changes go to a copy.</summary>
    sealed class HandlerList : List<NotificationHandler>
    {
        /// <summary>
        /// How many calls walk this list now. A count, not a flag, because a handler may post the
        /// same notification again and the inner walk ends first.
        /// </summary>
        public int Invoking;

        public HandlerList() { }
        public HandlerList(HandlerList other) : base(other) { }
    }

    readonly Dictionary<string, Dictionary<object, HandlerList>> _table = [];

    NotificationCenter() => World.WasReset += _table.Clear;

    public void AddObserver(NotificationHandler? handler, string? notificationName, object? sender = null)
    {
        if (handler is null)
        {
            Log.Error("Can't add a null event handler for notification, " + notificationName);
            return;
        }
        if (string.IsNullOrEmpty(notificationName))
        {
            Log.Error("Can't observe an unnamed notification");
            return;
        }
        if (!_table.TryGetValue(notificationName, out var senders))
        {
            // Senders are told apart by reference, so an overridden Equals has no say, and a value
            // type boxed anew for each call would not match.
            _table[notificationName] = senders = new(ReferenceEqualityComparer.Instance);
        }

        object key = sender ?? this;
        if (!senders.TryGetValue(key, out HandlerList? handlers))
        {
            senders[key] = handlers = [];
        }

        // Delegates are equal when target and method are, so a second registration of the same
        // method changes nothing and one removal is enough.
        if (handlers.Contains(handler))
        {
            return;
        }

        if (handlers.Invoking > 0)
        {
            senders[key] = handlers = new HandlerList(handlers);
        }

        handlers.Add(handler);
    }

    public void RemoveObserver(NotificationHandler? handler, string? notificationName, object? sender = null)
    {
        if (handler is null)
        {
            Log.Error("Can't remove a null event handler for notification, " + notificationName);
            return;
        }
        if (string.IsNullOrEmpty(notificationName))
        {
            Log.Error("A notification name is required to stop observation");
            return;
        }
        object key = sender ?? this;
        if (!_table.TryGetValue(notificationName, out var senders) || !senders.TryGetValue(key, out HandlerList? handlers))
        {
            return;
        }

        int at = handlers.IndexOf(handler);
        if (at < 0)
        {
            return;
        }

        // The running post keeps to the old list: if A, B and C observe and A removes B, B is
        // still called this time and left out from the next post on.
        if (handlers.Invoking > 0)
        {
            senders[key] = handlers = new HandlerList(handlers);
        }

        handlers.RemoveAt(at);
        // Senders come and go with every battle; an empty entry would hold them for ever.
        if (handlers.Count == 0 && key != this)
        {
            senders.Remove(key);
        }
    }

    public void PostNotification(string? notificationName, object? sender = null, object? e = null)
    {
        if (string.IsNullOrEmpty(notificationName))
        {
            Log.Error("A notification name is required");
            return;
        }
        if (!_table.TryGetValue(notificationName, out var senders))
        {
            return;
        }

        if (sender is not null && senders.TryGetValue(sender, out HandlerList? own))
        {
            Call(own, sender, e);
        }

        // Looked up only after the sender's own handlers have run, so an any-sender handler that
        // one of them adds is called in this same post.
        if (senders.TryGetValue(this, out HandlerList? any))
        {
            Call(any, sender, e);
        }
    }

    /// <summary>Drops all entries that nobody observes any more.</summary>
    public void Clean()
    {
        foreach ((string name, var senders) in _table.ToArray())
        {
            foreach ((object sender, HandlerList handlers) in senders.ToArray())
            {
                if (handlers.Count == 0)
                {
                    senders.Remove(sender);
                }
            }
            if (senders.Count == 0)
            {
                _table.Remove(name);
            }
        }
    }

    static void Call(HandlerList handlers, object? sender, object? e)
    {
        handlers.Invoking++;
        try
        {
            for (int i = 0; i < handlers.Count; i++)
            {
                handlers[i](sender, e);
            }
        }
        finally
        {
            // Runs even if a handler throws, which skips the remaining handlers and reaches the
            // poster. Otherwise the count would stay above 0 and a later change would copy a list
            // that nobody walks.
            handlers.Invoking--;
        }
    }
}

public static class NotificationExtensions
{
    public static void PostNotification(this object obj, string notificationName) =>
        NotificationCenter.instance.PostNotification(notificationName, obj);

    public static void PostNotification(this object obj, string notificationName, object? e) =>
        NotificationCenter.instance.PostNotification(notificationName, obj, e);

    /// <summary>Listens to any sender.</summary>
    public static void AddObserver(this object obj, NotificationHandler handler, string notificationName) =>
        NotificationCenter.instance.AddObserver(handler, notificationName);

    /// <summary>
    /// Undoes only what was added for any sender; obj plays no part. A handler registered for one
    /// sender has to be removed through NotificationCenter with that sender.
    /// </summary>
    public static void RemoveObserver(this object obj, NotificationHandler handler, string notificationName) =>
        NotificationCenter.instance.RemoveObserver(handler, notificationName);
}
