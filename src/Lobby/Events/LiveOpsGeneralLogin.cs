/*
 * Draws the sign-in page of a live event and sends its claims. SetData fills one row for each day
 * and remembers whether the paid row was bought, so that a later call can notice the purchase and
 * drop the locks. Each row draws its free and its paid half from the task states, and sends claims
 * through Transaction, with the reply going to the master panel. The next closed day can be opened
 * early, which leads to the gem popup at the end. Rows compare new data with what they showed
 * before, so reading the old state has to come before changing it.
 */
using System.Globalization;

namespace AshBastion.Game;

/// <summary>A row for each day of the event: on the left what every player gets, on the right what the paid row adds.</summary>
public sealed class LiveOpsGeneralLogin : Component, ILiveOpsSection
{
    const float RowHeight = 194;

    public Cells<LiveOpsGeneralLoginItem> items = null!;
    public Label megaPrice = null!, daysSigned = null!;
    public Button buyMega = null!;
    public SceneObject megaClaim = null!;

    internal ScrollView view = null!;
    LiveOpsGeneralPanel master = null!;
    /// <summary>
    /// Null until the first data arrives, so a paid row that was bought earlier does not drop its
    /// locks when the page is first filled.
    /// </summary>
    bool? isPaid;

    public override void OnStarted() => buyMega.AddListener(() => master.confirmBuyMega.Show());

    public void SetData(LiveOpsGeneralPanel master, LiveOpsData data)
    {
        this.master = master;
        // Without sign-in data the rows keep what they showed before.
        if (data.LiveOpsSignIn is not { } days)
        {
            return;
        }
        // The first day whose free reward is still closed, or -1 when all are open. With days 0 to
        // 2 open it is 3, and only that row may offer the early opening.
        int next = days.Tabs.FindIndex(static day => day.Free.State == TaskStatus.None);
        items.Fill(days.Tabs, (row, day, i) =>
        {
            row.SetData(master, day, i, days.MegaReward, unlocks: i == next && master.expiryMission);
            row.SetUpProgress(i, days.Tabs.Count, next < 0 ? days.Tabs.Count : next);
        });
        // This comes after Fill, as DropLock tells open days by their hidden locks, and before
        // isPaid changes, as the old value shows that the purchase is new.
        if (days.MegaReward && isPaid == false && Object.ActiveInHierarchy)
        {
            DropLocks();
        }
        isPaid = days.MegaReward;
        // The button also goes when ConfirmBuyMega finds no days to offer.
        buyMega.Object.SetActive(!days.MegaReward && ConfirmBuyMega.Days(master, days).Count > 0);
        megaClaim.SetActive(days.MegaReward);
        megaPrice.Text = IAPManager.instance.OrNone()?.FindIapPack_Price(days.PackId) ?? "";
        daysSigned.Text = days.CurrentValue.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>The paid row was bought just now: its locks fall, from top to bottom.</summary>
    void DropLocks()
    {
        int row = 0;
        foreach (var day in items.Shown)
        {
            foreach (var cell in day.megaItem.Shown)
            {
                // Cells of one day fall together, each day 0.06 seconds after the one above it.
                cell.DropLock(0.06f * row);
            }
            row++;
        }
        this.ThrowPaper(812, 900);
    }

    /// <summary>What can be claimed comes into view.</summary>
    public override void OnActivated()
    {
        // Only a free reward lights active, so a waiting paid reward alone does not move the list.
        // Nothing found gives -1.
        int due = items.Shown.ToList().FindIndex(static row => row.active.ActiveSelf);
        view.Offset = new Vector2(0, 0);
        // The first two rows need no scrolling. For row 4 the list glides to 3 * 194 = 582, which
        // leaves one row visible above it.
        if (due > 1)
        {
            // In the first frame the rows have no places yet.
            Tweens.Call(0.1f, () => view.GlideTo(new Vector2(0, (due - 1) * RowHeight), 0.4f), Object).SetUnscaled();
        }
    }

    public static LiveOpsGeneralLogin Build(SceneObject page)
    {
        var place = page.Layer("Sign-in");
        place.Object.SetActive(false);
        var free = place.Image("ui/liveops/day-free", 235, 763, 418, 180);
        free.Paragraph(Texts.Of("liveops_days_signed"), 148, 86, 224, 90, 36).Centred().Left();
        var paid = place.Image("ui/liveops/day-mega", 812, 763, 484, 180);
        paid.Image("ui/common/glow", 88, 68, 340, 340).Colour(0xffb04a, 0.5f);
        paid.Image("ui/liveops/mega-emblem", 88, 68, 210, 210).Object.Add(new Nudging { way = new Vector2(0, 6) });
        paid.Title(Texts.Of("liveops_mega_row"), 324, 42, 256, 31);
        var login = new LiveOpsGeneralLogin
        {
            daysSigned = free.Title("", 336, 86, 140, 100).Colour(Kit.NumberText),
            buyMega = paid.Button(ButtonKind.Gold, "", 326, 112, 280, 104),
            megaClaim = paid.Image("ui/common/check", 326, 112, 96, 96).Object,
        };
        login.megaPrice = login.buyMega.Title("", 140, 44, 240, 46).Bold(0x7a2f1c);
        // Both lists begin at the same height, 1302 - 430 = 1396 - 524 = 872; only their lower
        // edges differ.
        login.view = Canvas.IsWide ? place.Scroll(540, 1302, 1060, 860) : place.Scroll(540, 1396, 1060, 1048);
        var column = login.view.Content.Column(0);
        column.X = Along.Middle;
        // The glide in OnActivated counts in the same RowHeight, so rows of another height would
        // make it miss.
        login.items = new(() => LiveOpsGeneralLoginItem.Build(column, RowHeight));
        return place.Object.Add(login);
    }
}

/// <summary>One day of the event.</summary>
public sealed class LiveOpsGeneralLoginItem : Component
{
    public BasicItem freeItem = null!;
    public Cells<PaidCell> megaItem = null!;
    /// <summary>
    /// The glow in active is also the mark by which OnActivated finds a day to claim.
    /// </summary>
    public SceneObject freeLock = null!, freeClaimed = null!, active = null!, unlockNow = null!;
    public Button freeClaim = null!, megaClaim = null!, unlockBtn = null!;
    public Label countDay = null!;
    public Image face = null!, knot = null!, topLine = null!, botLine = null!;

