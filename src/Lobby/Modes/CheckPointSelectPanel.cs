/*
 * Lets the player pick the checkpoint from which a main stage begins and look at the skills saved
 * there. Show turns the checkpoint data to the selected stage, draws the bar and selects the
 * latest checkpoint. Each selection is stored at once in GameDataManager as well as here, and
 * renews arrow, buttons and next boss. Hide brings back the home screen's buttons and loads the
 * checkpoint data again. A stage must be selected before Show.
 */
namespace AshBastion.Game;

/// <summary>Chooses where a main stage begins: at its start, or at a checkpoint of an earlier run, with the skills of then.</summary>
public sealed partial class CheckPointSelectPanel : Panel
{
    public Button btn_start = null!, btn_skillCheck = null!, btn_closeInforSkill = null!;
    public Label text_Energy = null!, text_NameBoss = null!;
    public SceneObject mainPanel = null!, inforSkillPanel = null!;
    public Image img_Select = null!, img_avatarBoss = null!;
    public CheckPointBar way = null!;
    public SkillRows skills = null!;

    public MilestoneCheckPoint checkpointSelected;

    static CheckPointChapterData Data => SaveLoadLocalDataSystem.CheckPointChapterData;

    public override void OnStarted()
    {
        base.OnStarted();
        btn_skillCheck.AddListener(ShowInforSkill);
        btn_closeInforSkill.AddListener(() => ShowSkills(false));
        for (int i = 0; i < way.points.Length; i++)
        {
            int point = i;
            way.points[i].click.AddListener(() => SelectCheckPoint(MilestoneOf(point)));
        }
    }

    /// <summary>
    /// Point 0 is the start and has no milestone of its own in the stage's list, so point 1 takes
    /// entry 0. The list must reach as far as the bar has points.
    /// </summary>
    static MilestoneCheckPoint MilestoneOf(int point) => point == 0 ? MilestoneCheckPoint.START : CheckPointChapterData.MilestonesOf(SelectedMap.Stage!)[point - 1];

    public override void Show()
    {
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        ShowOtherWays(false);
        ShowSkills(false);
        // Must come before the drawing and the selection, which work on the data of the stage
        // looked at.
        Data.LookAt(SelectedMap.Stage!.stageID);
        way.Draw(SelectedMap.Stage);
        // The last entry is preselected; with an empty list it is the start.
        SelectCheckPoint(Data.listCheckPoint is [.., var last] ? last.milestone : MilestoneCheckPoint.START);
    }

    public override void Hide()
    {
        // On a closed panel nothing happens, so an extra Hide neither brings buttons back nor
        // reloads data.
        if (Object.ActiveInHierarchy)
        {
            base.Hide();
            ShowOtherWays(true);
            Data.LoadFromLocal();
        }
    }

    /// <summary>The home screen's own buttons into a battle go meanwhile.</summary>
    static void ShowOtherWays(bool areShown)
    {
        var lobby = TitleScreenController.instance!;
        lobby.modeSelectStartButton.OrNone()?.Hidden(!areShown);
        lobby.mainGameUI.OrNone()?.ShowDailyButtons(areShown);
    }

    public void SelectCheckPoint(MilestoneCheckPoint checkPoint)
    {
        checkpointSelected = GameDataManager.Instance!.checkPoint = checkPoint;
        // If no point matches, FirstOrDefault gives 0 and the arrow goes to the start, while the
        // checkpoint stored above stays as passed in.
        int point = Enumerable.Range(0, way.points.Length).FirstOrDefault(i => MilestoneOf(i) == checkPoint);
        PointAt(way.points[point]);
        bool isStart = checkPoint == MilestoneCheckPoint.START;
        btn_skillCheck.Hidden(isStart);
        // With the skills button hidden, the start button moves to the middle of the box, which is
        // 1040 wide.
        btn_start.Face!.Element.Place(isStart ? 520 : 680, 1080);
        var boss = Data.GetBossNext(checkPoint);
        img_avatarBoss.Sprite = boss is null ? null : ArtLibrary.Find($"figures/bosses/{boss.id}");
        img_avatarBoss.Hidden(boss is null);
        text_NameBoss.Text = boss is null ? "" : Texts.Say(boss.name);
    }

    public void ShowInforSkill()
    {
        // The start, or any milestone without a saved entry, has no skills to show, and the main
        // view stays.
        if (Data.listCheckPoint.Find(c => c.milestone == checkpointSelected) is not { } point)
        {
            return;
        }
        // Needed because Zip stops at the shorter side: with six cells and four skills, the last
        // two would keep what an earlier checkpoint put there.
        skills.activeItems.Concat(skills.passiveItems).ToList().ForEach(static cell => cell.Clear());
        Fill(skills.activeItems, point.skillData.Where(static s => s.powerupType is PowerupType.Active or PowerupType.Evo));
        Fill(skills.passiveItems, point.skillData.Where(static s => s.powerupType == PowerupType.Passive));
        ShowSkills(true);

        static void Fill(List<PauseItem> cells, IEnumerable<SkillData> stored)
        {
            foreach (var (cell, skill) in cells.Zip(stored))
            {
                // Cloned because the saved level is written into it; otherwise the level would end
                // up in the skill data that the whole game shares. A skill without a record leaves
                // its cell empty.
                if (RecordOf(skill.id)?.Clone() is { } record)
                {
                    record.currentLevel = skill.currentLevel;
                    cell.SetSkillData(record, false);
                }
            }
        }
    }

    /// <summary>The file holds only what all kinds of skills share.</summary>
    static SkillData? RecordOf(int id) => GameDataManager.skill is not { } all ? null
        : all.activeSkills?.Find(s => s.id == id) ?? all.evoSkills?.Find(s => s.id == id) ?? (SkillData?)all.passiveEffects?.Find(s => s.id == id);

    void ShowSkills(bool isShown)
    {
        // Sheet and main view are always switched against each other, so just one of them is
        // active.
        inforSkillPanel.SetActive(isShown);
        btn_closeInforSkill.Hidden(!isShown);
        mainPanel.SetActive(!isShown);
    }
}
