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
