namespace AshBastion.Game;

/// <summary>Offers the dead a way back.</summary>
public abstract class GravePanel : Panel
{
    const double Startled = 1;      // seconds

    /// <summary>Hides nothing by itself: a way back that is being paid for stays open.</summary>
    public Button giveUp = null!;

    double since;

    public override void Show()
    {
        since = Time.Real;
        Input.Ignore(Surprise);     // a press that was meant for the fight must not pay
        base.Show();
    }

    /// <summary>Who wanted to pause when he died must not throw his life away.</summary>
    public override bool OnCancel()
    {
        if (!base.OnCancel() && Time.Real - since >= Startled)
        {
            giveUp.Press();
        }
        return true;
    }
}
