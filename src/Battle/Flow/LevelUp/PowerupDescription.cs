namespace AshBastion.Game;

/// <summary>The card of one choice in the level-up menu.</summary>
public sealed class PowerupDescription : DataUIBinding<SkillData>
{
    const int LastLevel = 4;

    public Image icon = null!, panelImg = null!;
    public Label nameText = null!, descriptionText = null!;
    public SceneObject newSkillImage = null!, starPanel = null!, evoCoresponse = null!, face = null!;
    public Image[] starlevelImage = [], iconEvoCoresponse = [];
    public Image redStar = null!, starFx = null!, back = null!;

    public Image shade = null!;

    /// <summary>Dims a card that is not chosen.</summary>
    public SceneObject? blackPanel;

    /// <summary>Marks the recommended card.</summary>
    public SceneObject? bestSkillImg;

    int level;
    readonly List<Tween> pulses = [];

    public override void Refresh()
    {
        if (data is not { id: not 0 } skill)
        {
            return;
        }
        blackPanel?.SetActive(false);
        starFx.Object.SetActive(false);
        evoCoresponse.SetActive(false);
        StopPulses();
        icon.Sprite = skill.GetSprite();
        nameText.Text = Texts.Say(skill.name);
        string kind = skill.powerupType.ToString();
        panelImg.Sprite = (Segment.IsMoonlit ? ArtLibrary.Find("Segment/1002/PopupSkill/" + kind) : null) ?? ArtLibrary.Find("PopupSkill/" + kind);
        shade.Sprite = panelImg.Sprite;
        back.Sprite = ArtLibrary.Find("ui/battle/card-back-" + (skill is RewardSkill ? "reward" : kind.ToLowerInvariant()));
        level = Math.Min(skill.currentLevel, LastLevel);
        bool hasLevels = skill is ActiveSkill or PassiveEffects;
        starPanel.SetActive(hasLevels);
        redStar.Object.SetActive(skill is EvoSkill);
        newSkillImage.SetActive(hasLevels && level == 0);
        switch (skill)
        {
            case EvoSkill:
                Describe(skill.listDescription?.FirstOrDefault());
                Pulse(redStar);
                break;
            case RewardSkill:
                Describe(skill.mechanics);
                break;
            default:
                Describe(skill.listDescription?.ElementAtOrDefault(level));
                for (int j = 0; j < starlevelImage.Length; j++)
                {
                    starlevelImage[j].Sprite = ArtLibrary.Find(j <= level ? "BGStat/star" : "ui/common/star-empty");
                    starlevelImage[j].Alpha = 1;
                    starlevelImage[j].Object.LocalScale = Vector3.One;
                }
                Pulse(starlevelImage[level]);
                GetSkillActiveCoresponseById(skill);
                break;
        }
    }

    public void UpdateData(SkillData skill) => data = skill;

    void Describe(string? text) => descriptionText.Text = SkillText.WithBrightNumbers(Texts.Say(text));

    /// <summary>What the choice would bring is never as bright as what the player has.</summary>
    void Pulse(Image star, float after = 0) =>
        pulses.Add(Tweens.Value(star.Object, 0.6f, 0.2f, 0.5f, a => star.Alpha = a).SetDelay(after).SetUnscaled().SetEase(Ease.InOutSine).SetLoops(-1, backAndForth: true));

    /// <summary>The star of an evolution comes down whole.</summary>
    /// <param name="seconds">Until it pulses.</param>
    public void StampStar(float seconds)
    {
        StopPulses();
        redStar.Alpha = 1;
        Pulse(redStar, seconds);
    }

    void StopPulses()
    {
        pulses.ForEach(p => p.Cancel());
        pulses.Clear();
    }

    /// <summary>What the skill evolves with. A partner that the player owns beckons, here and among his skills.</summary>
    void GetSkillActiveCoresponseById(SkillData skill)
    {
        foreach (var image in iconEvoCoresponse)
        {
            image.Object.SetActive(false);
        }
        if (GameDataManager.GameSegmentSetting.NoRequirementEvo || SkillGenerator.Instance.OrNone() is not { } skills)
        {
            return;
        }
        int free = 0;
        if (skill is ActiveSkill { evoId: not 0 } active)
        {
            if (skills.GetSkillById(active.prereqId) is { } needed)
            {
                ShowPartner(needed, skills.skillSelecteds.Contains(needed));
            }
            return;
        }
        foreach (var partner in skills.tempActiveSkills)
        {
            if (partner.prereqId == skill.id && partner.evoId != 0)
            {
                ShowPartner(partner, skills.skillSelecteds.Contains(partner));
            }
        }

        void ShowPartner(SkillData partner, bool owned)
        {
            if (free >= iconEvoCoresponse.Length)
            {
                return;
            }
            var image = iconEvoCoresponse[free++];
            image.Sprite = partner.GetSprite();
            image.Object.LocalScale = Vector3.One;
            image.Object.SetActive(true);
            evoCoresponse.SetActive(true);
            GameController.instance.OrNone()?.powerupMenu.EffectCoresponseActiveSkill(partner.id);
            if (owned)
            {
                pulses.Add(Motions.Beckon(image.Object, 1.2f));
            }
        }
    }

