namespace AshBastion.Game;

public sealed class PowerupProperties(Powerup powerup)
{
    public Powerup powerup = powerup;
}

/// <summary>Shows a powerup.</summary>
public sealed class PowerupWidget : Widget<PowerupProperties>
{
    public Image? icon;
    public Label? nameText, descriptionText;

    public override void SetProperties(PowerupProperties properties)
    {
        icon?.Sprite = properties.powerup.icon;
        nameText?.Text = properties.powerup.nameString;
        descriptionText?.Text = properties.powerup.description;
    }
}

/// <summary>A powerup with those that it needs.</summary>
public sealed class SynergyDescription : DataUIBinding<Powerup>
{
    public Image icon = null!;
    public Label nameText = null!, descriptionText = null!, prereqsText = null!;

    public override void Refresh()
    {
        if (data is not null)
        {
            icon.Sprite = data.icon;
            nameText.Text = data.nameString;
            descriptionText.Text = data.description;
            prereqsText.Text = string.Join(" + ", data.prereqs.Select(p => p.nameString));
        }
    }
}

/// <summary>A skill, the two that go with it, and what it becomes.</summary>
public sealed class PowerupTreeUI : DataUIBinding<SkillData>
{
    public PowerupIcon startingPowerup = null!, leftPowerup = null!, rightPowerup = null!, finalPowerup = null!;

    public override void Refresh() => startingPowerup.data = data;
}

/// <summary>An icon for each skill that is applied, those that rise again too.</summary>
public sealed class PowerupListUI : Component
{
    public Template powerupIconTemplate = null!;

    public override void OnStarted() => this.AddObserver(OnPowerupApplied, SkillData.AppliedNotifcation);

    public override void OnDestroyed() => this.RemoveObserver(OnPowerupApplied, SkillData.AppliedNotifcation);

    void OnPowerupApplied(object? sender, object? args)
    {
        var icon = powerupIconTemplate.Make(Object);
        icon.LocalScale = Vector3.One;
        icon.Get<PowerupIcon>()!.data = sender as SkillData;
        icon.SetActive(true);
    }
}
