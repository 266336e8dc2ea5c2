/*
 * Shows one reward in a panel that starts hidden; Show turns the panel on before filling icon and
 * texts, and Hide only turns it off, so the last reward stays in the fields.
 */
namespace AshBastion.Game;

/// <summary>A reward with its name and what it is for.</summary>
public sealed class RewardDescription : Component
{
    public SceneObject parent = null!;
    public BasicItem rewardIcon = null!;
    public Label tmp_Name = null!, tmp_Description = null!;

    public override void OnStarted() => Hide();

    public void Show(BaseRewardData reward)
    {
        parent.SetActive(true);
        rewardIcon.SetData(reward);
        tmp_Name.Text = Texts.Say(reward.name ?? "");
        tmp_Description.Text = Texts.Say(reward.description ?? "");
    }

    public void Hide() => parent.SetActive(false);
}
