using System.Collections;

namespace AshBastion.Game;

/// <summary>Chooses the chapter: a row of pictures that comes to rest on one of them.</summary>
public sealed partial class SelectStageUI : Component, IListSource, ICancel
{
    const float CellWidth = 560, SnapSpeed = 500, SnapTime = 0.3f;

    public Label nameStageUITxt = null!, descriptionStageUITxt = null!, conditionText = null!;
    public Button choiceBtn = null!, backBtn = null!;

    /// <summary>What is written about the chapter in the middle; away while the row runs.</summary>
    public SceneObject uiactive = null!;

    public RecyclingList hScroller = null!;

    public Stage? thisStage;

    /// <summary>The chapter chosen last.</summary>
    public int posStage;

    static List<Stage> Stages => GameDataManager.stages!.listStages;
    static DataStage Progress => GameDataManager.LoginData.dataStage;

    public override void OnStarted()
    {
        choiceBtn.AddListener(ChoiceStage);
        backBtn.AddListener(() => Object.SetActive(false));
    }

    public void ShowStageUI()
    {
        thisStage = SelectedMap.Stage;
        Object.SetActive(true);
        Object.GetInChildren<GeneralPopupTweener>()?.Show();
        hScroller.ReloadData();
        StartRoutine(Open());

        IEnumerator Open()
        {
            yield return Wait.EndOfFrame;
            hScroller.JumpToDataIndex(posStage, 0.5f, 0.5f, false, JumpKind.Linear, 0, () => ShowInfoStageUI(thisStage!));
        }
    }

    public bool OnCancel()
    {
        Object.SetActive(false);
        return true;
    }

    /// <summary>Where the chapter stands in the game, from 1; 0 for one that is not there.</summary>
    public static int numericalOrder(int id) => Stages.FindLastIndex(stage => stage.stageID == id) + 1;

    public void ShowInfoStageUI(Stage stage)
    {
        uiactive.SetActive(true);
        thisStage = stage;
        nameStageUITxt.Text = $"{numericalOrder(stage.stageID)}. {Texts.NameOf(stage)}";
        descriptionStageUITxt.Text = Texts.DescriptionOf(stage);
        choiceBtn.Object.SetActive(Progress.idStageCurrent >= stage.stageID);
        int before = numericalOrder(stage.stageID - 1);
        bool isLocked = numericalOrder(Progress.idStageCurrent - 1) < before;
        conditionText.Object.SetActive(isLocked);
        if (isLocked)
        {
            conditionText.Text = Texts.Say($"Clear Chapter {before} to Unlock");
        }
    }

    public void HideUIActive() => uiactive.SetActive(false);

    public void ChoiceStage()
    {
        var stage = thisStage!;
        Progress.idStageSelect = stage.stageID;
        Protocol_Set.Protocol_UpdateProfile_Request(GameDataManager.LoginData, reply => GameDataManager.Instance!.ReloadLoginData(reply));
        posStage = Stages.LastIndexOf(stage);
        TitleScreenController.instance!.mainGameUI!.UpdateStageUI(stage, numericalOrder(stage.stageID));
        Object.SetActive(false);
    }

    /// <summary>Once the row has slowed down and nobody holds it, the nearest chapter takes the middle.</summary>
    public override void LateFrameTick()
    {
        float speed = Math.Abs(hScroller.Velocity);
        if (speed >= SnapSpeed)
        {
            HideUIActive();
        }
        else if (speed > 1e-5f && !Input.IsHeld)
        {
            int nearest = Math.Clamp((int)MathF.Round(hScroller.Offset / CellWidth), 0, Stages.Count - 1);
            JumpTo(nearest);
        }
    }

    void JumpTo(int index) => hScroller.JumpToDataIndex(index, 0.5f, 0.5f, false, JumpKind.Linear, SnapTime, () => ShowInfoStageUI(Stages[index]));

    // ---- the row ----

    int IListSource.CellCount(RecyclingList list) => Stages.Count;

    float IListSource.CellSize(RecyclingList list, int index) => CellWidth;

    ListCell IListSource.Cell(RecyclingList list, int index)
    {
        var cell = list.Take(makeCell);
        cell.SetData(Stages[index], index);
        return cell;
    }

    readonly Func<SceneObject, CellView> makeCell = parent => CellView.Build(parent);

    /// <summary>A chapter's picture; dark and locked until it is reached.</summary>
    public sealed class CellView : ListCell
    {
        public Image thisImg = null!;
        public SceneObject lockUI = null!;
        public Action clicked = () => { };

        public void SetData(Stage stage, int index)
        {
            Object.Name = "Cell " + index;
            thisImg.Sprite = MainGameUI.ArtOf(stage.stageID);
            lockUI.SetActive(Progress.idStageCurrent < stage.stageID);
            clicked = () => TitleScreenController.instance!.mainGameUI!.StageUI!.JumpTo(index);
        }

        public static CellView Build(SceneObject parent)
        {
            var place = parent.Group(0, 0, CellWidth, 620, "Cell");
            var cell = new CellView();
            place.Frame(CellWidth / 2, 310, 540, 540);
            cell.thisImg = place.Image(null, CellWidth / 2, 310, 492, 492);
            var cover = place.Plate(CellWidth / 2, 310, 492, 492, 0x150c22, 0.62f);
            cover.Image("UI_icon_lock_main", 246, 246, 150, 150);
            cell.lockUI = cover.Object;
            place.Area(CellWidth / 2, 310, 540, 540).AddListener(() => cell.clicked());
            return place.Object.Add(cell);
        }
    }
}
