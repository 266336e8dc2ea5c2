using System.Collections;

namespace AshBastion.Game;

/// <summary>The store's own window, over whatever screen asked: what is sold, what is in the purse, and no real money anywhere.</summary>
public sealed partial class StoreWindow : Panel
{
    const float Opening = 0.6f;             // seconds until "Buy" works: nobody buys by a press that was meant for the screen below
    const float ShortestPayment = 0.7f;     // seconds: as long as the coins are on their way
    const float Falling = 0.2f, Fading = 0.5f;

    static StoreWindow? open;

    public Button buyBtn = null!;

    IAPManager store = null!;
    StoreProduct product = null!;
    string name = "";
    PendingPurchase purchase = null!;
    StorePurse? purse;
    Action? atClose;
    double paidSince;
    bool isPaying;

    static StoreWindow() => World.WasReset += () => open = null;

    public static bool IsOpen => open.Alive();

    static string Sum(double value) => Texts.Number(value, "0.00");

    public static void Open(IAPManager store, StoreProduct product, PendingPurchase purchase, IReadOnlyList<BaseRewardData>? contents, string name)
    {
        var window = open = Canvas.Make("Store", ScreenOrder.Loading + 4, wide: true).Panel<StoreWindow>();
        (window.store, window.product, window.purchase, window.name) = (store, product, purchase, name);
        window.Fill(contents ?? []);
        window.Show();
        window.buttonRow.KeepFromPointer();
    }

    public override void OnStarted()
    {
        base.OnStarted();
        cancelBtn.AddListener(() => Close(() => store.OnPurchaseFailed(purchase, "UserCancelled")));
        buyBtn.AddListener(Buy);
        store.GetPurse(found =>
        {
            if (this != null && found is not null)
            {
                purse = found;
                DrawPurse(found.balance);
            }
        });
    }

    public override void Show()
    {
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        StartRoutine(Enter());
    }

    /// <summary>The scene has ended under an open window.</summary>
    public override void OnDestroyed()
    {
        if (ReferenceEquals(open, this))
        {
            open = null;
        }
        if (atClose is null)
        {
            store.Forget();
        }
    }

    public override bool OnCancel()
    {
        var button = closeBtn.Object.ActiveSelf ? closeBtn : cancelBtn;
        if (button.IsInteractable)
        {
            button.Press();
        }
        return true;
    }

    public override void FrameTick()
    {
        if (isPaying)
        {
            ShowWaiting(Time.Real - paidSince);
        }
    }

    void Buy()
    {
        if (isPaying || atClose is not null)
        {
            return;
        }
        isPaying = true;
        buyBtn.Interactable = cancelBtn.Interactable = false;
        double began = paidSince = Time.Real;
        PullLever();
        store.Pay(purchase, result =>
        {
            if (this == null)
            {
                if (result == Payment.Paid)
                {
                    store.DeliverSoon();
                }
                return;
            }
            isPaying = false;
            if (result == Payment.Paid)
            {
                ShowWaiting(0);
                AudioManager.Instance.PlaySound(SoundName.Currency_Gold);
                PayOut();
                Tweens.Call(Math.Max(0, ShortestPayment - (float)(Time.Real - began)), () => Close(() => store.ProcessPurchase(purchase)), Object).SetUnscaled();
                return;
            }
            Refuse(result);
            closeBtn.AddListener(() => Close(() =>
            {
                store.OnPurchaseFailed(purchase, result.ToString());
                if (result == Payment.Unanswered)
                {
                    store.DeliverSoon();
                }
            }));
        });
    }

    void Close(Action told)
    {
        if (atClose is not null)
        {
            return;
        }
        atClose = told;
        StartRoutine(Leave());
    }

    IEnumerator Leave()
    {
        GoDeaf();
        FallOut();
        yield return Wait.RealSeconds(Falling);
        open = null;
        Hide();
        atClose!();
        // Not before it has faded: the page would flash up between it and the reward.
        Tweens.Call(Fading, Object.GetInParents<Canvas>()!.Object.Destroy).SetUnscaled();
    }
}
