using System.Collections;

namespace AshBastion.Game;

/// <summary>
/// The ring of a chest's roll: a light runs round sixteen slots and stops on those that were drawn before. All of it runs
/// in real time, because the battle stands still.
/// </summary>
public sealed partial class RollRing : Component
{
    public const int Slots = 16;

    const float LitTime = 0.06f;        // seconds in which a light stands before it fades

    /// <summary>The times of a roll, in seconds. A step leads from light to light.</summary>
    /// <param name="Chase">The step of three lights that chase each other; <paramref name="AfterChase"/> is the rest behind them.</param>
    /// <param name="Lap">The step in a fast lap.</param>
    /// <param name="Approach">The step before a light slows down to its slot.</param>
    /// <param name="Glow">How long a light fades; <paramref name="GlowOfFive"/> in the laps before five results.</param>
    /// <param name="BetweenThree">Between two landings of three, beside their way.</param>
    /// <param name="WayOfFive">For each light on the way of the first of five.</param>
    /// <param name="Growth">Of the ring, when it opens.</param>
    /// <param name="FirstSlot">Until the first slots grow; <paramref name="NextSlot"/> until the next ones, <paramref name="SlotGrowth"/> for each.</param>
    /// <param name="HornFirst">The horn calls at the start of five, and not before their laps.</param>
    /// <param name="HoldsBreath">Before five land, the time between the last two landings of the roll before passes once more.</param>
    public sealed record Pace(float Chase, float AfterChase, float Lap, float Approach, float Glow, float BetweenThree,
        int LapsOfFive, float GlowOfFive, float WayOfFive, float BetweenFive, float Growth, float FirstSlot, float NextSlot, float SlotGrowth,
        bool HornFirst, bool HoldsBreath)
    {
        public static readonly Pace Skills = new(Chase: 0.075f, AfterChase: 0, Lap: 0.04f, Approach: 0.03f, Glow: 0.2f, BetweenThree: 0.2f,
            LapsOfFive: 7, GlowOfFive: 0.3f, WayOfFive: 0.02f, BetweenFive: 0.4f, Growth: 0.3f, FirstSlot: 0.2f, NextSlot: 0.05f, SlotGrowth: 0.25f,
            HornFirst: false, HoldsBreath: true);

        public static readonly Pace Gold = new(Chase: 0.1f, AfterChase: 0.3f, Lap: 0.05f, Approach: 0.05f, Glow: 0.4f, BetweenThree: 1,
            LapsOfFive: 4, GlowOfFive: 0.4f, WayOfFive: 0.05f, BetweenFive: 0.6f, Growth: 0.25f, FirstSlot: 0.25f, NextSlot: 0.1f, SlotGrowth: 0.2f,
            HornFirst: true, HoldsBreath: false);
    }

    public Pace pace = Pace.Skills;

    /// <summary>The pictures on the slots, clockwise from the upper left corner.</summary>
    public Image[] icons = [];

    public Image[] frames = [], glows = [], bgSelects = [], lamps = [];
    public Image star = null!, aura = null!, rays = null!;
    public SceneObject[] fireworks = [];
    public SceneObject skull = null!, jaw = null!;
    public Color beginColor = Colors.Rgb(0xfff2b0), endColor = Colors.Rgb(0xffc94d, 0);

    /// <summary>Nothing lights up any more.</summary>
    public bool Stopped { get; private set; } = true;

    sealed record Flash(int Light, double At, float Length);

    readonly List<Flash> coming = [];
    readonly (double At, float Length)[] lit = new (double, float)[Slots];
    double tickUntil, starUntil;
    float between;      // seconds from one landing to the next
    Vector3 starFrom, starTo;
    Action? landed;
    SoundName battleMusic;

    // ---- what its screen calls ----

    /// <summary>Where so many results land: five side by side, fewer anywhere.</summary>
    public static List<int> DrawSlots(int count)
    {
        var slots = new List<int>(count);
        int start = Rng.Range(0, Slots);
        while (slots.Count < count)
        {
            int slot = count == 5 ? (start + slots.Count) % Slots : Rng.Range(0, Slots);
            if (!slots.Contains(slot))
            {
                slots.Add(slot);
            }
        }
        return slots;
    }

