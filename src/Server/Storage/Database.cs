using System.Buffers.Binary;
using Microsoft.Data.Sqlite;

namespace AshBastion.Server;

/// <summary>
/// The database's file and its second copy. A file that is damaged is set aside, and the game goes on with what of it can
/// still be read, or else with the copy: nobody loses more than the battle that he is in.
/// </summary>
static class Database
{
    /// <summary>
    /// A column that is added here comes into the files of all players, who have been without it: it needs a DEFAULT, unless it
    /// may be NULL. All other changes need a statement at the end that does no harm when it is done again.
    /// </summary>
    const string Schema = """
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
            rewards BLOB,
            day INTEGER) WITHOUT ROWID;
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
        CREATE TABLE IF NOT EXISTS film (
            id TEXT PRIMARY KEY,
            device TEXT NOT NULL,
            placement TEXT NOT NULL,
            watched INTEGER NOT NULL,
            used INTEGER NOT NULL DEFAULT 0) WITHOUT ROWID;
        DROP TABLE IF EXISTS video;
        """;

    /// <summary>
    /// Each with those of its columns that this version has. All in quotes: in a file that somebody else has made a name may be a command.
    /// </summary>
    const string RescuedTables = """
        SELECT format('"%w"', t.name), group_concat(format('"%w"', c.name))
        FROM old.sqlite_master t, pragma_table_info(t.name, 'old') c WHERE t.type = 'table' AND t.name <> 'tracking'
        AND t.name IN (SELECT name FROM main.sqlite_master WHERE name NOT LIKE 'sqlite_%')
        AND c.name IN (SELECT name FROM pragma_table_info(t.name, 'main')) GROUP BY t.name
        """;

    const string Columns = """
        SELECT t.name, c.name, c.type || iif(c."notnull", ' NOT NULL', '') || ifnull(' DEFAULT ' || c.dflt_value, '')
        FROM sqlite_master t, pragma_table_info(t.name) c WHERE t.type = 'table'
        """;

    /// <summary>Opens the file, or what takes its place.</summary>
    public static Connection Open(string path)
    {
        if (new FileInfo(path) is not { Exists: true, Length: > 0 })
        {
            // The program may have ended between setting the damaged file aside and putting the copy in its place.
            PutCopyInPlace(path);
        }
        else if (File.Exists(path + "-wal") && !OwnsChanges(path))
        {
            File.Delete(path + "-wal");
            File.Delete(path + "-shm");
        }
        if (TryOpen(path) is { } whole)
        {
            if (Players(whole) > 0 || PlayersOfCopy(path) == 0)
            {
                return whole;
            }
            // Sound but new: the disk has lost what was written last.
            whole.Dispose();
        }
        return Replace(path);
    }

    /// <summary>Sets the file aside and goes on with another. Nobody may hold it open.</summary>
    public static Connection Replace(string path)
    {
        foreach (var end in (string[])["-wal", "-shm", ""])
        {
            if (File.Exists(path + end))
            {
                File.Move(path + end, Damaged(path) + end, true);
            }
        }
        PutCopyInPlace(path);
        if (!Rescue(path))
        {
            DeleteAll(path);
            Rescue(path);
        }
        return TryOpen(path) ?? throw new IOException($"No database can be kept at {path}");
    }

    /// <summary>Writes the copy anew. Others may read and write meanwhile.</summary>
    /// <param name="from">Where the file itself is gone: who has it open still sees all that is in it.</param>
    public static void Copy(string path, Connection? from = null)
    {
        var fresh = CopyOf(path) + ".new";
        File.Delete(fresh);
        using (var own = from == null ? new Connection(path) : null)
        {
            (from ?? own!).Execute("VACUUM INTO $1", fresh);
        }
        using (var written = TryOpen(fresh))
        {
            if (written == null)
            {
                return;
            }
            if (Players(written) == 0 && PlayersOfCopy(path) > 0)
            {
                return;
            }
            // One file, with nothing beside it.
            written.Execute("PRAGMA journal_mode = DELETE");
        }
        using (var file = new FileStream(fresh, FileMode.Open, FileAccess.ReadWrite))
        {
            file.Flush(flushToDisk: true);
        }
        File.Move(fresh, CopyOf(path), true);
    }

    public static bool IsDamage(Exception error)
    {
        const int Corrupt = 11, NotADatabase = 26;
        return error is DamagedRecordException or SqliteException { SqliteErrorCode: Corrupt or NotADatabase };
    }

    public static bool IsWhole(Connection connection) =>
        connection.Rows("PRAGMA quick_check(1)", row => row.GetString(0)) is ["ok"] && PlayersAreWhole(connection);

    static string CopyOf(string path) => path + ".copy";

    static string Damaged(string path) => path + ".damaged";

    static void PutCopyInPlace(string path)
    {
        if (File.Exists(CopyOf(path)))
        {
            DeleteAll(path);
            File.Delete(path + ".new");     // in a folder from somebody else it may be a link to any file of the player's
            File.Copy(CopyOf(path), path + ".new");
            File.Move(path + ".new", path);
        }
    }

    /// <summary>What lies beside a database belongs to it: the next one would take it for its own.</summary>
    static void DeleteAll(string path)
    {
        foreach (var end in (string[])["-wal", "-shm", ""])
        {
            File.Delete(path + end);
        }
    }

