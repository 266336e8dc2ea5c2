namespace AshBastion.Game;

/// <summary>Which skill has dealt how much of the run's damage.</summary>
public sealed class TotalDamagePopup : UITweener
{
    public Button closeBtn = null!;
    public List<TotalDamageItem> _totalDamageItems = [];

    public override void OnCreated() => closeBtn.AddListener(() => GameController.instance!.totalDamagePopup.Hide());

    public override void Show()
    {
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        var skills = SkillGenerator.Instance!.skillSelecteds.FindAll(s => s is ActiveSkill or EvoSkill);
        for (int i = 0; i < _totalDamageItems.Count; i++)
        {
            _totalDamageItems[i].Object.SetActive(false);
            if (i < skills.Count)
            {
                _totalDamageItems[i].SetSkillData(skills[i]);
            }
        }
    }

    public override void Hide() { }

    public override void SetOff() { }
}

public sealed class TotalDamageItem : Component
{
    public Image icon = null!, percentProcess = null!, spark = null!;
    public Label skillNameTxt = null!, percentTxt = null!;
    public SceneObject evoPanel = null!;

    public static float ShareOf(int skill)
    {
        var totals = SkillGenerator.Instance!.totalSkillDamages;
        float all = totals.Values.Sum();
        return all > 0 ? totals.GetValueOrDefault(skill) / all : 0;
    }

    /// <summary>Each share is rounded for itself, so equal ones read alike; all together need not be 100.</summary>
    public static string Percent(float share) => (int)MathF.Round(share * 100, MidpointRounding.ToEven) + "%";

    public void SetSkillData(SkillData skill)
    {
        Object.SetActive(true);
        evoPanel.SetActive(skill is EvoSkill);
        icon.Sprite = skill.GetSprite();
        skillNameTxt.Text = Texts.Say(skill.name);
        percentProcess.Sprite = ArtLibrary.Find(skill is EvoSkill ? "ui/battle/damage-fill-evo" : "ui/battle/damage-fill");
        float share = ShareOf(skill.id);
        percentTxt.Text = Percent(share);
        float length = percentProcess.Element.Width, left = percentProcess.Element.PlaceInParent.X - length / 2;
        Tweens.Cancel(Object);
        Tweens.Value(Object, 0, share, 0.6f, now =>
        {
            percentProcess.FillAmount = now;
            spark.Element.Place(left + length * now, spark.Element.PlaceInParent.Y);
        }).SetUnscaled().SetEase(Ease.OutCubic);
        spark.Object.SetActive(share > 0);
    }
}