    /// <summary>Gives the battle its music back, and lets it go on if no other screen waits.</summary>
    public void Close()
    {
        AudioManager.Instance.FadeOutSounds(0.4f);
        AudioManager.Instance.PlayMusic(battleMusic);
        RunSnapshot.KeepSoon();
        if (!GameController.instance!.ModalClosed())
        {
            PauseController.SharedInstance!.UnPause();
        }
    }

    /// <summary>Clears the ring and lets it grow in, two waves of slots at once.</summary>
    public void Open()
    {
        var audio = AudioManager.Instance;
        if (audio.MusicSound != SoundName.Lucky_Train_BGM)
        {
            battleMusic = audio.MusicSound;
        }
        audio.FadeOutSounds(0.4f);      // the fanfare of a floor on which the chest lay
        audio.PlayMusic(SoundName.Lucky_Train_BGM);
        StopAllRoutines();
        Stopped = true;
        coming.Clear();
        Array.Clear(lit);
        ShowLights();
        HideEffects();
        foreach (var frame in bgSelects)
        {
            frame.Object.SetActive(false);
        }
        Object.LocalScale = Vector3.Zero;
        Tweens.Scale(Object, 1, pace.Growth).SetUnscaled().SetEase(Ease.OutQuad);
        for (int i = 0; i < Slots; i++)
        {
            int slot = (i + 6) % Slots;
            float delay = pace.FirstSlot + i % 8 * pace.NextSlot;
            icons[slot].Object.LocalScale = frames[slot].Object.LocalScale = Vector3.Zero;
            Tweens.Scale(icons[slot].Object, 1, pace.SlotGrowth).SetUnscaled().SetEase(Ease.OutSine).SetDelay(delay);
            Tweens.Scale(frames[slot].Object, 1, pace.SlotGrowth).SetUnscaled().SetEase(Ease.OutSine).SetDelay(delay);
        }
    }

    /// <summary>Runs until every slot of the list has been hit, then calls back, unless it was skipped.</summary>
    public void Spin(List<int> slots, Action onLanded)
    {
        Stopped = false;
        landed = onLanded;
        tickUntil = Time.Real + 3;
        StartRoutine(slots.Count >= 5 ? Five(slots) : slots.Count > 1 ? Three(slots) : One(slots));
    }

    /// <summary>Ends the chase; the frames stand on their slots at once.</summary>
    public void Skip(List<int> slots)
    {
        Stop();
        for (int i = 0; i < slots.Count && i < bgSelects.Length; i++)
        {
            Put(bgSelects[i], slots[i]);
            bgSelects[i].Object.LocalScale = Vector3.One;
        }
    }

    public void Stop()
    {
        Stopped = true;
        coming.Clear();
        Array.Clear(lit);
        ShowLights();
        HideEffects();
    }

    void HideEffects()
    {
        star.Object.SetActive(false);
        aura.Object.SetActive(false);
        rays.Object.SetActive(false);
        foreach (var lamp in lamps)
        {
            lamp.Object.SetActive(false);
        }
        foreach (var firework in fireworks)
        {
            firework.SetActive(false);
        }
    }

    // ---- the lights ----

    void Light(int light, float after, float length)
    {
        if (!Stopped)       // a chase that was skipped runs on to its end
        {
            coming.Add(new Flash(light % Slots, Time.Real + after, length));
        }
    }

    public override void FrameTick()
    {
        bool ticks = false;     // once for all that light up together
        for (int i = 0; i < coming.Count; i++)
        {
            var flash = coming[i];
            if (Time.Real < flash.At)
            {
                continue;
            }
            coming.RemoveAt(i--);
            lit[flash.Light] = (flash.At, flash.Length);
            ticks = Time.Real < tickUntil;
            (starFrom, starTo, starUntil) = (star.Object.LocalPosition, glows[flash.Light].Object.LocalPosition, Time.Real + 0.05);
            star.Object.LocalRotation = (starTo - starFrom).XY().Angle();
            star.Object.SetActive(true);
        }
        if (ticks)
        {
            AudioManager.Instance.PlaySound(SoundName.Lucky_Train_1_Spin);
        }
        ShowLights();
        if (star.Object.ActiveSelf)
        {
            star.Object.LocalPosition = Vector3.Lerp(starTo, starFrom, (float)Math.Clamp((starUntil - Time.Real) / 0.05, 0, 1));
        }
        aura.Object.LocalRotation += 120 * Time.UnscaledDelta;
    }

