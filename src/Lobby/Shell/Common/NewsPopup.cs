using System.Globalization;

namespace AshBastion.Game;

/// <summary>Tells at once what a battle has brought: the new chapter, the new level, and what is open from now on. One thing alone has a popup of its own.</summary>
public sealed partial class NewsPopup : Panel, IWide
{
    readonly List<Tile> told = [];
    List<TutorialStep> steps = [];
    List<int> skills = [];
    bool hasLevel;

    /// <summary>Something was told in this visit to the lobby.</summary>
    public bool HasTold { get; private set; }

    static TitleScreenController Lobby => TitleScreenController.instance!;

    /// <summary>A picture with its name, and where it flies.</summary>
    readonly record struct Tile(Sprite? Picture, string Name, Vector3? Place);

    /// <param name="isAtRest">No lesson comes next. Skills are told then, where the next battle begins.</param>
    public bool IsDue(bool isAtRest) => News.IsAnyDue || (isAtRest && SkillsAtHome.Count > 0);

    static IReadOnlyList<int> SkillsAtHome => Lobby.bottomTabGroup.GetCunrrentIndexTab() == BottomTabGroup.Home ? News.Skills : [];

    /// <summary>Now, or as soon as nothing lies over the lobby.</summary>
    public void Tell(bool isAtRest)
    {
        if (!Agenda.IsClear)
        {
            Lobby.CheckTutorialSoon();
            return;
        }
        HasTold = true;
        steps = News.Steps;
        skills = isAtRest ? [.. SkillsAtHome] : [];
        hasLevel = News.IsLevelDue;
        var chapter = steps.Contains(TutorialStep.UnlockStage2) ? GameDataManager.stages!.listStages.Find(static stage => stage.stageID == ChapterId.Second) : News.Chapter;
        told.Clear();
        told.AddRange(steps.Select(Introduction.Of).OfType<Introduction>().Select(static news => new Tile(news.Picture, news.Name, news.Place)));
        var start = Lobby.modeSelectStartButton.OrNone()?.Object.Position;
        told.AddRange(skills.Select(id => new Tile(LoadResourcesController.Instance.LoadIconSkill(id), Texts.Say(GameDataManager.skill?.activeSkills.Find(skill => skill.id == id)?.name ?? ""), start)));
        if (told.Count + (hasLevel ? 1 : 0) + (chapter is not null ? 1 : 0) > 1)
        {
            Draw(chapter);
            ComeUp();
        }
        else if (hasLevel)
        {
            Lobby.levelUpPanel!.ComeUp();
        }
        else if (steps is [var step, ..])
        {
            Lobby.newFeaturePopup!.Introduce(step);
        }
        else if (chapter is not null)
        {
            Lobby.newFeaturePopup!.CheckUnlockNewStage();
        }
        else
        {
            Lobby.newFeaturePopup!.UnlockNewSkill(skills[0]);
        }
    }

    public override void OnStarted()
    {
        base.OnStarted();
        goOn.AddListener(Hide);
    }

    public override void Show()
    {
        base.Show();
        if (!hasLevel)      // that has its own fanfare
        {
            AudioManager.Instance.PlaySound(SoundName.Unlock_New_Feature);
        }
        steps.ForEach(NewFeaturePopup.TrackOpened);
    }

    public override void Hide()
    {
        if (!Object.ActiveInHierarchy)
        {
            return;
        }
        for (int i = 0; i < told.Count; i++)
        {
            if (told[i].Place is { } place)
            {
                Lobby.FlyNews(tiles[i].Picture, place);
            }
        }
        base.Hide();
        foreach (var step in steps)
        {
            PellowTracking.Track_Client_Popup(step.ToString(), "click");
            PellowTracking.Track_Client_Popup(step.ToString(), "close");
            News.Confirm(step);
        }
        News.ConfirmChapter();
        News.ConfirmSkills(skills);
        if (hasLevel)
        {
            Lobby.levelUpPanel!.Confirm();
        }
        Lobby.GoOnAfterNews(steps, skills.Count > 0);
    }

    void Draw(Stage? stage)
    {
        chapter.SetActive(stage is not null);
        if (stage is not null)
        {
            picture.Sprite = MainGameUI.ArtOf(stage.stageID);
            chapterName.Text = Texts.NameOf(stage);
            chapterText.Text = Texts.DescriptionOf(stage);
        }
        level.Object.SetActive(hasLevel);
        if (hasLevel)
        {
            var (gems, energy) = Lobby.levelUpPanel!.Celebrate();
            levelTxt.Text = GameDataManager.LoginData.level.ToString(CultureInfo.InvariantCulture);
            gemTxt.Text = $"x {gems}";
            energyTxt.Text = $"x {energy}";
        }
        bool areMany = told.Count > 1, areSkills = skills.Count > 0 && skills.Count == told.Count;
        heading.Text = Texts.Of(areSkills ? areMany ? "skills_unlocked" : "skill_unlocked" : areMany ? "features_title" : "feature_title");
        tiles.Fill(told, static (cell, news) =>
        {
            cell.Picture.Sprite = news.Picture;
            cell.Name.Text = news.Name;
        });
        Arrange();
    }
}

/// <summary>Something new in the popup of news.</summary>
public sealed class NewsTile : Component
{
    public Image Picture { get; init; } = null!;
    public Label Name { get; init; } = null!;
}
