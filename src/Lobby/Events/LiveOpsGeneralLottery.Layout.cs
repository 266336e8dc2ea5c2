/*
 * Lays out the lottery page and draws its burning lines, and sells the tickets it costs. Build
 * makes the board, the striker with its rising token, and the buttons, calling Card for each place
 * on the grid; SetEvent afterwards exchanges the pictures for those of the event. Burn plays over
 * the finished board and removes what it made. The popup keeps its number in countItem, which the
 * slider and the step buttons change through Choose, so the count, the price and the limit stay
 * together.
 */
using System.Globalization;

namespace AshBastion.Game;

public sealed partial class LiveOpsGeneralLottery
{
    /// <summary>
    /// The board is laid out at 1000 by 1120 and then shrunk as a whole, so the places in Card and
    /// Burn are in the unshrunk measure.
    /// </summary>
    const float ButtonY = 1752, BoardScale = 0.88f;

    SceneObject skip = null!;
    Element field = null!;
    Puppet board = null!;
    Image striker = null!;

    /// <summary>
    /// Needs a built page. Until it is called, the token and the ticket have no picture at all.
    /// </summary>
    public void SetEvent(int eventId)
    {
        board.Sprite = EventHead.Picture("lottery-board", eventId);
        striker.Sprite = EventHead.Picture("striker", eventId);
        token.Sprite = LoadResourcesController.Instance.LoadLiveOpsTokenIcon(eventId);
        ticket.Sprite = LoadResourcesController.Instance.LoadLiveOpsTicketIcon(eventId);
    }

    public static LiveOpsGeneralLottery Build(SceneObject page)
    {
        var place = page.Layer("Lottery");
        var lottery = new LiveOpsGeneralLottery();
        // The centre is worked out from the shrunk size, so the visible board begins at 18, 648:
        // 18 + 440 = 458 across and 648 + 492.8 = 1140.8 down.
        var board = place.Group(18 + 1000 * BoardScale / 2, 648 + 1120 * BoardScale / 2, 1000, 1120, "Board");
        board.Object.LocalScale = new Vector3(BoardScale);
        board.WideBy(8, 18);
        lottery.field = board;
        lottery.board = board.Puppet("ui/liveops/lottery-board-3000003", 500, 560, 1000, 1120);
        // Running up to and including Size adds a column and a row of rewards around the cards.
        // Both lists fill row by row: card x, y is at y * Size + x, and the rewards are first
        // those of the rows, then those of the columns, and last the corner.
        for (int y = 0; y <= Size; y++)
        {
            for (int x = 0; x <= Size; x++)
            {
                bool isReward = x == Size || y == Size;
                (isReward ? lottery.lotteryReward : lottery.lotteryCards).Add(Card(board, x, y, isReward));
            }
        }

        var light = place.Image("ui/common/glow-rays", 966, 766, 260, 260).WideBy(8, 18).Hidden();     // behind the bell
        var tester = lottery.striker = place.Image("ui/liveops/striker-3000003", 966, 1146, 160, 900).WideBy(8, 18);
        lottery.fillImg = tester.Image("ui/common/slider-fill", 80, 476, 600, 22).Turned(90).Fills(FillKind.FromLeft);
        // The bar is 600 long around 476 and stands upright, so it reaches from 776 to 176. The
        // marker starts at its foot and ends 600 higher, which lets the token ride on the tip of
        // the fill.
        var marker = tester.Group(80, 776, 0, 0, "Marker");
        lottery.token = marker.Image(null, 0, 0, 92, 92);
        lottery.fillObjectItem = marker.Object.Add(new FillObjectItem
        {
            startPos = marker.Group(0, 0, 0, 0, "Start").Object,
            endPos = marker.Group(0, -600, 0, 0, "End").Object,
            claimed = light.Object,
            fillObj = lottery.token.Object,
        });
        lottery.countOpenChest = tester.Title("", 80, 842, 120, 28);

        // In a wide window the buttons stand left, below the tickets that they cost.
        float width = Canvas.IsWide ? 800 : 700;
        lottery.buyBtn = place.Button(ButtonKind.Gold, "", 540, ButtonY, width, 180);
        lottery.buyBtn.Title(Texts.Of("lottery_turn_over"), width / 2, 56, width - 80, 60).Bold(0x7a2f1c);
        var price = lottery.buyBtn.Group(width / 2, 124, 160, 70, "Price");
        lottery.ticket = price.Image(null, 44, 35, 76, 76);
        price.Title("1", 112, 33, 60, 48).Bold(0x7a2f1c);
        // Has the same place and size as buyBtn, so the two must not be shown together.
        lottery.buyTicket = place.Button(ButtonKind.Blue, Texts.Of("lottery_buy_tickets"), 540, ButtonY, width, 180, textSize: 60);
        lottery.resetBtn = place.Button(ButtonKind.Blue, Texts.Of("lottery_new_board"), 176, ButtonY, 290, 150, textSize: 40);
        lottery.buyBtn.Costs = lottery.resetBtn.Costs = true;
        lottery.skip = place.Group(540, 1880, 1080, 60, "Skip").Wide(558, 1354 + 352).Object;
        lottery.skipAnimation = lottery.skip.Checkbox(392, 30, 48);
        lottery.skip.Text(Texts.Of("lottery_skip"), 610, 30, 360, 29).Left().Colour(Kit.QuietText);
        return place.Object.Add(lottery);
    }