    Countdown timeLeft = null!;
    LiveOpsGeneralPanel master = null!;
    LiveOpsTabData day = null!;

    /// <summary>A reward of the paid row with what lies on it.</summary>
    public sealed class PaidCell : Component
    {
        public BasicItem item = null!;
        public SceneObject megaLock = null!, megaClaimed = null!;

        /// <summary>
        /// Expects that DrawPaid has already run with the row bought: it hides the locks of open
        /// days, and this brings them back just for the fall.
        /// </summary>
        public void DropLock(float delay)
        {
            if (megaLock.ActiveSelf)
            {
                return;     // its day is still to come
            }
            // Kept because the same lock is used again when the row is refilled.
            var home = megaLock.LocalPosition;
            megaLock.SetActive(true);
            Tweens.Value(megaLock, 0, 1, 0.45f, t =>
            {
                // It hops up by about 5 at first, then falls to 90 - 420 = -330, drifting 40
                // sideways.
                megaLock.LocalPosition = home + new Vector3(40 * t, 90 * t - 420 * t * t, 0);
                megaLock.LocalRotation = -160 * t;
            }).SetDelay(delay).SetUnscaled().OnComplete(() =>
            {
                // Hidden first and then put back, so that the next SetData finds it in its corner,
                // upright.
                megaLock.SetActive(false);
                (megaLock.LocalPosition, megaLock.LocalRotation) = (home, 0);
            });
        }
    }

    public override void OnStarted()
    {
        // The day is read at the press and not here, so a row that is refilled claims what it
        // shows now.
        freeClaim.AddListener(() => Claim(freeClaim, day.Free));
        megaClaim.AddListener(() => Claim(megaClaim, day.Paid));
        unlockBtn.AddListener(() => master.confirmUnlockLogin.Open(master));
    }

    /// <summary>
    /// The row does not change itself on a claim; it hands the reply to the master. The day and the
    /// task are named to the server by TabName and TaskName.
    /// </summary>
    void Claim(Button button, LiveOpsTaskData task) => Transaction.Run(button, () => Protocol_Set.Protocol_ClaimSignInLiveOps_Request(master.eventId,
        new MissionLiveOpsRequestBody(day.TabName, task.TaskName), reply => master.Take(reply, "MissionLiveOps")), master.LookAgain);

    /// <param name="unlocks">It is the next day, and can be opened early.</param>
    public void SetData(LiveOpsGeneralPanel master, LiveOpsTabData day, int index, bool unlockMega, bool unlocks)
    {
        (this.master, this.day) = (master, day);
        // Days count from 0 in the data and from 1 for the player.
        countDay.Text = (index + 1).ToString(CultureInfo.InvariantCulture);
        DrawFree(day.Free, unlocks);
        DrawPaid(day.Paid, unlockMega);
    }

