using Tile = Microsoft.Xna.Framework.Point;

namespace AshBastion.Game;

/// <summary>
/// Plays battles as a careful player would: keeps away from crowds, dodges what is announced, collects gems, goes through
/// open gates, chooses skills and closes what has to be closed. It only sees and presses what a player can.
/// </summary>
public sealed class Pilot : Component
{
    const int Ways = 16;
    const float ThinksEvery = 0.08f;        // seconds of the game
    const float Reacts = 0.6f;              // seconds of real time before it presses something
    static readonly float[] ahead = [0.15f, 0.4f, 0.8f];

    static readonly string[] fires = ["enemy_fire_pool", "trail", "AcidEnemy"];

    readonly List<SceneObject> shots = [], gems = [];
    Vector2 way;
    double thoughtAt;
    float waited;

    static GameController Game => GameController.instance!;
    static PlayerController Player => AIController.SharedInstance!.Player;

    /// <summary>Whether it takes the offers to come back to life that cost something.</summary>
    public bool revives;

    /// <summary>It plays the battle that is loaded now.</summary>
    public static Pilot TakeOver()
    {
        var pilot = new SceneObject("Pilot").Add(new Pilot());
        Player.pilot = pilot.Steer;
        return pilot;
    }

    // ---- screens ----

    public override void FrameTick()
    {
        var next = WhatToPress();
        waited = next is null ? 0 : waited + Time.UnscaledDelta;
        if (waited >= Reacts)
        {
            waited = 0;
            next!();
        }
    }

    Action? WhatToPress()
    {
        if (IsOpen(Game.powerupMenuPanel))
        {
            return ChooseSkill;
        }
        if (Game.RollIsOpen)
        {
            var roll = Game.skillRollUI;
            return Press(roll.remuseBtn) ?? Press(roll.tapToSkipBtn) ?? Press(roll.nextBtn);
        }
        if (IsOpen(Game.goldRollUI))
        {
            var roll = Game.goldRollUI;
            return Press(roll.remuseBtn) ?? Press(roll.nextNoAdsBtn) ?? Press(roll.tapToSkipBtn) ?? Press(roll.nextBtn);
        }
        if (IsOpen(Game.revivalUI))
        {
            var offer = Game.revivalUI.GetInChildren<RevivalUI>()!;
            return revives ? Press(offer.coinRevivalBtn) ?? Press(offer.gemRevivalBtn) : Press(offer.closeBtn);
        }
        if (IsOpen(Game.revivalSuperMonthlyCardUI))
        {
            return Press(Game.revivalSuperMonthlyCardUI.reviveBtn) ?? Press(Game.revivalSuperMonthlyCardUI.closeBtn);
        }
        if (IsOpen(Game.dailyTutorial))
        {
            return Press(Game.dailyTutorial!.tapToCloseBtn);
        }
        return IsOpen(Game.moveTutorialPanel) ? Press(Game.moveTutorialPanel!.closeBtn) : null;
    }

    static bool IsOpen(Panel? panel) => panel.Alive() && panel.Object.ActiveInHierarchy && panel.interactable;

    static Action? Press(Button button) => button.IsInteractable && button.Object.LocalScale.X > 0.9f ? button.Press : null;

    /// <summary>Evolutions first, then what is owned, then weapons before passives.</summary>
    static void ChooseSkill()
    {
        int best = -1;
        float most = float.MinValue;
        var menu = Game.powerupMenu;
        for (int i = 0; i < menu.toggles.Length; i++)
        {
            if (!menu.toggles[i].Object.ActiveInHierarchy || menu.toggles[i].Get<PowerupIcon>()?.data is not { } skill)
            {
                continue;
            }
            float worth = skill switch
            {
                EvoSkill => 100,
                ActiveSkill { currentLevel: > 0 } => 20 + skill.currentLevel,
                ActiveSkill => 15,
                PassiveEffects passive => SkillGenerator.Instance!.skillSelecteds.Exists(s => s is ActiveSkill a && a.prereqId == passive.id) ? 17 - passive.currentLevel : 10,
                _ => Player.playerHealth.HP < Player.playerHealth.maxHP * 0.5f == (skill.id == 1101) ? 2 : 1,
            };
            if (worth > most)
            {
                (best, most) = (i, worth);
            }
        }
        if (best >= 0)
        {
            menu.Choose(best);
        }
    }

