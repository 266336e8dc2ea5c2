using Tile = Microsoft.Xna.Framework.Point;

namespace AshBastion.Game;

/// <summary>
/// Plays battles as a careful player would: keeps away from crowds, dodges what is announced, collects gems, goes through
/// open gates, chooses skills and closes what has to be closed. It only sees and presses what a player can.
/// </summary>
public sealed class Pilot : Component
{
    const int Ways = 16;
    const float ThinksEvery = 0.1f;         // seconds of the game
    const float Reacts = 0.6f;              // seconds of real time before it presses something
    const float Reflex = 0.2f;              // seconds of the game from seeing to steering
    static readonly float[] ahead = [0.1f, 0.25f, 0.4f, 0.6f, 0.8f], later = [1.1f, 1.4f, 1.8f];

    static readonly string[] fires = ["enemy_fire_pool", "trail", "AcidEnemy"];

    readonly List<SceneObject> shots = [], gems = [];
    readonly Queue<(int At, Vector2 Way)> decided = [];
    Vector2 way, steered;
    int steps, thoughtAt;       // physics steps: in frames it would be quicker on one screen than on another
    double emptySince;
    float waited;

    static GameController Game => GameController.instance!;
    static PlayerController Player => AIController.SharedInstance!.Player;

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
            return Press(offer.closeBtn);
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
        steps++;
        if (steps - thoughtAt >= Steps(ThinksEvery))
        {
            decided.Enqueue((steps, Decide()));
        }
        while (decided.TryPeek(out var due) && steps - due.At >= Steps(Reflex))
        {
            steered = decided.Dequeue().Way;
        }
        return steered;

