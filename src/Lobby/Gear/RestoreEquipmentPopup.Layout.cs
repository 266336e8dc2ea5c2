namespace AshBastion.Game;

public sealed partial class RestoreEquipmentPopup : ILayout
{
    const float Width = 900, Height = 1080;

    void ILayout.Build()
    {
        var box = this.Popup(Texts.Of("item_restore"), Width, Height, out closeButton);
        foreach (string name in new[] { "restore_tab_level", "restore_tab_rarity" })
        {
            float x = _tabItems.Count == 0 ? 250 : 650;
            var button = box.Button(ButtonKind.Grey, "", x, 170, 370, 100);
            var active = button.Image("ui/common/button-blue", 185, 50, 370, 100);
            active.BorderScale = button.Face!.BorderScale;
            button.Title(Texts.Of(name), 185, 43, 330, 36);
            _tabItems.Add(button.Object.Add(new TabItem { _button = button, activeImg = active.Hidden() }));
        }
        _levelDown = Control<LevelDownControl>(Texts.Say("The item returns to level 0. You get back all you spent on its levels."));
        _downgradeItem = Control<DowngradeItemControl>(Texts.Say("The item loses its steps within the rarity. You get back what you merged into it."));

        T Control<T>(string says) where T : RestoreControl, new()
        {
            var page = box.Group(Width / 2, 640, Width, 800, typeof(T).Name);
            page.Object.SetActive(false);
            var control = new T { mainItem = Cell(270), downItem = Cell(630) };
            page.Image("ui/common/arrow-right", 450, 120, 80, 80).KeepsProportions = true;
            page.Paragraph(says, 450, 280, 760, 80, 28).Centred().Colour(Kit.QuietText);
            page.Inset(450, 450, 800, 230);
            var row = page.Group(450, 450, 780, 184, "Refund").Row(16, fits: false);
            row.X = Along.Middle;
            for (int i = 0; i < 4; i++)
            {
                control.refunds.Add(row.Item().Hidden());
            }
            control.levelDownBtn = page.Button(ButtonKind.Gold, Texts.Of("item_restore"), 450, 660, 380, 130);
            return page.Object.Add(control);

            EquipmentItem Cell(float x)
            {
                var cell = EquipmentItem.Make(page, x, 120);
                cell.button.Enabled = false;
                return cell;
            }
        }
    }
}
