namespace AshBastion.Game;

public sealed partial class ChestRewardUI : ILayout
{
    void ILayout.Build()
    {
        var box = this.Popup(Texts.Of("chapter_chests_title"), 920, 1080, out closeButton);
        this.ClosesBeside();
        float[] places = [170, 460, 750];
        foreach (int i in (int[])[0, 2, 1])     // the one in the middle lies over the lines that lead to it
        {
            bool isNow = i == 1;
            var node = box.Group(places[i], 260, 260, 260, "Milestone");
            if (isNow)
            {
                node.Image("ui/common/glow-rays", 130, 110, 300, 300).Object.Add(new Spinning { spin = new Vector3(0, 0, 20) });
            }
            else
            {
                node.Plate(130 + (places[1] - places[i]) / 2, 132, 290, 10, 0x6b5f94);
            }
            var chest = node.Image(i == 0 ? "pickups/chest-open" : "pickups/chest", 130, 110, isNow ? 170 : 116, isNow ? 170 : 116);
            currentRewardUI[i] = new Milestone(node.Object, chest, node.Title("", 130, 226, 240, isNow ? 40 : 32), node.Caption("", 130, 8, 200, 30).Colour(Kit.QuietText));
        }
        condition1ChestUITxt = box.Title("", 460, 560, 820, 42);
        box.Inset(460, 730, 820, 260);
        var row = box.Group(460, 730, 780, 184).Row(20);
        row.X = Along.Middle;
        row.Fits = false;
        for (int i = 0; i < 4; i++)
        {
            rewardUI.Add(row.Item());
        }
        condition2ChestUITxt = box.Text("", 460, 965, 820, 32).Colour(Kit.QuietText);
        claimBtn = box.Button(ButtonKind.Green, Texts.Of("btn_claim"), 460, 960, 360, 130);
        gamepadDefaultSelectable = claimBtn;
    }
}
