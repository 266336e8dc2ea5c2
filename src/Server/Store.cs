using System.Collections.Concurrent;
using Microsoft.Data.Sqlite;

namespace AshBastion.Server;

/// <summary>
/// The server's database. Changes run one after the other on a thread of their own: each takes a fraction of a millisecond,
/// and nobody ever meets another request's half-done work. Looking up a player has a connection of its own.
/// </summary>
sealed class Store : IDisposable
{
    const string Schema = """
        PRAGMA journal_mode = WAL;
        PRAGMA synchronous = NORMAL;
        PRAGMA foreign_keys = ON;
        CREATE TABLE IF NOT EXISTS player (
            id INTEGER PRIMARY KEY AUTOINCREMENT,
            device TEXT NOT NULL UNIQUE,
            state BLOB NOT NULL);
        CREATE TABLE IF NOT EXISTS session (
            token BLOB PRIMARY KEY,
            player INTEGER NOT NULL REFERENCES player(id),
            opened INTEGER NOT NULL) WITHOUT ROWID;
        CREATE INDEX IF NOT EXISTS session_of_player ON session (player, opened);
        CREATE TABLE IF NOT EXISTS run (
            id TEXT PRIMARY KEY,
            player INTEGER NOT NULL REFERENCES player(id),
            mode TEXT NOT NULL,
            stage INTEGER NOT NULL,
            started INTEGER NOT NULL,
            ended INTEGER,
            wave INTEGER NOT NULL DEFAULT 0,
            revives INTEGER NOT NULL DEFAULT 0,
            bonus TEXT UNIQUE,
            rewards BLOB) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS answer (
            player INTEGER NOT NULL REFERENCES player(id),
            action TEXT NOT NULL,
            key TEXT NOT NULL,
            reply BLOB NOT NULL,
            PRIMARY KEY (player, action, key)) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS latest (
            player INTEGER NOT NULL REFERENCES player(id),
            place INTEGER NOT NULL,
            request TEXT NOT NULL,
            reply BLOB NOT NULL,
            PRIMARY KEY (player, place)) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS guest (
            device TEXT PRIMARY KEY,
            id TEXT NOT NULL,
            registered INTEGER NOT NULL) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS publisher_token (
            token BLOB PRIMARY KEY,
            device TEXT NOT NULL REFERENCES guest(device),
            refresh INTEGER NOT NULL,
            expires INTEGER NOT NULL) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS push_token (
            device TEXT PRIMARY KEY,
            token TEXT NOT NULL,
            type TEXT NOT NULL,
            locale TEXT NOT NULL,
            utc_offset TEXT NOT NULL) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS tracking (
            id TEXT PRIMARY KEY,
            received INTEGER NOT NULL,
            record TEXT NOT NULL) WITHOUT ROWID;
        CREATE INDEX IF NOT EXISTS tracking_by_age ON tracking (received);
        CREATE TABLE IF NOT EXISTS purchase (
            id TEXT PRIMARY KEY,
            device TEXT NOT NULL,
            product TEXT NOT NULL,
            price REAL NOT NULL,
            bought INTEGER NOT NULL,
            used INTEGER NOT NULL DEFAULT 0) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS purse (
            device TEXT PRIMARY KEY,
            cents INTEGER NOT NULL,
            day INTEGER NOT NULL) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS video (
            id TEXT PRIMARY KEY,
            device TEXT NOT NULL,
            placement TEXT NOT NULL,
            watched INTEGER NOT NULL) WITHOUT ROWID;
        """;

    readonly BlockingCollection<Action> queue = [];
    readonly Thread writer;
    readonly Lock reader = new();
    readonly Connection changes;
    readonly Connection lookups;
    int waiting;

    public Store(string path)
    {
        changes = OpenForChanges(path);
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
    }