    /// <summary>
    /// A game that was killed leaves its last changes beside the file. Where that has been replaced since, from a backup or by
    /// another computer's, they would be written into the new one, and its player would be gone.
    /// </summary>
    static bool OwnsChanges(string path)
    {
        const int At = 68;      // where a database's file has its application_id
        Span<byte> name = stackalloc byte[4];
        using (var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite))      // a tool may show it meanwhile
        {
            file.Position = At;
            if (file.ReadAtLeast(name, name.Length, throwOnEndOfStream: false) < name.Length)
            {
                return true;
            }
        }
        try
        {
            // Closed again, it has written nothing.
            using var both = new Connection(path, SqliteOpenMode.ReadOnly);
            return BinaryPrimitives.ReadInt32BigEndian(name) is var own && (own == 0 || own == Name(both));
        }
        catch (SqliteException)
        {
            return true;        // whatever it is, the next look deals with it
        }
    }

    /// <summary>
    /// Every start gives the file another name, which tells apart the copies of it that were played on. What an earlier start has
    /// left beside the file goes into it first, and the name at once: under two names it would pass for another one's.
    /// </summary>
    static void Rename(Connection connection)
    {
        int before = Name(connection);
        if (IsSettled())
        {
            connection.Execute($"PRAGMA application_id = {Random.Shared.Next(1, int.MaxValue)}");
            if (!IsSettled())
            {
                connection.Execute($"PRAGMA application_id = {before}");        // the file kept it
            }
            connection.Execute("PRAGMA user_version = 1");      // with it the name stands in front of this start's changes, too
        }

        // All changes are in the file. The first column, "busy", is set also where a reader only keeps their list from being emptied.
        bool IsSettled() => connection.Rows("PRAGMA wal_checkpoint(TRUNCATE)", row => row.GetInt32(1) >= 0 && row.GetInt32(1) == row.GetInt32(2))[0];
    }

    static int Name(Connection connection) => connection.Rows("PRAGMA application_id", row => row.GetInt32(0))[0];

    /// <summary>None when the file is damaged.</summary>
    static Connection? TryOpen(string path)
    {
        var connection = new Connection(path);
        try
        {
            // Alone: what follows a statement that answers would fail without a word.
            connection.Execute("PRAGMA journal_mode = WAL");
            AddNewColumns(connection);
            connection.Execute(Schema);
            // Finds out whether it can be written to.
            connection.Execute("PRAGMA user_version = 1");
            if (IsWhole(connection))
            {
                Rename(connection);
                return connection;
            }
        }
        catch (Exception error) when (IsDamage(error) || IsDamagedHeader(error, path))
        {
        }
        catch
        {
            connection.Dispose();
            throw;
        }
        connection.Dispose();
        return null;
    }

    /// <summary>The tables of a file that an older version has made lack what is new in the schema.</summary>
    static void AddNewColumns(Connection connection)
    {
        using var model = new Connection(":memory:");
        model.Execute(Schema);
        var known = connection.Rows(Columns, row => (Table: row.GetString(0), Name: row.GetString(1)));
        foreach (var (table, name, form) in model.Rows(Columns, row => (row.GetString(0), row.GetString(1), row.GetString(2))))
        {
            if (known.Exists(column => column.Table == table) && !known.Contains((table, name)))
            {
                connection.Execute($"ALTER TABLE {table} ADD COLUMN {name} {form}");
            }
        }
    }

    /// <summary>A damaged first page can claim a format that nobody may write to.</summary>
    static bool IsDamagedHeader(Exception error, string path)
    {
        const int ReadOnly = 8;
        return error is SqliteException { SqliteErrorCode: ReadOnly } && !new FileInfo(path).IsReadOnly && CanWriteBeside(path);
    }

    /// <summary>Whether new files can be made where this one lies.</summary>
    public static bool CanWriteBeside(string path)
    {
        try
        {
            File.Delete(path + ".try");     // it may be a link, see PutCopyInPlace
            using var trial = new FileStream(path + ".try", FileMode.Create, FileAccess.Write, FileShare.None, 1, FileOptions.DeleteOnClose);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    static bool PlayersAreWhole(Connection connection) =>
        connection.Rows("SELECT state FROM main.player", row => PlayerStates.IsWhole(row.GetFieldValue<byte[]>(0))).TrueForAll(whole => whole);

    /// <summary>
    /// Damage often hits tracking records, which are most of the file. Then the players' tables are still whole, and newer
    /// than the copy. False when the copy itself is damaged.
    /// </summary>
    static bool Rescue(string path)
    {
        using var fresh = TryOpen(path);
        if (fresh == null || !File.Exists(Damaged(path)))
        {
            return fresh != null;
        }
        fresh.Execute("PRAGMA foreign_keys = OFF");
        try
        {
            fresh.Execute("ATTACH $1 AS old", Damaged(path));
            fresh.Execute("BEGIN");
            var players = Players(fresh);
            foreach (var (table, columns) in fresh.Rows(RescuedTables, row => (row.GetString(0), row.GetString(1))))
            {
                fresh.Execute($"DELETE FROM main.{table}");
                fresh.Execute($"INSERT INTO main.{table} ({columns}) SELECT {columns} FROM old.{table}");
            }
            fresh.Execute(Players(fresh) >= players && PlayersAreWhole(fresh) ? "COMMIT" : "ROLLBACK");
        }
        catch (SqliteException)
        {
            fresh.RollBack();
        }
        return true;
    }

    /// <summary>None also where there is no copy, or one that cannot be read.</summary>
    static long PlayersOfCopy(string path)
    {
        if (!File.Exists(CopyOf(path)))
        {
            return 0;
        }
        try
        {
            using var copy = new Connection(CopyOf(path));
            return Players(copy);
        }
        catch (SqliteException)
        {
            return 0;
        }
    }

    static long Players(Connection connection) => connection.Rows("SELECT count(*) FROM main.player", row => row.GetInt64(0))[0];
}