    void ShowLights()
    {
        for (int i = 0; i < Slots; i++)
        {
            var (at, length) = lit[i];
            float age = (float)(Time.Real - at);
            glows[i].Color = at == 0 || age > length + LitTime ? endColor : Color.Lerp(beginColor, endColor, Math.Clamp((age - LitTime) / length, 0, 1));
        }
    }

    // ---- the chases ----

    IEnumerator One(List<int> slots)
    {
        float t = 0;
        for (int lap = 0; lap < 7; lap++)
        {
            for (int j = 0; j < Slots; j++)
            {
                if (lap > 0 || j > 0)
                {
                    t += lap > 0 ? 0.03f : Math.Max(0.2f - 0.005f * j, 0.1f) - 0.07f; // it gathers speed
                }
                Light(j, t, 0.4f);
            }
        }
        yield return Wait.RealSeconds(t);
        yield return Land(1, slots, 0, true);
    }

    IEnumerator Three(List<int> slots)
    {
        AudioManager.Instance.PlaySound(SoundName.Lucky_Train_3_Spin);
        const int steps = 2 * Slots;
        for (int k = 1; k <= steps; k++)
        {
            foreach (int start in new[] { 3, 8, 13 })
            {
                Light(start + k - 1, pace.Chase * k, pace.Glow);
            }
        }
        yield return Wait.RealSeconds(pace.Chase * steps + pace.AfterChase);
        StartRoutine(BlinkLamps());
        float t = Laps(2, 0.05f, 0.4f, 0);
        yield return Wait.RealSeconds(t);
        between = 0;
        for (int i = 0; i < slots.Count; i++)
        {
            yield return Wait.RealSeconds(between);
            between = (slots[i] + 2 * Slots + 5) * 0.05f + pace.BetweenThree;
            StartRoutine(Land(3, slots, i, i == slots.Count - 1));
        }
    }

    IEnumerator Five(List<int> slots)
    {
        rays.Object.SetActive(true);
        if (pace.HornFirst)
        {
            Horn();
        }
        for (int k = 0; k < fireworks.Length; k++)
        {
            StartRoutine(Firework(fireworks[k], 2 * k));
        }
        for (int wave = 0; wave < 2; wave++)
        {
            for (int j = 0; j < Slots; j++)
            {
                Light(j, 0.98f * wave + 0.06f * Math.Abs(j - 8), 0.4f);
            }
        }
        yield return Wait.RealSeconds(1.96f);
        for (int wave = 0; wave < 3; wave++)
        {
            for (int j = 0; j < Slots; j++)
            {
                Light(j, 0.8f * wave, 0.5f);
            }
        }
        yield return Wait.RealSeconds(2.4f);
        if (!pace.HornFirst && !Stopped)
        {
            Horn();
        }
        for (int bar = 1; bar <= 5; bar++)
        {
            for (int j = 0; j < bar; j++)
            {
                Light(j, 0.5f * bar, 0.4f);
            }
        }
        yield return Wait.RealSeconds(3);
        yield return Wait.RealSeconds(Laps(pace.LapsOfFive, pace.Lap, pace.GlowOfFive, 0) + (pace.HoldsBreath ? between : 0));
        // The last drawn lands first, with an approach; the others follow at once.
        for (int i = slots.Count - 1; i >= 0; i--)
        {
            bool first = i == slots.Count - 1;
            StartRoutine(first ? Land(0, slots, i, false) : Hit(slots, i, i == 0));
            between = (first ? (Slots + slots[i] + 4) * pace.WayOfFive : 0) + pace.BetweenFive;
            yield return Wait.RealSeconds(between);
        }
    }