    /// <summary>A file that is no database any more is set aside: better a fresh start than none.</summary>
    static Connection OpenForChanges(string path)
    {
        const int Corrupt = 11, NotADatabase = 26;
        var connection = new Connection(path);
        try
        {
            connection.Execute(Schema);
            return connection;
        }
        catch (SqliteException error) when (error.SqliteErrorCode is Corrupt or NotADatabase)
        {
            connection.Dispose();
            foreach (var end in (string[])["-wal", "-shm", ""])
            {
                if (File.Exists(path + end))
                {
                    File.Move(path + end, path + ".damaged" + end, true);
                }
            }
            return OpenForChanges(path);
        }
    }

    /// <summary>All of the action's changes or, when it throws, none. Requests are served in the order in which they came.</summary>
    public Task<T> Write<T>(Func<T> action)
    {
        var done = new TaskCompletionSource<T>(TaskCreationOptions.RunContinuationsAsynchronously);
        Interlocked.Increment(ref waiting);
        queue.Add(() =>
        {
            try
            {
                done.SetResult(Change(action));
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

    T Change<T>(Func<T> action)
    {
        changes.Execute("BEGIN IMMEDIATE");
        try
        {
            var result = action();
            changes.Execute("COMMIT");
            return result;
        }
        catch
        {
            TakeBack();
            throw;
        }
    }

    void TakeBack()
    {
        try
        {
            changes.Execute("ROLLBACK");
        }
        catch (SqliteException)
        {
            // A full disk has ended the transaction already.
        }
    }

    /// <summary>What is stored at this moment, outside any change.</summary>
    public List<T> Look<T>(string sql, Func<SqliteDataReader, T> row, params ReadOnlySpan<object?> values)
    {
        lock (reader)
        {
            return lookups.Rows(sql, row, values);
        }
    }

    /// <summary>Only inside <see cref="Write"/>. Values go by their order: $1, $2 and so on.</summary>
    public int Execute(string sql, params ReadOnlySpan<object?> values)
    {
        return changes.Execute(sql, values);
    }

    /// <summary>Only inside <see cref="Write"/>. The first column of the first row, or none.</summary>
    public T? Value<T>(string sql, params ReadOnlySpan<object?> values)
    {
        return changes.Rows(sql, row => row.IsDBNull(0) ? default : row.GetFieldValue<T>(0), values).FirstOrDefault();
    }

    /// <summary>Only inside <see cref="Write"/>.</summary>
    public List<T> Rows<T>(string sql, Func<SqliteDataReader, T> row, params ReadOnlySpan<object?> values)
    {
        return changes.Rows(sql, row, values);
    }

    public void Dispose()
    {
        queue.CompleteAdding();
        writer.Join();
        lookups.Dispose();
        changes.Dispose();
        queue.Dispose();
    }

    sealed class Connection : IDisposable
    {
        readonly SqliteConnection connection;
        readonly Dictionary<string, SqliteCommand> commands = [];

        public Connection(string path)
        {
            connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
            connection.Open();
        }

        public int Execute(string sql, params ReadOnlySpan<object?> values)
        {
            return Command(sql, values).ExecuteNonQuery();
        }

        public List<T> Rows<T>(string sql, Func<SqliteDataReader, T> row, params ReadOnlySpan<object?> values)
        {
            var rows = new List<T>();
            using var reader = Command(sql, values).ExecuteReader();
            while (reader.Read())
            {
                rows.Add(row(reader));
            }
            return rows;
        }

        public void Dispose()
        {
            foreach (var command in commands.Values)
            {
                command.Dispose();
            }
            connection.Dispose();
        }

        SqliteCommand Command(string sql, ReadOnlySpan<object?> values)
        {
            if (!commands.TryGetValue(sql, out var command))
            {
                command = connection.CreateCommand();
                command.CommandText = sql;
                for (var i = 1; i <= values.Length; i++)
                {
                    command.Parameters.Add(new SqliteParameter { ParameterName = "$" + i });
                }
                commands.Add(sql, command);
            }
            for (var i = 0; i < values.Length; i++)
            {
                command.Parameters[i].Value = values[i] ?? DBNull.Value;
            }
            return command;
        }
    }
}
