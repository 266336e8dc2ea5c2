using Microsoft.Data.Sqlite;

namespace AshBastion.Server;

/// <summary>
/// The server's database. Everything runs on one connection, one caller at a time: a request takes a fraction of a
/// millisecond, and nobody ever meets another request's half-done work.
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
        CREATE TABLE IF NOT EXISTS purchase (
            id TEXT PRIMARY KEY,
            device TEXT NOT NULL,
            product TEXT NOT NULL,
            price REAL NOT NULL,
            bought INTEGER NOT NULL,
            used INTEGER NOT NULL DEFAULT 0) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS video (
            id TEXT PRIMARY KEY,
            device TEXT NOT NULL,
            placement TEXT NOT NULL,
            watched INTEGER NOT NULL) WITHOUT ROWID;
        """;

    readonly Lock gate = new();
    readonly SqliteConnection connection;
    readonly Dictionary<string, SqliteCommand> commands = [];

    public Store(string path)
    {
        connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        connection.Open();
        using var schema = connection.CreateCommand();
        schema.CommandText = Schema;
        schema.ExecuteNonQuery();
    }

    /// <summary>All of the action's changes or, when it throws, none.</summary>
    public T Write<T>(Func<T> action)
    {
        lock (gate)
        {
            Execute("BEGIN IMMEDIATE");
            try
            {
                var result = action();
                Execute("COMMIT");
                return result;
            }
            catch
            {
                Execute("ROLLBACK");
                throw;
            }
        }
    }

    public T Read<T>(Func<T> action)
    {
        lock (gate)
        {
            return action();
        }
    }

    /// <summary>Only inside <see cref="Write"/>. Values go by their order: $1, $2 and so on.</summary>
    public int Execute(string sql, params ReadOnlySpan<object?> values)
    {
        return Command(sql, values).ExecuteNonQuery();
    }

    /// <summary>The first column of the first row, or none.</summary>
    public T? Value<T>(string sql, params ReadOnlySpan<object?> values)
    {
        using var reader = Command(sql, values).ExecuteReader();
        return reader.Read() && !reader.IsDBNull(0) ? reader.GetFieldValue<T>(0) : default;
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
        lock (gate)
        {
            foreach (var command in commands.Values)
            {
                command.Dispose();
            }
            connection.Dispose();
        }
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
