using AshBastion.Engine;
using AshBastion.Game;

namespace AshBastion.Desktop;

/// <summary>Two games on the same saves and preferences would overwrite each other's.</summary>
static class DataFolderLock
{
    /// <summary>Milliseconds. The window of the game before is gone while its server still closes.</summary>
    const int Patience = 3000, Pause = 100;

    /// <summary>Holds the folder until it is disposed. None when the game cannot have it, with what the player should know.</summary>
    public static FileStream? Take(out Sentence problem)
    {
        problem = $"";
        for (int left = Patience; ; left -= Pause)
        {
            try
            {
                Directory.CreateDirectory(DataFolder.Path);     // where there is none, this says why
                return new FileStream(DataFolder.File("game.lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                if (!CanWrite() || left <= 0 && e is UnauthorizedAccessException)       // that is no lock: only this file is closed to him
                {
                    problem = $"Ash Bastion cannot write to its data folder: {e.Message}";
                    return null;
                }
                if (left <= 0)
                {
                    problem = $"Ash Bastion is already running.";
                    return null;
                }
                Thread.Sleep(Pause);
            }
        }
    }

    static bool CanWrite()
    {
        try
        {
            File.Delete(DataFolder.File("game.try"));       // it may be a link, see SafeFile
            using var trial = new FileStream(DataFolder.File("game.try"), FileMode.Create, FileAccess.Write, FileShare.None, 1, FileOptions.DeleteOnClose);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }
}