    // ---- steering ----

    Vector2 Steer()
    {
        if (Time.Now - thoughtAt < ThinksEvery && Time.Now >= thoughtAt)
        {
            return way;
        }
        thoughtAt = Time.Now;
        var at = Player.Position2;
        Find.AllWithTag(Tags.EnemyShot, Cleared(shots));
        Find.AllWithTag(Tags.Pickup, Cleared(gems));
        var goal = NextStep(at, Goal(at, out float eagerness));
        if (AIController.aiComponents.Count == 0 && shots.Count == 0)
        {
            return way = (goal - at).Length() > 0.2f ? (goal - at).Unit() : Vector2.Zero;
        }
        float speed = Player.movementSpeed, best = float.MinValue;
        var chosen = Vector2.Zero;
        for (int i = 0; i <= Ways; i++)
        {
            var direction = i == Ways ? Vector2.Zero : Vec.FromAngle(360f / Ways * i);
            float worth = eagerness * ((goal - at).Length() - (goal - at - direction * speed * 0.4f).Length());
            worth += 0.15f * Vector2.Dot(direction, way); // no trembling between two equal ways
            foreach (float seconds in ahead)
            {
                worth -= Danger(at + direction * speed * seconds, seconds);
            }
            if (worth > best)
            {
                (best, chosen) = (worth, direction);
            }
        }
        return way = chosen;
    }

    static List<SceneObject> Cleared(List<SceneObject> list)
    {
        list.Clear();
        return list;
    }

    /// <summary>The open gate, else a chest, else where gems lie near each other, else the middle of the floor.</summary>
    Vector2 Goal(Vector2 at, out float eagerness)
    {
        if (MapBeginConfigure.Instance.OrNone()?.gate.OrNone() is { isOpened: true } gate)
        {
            eagerness = 3;
            return gate.Position2;
        }
        SceneObject? nearest = null;
        float least = float.MaxValue;
        foreach (var gem in gems)
        {
            float distance = (gem.Position2 - at).Length() - (gem.Get<SkillChest>() is null ? 0 : 12);
            if (distance < least)
            {
                (nearest, least) = (gem, distance);
            }
        }
        if (nearest is null && AIController.GetClosestAIPos(at) == Vector2.Zero && AIController.aiComponents is [{ } last, ..])
        {
            eagerness = 0.8f; // the last ones may be held somewhere: they have to be looked for
            return last.Position2;
        }
        eagerness = nearest is null ? 0.15f : 0.8f;
        return nearest?.Position2 ?? (MapBeginConfigure.Instance.Alive() ? Vector2.Zero : at);
    }

    // ---- the way round walls ----

    const int LooksAhead = 3; // tiles

    readonly Queue<Tile> open = [];
    int[] distances = [];
    TileMap? measured;
    Tile measuredFrom;

    /// <summary>A point on the way, so near that nothing stands between.</summary>
    Vector2 NextStep(Vector2 at, Vector2 goal)
    {
        if (MapBeginConfigure.Instance.OrNone()?.obstacleTile is not { } map)
        {
            return goal;
        }
        Tile from = map.CellAt(at), to = map.CellAt(goal);
        if (!ReferenceEquals(measured, map) || measuredFrom != to)
        {
            Measure(map, to);
        }
        var cell = from;
        for (int i = 0; i < LooksAhead; i++)
        {
            var next = cell;
            for (int side = 0; side < 4; side++)
            {
                var beside = Beside(cell, side);
                if (DistanceAt(map, beside) < DistanceAt(map, next))
                {
                    next = beside;
                }
            }
            if (next == cell)
            {
                return i == 0 ? goal : map.Centre(cell.X, cell.Y);
            }
            cell = next;
        }
        return map.Centre(cell.X, cell.Y);
    }

    static Tile Beside(Tile cell, int side) => side switch
    {
        0 => new Tile(cell.X + 1, cell.Y),
        1 => new Tile(cell.X - 1, cell.Y),
        2 => new Tile(cell.X, cell.Y + 1),
        _ => new Tile(cell.X, cell.Y - 1),
    };

