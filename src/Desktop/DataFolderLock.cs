using AshBastion.Engine;

namespace AshBastion.Desktop;

/// <summary>Two games on the same saves and preferences would overwrite each other's.</summary>
static class DataFolderLock
{
    /// <summary>Holds the folder until it is disposed. None when another running game holds it.</summary>
    public static FileStream? Take()
    {
        try
        {
            return new FileStream(DataFolder.File("game.lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException)
        {
            return null;
        }
    }
}
