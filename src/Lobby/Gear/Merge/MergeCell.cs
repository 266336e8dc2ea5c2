namespace AshBastion.Game;

public enum UnifyItemState
{
    /// <summary>Can be tapped.</summary>
    Available = 0,

    /// <summary>Lies in a slot.</summary>
    Picked = 1,

    /// <summary>Does not go with what was picked.</summary>
    Locked = 2,
}

/// <summary>A cell of the merge screens: in the list, in a slot, on its way between them, or the preview.</summary>
public abstract class MergeCell : Component
{
    public const float Size = 184;

    /// <summary>The red dot, and the sign on what is worn.</summary>
    public SceneObject noti = null!, equipedImg = null!;

    SceneObject shade = null!, pickedImg = null!, lockedImg = null!;
    UnifyItemState _state;

    public Action? clicked;

    public UnifyItemState State
    {
        get => _state;
        set
        {
            _state = value;
            shade.SetActive(value != UnifyItemState.Available);
            pickedImg.SetActive(value == UnifyItemState.Picked);
            lockedImg.SetActive(value == UnifyItemState.Locked);
        }
    }

    /// <summary>Lies above the picture.</summary>
    /// <param name="frame">Its outline is the shade's.</param>
    protected void AddMarks(EngineObject root, string frame)
    {
        var dark = root.Image(frame, Size / 2, Size / 2, Size, Size).Colour(0x2a1c3c, 0.68f).Hidden();
        shade = dark.Object;
        pickedImg = root.Image("ui/common/check", Size / 2, Size / 2, 92, 92).Hidden().Object;
        lockedImg = root.Image("ui/common/lock", Size / 2, Size / 2, 70, 70).Hidden().Object;
        equipedImg = WornMark(root, 154, 118, 54).Hidden().Object;
        noti = root.Badge(182, 8, 38).Object;       // beside the number of the rank
    }

    /// <summary>The player wears it.</summary>
    public static Image WornMark(EngineObject root, float x, float y, float size)
    {
        var mark = root.Image("Equipments/BackgroundTypeRarity/2", x, y, size, size);
        mark.Image("ui/common/type-armor", size / 2, size / 2, size * 2 / 3, size * 2 / 3).KeepsProportions = true;
        return mark;
    }
}

/// <summary>An item, or one unit of a material.</summary>
/// <param name="Unit">Which of the units.</param>
public sealed record MergePiece(EquipmentData? Item, MaterialData? Material = null, int Unit = 0)
{
    /// <summary>By which the server knows it.</summary>
    public string Id => Item?.dataId ?? Material!.id.ToString(System.Globalization.CultureInfo.InvariantCulture);
}

public sealed class UnifyItem : MergeCell
{
    EquipmentItem item = null!;
    MaterialItem material = null!;

    public void SetData(MergePiece piece)
    {
        item.Object.SetActive(piece.Item is not null);
        material.Object.SetActive(piece.Material is not null);
        if (piece.Item is { } data)
        {
            item.SetDataDowngrade(data, data.currentRarity, data.currentLevel);
        }
        else
        {
            material.SetData(piece.Material!);
        }
    }

    public static UnifyItem Make(EngineObject parent, float x, float y)
    {
        var root = parent.Group(x, y, Size, Size, "Piece");
        var cell = new UnifyItem { item = EquipmentItem.Make(root, Size / 2, Size / 2), material = MaterialItem.Make(root) };
        cell.item.isEquipedItem = true;     // no arrows that compare it with what is worn
        cell.item.clicked = () => cell.clicked?.Invoke();
        cell.material.Object.Get<Element>()!.Place(Size / 2, Size / 2);
        cell.material.quantity.Hidden();
        cell.material._button.AddListener(() => cell.clicked?.Invoke());
        cell.AddMarks(root, "Equipments/BackgroundRarity/1");
        return root.Object.Add(cell);
    }
}
