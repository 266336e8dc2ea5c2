using System.Text;

namespace AshBastion.Engine;

/// <summary>Files that survive a crash or a full disk in the middle of writing.</summary>
public static class SafeFile
{
    const int Patience = 1000, Pause = 50;      // milliseconds: a virus scanner or a backup holds a file no longer

    // Two writers of one file would take the new one from each other.
    static readonly Lock writing = new();

    /// <summary>Writes a new file, then swaps it in; the one before stays beside it as ".bak". False when that failed: the old file is whole.</summary>
    public static bool Write(string path, string text)
    {
        string fresh = path + ".new";
        lock (writing)
        {
            try
            {
                File.Delete(fresh);     // in a folder from somebody else it may be a link, which leads to any file of the player's
                using (var file = new FileStream(fresh, FileMode.Create))
                {
                    file.Write(Encoding.UTF8.GetBytes(text));
                    file.Flush(flushToDisk: true);
                }
                SwapIn(fresh, path);
                return true;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Error($"Could not write {path}: {e.Message}");
                return false;
            }
        }
    }

    static void SwapIn(string fresh, string path)
    {
        for (int left = Patience; ; left -= Pause)
        {
            try
            {
                if (File.Exists(path))
                {
                    // The folder may lie on a school's server, which lets nobody hand on a file's rights.
                    File.Replace(fresh, path, path + ".bak", ignoreMetadataErrors: true);
                }
                else
                {
                    File.Move(fresh, path);
                }
                return;
            }
            catch (Exception e) when (left > 0 && OperatingSystem.IsWindows() && (e is IOException or UnauthorizedAccessException))
            {
                Thread.Sleep(Pause);        // elsewhere nobody can hold a file so that it cannot be replaced
            }
        }
    }

    /// <summary>
    /// What <paramref name="parse"/> makes of the file's text; none when there never was a file. A file that cannot be
    /// understood is set aside as ".damaged", so that a fresh one does not wipe what somebody might still rescue, and the
    /// text before it takes its place. So it does where the file itself is gone.
    /// </summary>
    public static T? Read<T>(string path, Func<string, T?> parse) where T : class
    {
        if (File.Exists(path))
        {
            if (TryRead(path, parse, out string reason) is { } result)
            {
                return result;
            }
            SetAside(path, reason);
        }
        string backup = path + ".bak";
        if (!File.Exists(backup) || TryRead(backup, parse, out _) is not { } earlier)
        {
            return null;
        }
        try
        {
            File.Delete(path);      // still there if it could not be set aside, and it may be a link
            File.Copy(backup, path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{backup} was read, but cannot take the file's place: {e.Message}");
        }
        return earlier;
    }

    static T? TryRead<T>(string path, Func<string, T?> parse, out string reason) where T : class
    {
        reason = "it is empty";
        try
        {
            return parse(Text(path));
        }
        catch (Exception e)
        {
            reason = e.Message;
            return null;
        }
    }

    /// <summary>A file that somebody else holds for a moment is not damaged.</summary>
    static string Text(string path)
    {
        for (int left = Patience; ; left -= Pause)
        {
            try
            {
                return File.ReadAllText(path);
            }
            catch (IOException) when (left > 0)
            {
                Thread.Sleep(Pause);
            }
        }
    }

    static void SetAside(string path, string reason)
    {
        try
        {
            File.Move(path, path + ".damaged", overwrite: true);
            Log.Warning($"{path} cannot be read ({reason}); it was set aside as {Path.GetFileName(path)}.damaged");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{path} cannot be read ({reason}), nor set aside: {e.Message}");
        }
    }
}