        static int Steps(float seconds) => (int)MathF.Round(seconds / Time.Step);
    }

    Vector2 Decide()
    {
        thoughtAt = steps;
        var at = Inside(Player.Position2 + Player.Stride(steered) * Reflex); // where the decision will find him
        if (MapBeginConfigure.Instance.OrNone()?.obstacleTile?.HasTile(at) == true)
        {
            at = Player.Position2; // a wall held him
        }
        Find.AllWithTag(Tags.EnemyShot, Cleared(shots));
        Find.AllWithTag(Tags.Pickup, Cleared(gems));
        var here = Player.Position2;
        var goal = NextStep(here, Goal(here, out float eagerness));
        if (AIController.aiComponents.Count == 0 && shots.Count == 0)
        {
            return way = (goal - at).Length() > 0.7f ? (goal - here).Unit() : Vector2.Zero;
        }
        Look(at);
        var mark = Player.gun.Kind.Aim == GunAim.Nearest ? Vector2.Zero : Mark(here);
        if (mark != Vector2.Zero && TurnsTo(at, mark) is { } turn)
        {
            return turn;
        }
        float best = float.MinValue;
        var chosen = Vector2.Zero;
        for (int i = 0; i <= Ways; i++)
        {
            var direction = i == Ways ? Vector2.Zero : Vec.FromAngle(360f / Ways * i);
            var stride = Player.Stride(direction);
            float worth = eagerness * ((goal - at).Length() - (goal - at - direction * 1.6f).Length());
            worth += 0.15f * Vector2.Dot(direction, way); // no trembling between two equal ways
            worth += Faces(i == Ways ? Player.lastDirection.XY().Unit() : direction, mark);
            foreach (float seconds in ahead)
            {
                worth -= 0.6f * Danger(at, Inside(at + stride * seconds), seconds);
            }
            foreach (var (place, speed) in flying)
            {
                worth -= Crossing(place - at, speed - stride);
            }
            if (worth > best)
            {
                worth -= WayOut(at, Inside(at + stride * ahead[^1]));
            }
            if (worth > best)
            {
                (best, chosen) = (worth, direction);
            }
        }
        return way = chosen;
    }

    /// <summary>The closest enemy, or the boss in reach while nothing else is upon him.</summary>
    static Vector2 Mark(Vector2 here)
    {
        const float Upon = 2.5f;
        var closest = AIController.GetClosestAIPos(here) is var enemy && enemy != Vector2.Zero ? enemy - here : Vector2.Zero;
        return closest.Length() > Upon && AIController.aiComponents.Find(e => e.enemyType == EnemyType.Boss) is { } boss && (boss.Position2 - here).Length() < Reach() + 1
            ? boss.Position2 - here : closest;
    }

    /// <summary>
    /// Most guns shoot where the gunner looks: who has one turns to his enemy for the moment of the shot, and away again.
    /// It is one short step, so that only what is very close forbids it.
    /// </summary>
    /// <param name="mark">From him to the closest.</param>
    Vector2? TurnsTo(Vector2 at, Vector2 mark)
    {
        const float Bold = 3;
        float next = NextShot();
        bool isLed = Player.gun.Kind.Aim == GunAim.ToAndFro && !Player.ammo.outOfAmmo && Player.gun.vectorKatana != Vector2.Zero; // the first cut leads all others
        if (isLed || mark.Length() > Reach() + 1 || Math.Abs(next - Reflex - ThinksEvery / 2) > ThinksEvery)
        {
            return null;
        }
        var turn = mark.Unit();
        if (Player.gun.Kind.Aim == GunAim.ToAndFro && Danger(at, at - turn, Reflex) < Danger(at, at + turn, Reflex))
        {
            turn = -turn;
        }
        var stride = Player.Stride(turn);
        float danger = Danger(at, Inside(at + stride * 2 * ThinksEvery), 2 * ThinksEvery);
        foreach (var (place, speed) in flying)
        {
            danger += Crossing(place - at, speed - stride) / 2;
        }
        return danger < Bold ? turn : null;
    }

    /// <summary>What it is worth to look at the enemy with a gun that hardly pauses.</summary>
    static float Faces(Vector2 direction, Vector2 mark) =>
        mark == Vector2.Zero || Player.gun.Kind.Aim == GunAim.ToAndFro || Player.gun.shotCooldown >= 2 * ThinksEvery || mark.Length() > Reach() + 1 ? 0 : 0.6f * Vector2.Dot(direction, mark.Unit());

    float NextShot()
    {
        if (!Player.ammo.outOfAmmo)
        {
            emptySince = Time.Now;
            return Player.gun.nextShot;
        }
        return (float)(emptySince - Time.Now) + Player.gun.shotCooldown + Player.gun.reloadDuration; // the bar above him tells
    }

    /// <summary>How near a shot comes within a second when both go on as they do.</summary>
    /// <param name="gap">From the player to the shot.</param>
    static float Crossing(Vector2 gap, Vector2 speed)
    {
        gap += speed * Reflex;
        float square = speed.LengthSquared(), when = square < 0.01f ? 0 : Math.Clamp(-Vector2.Dot(gap, speed) / square, 0, 1);
        return Close(gap + speed * when, Vector2.Zero, 1.3f, 14) * (1.2f - when);
    }

    /// <summary>How dangerous the best way on is, from where a step leads: nobody backs into a corner who sees it coming.</summary>
    float WayOut(Vector2 at, Vector2 from)
    {
        float least = float.MaxValue;
        for (int i = 0; i < Ways; i += 2)
        {
            var stride = Player.Stride(Vec.FromAngle(360f / Ways * i));
            float danger = 0;
            foreach (float seconds in later)
            {
                danger += 0.6f * Danger(at, Inside(from + stride * (seconds - ahead[^1])), seconds);
            }
            least = Math.Min(least, danger);
        }
        return least;
    }

    static Vector2 Inside(Vector2 place) => Edges() is var (low, high) ? Vector2.Clamp(place, low, high) : place;

    /// <summary>Where nobody walks on: the edges of the floor, of the lane, or of a boss's fence.</summary>
    static (Vector2 Low, Vector2 High)? Edges()
    {
        if (MapBeginConfigure.Instance.OrNone() is { } floor)
        {
            return (floor.LimitBottomLeft, floor.LimitTopRight);
        }
        var (low, high) = (Player.limitBottomLeftRange, Player.limitTopRightRange);
        if (Player.isBossSpawning && low != high)
        {
            return (low, high);
        }
        return SelectedMap.Stage!.stageType == MapType.vertical ? (low with { Y = float.MinValue / 4 }, high with { Y = float.MaxValue / 4 }) : null;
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
        var boss = AIController.aiComponents.Find(enemy => enemy.enemyType == EnemyType.Boss);
        SceneObject? nearest = null;
        float least = boss is null ? float.MaxValue : 5; // a gem in a corner must not keep him from the fight
        foreach (var gem in gems)
        {
            float distance = (gem.Position2 - at).Length() - (gem.Get<SkillChest>() is null ? 0 : 12);
            if (distance < least)
            {
                (nearest, least) = (gem, distance);
            }
        }
        if (nearest is null && AIController.aiComponents is { Count: > 0 and < 6 } few && few[0] is { enemyType: not EnemyType.Boss } last && (last.Position2 - at).Length() > 8)
        {
            eagerness = 0.8f; // the last ones may be held somewhere: they have to be looked for
            return last.Position2;
        }
        if (nearest is null && boss is not null && (boss.Position2 - at).Length() > Reach() * (Player.gun.Kind.Aim == GunAim.Nearest ? 0.9f : 0.75f))
        {
            eagerness = Player.gun.Kind.Aim == GunAim.Nearest ? 1.2f : 2; // whoever fights at arm's length has to go there
            return boss.Position2;
        }
        eagerness = nearest is null ? 0.15f : 0.8f;
        return nearest?.Position2 ?? (MapBeginConfigure.Instance.OrNone()?.currentMap.OrNone() is { } floor ? RestingPlace(floor) : at);
    }

    /// <summary>How far away the gun still hits without luck.</summary>
    static float Reach()
    {
        var gun = Player.gun;
        return gun.Kind.Pattern == GunPattern.Lash ? gun.Kind.Reach + 1 : Math.Min(10, gun.gunData.projectilesFightSpeed[0] * gun.gunData.duration[0]);
    }

    /// <summary>The middle of the floor, or beside it where spikes are.</summary>
    static Vector2 RestingPlace(MapDesign floor)
    {
        var place = Vector2.Zero;
        while (floor.traps.Exists(trap => (trap - place).Length() < 3))
        {
            place.Y -= 1;
        }
        return place;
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
        if (distances.Length != map.Width * map.Height)
        {
            distances = new int[map.Width * map.Height];
        }
        var traps = MapBeginConfigure.Instance!.currentMap.OrNone()?.traps;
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
                if ((uint)next.X < (uint)map.Width && (uint)next.Y < (uint)map.Height && !map[next.X, next.Y] && !IsSpiked(next) && distances[next.Y * map.Width + next.X] == int.MaxValue)
                {
                    distances[next.Y * map.Width + next.X] = distances[cell.Y * map.Width + cell.X] + 1;
                    open.Enqueue(next);
                }
            }
        }
        return;

        bool IsSpiked(Tile cell)
        {
            var centre = map.Centre(cell.X, cell.Y);
            for (int i = 0; i < (traps?.Count ?? 0); i++)
            {
                if (Math.Abs(traps![i].X - centre.X) < 2 && Math.Abs(traps[i].Y - centre.Y) < 2)
                {
                    return true;
                }
            }
            return false;
        }
    }

    // ---- what to keep away from ----

    /// <summary>Something to keep away from. A hunter follows, everything else goes on as it does.</summary>
    readonly record struct Threat(Vector2 At, Vector2 Speed, float Reach, float Weight, bool Hunts = false);

    readonly List<Threat> threats = [];
    readonly List<(Vector2 Place, Vector2 Speed)> flying = [];

    /// <summary>Notes all that can matter within the next two seconds.</summary>
    void Look(Vector2 at)
    {
        threats.Clear();
        flying.Clear();
        float stride = Player.Stride(Vector2.UnitX).X;
        bool isBold = Reach() < 9;      // whoever fights at arm's length stays near a boss
        foreach (var enemy in AIController.aiComponents)
        {
            LookAt(enemy, stride, isBold);
        }
        foreach (var shot in shots)
        {
            flying.Add((shot.Position2, shot.Get<MoveComponent2D>()?.vector ?? Vector2.Zero));
        }
        LookAtGround();
        threats.RemoveAll(threat => (threat.At - at).Length() >= threat.Reach + (stride + threat.Speed.Length()) * later[^1]);
    }

    void LookAt(AIComponent enemy, float stride, bool isBold)
    {
        const float Touch = 3;
        var place = enemy.Position2;
        if (enemy.Object.Tag == Tags.Fence)
        {
            threats.Add(new(place, Vector2.Zero, 1.2f, 6));
            return;
        }
        var speed = enemy.moveComponent?.vector ?? Vector2.Zero;
        bool hunts = speed.Length() < stride;
        var (reach, weight) = enemy.enemyType switch
        {
            EnemyType.Mob => (2.4f, 2.2f),
            EnemyType.Elite => (4, 3),
            _ => (5, isBold ? 3.5f : 7),
        };
        threats.Add(new(place, speed, reach, weight, hunts));
        if (isBold && enemy.enemyType != EnemyType.Mob)
        {
            threats.Add(new(place, speed, Touch, 8, hunts));     // near, but not at his skin
        }
        if (enemy.arrowAttack.OrNone() is { ActiveInHierarchy: true } lane && lane.Get<ArrowSkillBoss>() is { } charge)
        {
            for (int step = 2; step <= 14; step += 2)
            {
                threats.Add(new(place + charge.direction * step, Vector2.Zero, 3.2f, 4));
            }
        }
    }

    /// <summary>What is announced there, burns, or pricks.</summary>
    void LookAtGround()
    {
        var pools = ObjectPooler.SharedInstance.OrNone();
        foreach (var circle in pools?.GetAllPooledObjects("redCircle") ?? [])
        {
            if (circle.ActiveInHierarchy)
            {
                // It is drawn where the feet are, and any part of him that is inside gets hurt.
                threats.Add(new(circle.Position2 + new Vector2(0, MapDesign.FeetBelow), Vector2.Zero, 3 * circle.WorldScale.X + 1, 8));
            }
        }
        foreach (var fire in fires.SelectMany(fire => pools?.GetAllPooledObjects(fire) ?? []).Where(static fire => fire.ActiveInHierarchy))
        {
            threats.Add(new(fire.Position2, Vector2.Zero, 2, 9));
        }
        foreach (var trap in MapBeginConfigure.Instance.OrNone()?.currentMap.OrNone()?.traps ?? [])
        {
            threats.Add(new(trap + new Vector2(0, -0.3f), Vector2.Zero, 2.6f, 45));
        }
    }

    /// <param name="at">Where the player is now.</param>
    /// <param name="place">Where he might be after the seconds.</param>
    float Danger(Vector2 at, Vector2 place, float seconds)
    {
        float danger = 0;
        seconds += Reflex;
        foreach (var threat in threats)
        {
            var there = threat.At + threat.Speed * seconds;
            if (threat.Hunts)
            {
                var gap = (at + place) / 2 - threat.At; // it turns while the player walks
                float step = threat.Speed.Length() * seconds, far = gap.Length();
                there = far <= step ? threat.At + gap : threat.At + gap * (step / far);
            }
            danger += Close(place, there, threat.Reach, threat.Weight);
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
        if (Edges() is not var (low, high))
        {
            return 0;
        }
        // Corners are where careful players die.
        var room = Vector2.Min(place - low, high - place);
        float edge = Math.Min(room.X, room.Y);
        float danger = edge < 0 ? 4 : edge < 3 ? (3 - edge) * 0.4f : 0;
        if (room.X < 4 && room.Y < 4)
        {
            danger += 0.6f;
        }
        return danger + (MapBeginConfigure.Instance.OrNone()?.obstacleTile?.HasTile(place) == true ? 3 : 0);
    }
}