    void DrawFree(LiveOpsTaskData free, bool unlocks)
    {
        bool isClosed = free.State == TaskStatus.None, isReady = free.State == TaskStatus.Completed, isTaken = free.State == TaskStatus.Claimed;
        // The claim button still shows the state before this refresh, so it has to be read before
        // it is switched below. A reward claimed in an earlier visit gets no stamp.
        bool isTakenNow = isTaken && freeClaim.Object.ActiveSelf;
        // A day shows one free reward, the first; an empty list would throw here.
        freeItem.SetData(free.Items[0]);
        if (isClosed)
        {
            freeItem.ActiveShowInforReward(free.Items[0]);
        }
        freeItem.canvasGroup.Alpha = isTaken ? 0.5f : 1;
        // On the next day the button for opening early takes the place of the lock.
        freeLock.SetActive(isClosed && !unlocks);
        // Once the event is over, a finished day offers neither claim button nor glow.
        freeClaim.Object.SetActive(isReady && master.expiry);
        active.SetActive(isReady && master.expiry);
        freeClaimed.SetActive(isTaken);
        if (isTakenNow)
        {
            freeClaimed.Stamp();
        }
        unlockNow.SetActive(unlocks);
        // The countdown runs to the end of the server's day, and only if the missions are still
        // running then.
        if (unlocks && ServerTime.EndOfDay < master.missionEnd)
        {
            timeLeft.Run(ServerTime.EndOfDay);
        }
        else
        {
            timeLeft.Stop();
            timeLeft.label.Text = "";       // on the last day no other one opens by itself
        }
        // A claimed day gets the same dull picture as one that is still closed.
        face.Sprite = ArtLibrary.Find(isReady ? "ui/liveops/day-ready" : unlocks ? "ui/liveops/day-free" : "ui/liveops/day-off");
    }

    void DrawPaid(LiveOpsTaskData paid, bool isBought)
    {
        // Two things lock a paid reward: the row is not bought, or its day has not come. A reward
        // counts as taken only in a bought row.
        bool isLocked = !isBought || paid.State == TaskStatus.None, isTaken = isBought && paid.State == TaskStatus.Claimed;
        // wasReady has to be read before the next line switches the button.
        bool isReady = isBought && paid.State == TaskStatus.Completed && master.expiry, wasReady = megaClaim.Object.ActiveSelf;
        megaClaim.Object.SetActive(isReady);
        // Alone, the rewards centre on 242, half of the picture's 484. Beside the button two of
        // them stand at 78 and 192, each 134 * 112 / 134 = 112 wide, so they end at 248, just
        // before the button's edge at 253.
        var (middle, step, size) = isReady ? (135, 114, 112 / 134f) : (242, 200, 1);        // beside the button, or alone
        megaItem.Fill(paid.Items, (cell, reward, i) =>
        {
            cell.Object.Get<Element>()!.Place(middle + (i - (paid.Items.Count - 1) / 2f) * step, 84);
            cell.Object.LocalScale = new Vector3(size);
            cell.item.SetData(reward);
            if (isLocked)
            {
                cell.item.ActiveShowInforReward(reward);
            }
            cell.megaLock.SetActive(isLocked);
            // Read before megaClaimed is switched on, so that the stamp comes down once and not at
            // each refresh.
            bool isTakenNow = isTaken && wasReady && !cell.megaClaimed.ActiveSelf;
            cell.megaClaimed.SetActive(isTaken);
            if (isTakenNow)
            {
                cell.megaClaimed.Stamp();
            }
            cell.item.canvasGroup.Alpha = isTaken ? 0.5f : 1;
        });
    }

    /// <summary>The line that runs down the days.</summary>
    /// <param name="open">Days that are open.</param>
    public void SetUpProgress(int index, int days, int open)
    {
        topLine.Object.SetActive(index > 0);
        botLine.Object.SetActive(index < days - 1);
        // The upper line is lit for one row more than the knot. With three open days rows 0 to 2
        // are lit throughout, and in row 3 only the upper line, so the lit path reaches the next
        // day but does not pass it.
        topLine.Sprite = ArtLibrary.Find(index <= open ? "ui/liveops/login-line-on" : "ui/liveops/login-line");
        botLine.Sprite = ArtLibrary.Find(index < open ? "ui/liveops/login-line-on" : "ui/liveops/login-line");
        knot.Sprite = ArtLibrary.Find(index < open ? "ui/liveops/login-block-on" : "ui/liveops/login-block");
    }

