/*
 * Runs the screen where six tech parts are put on, replaced and taken off. The login data holds
 * the truth: LoadDataTechPart reads the worn parts from it and redraws slots, descriptions and
 * totals, and Equip and TakeOff send a request, store the reply in the login data and then call
 * LoadDataTechPart again. Slots 0 to 2 take attack parts, slots 3 to 5 defence parts, and
 * techPartEquipments holds one entry per slot, null where it is empty. The pop-ups choose a part
 * or show its card and lead back here for the change itself. Skill names used in the descriptions
 * are fetched separately, with retries.
 */
using System.Globalization;

namespace AshBastion.Game;

/// <summary>Six slots for parts that make the gunner stronger and, from Excellent on, change one of his skills.</summary>
public sealed partial class TechPartPanel : Panel, IFullScreen
{
    const int Slots = 6, AttackSlots = 3;
    /// <summary>
    /// In seconds. FirstPause and LongestPause bound the wait between attempts to load the skills.
    /// </summary>
    const float CountTime = 0.5f, FirstPause = 1, LongestPause = 60;

    public Puppet circle = null!;
    public List<Button> SlotEquip = [];
    public List<ItemTechPart> SlotTechPart = [];
    public Label atkTechPartText = null!, hpTechPartText = null!;
    public Button mergeBtn = null!, myPartBtn = null!;
    public EquipGadgetPopup equipGadgetPopup = null!;
    public MergeGadgetPanel mergeGadgetPanel = null!;
    public MyPartPanel myPartPanel = null!;
    public TechPartInfoPopup techPartInfoPopup = null!;

    /// <summary>In slot order; none where a slot is empty.</summary>
    public List<Gadget?> techPartEquipments = [];

    /// <summary>
    /// The totals now on display, from which the next count sets out.
    /// </summary>
    float atk, hp;
    bool isLoadingSkill;

    static TitleScreenController Lobby => TitleScreenController.instance!;

    public override void OnStarted()
    {
        base.OnStarted();
        for (int i = 0; i < Slots; i++)
        {
            // A copy for each pass; the listeners would otherwise share i and all ask for slot 6.
            int slot = i;
            SlotEquip[i].AddListener(() => Choose(slot));
            descriptions[i].plus.AddListener(() => Choose(slot));
        }
        myPartBtn.AddListener(() => myPartPanel.Show());
        mergeBtn.AddListener(() => mergeGadgetPanel.ShowMergeGadgetPanel());
        techPartInfoPopup.unequipBtn.AddListener(TakeOff);
        techPartInfoPopup.replaceBtn.AddListener(() =>
        {
            // The part and slot are read from the card after it has been hidden, so its Hide must
            // leave both fields as they are.
            techPartInfoPopup.Hide();
            equipGadgetPopup.Show(techPartInfoPopup.thisGatget!.itemType, techPartInfoPopup.slotReplace, techPartInfoPopup.thisGatget);
        });
    }

    /// <summary>
    /// The totals go back to zero so that both numbers count up at each opening, while a later
    /// reload counts on from the values on display. Loading comes before Enter, which animates
    /// cells that must already show their parts.
    /// </summary>
    public override void Show()
    {
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        (atk, hp, isLoadingSkill) = (0, 0, false);
        LoadDataTechPart();
        Enter();
    }

    public override void Hide()
    {
        // Has to be read before base.Hide, which ends the active state. A Hide on a closed screen
        // then does not reload the equipment panel.
        bool wasOpen = Object.ActiveInHierarchy;
        base.Hide();
        if (wasOpen)
        {
            Lobby.equipmentPanel.OrNone()?.OnLoadData(true);
        }
    }

    void Choose(int slot)
    {
        // Type 1 is attack and type 2 defence. The null says that the slot is empty, which makes
        // the pop-up leave out each kind already worn.
        equipGadgetPopup.Show(slot < AttackSlots ? 1 : 2, slot, null);
        // Runs after the pop-up has opened, because FirstChoice gives no image while it is closed.
        // The pattern also fails when there is no tutorial manager.
        if (slot == 0 && TutorialManager.Instance is { TutorialStep: < TutorialStep.TechPartEquip })
        {
            Lobby.OnCheckTutorial();
        }
    }