    /// <summary>Lets the light run round; gives the time of its last flash.</summary>
    float Laps(int count, float step, float length, float from)
    {
        for (int i = 0; i < count * Slots; i++)
        {
            Light(i, from + step * i, length);
        }
        return from + step * Math.Max(0, count * Slots - 1);
    }

    /// <summary>Some more laps, then slower and slower up to the slot.</summary>
    IEnumerator Land(int number, List<int> slots, int which, bool last)
    {
        if (Stopped)
        {
            yield break;
        }
        if (number > 1)
        {
            yield return Wait.RealSeconds(Laps(number - 1, pace.Lap, pace.Glow, pace.Lap));
        }
        float t = 0, extra = 0;
        int end = slots[which] + 1;
        for (int k = 0; k < end; k++)
        {
            if (k > end - 5)
            {
                extra += (k - end + 5) * pace.Approach;
            }
            t += extra + pace.Approach;
            Light(k, t, extra + pace.Glow);
        }
        yield return Wait.RealSeconds(t);
        yield return Hit(slots, which, last);
    }

    IEnumerator Hit(List<int> slots, int which, bool last)
    {
        if (Stopped)
        {
            yield break;
        }
        AudioManager.Instance.PlaySound(SoundName.Lucky_Train_Skill_Pick);
        Put(aura, slots[which]);
        var frame = bgSelects[which];
        Put(frame, slots[which]);
        Tweens.Cancel(frame.Object);
        frame.Object.LocalScale = Vector3.One;
        Tweens.Scale(frame.Object, 1.3f, 0.2f).SetUnscaled().SetEase(Ease.InOutBack).SetLoops(2)
            .OnComplete(() => Tweens.Scale(frame.Object, 1, 0.2f).SetUnscaled().SetEase(Ease.InOutBack));
        yield return Wait.RealSeconds(0.5f);
        aura.Object.SetActive(false);
        if (last && !Stopped)
        {
            landed?.Invoke();
        }
    }

    void Put(Image picture, int slot)
    {
        picture.Object.LocalPosition = glows[slot].Object.LocalPosition;
        picture.Object.SetActive(true);
    }

    // ---- around it ----

    IEnumerator BlinkLamps()
    {
        for (bool odd = true; !Stopped; odd = !odd)
        {
            for (int i = 0; i < lamps.Length; i++)
            {
                bool on = i % 2 == 1 == odd;
                lamps[i].Sprite = ArtLibrary.Find((i % 2 == 1, on) switch
                {
                    (true, true) => "ui/battle/roll-lamp-pink-glow",
                    (true, false) => "ui/battle/roll-lamp-pink",
                    (false, true) => "ui/battle/roll-lamp-yellow-glow",
                    _ => "ui/battle/roll-lamp-yellow",
                });
                lamps[i].Object.LocalScale = new Vector3(on ? 1.2f : 1);
                lamps[i].Object.SetActive(true);
            }
            yield return Wait.RealSeconds(0.8f);
        }
    }

    IEnumerator Firework(SceneObject firework, float after)
    {
        yield return Wait.RealSeconds(after);
        if (Stopped)
        {
            yield break;
        }
        firework.SetActive(true);
        firework.LocalScale = new Vector3(0.1f);
        Tweens.Scale(firework, 1, 0.7f).SetUnscaled().SetEase(Ease.OutQuint);
        yield return Wait.RealSeconds(0.5f);
        if (Stopped)
        {
            yield break;
        }
        AudioManager.Instance.PlaySound(SoundName.Lucky_Train_Firework);
        yield return Wait.RealSeconds(1);
        Tweens.Scale(firework, 0, 0.3f).SetUnscaled().SetEase(Ease.InQuad).OnComplete(() => firework.SetActive(false));
    }

    /// <summary>It calls, and the skull laughs.</summary>
    void Horn()
    {
        AudioManager.Instance.PlaySound(SoundName.Lucky_Train_Horn);
        float rest = jaw.LocalPosition.Y;
        Tweens.MoveLocalY(jaw, rest - 26, 0.14f).SetUnscaled().SetEase(Ease.InOutSine).SetLoops(8, true);
        Tweens.Rotate(skull, 5, 0.14f).SetUnscaled().SetEase(Ease.InOutSine).SetLoops(8, true);
    }
}
