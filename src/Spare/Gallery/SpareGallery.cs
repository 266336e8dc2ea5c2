namespace AshBastion.Game;

/// <summary>Pages of the gallery with what lies here. <c>--gallery</c> finds them by this name.</summary>
public static partial class SpareGallery
{
    public static void AddPages()
    {
        Gallery.AddPage("Toolkit", BuildToolkit);
        Gallery.AddPage("Downloads", BuildDownloads);
        Gallery.AddPage("Tables", BuildTables);
        Gallery.AddPage("Chest", BuildChest);
        Gallery.AddPage("Runes", BuildRunes);
        Gallery.AddPage("Choices", BuildTitleMenus);
        Gallery.AddPage("Pickers", BuildPickers);
        Gallery.AddPage("Synergy", BuildSynergy);
        Gallery.AddPage("Campaigns", BuildCampaigns);
        Gallery.AddPage("News", BuildStarterNews);
    }
}