    /// <summary>After a failure: a part may be in its slot, or out of it, all the same.</summary>
    public void Correct()
    {
        // Compares the ids slot by slot, with null for an empty slot, and redraws only on a
        // difference. A closed screen is left alone, as Show loads everything anyway.
        if (Object.ActiveInHierarchy && !Worn().Select(static part => part?._id).SequenceEqual(techPartEquipments.Select(static part => part?._id)))
        {
            LoadDataTechPart();
        }
    }

    static List<Gadget?> Worn() => BattleStats.Parts(GameDataManager.LoginData.equipmentDataResponse);

    /// <summary>The slots, what they do, and what they add up to.</summary>
    public void LoadDataTechPart()
    {
        // Taken afresh each time, and it needs an entry for each of the six slots, since the loop
        // reads them by index.
        techPartEquipments = Worn();
        float newAtk = 0, newHp = 0;
        for (int i = 0; i < Slots; i++)
        {
            var part = techPartEquipments[i];
            SlotEquip[i].Hidden(part is not null);
            SlotTechPart[i].Hidden(part is null);
            circle[$"flow-{i}"].Alpha = part is null ? 0 : 1;
            if (part is not null)
            {
                SlotTechPart[i].SetDataTechPart(part);
                newAtk += part.bonusAtk;
                newHp += part.bonusHP;
            }
            DrawDescription(i, part);
        }
        // Both counts need the old totals, so atk and hp are overwritten only afterwards.
        Count(atkTechPartText, atk, newAtk);
        Count(hpTechPartText, hp, newHp);
        (atk, hp) = (newAtk, newHp);
        // Without an equipment panel the result is null, which counts as no merge. Badge, picture
        // and text colour of the button all follow this one answer.
        bool canMerge = Lobby.equipmentPanel.OrNone()?.IsMergeGadget() == true;
        Kit.BadgeOf(mergeBtn)!.SetActive(canMerge);
        LoadDataSkill(FirstPause);
        mergeBtn.Face!.Sprite = ArtLibrary.Find(canMerge ? "ui/common/button-gold" : "ui/common/button-blue");
        Kit.TextOf(mergeBtn)!.Bold(canMerge ? 0x7a2f1c : Kit.Ink);
        Lobby.OnCheckTutorial();
    }

    /// <summary>What the parts do is told with the names of the skills, which the server may have changed. It waits longer after each failure, and stops with the screen.</summary>
    void LoadDataSkill(float pause)
    {
        // Gives up without a retry if a request is under way or the version data has no entry for
        // the skills. The next load of the parts tries again.
        if (isLoadingSkill || GameDataManager.gameVersionData?.configDatas.Find(file => file.name == "skill") is not { } entry)
        {
            return;
        }
        // Both are needed: the skills in memory, and a stored file that still matches the md5 the
        // server names.
        if (GameDataManager.skill is not null && ConfigurationCache.IsCurrent(entry.name, entry.md5))
        {
            Report();
            return;
        }
        isLoadingSkill = true;
        Protocol_Set.Protocol_GetGameConfig_Request<SkillDataRespond>(entry, reply =>
        {
            isLoadingSkill = false;
            GameDataManager.skill = Loadout.skill = reply.data.skill;
            Report();
        }, () =>
        {
            isLoadingSkill = false;
            // The flag is cleared before the wait, so a reload of the parts may ask sooner, and
            // the retry checks everything again. With repeated failures the waits are 1, 2, 4, 8,
            // 16, 32 and then 60 seconds.
            this.StartDelayMethodRealTime(pause, () => LoadDataSkill(Math.Min(2 * pause, LongestPause)));
        });

        // As at the start of the game: a step is done, whether its file had to come or was there.
        static void Report() => PellowTracking.Track_Client_Download_Resource((int)TitleScreenController.LOADING_STEP.SKILL);
    }

