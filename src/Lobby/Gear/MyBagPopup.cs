namespace AshBastion.Game;

/// <summary>What the player holds beside his equipment.</summary>
public sealed class MyBagPopup : Panel, ILayout
{
    public Cells<BasicItem> items = null!;

    SceneObject emptyText = null!;

    static TitleScreenController? Lobby => TitleScreenController.instance.OrNone();

    public override void Show()
    {
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        Transaction.ForScreen(() => Protocol_Set.Protocol_GetMyBag_Request(reply => SetData(reply.data?.datas ?? [])));
    }

    public void SetData(List<BaseRewardData> datas)
    {
        var held = datas.Where(data => data.value > 0).OrderByDescending(data => data.currentRarity).ToList();
        items.Fill(held, (cell, data) => cell.SetData(data, true, () => OnShowInfo(data, cell.Object.Position)));
        emptyText.SetActive(held.Count == 0);
    }

    public static void OnShowInfo(BaseRewardData data, Vector3 position)
    {
        if (data.itemType == EquipmentType.Choice && Lobby?.choiceChestPopup.OrNone() is { } chest)
        {
            chest.ShowInfo(data, false);
        }
        else
        {
            Lobby?.blockInfo.OrNone()?.OnShow(data, position);
        }
    }

    void ILayout.Build()
    {
        var box = this.Popup(Texts.Of("home_bag"), 960, 1180, out closeButton);
        this.ClosesBeside();
        box.Inset(480, 620, 880, 1010);
        var grid = box.ScrollGrid(480, 620, 850, 980, 4, 184, 209);
        items = new(() => grid.Item());
        emptyText = box.Paragraph(Texts.Say("Nothing here yet. All you win besides gear lands here."), 480, 600, 640, 160, 34).Centred().Colour(Kit.QuietText).Hidden().Object;
    }
}
