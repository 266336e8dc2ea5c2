namespace AshBastion.Game;

public abstract partial class RollPanel
{
    const int MostLines = 5;

    public Cover BGImg = null!, ShowStats = null!;
    public RollRing ring = null!;
    public SceneObject vfxCoin = null!;
    public Button nextBtn = null!, tapToSkipBtn = null!, remuseBtn = null!;
    public LuckyTrainSelected[] luckyTrainSelecteds = [];
    public StatSkill[] results = [];
    protected Label title = null!;

    /// <param name="name">Key of the title.</param>
    /// <param name="kind">That of the ring.</param>
    protected void BuildRing(string name, string kind = "")
    {
        BGImg = this.Cover(0x000000, 0);
        title = this.Title(Texts.Of(name), 540, 150, 900, 74).Wide(1820, 560);
        ring = RollRing.Make(this, 540, 850, kind).Wide(700, 716);
        nextBtn = this.Button(ButtonKind.Gold, Texts.Of("roll_spin"), 540, 1610, 520, 190).Wide(1820, 760);
        tapToSkipBtn = this.Button(ButtonKind.Blue, Texts.Of("btn_skip"), 540, 1610, 360, 130).Wide(1820, 760);
        gamepadDefaultSelectable = nextBtn;
        ShowStats = this.Cover(0x000000, 0);
        ShowStats.Object.Add(new FillsCanvas());
    }

    protected void BuildLines()
    {
        results = [.. Enumerable.Range(0, MostLines).Select(_ => StatSkill.Make(ShowStats, 540, 900))];
        luckyTrainSelecteds = [.. Enumerable.Range(0, MostLines).Select(_ => LuckyTrainSelected.Make(ShowStats))];
        remuseBtn = this.Button(ButtonKind.Gold, Texts.Of("btn_continue"), 540, 1700, 480, 160).Wide(1820, 1106);
    }
}