    /// <summary>A full line burns like a fuse, towards its reward.</summary>
    void Burn(LiveOpsLotteryItemData line)
    {
        // The rest of LineTime is for fading out, so LineTime has to stay above this.
        const float Seconds = 0.6f;
        // The line is known by the place of its reward: x = Size is a row, y = Size a column, both
        // the diagonal. An ordinary card with equal x and y would pass for the diagonal too.
        bool isDiagonal = line.x == line.y, isColumn = line.y == Size && !isDiagonal;
        string picture = isDiagonal ? "ui/liveops/line-diagonal" : "ui/liveops/line-row";
        // The fuse begins and ends here in its picture.
        var (size, from, to) = isDiagonal ? (new Vector2(700, 700), new Vector2(60, 60), new Vector2(622, 622)) : (new Vector2(760, 184), new Vector2(14, 92), new Vector2(714, 92));
        // 152 + 172 * x and 282 + 172 * y are the card centres from Card, so the two must change
        // together. A column uses the row's picture, turned so that it burns downwards.
        var place = isDiagonal ? field.Group(420, 550, size.X, size.Y, "Fuse")
            : isColumn ? field.Group(152 + 172 * line.x, 556, size.X, size.Y, "Fuse").Turned(-90) : field.Group(426, 282 + 172 * line.y, size.X, size.Y, "Fuse");
        var run = place.Image(picture + "#run", size.X / 2, size.Y / 2, size.X, size.Y).Fills(FillKind.FromLeft, 0);
        var spark = place.Image(picture + "#spark", size.X / 2, size.Y / 2, size.X, size.Y);
        Tweens.Value(place.Object, 0, 1, Seconds, t =>
        {
            var at = Vector2.Lerp(from, to, t);
            run.FillAmount = at.X / size.X;
            // In its picture the spark sits at the end of the fuse. The whole picture is shifted
            // back by what is still to burn: 700 at the start of a row, 0 at its end.
            spark.Element.Place(size.X / 2 + at.X - to.X, size.Y / 2 + at.Y - to.Y);
        });
        // Only after the fade is the group destroyed, and the run and the spark go with it.
        Tweens.Value(place.Object, 1, 0, LineTime - Seconds, a => run.Alpha = spark.Alpha = a).SetDelay(Seconds).OnComplete(place.Object.Destroy);
    }

    static LiveOpsGeneralLotteryCard Card(EngineObject board, int x, int y, bool isReward)
    {
        // Rewards stand a little apart from the grid, at 858 across or 988 down, and the corner
        // one is larger.
        float left = x == Size ? 858 : 152 + 172 * x, top = y == Size ? 988 : 282 + 172 * y, size = isReward && x == y ? 176 : 160, half = size / 2;
        var place = board.Group(left, top, size, size, "Card");
        var card = new LiveOpsGeneralLotteryCard { x = x, y = y, isReward = isReward };
        card.bigGlow = place.Image("ui/liveops/tile-glow-big", half, half, 288, 288).Hidden();
        if (isReward && x == y)
        {
            card.rays = place.Image("ui/common/glow-rays", half, half, 300, 300).Object;
            card.rays.Add(new Spinning { spin = new Vector3(0, 0, 12) });
        }
        // Counts from 1, row by row, and is padded to two digits for the picture's name, so 7
        // becomes 07. Rewards do not use it.
        int number = y * Size + x + 1;
        string picture = number.ToString("D2", CultureInfo.InvariantCulture);
        var back = place.Image(isReward ? null : $"ui/liveops/tile-back-{picture}", half, half, size, size);
        var front = place.Group(half, half, size, size, "Front");
        card.ring = front.Image(isReward ? "ui/liveops/line-reward" : $"ui/liveops/tile-front-{picture}", half, half, size, size);
        card.rewardItem = front.RewardIcon(half, half - 2, isReward ? 138 : 160, 34);
        if (isReward)
        {
            card.locked = front.Image("ui/common/lock", size - 22, 22, 50, 50).Object;
            card.taken = front.Image("ui/common/check", size - 36, size - 40, 64, 64).Object;
        }
        // Made after the front, so that the flash covers it, whereas the big glow was made first
        // and lies behind.
        card.whileImg = place.Image("ui/liveops/tile-white", half, half, size, size).Hidden();
        card.smailGlow = place.Image("ui/liveops/tile-glow-small", half, half, 200, 200).Hidden();
        (card.cardImg, card.front) = (back.Object, front.Object);
        return place.Object.Add(card);
    }
}

