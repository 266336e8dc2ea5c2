using System.Runtime.CompilerServices;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace AshBastion.Engine;

/// <summary>
/// Gathers what one texture holds, so that it goes to the device at once. A picture may only be drawn earlier than it was
/// asked for where nothing in between touches it: a coarse grid over the window tells.
/// </summary>
sealed class DrawOrder
{
    const int Cells = 64;           // each way: a row of the grid is one number
    const int Reach = 48;           // how many groups back a picture may go

    struct Group
    {
        public Page Page;
        public short Clip;
        public int First, Last;
    }

    Group[] groups = new Group[64];
    ulong[] grid = new ulong[64 * Cells];
    float columns, rows;

    public int Count { get; private set; }

    /// <summary>The first picture of a group.</summary>
    public int this[int group] => groups[group].First;

    public void Begin(Viewport window)
    {
        Count = 0;
        columns = Cells / (float)Math.Max(1, window.Width);
        rows = Cells / (float)Math.Max(1, window.Height);
    }

    /// <param name="bounds">Left, top, right, bottom in the window's pixels.</param>
    /// <returns>After which picture of its group it is drawn, or -1 if it begins one.</returns>
    public int Add(Page page, short clip, in Vector4 bounds, int picture)
    {
        int left = Cell(bounds.X * columns), right = Cell(bounds.Z * columns), top = Cell(bounds.Y * rows), bottom = Cell(bounds.W * rows);
        ulong wide = ulong.MaxValue >> Cells - 1 - (right - left) << left;
        for (int g = Count - 1; g >= Math.Max(0, Count - Reach); g--)
        {
            ref Group group = ref groups[g];
            if (ReferenceEquals(group.Page, page) && group.Clip == clip)
            {
                Mark(g, top, bottom, wide);
                int before = group.Last;
                group.Last = picture;
                return before;
            }
            if (IsTouched(g, top, bottom, wide))
            {
                break;
            }
        }
        if (Count == groups.Length)
        {
            Array.Resize(ref groups, Count * 2);
            Array.Resize(ref grid, Count * 2 * Cells);
        }
        groups[Count] = new Group { Page = page, Clip = clip, First = picture, Last = picture };
        Array.Clear(grid, Count * Cells, Cells);
        Mark(Count++, top, bottom, wide);
        return -1;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static int Cell(float at) => Math.Clamp((int)at, 0, Cells - 1);

    void Mark(int group, int top, int bottom, ulong wide)
    {
        for (int i = group * Cells + top; i <= group * Cells + bottom; i++)
        {
            grid[i] |= wide;
        }
    }

    bool IsTouched(int group, int top, int bottom, ulong wide)
    {
        for (int i = group * Cells + top; i <= group * Cells + bottom; i++)
        {
            if ((grid[i] & wide) != 0)
            {
                return true;
            }
        }
        return false;
    }
}
