namespace AshBastion.Game;

/// <summary>Offers the dead a way back.</summary>
public abstract class GravePanel : Panel
{
    const double Startled = 1;      // seconds

    /// <summary>Rests while a way back is being paid for: it would be all that keys and a pad could choose. And until he has seen how that ended.</summary>
    public Button giveUp = null!;

    double since, paying = -Startled;

    public override void Show()
    {
        since = Time.Real;
        Input.Ignore(Surprise);     // a press that was meant for the fight must not pay
        base.Show();
        if (!Focus.IsShown && !Input.UsesPad)
        {
            // Without a frame the first press only shows it. A choice that nobody has seen, as his last death left it, would pay at once.
            Focus.Select(null);
            Focus.Forget(Object);
        }
    }

    public override void FrameTick()
    {
        if (Transaction.IsRunning)
        {
            paying = Time.Real;
        }
        if (Time.Real - paying < Startled)
        {
            giveUp.SetBusy();
        }
        else
        {
            giveUp.Interactable = true;
        }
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
