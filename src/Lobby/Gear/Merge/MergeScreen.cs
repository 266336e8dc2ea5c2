namespace AshBastion.Game;

/// <summary>
/// The furnace, for items and for tech parts: one piece is chosen, the list then offers what may go with it, the slots fill, and
/// the furnace shows what will come out. What was chosen is kept here, so a tap is answered at once; the flights only show it.
/// </summary>
public abstract partial class MergeScreen<TPiece, TCell> : Panel, IFullScreen, IWide, IListSource where TPiece : class where TCell : MergeCell
{
    protected const int Columns = 5;
    protected const float FlightTime = 0.2f;

    public Button mergeBtn = null!, mergeAllBtn = null!, sortBtn = null!, backBtn = null!;

    /// <summary>What the slots hold; the first is the piece that stays.</summary>
    protected readonly List<TPiece?> slots = [];

    protected List<TPiece> listed = [];

    /// <summary>The main piece is on its way. The list has changed under the pointer, so a second tap is not meant for it.</summary>
    bool isMainFlying;

    int flights;

    protected TPiece? Main => slots.Count > 0 ? slots[0] : null;

    protected bool IsFull => slots.Count > 1 && slots.TrueForAll(piece => piece is not null);

    /// <summary>Something is chosen, and the player still has all of it.</summary>
    protected bool IsChoiceLeft => Main is not null && slots.TrueForAll(piece => piece is null || IsOwned(piece));

    static protected TitleScreenController Lobby => TitleScreenController.instance!;

    // ---- what the two screens do in their own way ----

    protected abstract TCell MakeCell(EngineObject parent, float x, float y);

    protected abstract void Draw(TCell cell, TPiece piece);

    /// <summary>All that is owned, by the filter.</summary>
    protected abstract List<TPiece> Owned();

    /// <summary>Shows in the list what may go with it.</summary>
    protected abstract void Offer(TPiece main);

    /// <summary>How many more it takes.</summary>
    protected abstract int IngredientsOf(TPiece main);

    protected abstract bool IsMergeable(TPiece piece);

    /// <summary>By what the server has told last.</summary>
    protected abstract bool IsOwned(TPiece piece);

    protected abstract bool IsWorn(TPiece piece);

    /// <summary>Can never be merged.</summary>
    protected abstract bool IsLast(TPiece piece);

    protected abstract bool CanMergeAll { get; }

    /// <summary>Shows what will come out.</summary>
    protected abstract void Describe(TPiece main);

    /// <summary>Shows what belongs into an empty slot.</summary>
    protected abstract void DrawWanted(Image ghost, TPiece main);

    /// <summary>The rarity that an ingredient must have.</summary>
    protected abstract Rarity RarityWanted(TPiece main);

    protected abstract void OnMergeItems();

    protected abstract void OnMergeAllItems();

    // ---- opening and closing ----

    /// <summary>The open filter menu closes first.</summary>
    public override bool OnCancel()
    {
        if (filters.Object.ActiveSelf)
        {
            filters.Hidden();
            return true;
        }
        return base.OnCancel();
    }

    public override void OnStarted()
    {
        base.OnStarted();
        closeButton = backBtn;
        backBtn.AddListener(OnBack);
        sortBtn.AddListener(() => filters.Object.SetActive(!filters.Object.ActiveSelf));
        mergeBtn.AddListener(() =>
        {
            if (IsFull && flights == 0)
            {
                OnMergeItems();
            }
        });
        mergeAllBtn.AddListener(OnMergeAllItems);
    }

    public override void Show()
    {
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        EndSelection(atOnce: true);
        if (Focus.IsShown)
        {
            Focus.Show(gamepadDefaultSelectable!);
        }
    }

    protected virtual void OnBack()
    {
        EndSelection(atOnce: true);
        Hide();
        Canvas.FadeOut(Object, 0);      // at once: it would fade with nothing chosen any more, and the list at its beginning
    }

    /// <summary>Nothing is chosen any more, and the list shows everything again.</summary>
    protected virtual void EndSelection(bool atOnce = false)
    {
        StopFlights();
        slots.Clear();
        sortBtn.Show();
        filters.Hidden();
        mergeBtn.Hidden();
        mergeAllBtn.Show();
        mergeAllBtn.Interactable = CanMergeAll;
        MoveTo(0, atOnce);
        ShowList(Owned());
    }

    protected void ShowList(List<TPiece> pieces)
    {
        listed = pieces;
        nothing.Hidden(pieces.Count > 0);
        list.Offset = 0;
        list.ReloadData();
        // Where what he pressed is gone the frame goes to the list, not to "Merge all" or the way out that he had only come past.
        Focus.Forget(Object);
        gamepadDefaultSelectable = listed.Count > 0 && list.ShownCells.Count > 0 ? list.ShownCells[0].GetInChildren<Button>() : backBtn;
    }

    // ---- choosing ----

    void Tap(TCell cell, TPiece piece)
    {
        if (isMainFlying || Transaction.IsRunning || !listed.Contains(piece))
        {
            return;
        }
        if (Main is null)
        {
            if (!IsLast(piece))
            {
                Choose(cell, piece);
            }
        }
        else
        {
            Add(cell, piece);
        }
    }

    protected virtual void Add(TCell cell, TPiece piece)
    {
        int free = slots.IndexOf(null);
        if (free < 0 || slots.Contains(piece))
        {
            return;
        }
        slots[free] = piece;
        RedrawList();
        Fly(cell.Object.Position, free);
    }

