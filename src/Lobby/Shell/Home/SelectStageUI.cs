using System.Collections;

namespace AshBastion.Game;

/// <summary>Chooses the chapter: a row of pictures that comes to rest on one of them.</summary>
public sealed partial class SelectStageUI : Component, IListSource, ICancel, IFirstChoice
{
    const float SnapSpeed = 500, SnapTime = 0.3f;
    const int WideCells = 7;        // reach both edges of the widest window

    static float CellWidth => Canvas.IsWide ? 584 : 560;

    public Label nameStageUITxt = null!, descriptionStageUITxt = null!, conditionText = null!;
    public Button choiceBtn = null!, backBtn = null!;

    /// <summary>What is written about the chapter in the middle; away while the row runs.</summary>
    public SceneObject uiactive = null!;

    public RecyclingList hScroller = null!;

    public Stage? thisStage;

    /// <summary>The chapter chosen last.</summary>
    public int posStage;

    /// <summary>The chapter that has the middle or is on its way there.</summary>
    internal int aim;

    /// <summary>Where the row stood a frame ago, and when its words were written.</summary>
    float lastOffset, toldOffset;

    /// <summary>It is on its way to a chapter, also where that has the middle already.</summary>
    internal bool isTurning;

    static List<Stage> Stages => GameDataManager.stages!.listStages;
    static DataStage Progress => GameDataManager.LoginData.dataStage;

    /// <summary>A locked chapter has nothing to choose.</summary>
    public Selectable FirstChoice => choiceBtn.Object.ActiveInHierarchy ? choiceBtn : backBtn;

    public override void OnStarted()
    {
        choiceBtn.Next = backBtn.Next = Turn;
        hScroller.View.WheelSteps = TurnBy;
        choiceBtn.AddListener(ChoiceStage);
        backBtn.AddListener(() => Object.SetActive(false));
    }

    public void ShowStageUI()
    {
        thisStage = SelectedMap.Stage;
        (aim, isTurning) = (posStage, true);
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

    /// <summary>In a wide window it is a screen of its own: only the city and the counters stay.</summary>
    public override void OnActivated() => ShowLobby(!Canvas.IsWide);

    public override void OnDeactivated() => ShowLobby(true);

    void ShowLobby(bool isShown)
    {
        foreach (var other in Object.Parent!.Children)
        {
            if (!ReferenceEquals(other, Object))
            {
                Show(other);
            }
        }
        if (TitleScreenController.instance.OrNone()?.bottomTabGroup.OrNone() is { } tabs)
        {
            Show(tabs.Object);
        }

        void Show(SceneObject o)
        {
            var group = o.GetOrAdd<CanvasGroup>();
            (group.Alpha, group.BlocksInput) = (isShown ? 1 : 0, isShown);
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
        (toldOffset, isTurning) = (hScroller.Offset, false);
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
        if (Focus.IsShown)
        {
            Focus.Show(FirstChoice);
        }
        else if (Focus.Current?.Object.GetInParents<CellView>() is not null)
        {
            FirstChoice.Select();       // the mouse has grabbed a picture; from there keys would not turn the row
        }
    }

    public void HideUIActive() => uiactive.SetActive(false);

    public void ChoiceStage()
    {
        var stage = isTurning ? Stages[aim] : thisStage!;       // the words are still those of the chapter before
        if (Progress.idStageCurrent < stage.stageID)
        {
            return;
        }
        Progress.idStageSelect = stage.stageID;
        Protocol_Set.Protocol_UpdateProfile_Request(GameDataManager.LoginData, reply => GameDataManager.Instance!.ReloadLoginData(reply));
        posStage = Stages.LastIndexOf(stage);
        TitleScreenController.instance!.mainGameUI!.UpdateStageUI(stage, numericalOrder(stage.stageID));
        Object.SetActive(false);
    }

    /// <summary>Once the row has slowed down and nobody holds it, the nearest chapter takes the middle.</summary>
    public override void LateFrameTick()
    {
        if (Canvas.IsWide)
        {
            GrowInTheMiddle();
        }
        float speed = Math.Abs(hScroller.Velocity);
        isTurning &= !hScroller.View.IsDragged;
        // It has come to rest without a swing: held still before it was let go, or at one of its ends.
        bool isAstray = !isTurning && hScroller.Offset == lastOffset && (lastOffset != toldOffset || !uiactive.ActiveSelf);
        lastOffset = hScroller.Offset;
        if (speed >= SnapSpeed)
        {
            HideUIActive();
        }
        else if ((speed > 1e-5f || isAstray) && !Input.IsHeld)
        {
            int nearest = Math.Clamp((int)MathF.Round(hScroller.Offset / CellWidth), 0, Stages.Count - 1);
            JumpTo(nearest);
        }
    }

    /// <summary>All gaps stay as wide as they are, also while the row runs.</summary>
    void GrowInTheMiddle()
    {
        const float Growth = 0.34f, Aside = 92;
        var middle = hScroller.View.Element.WorldCentre.X;
        CellView? nearest = null;
        float least = 0.5f;
        foreach (var cell in hScroller.ShownCells)
        {
            var view = (CellView)cell;
            float away = (view.Object.Get<Element>()!.WorldCentre.X - middle) / (CellWidth * Canvas.WideUnit);
            view.inside.Object.LocalScale = new Vector3(1 + Growth * (1 - Math.Min(1, Math.Abs(away))));
            view.inside.Object.LocalPosition = new Vector3(Aside * Math.Clamp(away, -1, 1), 0, 0);
            if (Math.Abs(away) < least)
            {
                (nearest, least) = (view, Math.Abs(away));
            }
        }
        nearest?.Object.MoveToLastSibling();
    }

    /// <summary>Left and right turn the row by one chapter.</summary>
    Selectable? Turn(Vector2 way)
    {
        if (way.X != 0)
        {
            TurnBy(Math.Sign(way.X));
            return Focus.Current;
        }
        return way.Y > 0 ? backBtn : choiceBtn;
    }

    void TurnBy(int chapters) => JumpTo(Math.Clamp(aim + chapters, 0, Stages.Count - 1));

    void JumpTo(int index)
    {
        (aim, isTurning) = (index, true);
        hScroller.JumpToDataIndex(index, 0.5f, 0.5f, false, JumpKind.Linear, SnapTime, () => ShowInfoStageUI(Stages[index]));
    }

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
        public Element inside = null!;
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
            var outside = parent.Group(0, 0, CellWidth, Canvas.IsWide ? 760 : 620, "Cell");
            var place = outside.Group(outside.Width / 2, outside.Height / 2, CellWidth, 620, "Inside");
            var cell = new CellView { inside = place };
            place.Frame(CellWidth / 2, 310, 540, 540);
            cell.thisImg = place.Image(null, CellWidth / 2, 310, 492, 492);
            var cover = place.Plate(CellWidth / 2, 310, 492, 492, 0x150c22, 0.62f);
            cover.Image("UI_icon_lock_main", 246, 246, 150, 150);
            cell.lockUI = cover.Object;
            place.Area(CellWidth / 2, 310, 540, 540).AddListener(() => cell.clicked());
            return outside.Object.Add(cell);
        }
    }
}