    static void Count(Label label, float from, float to)
    {
        Tweens.Cancel(label.Object);
        label.Text = Written(from);
        // A count cancelled during its closing swell would leave the label enlarged.
        label.Object.LocalScale = Vector3.One;
        if (from != to)
        {
            // Whole numbers are shown on the way and the exact total only at the end: from 0 to
            // 12.5 the label runs through integers and then reads 12.5.
            Tweens.Value(label.Object, from, to, CountTime, value => label.Text = Written(MathF.Round(value))).SetUnscaled().OnComplete(() =>
            {
                label.Text = Written(to);
                label.Object.LocalScale = new Vector3(1.15f);
                Tweens.Scale(label.Object, 1, 0.2f).SetUnscaled();
            });
        }

        static string Written(float value) => value.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>What a part does beyond its bonus, or what it still lacks for that.</summary>
    public static string SpecialText(Gadget part)
    {
        // A part without descriptions gives an empty text.
        var lines = part.techPartDescriptions ?? [];
        List<string> open = [];
        for (int k = 0; k < lines.Count; k++)
        {
            if (TechPartInfoPopup.IsBonus(lines[k]))
            {
                continue;
            }
            // The index must be that of the full list, bonus lines included, because IsLocked is
            // asked about position k.
            if (!TechPartInfoPopup.IsLocked(part, k))
            {
                string line = Texts.Say(lines[k]);
                // Texts that end in a character beyond U+3000, such as a Chinese one, get the
                // ideographic full stop. An empty line gets the plain one.
                open.Add(line + (line.Length > 0 && line[^1] > '\u3000' ? "。" : "."));
            }
            else if (part.current_rarity <= Rarity.Better)
            {
                // Up to Better, the first locked line turns the whole result into this hint, and
                // lines collected before it are dropped. In rarer parts a locked line is simply
                // left out. The skill's name stays empty while the skills are not loaded or the
                // part is tied to none.
                string skill = GameDataManager.skill?.activeSkills.Find(s => s.id == part.itemRelateSkill?.FirstOrDefault())?.name ?? "";
                return Texts.Say($"Upgrade Part to <color=#CF55F5>Excellent</color> to unlock {Texts.Say(skill)} Shot special skill.");
            }
        }
        return string.Join('\n', open);
    }

    // ---- putting on and taking off ----

    public static string SlotKey(Gadget part, int slot) => (part.itemType == 1 ? "attack_" : "defense_") + (slot % AttackSlots + 1);

    public void Equip(Button button, Gadget part, int slot) => Transaction.Run(button, () =>
    {
        CountWorn(part);
        // The key joins the part's type with the place inside its group of three: a defence part
        // for slot 4 goes out as "defense_2". Type and slot must therefore belong together, which
        // Choose sees to.
        Protocol_Set.Protocol_EquipGadget_Request(SlotKey(part, slot), part._id, reply =>
        {
            // Comes first, because LoadDataTechPart reads the worn parts from the login data. Land
            // comes last, when the cell in the slot already shows the new part.
            GameDataManager.Instance!.ReloadLoginData(reply);
            equipGadgetPopup.Hide();
            AudioManager.Instance.PlaySound(SoundName.Equip_Wear);
            LoadDataTechPart();
            Land(slot);
        });
    });

    static void CountWorn(Gadget part)
    {
        // A part counts once for as long as its _id stays in this list. TakeOff removes it, so
        // putting the part on again after that counts anew.
        if (GameDataManager.tempGadgetData.Exists(known => known._id == part._id))
        {
            return;
        }
        GameDataManager.tempGadgetData.Add(part);
        CampaignFacts.Note(CRMTriggerConditionEnum.WEAR_GADGET_TYPE, part.itemType);
        CampaignFacts.Note(CRMTriggerConditionEnum.WEAR_TIMES, CampaignFacts.Count(CampaignFacts.WornPart + part.itemID));
    }

    void TakeOff()
    {
        // Kept in a local so that the part forgotten in the list and the part named in the request
        // are the same one.
        var part = techPartInfoPopup.thisGatget!;
        Transaction.Run(techPartInfoPopup.unequipBtn, () =>
        {
            GameDataManager.tempGadgetData.RemoveAll(known => known._id == part._id);
            Protocol_Set.Protocol_UnEquipGadget_Request(part._id, reply =>
            {
                // The same order as in Equip: the login data has to be new before the slots are
                // drawn from it.
                GameDataManager.Instance!.ReloadLoginData(reply);
                techPartInfoPopup.Hide();
                AudioManager.Instance.PlaySound(SoundName.Equip_Unwear);
                LoadDataTechPart();
            });
        });
    }

    /// <summary>Every part of the lobby opens its card.</summary>
    public void OpenCard(ItemTechPart cell) => techPartInfoPopup.Show(cell.thisGadget!, cell.isEquip, cell.slot);

    /// <summary>Where the tutorial points.</summary>
    public Image? TargetOf(TutorialStep step) =>
        !Object.ActiveInHierarchy ? null : step == TutorialStep.FirstTechPart ? SlotEquip[0].Face : equipGadgetPopup.FirstChoice;
}