/// <summary>Buys any number of tickets for gems.</summary>
public sealed class BuyManyItemPopup : Panel, ILayout
{
    /// <summary>For a ticket.</summary>
    public const int Gems = 200;

    public Slider customSlider = null!;
    public Label totalGem = null!, countTicket = null!;
    public Button buy = null!;

    LiveOpsGeneralPanel masterPanel = null!;
    Image picture = null!;
    /// <summary>
    /// Outlives the popup's closing, which is why Open resets it.
    /// </summary>
    int countItem;

    /// <summary>
    /// Whole tickets only: 1150 gems allow 5. It is worked out anew each time, so it follows the
    /// gems.
    /// </summary>
    static int MaxBuy => GameDataManager.LoginData.gem / Gems;

    public override void OnStarted()
    {
        base.OnStarted();
        buy.AddListener(Buy);
    }

    public void Open(LiveOpsGeneralPanel master)
    {
        masterPanel = master;
        picture.Sprite = LoadResourcesController.Instance.LoadLiveOpsTicketIcon(master.eventId);
        Show();
        // Steps back by the old number to 0, which also redraws the count, the price and the
        // slider.
        Step(-countItem);
    }

    void Choose(int count)
    {
        // With gems for less than one ticket the limit is 0, and so is the count.
        countItem = Math.Clamp(count, 0, MaxBuy);
        countTicket.Text = countItem.ToString(CultureInfo.InvariantCulture);
        totalGem.Text = string.Create(CultureInfo.InvariantCulture, $"x{countItem * Gems}");
    }

    void Step(int by)
    {
        Choose(countItem + by);
        // Set silently, as the slider would otherwise call Choose and could round the count down.
        // The 1 avoids a division by zero when no ticket can be paid for.
        customSlider.SetWithoutNotify(countItem / (float)Math.Max(1, MaxBuy));
    }

    void Buy()
    {
        // At zero tickets the button sends nothing.
        if (countItem == 0)
        {
            return;
        }
        Transaction.Run(buy, () => Protocol_Set.Protocol_BuyTicketLiveOps_Request(countItem, masterPanel.eventId, reply =>
        {
            Hide();
            // The user's new data is stored before the page loads its own, so that the gems are up
            // to date from there on, also for MaxBuy.
            GameDataManager.Instance!.ReloadLoginData(reply.data.user);
            masterPanel.LoadData(reply.data.LiveOpsEventGeneral);
            LiveOpsGeneralPanel.ShowRewards(reply.data.RewardItem, "Buy ticket Lottery Liveops");
        }, null), masterPanel.LookAgain);
    }

    void ILayout.Build()
    {
        opens = SoundName.Popup_Show;
        var box = this.Popup(Texts.Of("lottery_buy_tickets"), 900, 760, out closeButton);
        picture = box.Image(null, 380, 210, 170, 170);
        countTicket = box.Title("", 540, 210, 160, 84);
        // The share is cut to whole tickets: half the way with a limit of 5 gives 2.
        customSlider = box.Slider(450, 390, 560, 0, share => Choose((int)(share * MaxBuy)));
        box.Button(ButtonKind.Blue, "-", 92, 386, 104, 104, () => Step(-1), 64);
        box.Button(ButtonKind.Blue, "+", 808, 386, 104, 104, () => Step(1), 64);
        buy = box.PriceButton(ButtonKind.Green, "", "Currency/1", "", 450, 590, 420, 160, out totalGem);
    }
}
