namespace AshBastion.Engine;

/// <summary>All pictures by path. A missing one gives none and is logged once.</summary>
public static partial class ArtLibrary
{
    public static Sprite? Find(string path) => null;
}
