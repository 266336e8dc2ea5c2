using System.Collections.ObjectModel;

namespace AshBastion.Game;

/// <summary>One test group of players sees the game by moonlight.</summary>
public static class UIControllerSegment
{
    static readonly Dictionary<string, string> skin = new Dictionary<string, string>
    {
        ["ui/home/background"] = "Block/UI_block_evolve",
        ["world/common/decal-road"] = "decal-road",
        ["ui/home/wing-left"] = "wing-left",
        ["ui/home/wing-right"] = "wing-right",
        ["ui/wide/wall-left"] = "wall-left",
        ["ui/wide/wall-right"] = "wall-right",
        ["ui/wide/tabbar-pier"] = "tabbar-pier",
        ["ui/talents/background"] = "Block/UI_bg_ evolepanel",
        ["ui/talents/top"] = "Block/UI_Block_panel_pattern_yellow_top",
        ["Talent/line"] = "Block/UI_Talent_line",
        ["Talent/line-stat"] = "Block/UI_Talent_line_load",
        ["Talent/line-key"] = "Block/UI_Talent_line_load",
        ["ui/wide/strand"] = "strand",
        ["ui/trials/background"] = "Block/UI_Block_panel_pattern_yellow_bot",
        ["ui/gear/background"] = "Block/UI_bg_equipment",
        ["ui/common/tabbar"] = "Block/UI_Block_button_menu",
        ["ui/common/tab-on"] = "Block/UI_Block_button_menu_on",
        ["ui/common/panel"] = "Block/UI_block_panel_event",
        ["ui/common/panel-inset"] = "Block/UI_Block_panel_pattern_gray_bot",
        ["ui/common/pill"] = "Block/UI_Block_panel_account",
        ["ui/common/tile-button"] = "Block/UI_frame_off",
        ["ui/common/ribbon"] = "Block/ribbon",
        ["ui/common/glow-rays"] = "UI_FX_RotateLight",
    }.ToDictionary(picture => picture.Key, picture => "Segment/1002/" + picture.Value);

    static UIControllerSegment() => World.WasReset += () => ArtLibrary.Skin = ReadOnlyDictionary<string, string>.Empty;

    /// <summary>Before any screen is built.</summary>
    public static void Dress() => ArtLibrary.Skin = Segment.IsMoonlit ? skin : ReadOnlyDictionary<string, string>.Empty;
}