    protected virtual void Choose(TCell cell, TPiece piece)
    {
        var from = cell.Object.Position;
        slots.Add(piece);
        for (int i = IngredientsOf(piece); i > 0; i--)
        {
            slots.Add(null);
        }
        sortBtn.Hidden();
        filters.Hidden();
        mergeAllBtn.Interactable = false;
        ArrangeSlots();
        for (int i = 0; i < slots.Count; i++)
        {
            DrawSlot(i, isFilled: false);
        }
        Describe(piece);
        Offer(piece);
        MoveTo(1, atOnce: false);
        isMainFlying = true;
        Fly(from, 0, MainFlight);
    }

    /// <summary>A slot gives back what it holds. The first one ends the selection.</summary>
    void TapSlot(int index)
    {
        if (isMainFlying || Transaction.IsRunning || index >= slots.Count || slots[index] is null)
        {
            return;
        }
        if (index == 0 || !CanTakeBack)
        {
            EndSelection();
            return;
        }
        slots[index] = null;
        DrawSlot(index, isFilled: false);
        ShowReady();
        RedrawList();
        Focus.Forget(Object);       // to the list again: beside the slot lies the piece with which the whole choice ends
    }

    protected virtual bool CanTakeBack => true;

    // ---- flights ----

    /// <summary>How long the main piece takes.</summary>
    protected virtual float MainFlight => FlightTime;

    protected void Fly(Vector3 from, int slot, float seconds = FlightTime)
    {
        var piece = slots[slot]!;
        var copy = flying[slot];
        Draw(copy, piece);
        copy.noti.Hide();
        copy.equipedImg.Hide();
        copy.State = UnifyItemState.Available;
        var o = copy.Object;
        Tweens.Cancel(o);
        o.Position = from;
        o.LocalScale = Vector3.One;
        flights += o.ActiveSelf ? 0 : 1;        // one that is still on its way only starts anew
        o.SetActive(true);
        Tweens.Scale(o, SlotScale(slot), seconds).SetUnscaled();
        Tweens.Move(o, slotCells[slot].Object.Position, seconds).SetEase(Ease.OutSine).SetUnscaled().OnComplete(() =>
        {
            o.SetActive(false);
            flights--;
            isMainFlying &= slot != 0;
            if (slot < slots.Count && slots[slot] == piece)
            {
                DrawSlot(slot, isFilled: true);
                Land(slot);
                ShowReady();
            }
        });
    }

    void StopFlights()
    {
        foreach (var copy in flying)
        {
            Tweens.Cancel(copy.Object);
            copy.Object.SetActive(false);
        }
        (flights, isMainFlying) = (0, false);
    }

    public override void OnDeactivated() => StopFlights();

    /// <summary>The button comes when everything lies in its slot.</summary>
    void ShowReady()
    {
        bool isReady = IsFull && flights == 0, wasReady = mergeBtn.Object.ActiveSelf;
        mergeBtn.Hidden(!isReady);
        mergeAllBtn.Hidden(isReady);
        if (isReady && !wasReady)
        {
            DropIn(mergeBtn.Object);
        }
    }

    // ---- the list ----

    int IListSource.CellCount(RecyclingList of) => (listed.Count + Columns - 1) / Columns;

    float IListSource.CellSize(RecyclingList of, int index) => MergeCell.Size;

    ListCell IListSource.Cell(RecyclingList of, int index)
    {
        var row = of.Take(makeRow ??= MakeRow);
        row.First = index * Columns;
        DrawRow(row);
        return row;
    }

    Func<SceneObject, Row>? makeRow;

    Row MakeRow(SceneObject parent)
    {
        var place = parent.Group(0, 0, ListWidth, MergeCell.Size, "Row");
        var row = new Row();
        for (int i = 0; i < Columns; i++)
        {
            var cell = MakeCell(place, FirstColumn + Pitch * i, MergeCell.Size / 2);
            int column = i;
            cell.clicked = () => Tap(cell, listed[row.First + column]);
            // With the slots full nothing more can be done in the list, however long it is.
            cell.Object.GetAllInChildren<Button>(includeInactive: true).ForEach(button => button.Next = way => way.Y < 0 ? mergeBtn : null);
            row.Cells.Add(cell);
        }
        return place.Object.Add(row);
    }

    void DrawRow(Row row)
    {
        for (int i = 0; i < Columns; i++)
        {
            var cell = row.Cells[i];
            bool isUsed = row.First + i < listed.Count;
            cell.Object.SetActive(isUsed);
            if (!isUsed)
            {
                continue;
            }
            var piece = listed[row.First + i];
            Draw(cell, piece);
            cell.State = slots.Contains(piece) ? UnifyItemState.Picked : IsLast(piece) || IsLocked(piece) ? UnifyItemState.Locked : UnifyItemState.Available;
            cell.noti.SetActive(Main is null && IsMergeable(piece));
            cell.equipedImg.SetActive(IsWorn(piece));
        }
    }

    /// <summary>Does not go with what was chosen.</summary>
    protected virtual bool IsLocked(TPiece piece) => false;

    /// <summary>Where a piece lies in the list; from below where it is out of sight.</summary>
    protected Vector3 PlaceOf(TPiece piece)
    {
        int index = listed.IndexOf(piece);
        return list.ShownCells.FirstOrDefault(row => row.DataIndex == index / Columns) is Row shown
            ? shown.Cells[index % Columns].Object.Position : Object.Position - new Vector3(0, 8, 0);
    }

    protected void RedrawList()
    {
        foreach (var cell in list.ShownCells)
        {
            DrawRow((Row)cell);
        }
    }

    sealed class Row : ListCell
    {
        public readonly List<TCell> Cells = [];

        /// <summary>Index of its first piece.</summary>
        public int First;
    }
}
