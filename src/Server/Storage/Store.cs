using System.Collections.Concurrent;
using Microsoft.Data.Sqlite;

namespace AshBastion.Server;

/// <summary>
/// The server's database. Changes run one after the other on a thread of their own: each takes a fraction of a millisecond,
/// and nobody ever meets another request's half-done work. Looking up a player has a connection of its own.
/// </summary>
sealed class Store : IDisposable
{
    readonly BlockingCollection<Action> queue = [];
    readonly Thread writer;
    /// <summary>The answer to a battle's report does not wait for the copy.</summary>
    static readonly TimeSpan afterReport = TimeSpan.FromSeconds(1);

    readonly Lock reader = new();
    readonly string path;
    readonly Timer copying;
    readonly Lock copyGate = new();
    Connection changes;
    Connection lookups;
    int waiting;
    bool syncs;

    /// <summary>A damaged file could not be replaced yet, for instance on a full disk.</summary>
    bool isLost;
    bool closed;
    int copyIsDue;

    public Store(string path)
    {
        this.path = path;
        changes = Database.Open(path);
        lookups = new Connection(path);
        writer = new Thread(() =>
        {
            foreach (var change in queue.GetConsumingEnumerable())
            {
                change();
            }
        })
        { IsBackground = true, Name = "Server changes" };
        writer.Start();
        copying = new Timer(_ => Copy(), null, TimeSpan.Zero, TimeSpan.FromDays(1));
    }

    /// <summary>All of the action's changes or, when it throws, none. Requests are served in the order in which they came.</summary>
    /// <param name="lasting">Its answer waits for the disk, so that not even a power cut takes back what it promised.</param>
    public Task<T> Write<T>(Func<T> action, bool lasting = false)
    {
        var done = new TaskCompletionSource<T>(TaskCreationOptions.RunContinuationsAsynchronously);
        Interlocked.Increment(ref waiting);
        queue.Add(() =>
        {
            try
            {
                done.SetResult(Change(action, lasting));
            }
            catch (Exception error)
            {
                done.SetException(error);
            }
            Interlocked.Decrement(ref waiting);
        });
        return done.Task;
    }

    /// <summary>Ends when all changes are stored that came before: whoever looks now sees what he has done.</summary>
    public Task Settled()
    {
        if (Volatile.Read(ref waiting) == 0)
        {
            return Task.CompletedTask;
        }
        var done = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        queue.Add(done.SetResult);
        return done.Task;
    }

    T Change<T>(Func<T> action, bool lasting)
    {
        try
        {
            if (isLost)
            {
                Replace();
            }
            return Transact(action, lasting);
        }
        catch (Exception error) when (Database.IsDamage(error))
        {
            Replace();
            return Transact(action, lasting);
        }
    }

    T Transact<T>(Func<T> action, bool lasting)
    {
        if (lasting != syncs)
        {
            changes.Execute(lasting ? "PRAGMA synchronous = FULL" : "PRAGMA synchronous = NORMAL");
            syncs = lasting;
        }
        changes.Execute("BEGIN IMMEDIATE");
        try
        {
            var result = action();
            changes.Execute("COMMIT");
            return result;
        }
        catch
        {
            changes.RollBack();
            throw;
        }
    }

    /// <summary>Damage has come to light while the game runs: it goes on with another file.</summary>
    void Replace()
    {
        lock (copyGate)
        {
            lock (reader)
            {
                isLost = true;
                changes.Dispose();
                lookups.Dispose();
                changes = Database.Replace(path);
                lookups = new Connection(path);
                syncs = isLost = false;
            }
        }
    }

    /// <summary>For what a player would miss most if the disk spoiled the file. Many calls make one copy.</summary>
    public void CopySoon()
    {
        if (Interlocked.Exchange(ref copyIsDue, 1) == 0)
        {
            copying.Change(afterReport, TimeSpan.FromDays(1));
        }
    }

    void Copy()
    {
        Volatile.Write(ref copyIsDue, 0);
        lock (copyGate)
        {
            if (closed)
            {
                return;
            }
            try
            {
                if (File.Exists(path))
                {
                    Database.Copy(path);
                }
                else
                {
                    // Deleted while the game runs: the next start goes on with the copy.
                    lock (reader)
                    {
                        Database.Copy(path, lookups);
                    }
                }
            }
            catch (Exception error) when (error is SqliteException or IOException or UnauthorizedAccessException)
            {
                // The copy before stays. Damage is dealt with where somebody needs what is damaged.
            }
        }
    }

    /// <summary>For whoever has met damage outside a change.</summary>
    public Task Repair() => Write(() => Database.IsWhole(changes) ? true : throw new DamagedRecordException());

    /// <summary>What is stored at this moment, outside any change.</summary>
    public List<T> Look<T>(string sql, Func<SqliteDataReader, T> row, params ReadOnlySpan<object?> values)
    {
        lock (reader)
        {
            return lookups.Rows(sql, row, values);
        }
    }

    /// <summary>Only inside <see cref="Write"/>. Values go by their order: $1, $2 and so on.</summary>
    public int Execute(string sql, params ReadOnlySpan<object?> values) => changes.Execute(sql, values);

    /// <summary>Only inside <see cref="Write"/>. The first column of the first row, or none.</summary>
    public T? Value<T>(string sql, params ReadOnlySpan<object?> values) =>
        changes.Rows(sql, row => row.IsDBNull(0) ? default : row.GetFieldValue<T>(0), values).FirstOrDefault();

    /// <summary>Only inside <see cref="Write"/>.</summary>
    public List<T> Rows<T>(string sql, Func<SqliteDataReader, T> row, params ReadOnlySpan<object?> values) => changes.Rows(sql, row, values);

    public void Dispose()
    {
        queue.CompleteAdding();
        writer.Join();
        copying.Dispose();
        Copy();
        lock (copyGate)
        {
            closed = true;
        }
        lookups.Dispose();
        changes.Dispose();
        queue.Dispose();
    }
}
