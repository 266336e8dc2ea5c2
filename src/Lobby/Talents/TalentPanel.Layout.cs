/*
 * Builds the talent screen, as a helix in a wide window and otherwise as a tree that scrolls
 * upwards. Both ways fill the same fields, so the rest of the panel need not know which was built.
 * The gains and the two layers for missing gold and DNA come afterwards and lie on top. BuildTree
 * sets the height by the number of talents, and Row and Node make the plates; the helix uses Node
 * too. Nothing owned is drawn yet: the fills start at 0.
 */
namespace AshBastion.Game;

public sealed partial class TalentPanel : ILayout
{
    const float StatX = 420, KeyX = 830, LevelX = 118;
    const float RowHeight = Step * PerRow, AboveTree = 900;

    void ILayout.Build()
    {
        if (Canvas.IsWide)
        {
            BuildHelix();
        }
        else
        {
            BuildTree();
        }
        gains = GainShow.Make(this, Canvas.IsWide ? new Vector2(CardX, 1152) : new Vector2(540, 1640));
        (popupGold, descriptionGold, goNowGoldBtn, closePopupGoldBtn) = NotEnough("Currency/0");
        (popupDna, descriptionDna, goNowDnaBtn, closePopupDnaBtn) = NotEnough("Currency/10");
    }

    void BuildTree()
    {
        this.Image("ui/talents/background", 540, 960).Blocks();
        scrollRect = this.Scroll(540, 960, Canvas.Width, Canvas.Height);
        scrollRect.Object.Add<StaysBehind>();       // the colour behind what is owned belongs to the ground
        var rows = GameDataManager.evolveTalent?.bonusStats ?? [];
        // Index of the last talent, from 0. Without rows the product gives -1, which Max turns
        // into 0.
        int last = Math.Max(0, rows.Count * PerRow - 1);
        // Heights count from the top but talents from the bottom: talent n stands at height -
        // First - n * Step. Lines, border and rows all keep to this.
        float height = First + last * Step + AboveTree;
        var tree = scrollRect.ContentElement;
        tree.Size = new Vector2(Canvas.Width, height);

        bgYellow = tree.Image("Talent/owned", 540, height / 2, Canvas.Width, height).Fills(FillKind.FromBottom, 0);
        borderLine = tree.Image("Talent/border", 540, height - First, Canvas.Width, 40);
        Line(StatX, 0, last, "line");
        lineEvo = Line(StatX, 0, last, "line-stat").Fills(FillKind.FromBottom, 0);
        // A key talent stands level with the second talent of its row, index i * PerRow + 1. With
        // three in a row, keys in rows 1 and 3 draw the line from 4 to 10; without keys it shrinks
        // to a length of 1.
        var keys = Enumerable.Range(0, rows.Count).Where(i => rows[i].keyEvolve is not null).ToList();
        (int firstKey, int lastKey) = keys.Count > 0 ? (keys[0] * PerRow + 1, keys[^1] * PerRow + 1) : (0, 0);
        Line(KeyX, firstKey, lastKey, "line");
        lineKeyEvo = Line(KeyX, firstKey, lastKey, "line-key").Fills(FillKind.FromBottom, 0);

        var container = tree.Layer("Rows");
        for (int i = 0; i < rows.Count; i++)
        {
            // The half step puts the row's first talent, half a step above the row's lower edge,
            // exactly at its place on the line.
            _bonusLevelTalents.Add(Row(container, height - First + Step / 2 - RowHeight * (i + 0.5f), rows[i].keyEvolve is not null));
        }
        demoBtn = _bonusLevelTalents.FirstOrDefault()?.bonusTalents[0].statBtn;

        notiImg = tree.Badge(0, 0, 54).Object;
        notiKeyEvo = tree.Badge(0, 0, 54).Object;
        popupTalentInfo = PopupTalent.Make(tree, sells: false);
        popupTalent = PopupTalent.Make(tree, sells: true);
        // Belongs to the panel and not to the tree, so it stays while the rows scroll beneath it.
        this.Image("ui/talents/top", 540, 115).Object.Add<StaysBehind>();

        Image Line(float x, int from, int to, string picture)
        {
            float length = Math.Max(1, (to - from) * Step);
            return tree.Image("Talent/" + picture, x, height - First - from * Step - length / 2, 24, length);
        }
    }

    static BonusLevelTalent Row(EngineObject container, float y, bool hasKey)
    {
        var row = container.Group(540, y, Canvas.Width, RowHeight, "Row");
        var level = new BonusLevelTalent { lineRed = row.Image("Talent/level", 540, 0, Canvas.Width, 56).Hidden() };
        var sign = row.Image("ui/common/level-hex-blue", LevelX, RowHeight - Step / 2, 116, 124);
        level.levelText = sign.Title("", 58, 60, 96, 48);
        for (int i = 0; i < PerRow; i++)
        {
            // Talent 0 is the lowest, since the level is climbed from below.
            level.bonusTalents.Add(Node<StatTalent>(row, StatX, RowHeight - Step * (i + 0.5f), "BG", 188));
        }
        if (hasKey)
        {
            level.statTalentEvo = Node<StatTalentEvo>(row, KeyX, RowHeight - Step * 1.5f, "BGEvo", 232);
        }
        return row.Object.Add(level);
    }

    static T Node<T>(EngineObject row, float x, float y, string plate, float size) where T : TalentNode, new()
    {
        float half = size / 2;
        var button = row.Button("Talent/" + plate, x, y, size, size);
        button.PressMove = 0;
        button.Object.Add<effectBtn>();
        // The plate's light is made before the icon and so lies under it; the icon has a light of
        // its own.
        var node = new T { statBtn = button, background = button.Face!, shine = Shine(button, half, size * 0.66f) };
        node.iconStat = button.Image(null, half, half, size * 0.58f, size * 0.58f);
        node.iconStat.KeepsProportions = true;
        node.iconShine = Shine(node.iconStat, size * 0.29f, size * 0.5f);
        // Added last, when statBtn is set, because OnStarted listens to it.
        return button.Object.Add(node);
    }

    static SceneObject Shine(EngineObject on, float middle, float size)
    {
        var window = on.Group(middle, middle, size, size, "Shine");
        window.Object.Add<Mask>();
        // Returns the light and not its window: EffectFlash moves the light while the mask stays
        // and cuts it off.
        return window.Image("Talent/shine", size / 2, size / 2, size, size).Hidden().Object;
    }

    (SceneObject, Label, Button, Button) NotEnough(string icon)
    {
        var layer = this.Layer("NotEnough");
        layer.Cover();
        var box = layer.Frame(540, 900, 820, 560).Wide(1280, 720);
        var close = box.CloseButton(786, 30);
        box.Image(icon, 410, 150, 150, 150).KeepsProportions = true;
        var text = box.Paragraph("", 410, 300, 700, 110, 38).Centred();
        var go = box.Button(ButtonKind.Gold, Texts.Say("Go now"), 410, 440, 340, 124);
        layer.Hidden();
        return (layer.Object, text, go, close);
    }
}