    public static LiveOpsGeneralLoginItem Build(EngineObject parent, float height)
    {
        var row = parent.Group(0, 0, 1060, height, "Day");
        // Each line covers half the row and 2 more, so that the halves overlap and no gap shows
        // between rows.
        var item = new LiveOpsGeneralLoginItem
        {
            active = row.Image("ui/common/glow", 225, 92, 620, 330).Colour(0x7dff5a, 0.9f).Object,
            topLine = row.Image("ui/liveops/login-line", 505, height / 4, 48, height / 2 + 2),
            botLine = row.Image("ui/liveops/login-line", 505, height * 0.75f, 48, height / 2 + 2),
        };
        item.knot = row.Image("ui/liveops/login-block", 505, height / 2, 102, 102);
        item.countDay = item.knot.Title("", 51, 52, 80, 46);
        item.face = row.Image("ui/liveops/day-off", 225, 95, 418, 182);
        var free = item.face;
        item.freeItem = free.SmallItem(92, 84, 134, 32);
        item.freeLock = free.Image("ui/common/lock", 290, 84, 78, 78).Object;
        item.freeClaimed = free.Image("ui/common/check", 290, 84, 100, 100).Object;
        item.freeClaim = free.Button(ButtonKind.Green, Texts.Of("btn_claim"), 286, 88, 218, 112);
        // The badge can stay on, because the button itself is there only when something can be
        // claimed.
        item.freeClaim.Badge(210, 10, 54).Object.SetActive(true);
        var early = free.Group(286, 91, 230, 182, "Unlock");
        item.unlockNow = early.Object;
        item.timeLeft = Countdown.On(early.Title("", 115, 36, 210, 30).Colour(Kit.NumberText), Countdown.Minutes);
        item.timeLeft.idle = null;
        item.unlockBtn = early.Button(ButtonKind.Blue, Texts.Of("liveops_unlock_now"), 115, 104, 222, 92, textSize: 32);
        var paid = row.Image("ui/liveops/day-mega", 802, 95, 484, 182);
        item.megaItem = new(() =>
        {
            var cell = paid.Group(0, 0, 134, 134, "Paid");
            cell.Image("ui/common/glow", 67, 67, 230, 200).Colour(0xff8a3a, 0.55f);
            var made = new PaidCell
            {
                item = cell.SmallItem(67, 67, 134, 32),
                megaLock = cell.Image("ui/common/lock", 124, 12, 54, 54).Object,
                megaClaimed = cell.Image("ui/common/check", 67, 67, 84, 84).Object,
            };
            // Cells are made when Fill first needs them, thus after the button, and would lie over
            // it. The button is set further down in Build, before any cell is made.
            item.megaClaim.Object.MoveToLastSibling();
            return cell.Object.Add(made);
        });
        item.megaClaim = paid.Button(ButtonKind.Green, Texts.Of("btn_claim"), 362, 88, 218, 112);
        return row.Object.Add(item);
    }
}

/// <summary>Opens tomorrow's day for gems.</summary>
public sealed class LiveOpsGeneralConfirmUnlockLogin : Panel, ILayout
{
    /// <summary>
    /// Used for the price shown and for the check before sending; the request itself carries only
    /// the event's number.
    /// </summary>
    const int Gems = 200;

    public Button unlockBtn = null!;
    public Label value = null!;

    LiveOpsGeneralPanel masterPanel = null!;

    public override void OnStarted()
    {
        base.OnStarted();
        unlockBtn.AddListener(Unlock);
    }

    /// <summary>
    /// The way in, instead of Show: Unlock needs masterPanel, and the price is coloured for the
    /// gems held at this moment.
    /// </summary>
    public void Open(LiveOpsGeneralPanel master)
    {
        masterPanel = master;
        Price.Draw(value, Gems, GameDataManager.LoginData.gem);
        Show();
    }

    /// <summary>With too few gems nothing happens: the red price has said it.</summary>
    void Unlock()
    {
        if (GameDataManager.LoginData.gem < Gems)
        {
            return;
        }
        // The popup closes only in the reply, after the master has taken the new data.
        Transaction.Run(unlockBtn, () => Protocol_Set.Protocol_LiveOpsUnlockLogin_Request(masterPanel.eventId, reply =>
        {
            masterPanel.Take(reply, "MissionLiveOps");
            Hide();
        }, null), masterPanel.LookAgain);
    }

    void ILayout.Build()
    {
        opens = SoundName.Popup_Show;
        var box = this.Popup(Texts.Of("liveops_unlock_now"), 860, 620, out closeButton);
        box.Paragraph(Texts.Of("liveops_unlock_text"), 430, 230, 700, 160, 44).Centred();
        unlockBtn = box.PriceButton(ButtonKind.Green, "", "Currency/1", "", 430, 460, 380, 150, out value);
    }
}