    /// <summary>From its back to its face.</summary>
    public void TurnOver(float delay)
    {
        const float Half = 0.11f;
        Tweens.Cancel(face);
        back.Object.SetActive(true);
        face.LocalScale = Vector3.One;
        Tweens.ScaleX(face, 0, Half).SetDelay(delay).SetUnscaled().SetEase(Ease.InSine).OnComplete(() =>
        {
            back.Object.SetActive(false);
            Tweens.ScaleX(face, 1, Half).SetUnscaled().SetEase(Ease.OutBack);
        });
    }

    /// <summary>The card answers the press, and its new star shines.</summary>
    public void OnClicked()
    {
        StopPulses();
        var star = data is EvoSkill ? redStar : starlevelImage[level];
        star.Alpha = 1;
        if (data is not RewardSkill)
        {
            starFx.Object.Position = star.Object.Position;
            starFx.Object.SetActive(true);
            starFx.Object.LocalScale = new Vector3(0.4f);
            Tweens.Scale(starFx.Object, 1.6f, 0.35f).SetUnscaled();
            Tweens.Value(starFx.Object, 1, 0, 0.35f, a => starFx.Alpha = a).SetUnscaled();
        }
        Tweens.Cancel(face);
        back.Object.SetActive(false);
        face.LocalScale = Vector3.One;
        Tweens.Scale(face, 0.9f, 0.1f).SetUnscaled().OnComplete(() =>
        {
            Tweens.Scale(star.Object, 1.5f, 0.1f).SetUnscaled();
            Tweens.Scale(face, 1.1f, 0.1f).SetUnscaled().OnComplete(() =>
            {
                Tweens.Scale(star.Object, 1, 0.1f).SetUnscaled();
                Tweens.Scale(face, 1, 0.1f).SetUnscaled();
            });
        });
    }
}

/// <summary>The icon of a skill: an entry of the level-up menu, with its card.</summary>
public sealed class PowerupIcon : DataUIBinding<SkillData>
{
    public Image? iconImage;
    public PowerupDescription? description;

    /// <summary>The gadget that works on this skill.</summary>
    public Image? techPartIcon, techPartBG;
    public Button? techPartBtn;
    public Gadget? gadgetData;

    public override void OnCreated() => techPartBtn?.AddListener(ShowInfoGadGet);

    public override void Refresh()
    {
        if (data is not { } skill)
        {
            return;
        }
        if (iconImage is not null)
        {
            iconImage.Sprite = skill.GetSprite();
        }
        description.OrNone()?.UpdateData(skill);
        if (techPartBtn is null)
        {
            return;
        }
        gadgetData = GameDataManager.GadgetEquip.Find(g => g.itemRelateSkill?.Contains(skill.id) == true);
        techPartBtn.Object.SetActive(gadgetData is not null);
        if (gadgetData is { } gadget)
        {
            var art = LoadResourcesController.Instance;
            techPartIcon!.Sprite = art.LoadIconTechPart(gadget.itemID.ToString(), (int)gadget.current_rarity);
            techPartBG!.Sprite = art.LoadIconBackgroundTechPart((int)gadget.current_rarity);
        }
    }

    /// <summary>Not once a card was taken: the battle would go on behind it.</summary>
    void ShowInfoGadGet()
    {
        if (gadgetData is { } gadget && GameController.instance.OrNone() is { offered.Count: > 0 } game)
        {
            game.techPartInfoPopup.OrNone()?.ShowInfoBattle(gadget);
        }
    }
}

/// <summary>Texts of skills as the battle shows them.</summary>
public static class SkillText
{
    /// <summary>Numbers stand out.</summary>
    public static string WithBrightNumbers(string text)
    {
        var result = new System.Text.StringBuilder(text.Length + 40);
        for (int i = 0; i < text.Length;)
        {
            if (text[i] == '<')
            {
                int end = text.IndexOf('>', i);
                end = end < 0 ? text.Length : end + 1;
                result.Append(text, i, end - i);
                i = end;
            }
            else if (char.IsAsciiDigit(text[i]) || text[i] is '+' or '-' && i + 1 < text.Length && char.IsAsciiDigit(text[i + 1]))
            {
                int end = i + 1;
                while (end < text.Length && (char.IsAsciiDigit(text[end]) || text[end] == '%' || text[end] is '.' or ',' && end + 1 < text.Length && char.IsAsciiDigit(text[end + 1])))
                {
                    end++;
                }
                result.Append("<color=#FFD84A>").Append(text, i, end - i).Append("</color>");
                i = end;
            }
            else
            {
                result.Append(text[i++]);
            }
        }
        return result.ToString();
    }
}
