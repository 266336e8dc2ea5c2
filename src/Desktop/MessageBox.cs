using AshBastion.Engine;
using AshBastion.Game;

namespace AshBastion.Desktop;

/// <summary>A plain box of the system, for what has to be said without a window of one's own.</summary>
static class MessageBox
{
    delegate int ShowSimpleMessageBox(uint flags, byte[] title, byte[] message, nint window);

    public static void Show(Sentence sentence)
    {
        LocalizationSystem.LoadChoice(); // no scene has done it yet
        string text = Texts.Say(sentence);
        const uint Information = 0x40;
        Log.Print(sentence.ToString());
        WindowLibrary.Find<ShowSimpleMessageBox>("SDL_ShowSimpleMessageBox")?.Invoke(Information, "Ash Bastion\0"u8.ToArray(), System.Text.Encoding.UTF8.GetBytes(text + "\0"), 0);
    }
}
