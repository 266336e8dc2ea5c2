/*
 * Checks what the engine keeps on disk: Preferences, the SafeFile beneath a save, and the device's
 * name. A field initializer points DataFolder at a new temporary folder before each test, since
 * xUnit makes an instance per test. The tests then damage, lock or delete files there and look at
 * what is read back. Reopen makes Preferences read from the disk again, which otherwise could
 * answer from memory.
 */
using Xunit;

namespace AshBastion.Engine.Tests;

[Collection("Data folder")]
public sealed class StorageTests
{
    readonly string folder = DataFolder.Path = Directory.CreateTempSubdirectory("ash-storage-").FullName;

    string Stored => Path.Combine(folder, "preferences.json");

    [Fact]
    public void PreferencesComeBackAsTheyWere()
    {
        Preferences.SetInt("level_Player", 7);
        Preferences.SetFloat("MusicVolume", 1);
        Preferences.SetFloat("SFXVolume", 0.25f);
        Preferences.SetString("CurrentStepTutorial", "Zurück \"zum\" Anfang");
        Preferences.Save();
        Reopen();

        Assert.Equal(7, Preferences.GetInt("level_Player", 1));
        Assert.Equal(1, Preferences.GetFloat("MusicVolume"));
        Assert.Equal(0.25f, Preferences.GetFloat("SFXVolume"));
        Assert.Equal("Zurück \"zum\" Anfang", Preferences.GetString("CurrentStepTutorial"));
        Assert.Equal(30, Preferences.GetInt("Current_Energy", 30));
        // Asking with a default must not store the default.
        Assert.False(Preferences.HasKey("Current_Energy"));
    }

    /// <summary>
    /// An empty file, one cut off in the middle, a list where an object belongs, and a value that
    /// is a list. In the second the 7 can still be read, but the whole file counts as damaged and
    /// the default 1 comes back.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("{\"level_Player\": 7, \"Mus")]
    [InlineData("[1, 2]")]
    [InlineData("{\"level_Player\": [7]}")]
    public void DamagedPreferencesAreSetAside(string text)
    {
        File.WriteAllText(Stored, text);
        Assert.Equal(1, Preferences.GetInt("level_Player", 1));
        Assert.Equal(text, File.ReadAllText(Stored + ".damaged"));

        // Setting the old file aside has to leave the preferences usable, so a new value must
        // survive a save.
        Preferences.SetInt("level_Player", 2);
        Preferences.Save();
        Reopen();
        Assert.Equal(2, Preferences.GetInt("level_Player", 1));
    }

    /// <summary>What a full disk, a cloud folder or a virus scanner makes of a file must not cost the one beside it.</summary>
    [Theory]
    [InlineData("emptied", "first")]
    [InlineData("missing", "first")]
    [InlineData("held", "second")]
    public void TheTextBeforeTakesThePlaceOfALostFile(string fate, string expected)
    {
        string path = Path.Combine(folder, "save.json");
        // Two writes, so that there is a text before the current one to fall back on.
        SafeFile.Write(path, "first");
        SafeFile.Write(path, "second");
        FileStream? holder = null;
        switch (fate)
        {
            case "emptied":
                File.WriteAllText(path, "");
                break;
            case "missing":
                File.Delete(path);
                break;
            default:
                holder = new FileStream(path, FileMode.Open, FileAccess.ReadWrite, FileShare.None);
                // The lock lasts 200 ms. The text beneath it is whole, so Read must wait for it:
                // giving up early would return "first" and lose the newer save.
                new Timer(_ => holder.Dispose()).Change(200, Timeout.Infinite);
                break;
        }
        // The function judges the text, and null refuses it. So the emptied file, which can be
        // read without an error, still leads to the text before.
        Assert.Equal(expected, SafeFile.Read(path, text => text.Length > 0 ? text : null));
        // Read also puts the text it found back in place, not just into the caller's hands.
        Assert.Equal(expected, File.ReadAllText(path));
    }

    [Fact]
    public void ALinkInAFolderFromSomebodyElseLeadsNowhere()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "There only administrators make links.");
        string path = Path.Combine(folder, "save.json"), elsewhere = Path.Combine(folder, "elsewhere");
        SafeFile.Write(path, "first");
        SafeFile.Write(path, "second");
        File.Delete(path);
        File.CreateSymbolicLink(path, elsewhere);
        File.CreateSymbolicLink(path + ".new", elsewhere);
        Directory.CreateDirectory(path + ".damaged");       // it cannot be set aside
        Assert.Equal("first", SafeFile.Read(path, text => text));
        Assert.True(SafeFile.Write(path, "third"));
        // The links' target does not exist, so a write that followed either of them would have
        // created it.
        Assert.False(File.Exists(elsewhere));
    }

    /// <summary>Started from the menu of some desktops, the game has its log on the player's disk, too.</summary>
    [Fact]
    public void AFullDiskTakesNoLogAndStopsNothing()
    {
        // Console.Error belongs to the whole process, so it is put back even if the assertion
        // fails.
        TextWriter before = Console.Error;
        Console.SetError(new FullDisk());
        try
        {
            // The folder is not there, so the write fails, and a line logged about that throws as
            // well. Neither may reach the caller, who gets false.
            Assert.False(SafeFile.Write(Path.Combine(folder, "missing", "save.json"), "text"));
        }
        finally
        {
            Console.SetError(before);
        }
    }

    sealed class FullDisk : StringWriter
    {
        public override void WriteLine(string? value) => throw new IOException("No space left on device");
    }

    [Fact]
    public void ChangesReachTheDiskByThemselves()
    {
        Preferences.SetInt("Language", 5);
        // Save was not called: the file must appear by itself, and the test looks for it for up to
        // ten seconds.
        Assert.True(SpinWait.SpinUntil(() => File.Exists(Stored), TimeSpan.FromSeconds(10)));
    }

    [Fact]
    public void DeviceKeepsItsNameWhenThePreferencesAreWipedOrItsFileIsLost()
    {
        // The name must not hang on the preferences alone, which are wiped next, nor on device.id
        // alone, which is deleted after them.
        string name = Device.UniqueIdentifier;
        Preferences.DeleteAll();
        Preferences.Save();
        Reopen();
        Assert.Equal(name, Device.UniqueIdentifier);

        File.Delete(Path.Combine(folder, "device.id"));
        Assert.Equal(name, Device.UniqueIdentifier);
        Assert.Equal(name, File.ReadAllText(Path.Combine(folder, "device.id")));
    }

    [Fact]
    public void WhoBringsHisPlayerFromAnotherComputerIsKnownByThatOnesName()
    {
        string older = Guid.NewGuid().ToString("N");
        // Asking first gives this computer a name of its own, so Restore has one to replace.
        Assert.NotEqual(older, Device.UniqueIdentifier);
        Device.Restore(older);
        Assert.Equal(older, Device.UniqueIdentifier);
        Assert.Equal(older, File.ReadAllText(Path.Combine(folder, "device.id")));
    }

    void Reopen()
    {
        // Asking for a key while the path leads to an empty folder makes Preferences drop what it
        // holds. Once the path is back, the next question reads the file. Without the question in
        // between, the change of path would go unnoticed.
        DataFolder.Path = Directory.CreateTempSubdirectory("ash-storage-").FullName;
        Preferences.HasKey("");
        DataFolder.Path = folder;
    }
}