    int DistanceAt(TileMap map, Tile cell) =>
        (uint)cell.X < (uint)map.Width && (uint)cell.Y < (uint)map.Height ? distances[cell.Y * map.Width + cell.X] : int.MaxValue;

    void Measure(TileMap map, Tile goal)
    {
        (measured, measuredFrom) = (map, goal);
        distances = new int[map.Width * map.Height];
        Array.Fill(distances, int.MaxValue);
        goal = new Tile(Math.Clamp(goal.X, 0, map.Width - 1), Math.Clamp(goal.Y, 0, map.Height - 1));
        distances[goal.Y * map.Width + goal.X] = 0;
        open.Clear();
        open.Enqueue(goal);
        while (open.TryDequeue(out var cell))
        {
            for (int side = 0; side < 4; side++)
            {
                var next = Beside(cell, side);
                if ((uint)next.X < (uint)map.Width && (uint)next.Y < (uint)map.Height && !map[next.X, next.Y] && distances[next.Y * map.Width + next.X] == int.MaxValue)
                {
                    distances[next.Y * map.Width + next.X] = distances[cell.Y * map.Width + cell.X] + 1;
                    open.Enqueue(next);
                }
            }
        }
    }

    // ---- what to keep away from ----

    float Danger(Vector2 place, float seconds)
    {
        float danger = 0;
        var enemies = AIController.aiComponents;
        for (int i = 0; i < enemies.Count; i++)
        {
            var enemy = enemies[i];
            if (enemy.Object.Tag == Tags.Fence)
            {
                danger += Close(place, enemy.Position2, 1.2f, 6);
                continue;
            }
            var there = enemy.Position2 + (enemy.moveComponent is { } move ? move.vector * seconds : Vector2.Zero);
            danger += enemy.enemyType switch
            {
                EnemyType.Mob => Close(place, there, 2.4f, 2.2f),
                EnemyType.Elite => Close(place, there, 4, 3),
                _ => Close(place, there, 6, 5),
            };
        }
        foreach (var shot in shots)
        {
            var speed = shot.Get<MoveComponent2D>()?.vector ?? Vector2.Zero;
            danger += Close(place, shot.Position2 + speed * seconds, 1.5f, 6);
        }
        if (ObjectPooler.SharedInstance.OrNone()?.GetAllPooledObjects("redCircle") is { } circles)
        {
            foreach (var circle in circles)
            {
                if (circle.ActiveInHierarchy)
                {
                    danger += Close(place, circle.Position2, 3.4f * circle.WorldScale.X, 8);
                }
            }
        }
        foreach (string fire in fires)
        {
            if (ObjectPooler.SharedInstance.OrNone()?.GetAllPooledObjects(fire) is not { } pools)
            {
                continue;
            }
            foreach (var pool in pools)
            {
                if (pool.ActiveInHierarchy)
                {
                    danger += Close(place, pool.Position2, 2, 9);
                }
            }
        }
        if (MapBeginConfigure.Instance.OrNone()?.currentMap.OrNone() is { } floor)
        {
            foreach (var trap in floor.traps)
            {
                danger += Close(place, trap, 1.9f, 8);
            }
        }
        return danger + Walls(place);
    }

    /// <summary>Grows towards a thing from 0 at its reach.</summary>
    static float Close(Vector2 place, Vector2 thing, float reach, float weight)
    {
        float square = (place - thing).LengthSquared();
        return square >= reach * reach ? 0 : weight * (1 - MathF.Sqrt(square) / reach);
    }

    static float Walls(Vector2 place)
    {
        if (MapBeginConfigure.Instance.OrNone() is not { } floor)
        {
            return 0;
        }
        // Corners are where careful players die.
        var room = Vector2.Min(place - floor.LimitBottomLeft, floor.LimitTopRight - place);
        float edge = Math.Min(room.X, room.Y);
        float danger = edge < 0 ? 4 : edge < 3 ? (3 - edge) * 0.4f : 0;
        if (room.X < 4 && room.Y < 4)
        {
            danger += 0.6f;
        }
        return danger + (floor.obstacleTile?.HasTile(place) == true ? 3 : 0);
    }
}
