using System.Collections;

namespace AshBastion.Game;

/// <summary>The way out of a floor. It opens when the floor is cleared; stepping in leads to the next one.</summary>
public sealed class Gate : Component
{
    /// <summary>Where the player walks to when he enters.</summary>
    public SceneObject moveTarget = null!;
    public bool isOpened, playerIsEntering;
    public PortalAnimSetup? portalAnimSetup;

    static PlayerController? Player => AIController.SharedInstance.OrNone()?.Player.OrNone();

    public override void OnStarted() => Close();

    public void Open()
    {
        isOpened = true;
        portalAnimSetup?.Open();
        Player?.arrowToGate.OrNone()?.SetActive(true);
    }

    public void Close()
    {
        isOpened = false;
        portalAnimSetup?.Close();
        Player?.arrowToGate.OrNone()?.SetActive(false);
    }

    public override void OnContactStay(Collider other)
    {
        if (isOpened && !playerIsEntering && other.Tag == "Player")
        {
            GoToNextFloor();
        }
    }

    public void GoToNextFloor()
    {
        if (Player is not { } player)
        {
            return;
        }
        player.DisableMove();
        isOpened = false;
        playerIsEntering = true;
        player.arrowToGate.OrNone()?.SetActive(false);
        var walk = DoMoveCharacter(player.Object, moveTarget.Position);
        SkillGenerator.Instance.OrNone()?.StopPlayActiveSkills();
        GameController.instance.OrNone()?.changeSceneFlash.OrNone()?.PlayFlash();
        this.StartDelayMethod(1, () =>
        {
            walk.Cancel();
            ChangeFloor();
            playerIsEntering = false;
        });
    }

    public Tween DoMoveCharacter(SceneObject character, Vector3 target)
    {
        Player?.PlayWalkAnim();
        return Tweens.Move(character, target, (target - character.Position).XY().Length());
    }

    static void ChangeFloor()
    {
        var game = GameController.instance.OrNone();
        // Summoned creatures are on no wave's count; they stay behind with the floor.
        for (int i = AIController.aiComponents.Count - 1; i >= 0; i--)
        {
            if (i < AIController.aiComponents.Count && AIController.aiComponents[i].Object.Tag.Contains("Enemy"))
            {
                AIController.aiComponents[i].Object.SetActive(false);
            }
        }
        // Evolutions have fired on the way. After the shots goes what they leave: acid and fire, black holes, and what those end in.
        foreach (var shot in Find.AllWithTag(Tags.PlayerShot))
        {
            shot.SetActive(false);
        }
        StaysBehind<MolotovBurn>();
        StaysBehind<BlackHole>();
        StaysBehind<ExplodesBlackHole>();
        StaysBehind<ShieldBlackHole>();
        game?.stageProgress.OrNone()?.NextFloor();
        MapBeginConfigure.Instance.OrNone()?.InitNextFloor();
        AIController.SharedInstance.OrNone()?.hordeSpawner.OrNone()?.SpawnNextWave();
        game?.clearFloorNotice.OrNone()?.Hide();
        foreach (string tag in (ReadOnlySpan<string>)[Tags.Pickup, Tags.EnemyShot])
        {
            foreach (var o in Find.AllWithTag(tag))
            {
                o.SetActive(false);
            }
        }
        MapInitializer.instance.OrNone()?.BioFuelCount = 0;
        SkillGenerator.Instance.OrNone()?.ContinueActiveSkills();
    }

    static void StaysBehind<T>() where T : Component
    {
        foreach (var thing in Find.All<T>())
        {
            thing.Object.SetActive(false);
        }
    }
}

/// <summary>The gate's moving parts.</summary>
public sealed class PortalAnimSetup : Component
{
    /// <summary>How far the doors slide behind their pillars.</summary>
    const float Slide = 58 / Sprite.UnitsPerWorld;

    public SceneObject sign = null!, doorLeft = null!, doorRight = null!, glow = null!, shutLamp = null!, openLamp = null!;

    public void Open() => Show(true);

    public void Close() => Show(false);

    void Show(bool open)
    {
        sign.SetActive(open);
        glow.SetActive(open);
        openLamp.SetActive(open);
        shutLamp.SetActive(!open);
        float to = open ? Slide : 0;
        Tweens.MoveLocalX(doorLeft, -to, open ? 0.5f : 0);
        Tweens.MoveLocalX(doorRight, to, open ? 0.5f : 0);
    }
}

/// <summary>Tells at the edge of the screen where the open gate lies, as long as that cannot be seen.</summary>
public sealed class GatePointer : Component
{
    const float Side = 80, Top = 340, Bottom = 190;     // canvas units that it keeps from the edges

    public Image picture = null!;

    public override void FrameTick()
    {
        picture.Alpha = 0;
        if (MapBeginConfigure.Instance.OrNone()?.gate.OrNone() is not { isOpened: true } gate || Camera.Main is not { } camera)
        {
            return;
        }
        // Its doors are what one looks for, and they stand above its foot.
        var at = camera.WorldToCanvas(gate.Position2 + new Vector2(0, 1));
        // A wide window has nothing in the middle, but for what stands at its upper edge.
        float top = Canvas.IsWide ? 150 : Top;
        var low = new Vector2(-Canvas.Width / 2 + Side, -Canvas.Height / 2 + (Canvas.IsWide ? 150 : Bottom));
        var high = new Vector2(Canvas.Width / 2 - Side, Canvas.Height / 2 - top);
        var edge = Vector2.Clamp(at, low, high);
        var away = at - edge;
        // Behind the clock one still sees its light and its frame.
        if (Math.Abs(away.X) < 60 && away.Y > -60 && away.Y < top - 50)
        {
            return;
        }
        picture.Alpha = 1;
        float angle = away.Angle(), beat = 1 + 0.08f * MathF.Sin((float)(Time.Real % 60) * 6);
        picture.Object.LocalPosition = new Vector3(edge, 0);
        picture.Object.LocalRotation = angle;
        picture.Object.LocalScale = new Vector3(beat, away.X < 0 ? -beat : beat, 1); // the gate on it stays upright
    }
}

/// <summary>The banner when a floor is cleared.</summary>
public sealed class ClearFloorNotice : Component
{
    public Label tmp_progress = null!;
    public CanvasGroup canvasGroup = null!;
    public float duration = 2;

    /// <summary>Where it can stand in a tall window, the best place first.</summary>
    static readonly float[] places = [0, -560, 230, -280, -920];

    public void Show()
    {
        if (!MapBeginConfigure.Instance.Alive())
        {
            return; // open ground has no floors to count
        }
        tmp_progress.Text = GameController.instance.OrNone()?.stageProgress.OrNone() is { } progress ? $"{Texts.Of("label_stage")} {progress.GetCurrentProgress()}" : "";
        Tweens.Cancel(Object);
        Object.SetActive(true);
        Arena.Play(SoundName.Floor_Clear);
        Object.LocalPosition = new Vector3(0, Aside(), 0);
        canvasGroup.Alpha = 1;
        Tweens.Value(Object, 1, 0, duration, value => canvasGroup.Alpha = value).SetEase(t => t * t * t * t * t).OnComplete(Hide);
    }

    /// <summary>How far above its usual place it leaves the gunner to be seen, and a boss who falls.</summary>
    static float Aside()
    {
        const float Usual = 400, Half = 105, Hero = 90;     // canvas units: its middle above that of the screen, half its height and half the gunner's
        if (Camera.Main is not { } camera)
        {
            return 0;
        }
        bool isLast = GameController.instance.OrNone()?.endGame == true;    // the camera goes to him, and the gunner is safe
        float hero = Arena.Player is { } player ? camera.WorldToCanvas(player.Position2).Y : 0;
        if (Canvas.IsWide)
        {
            return hero < -350 && !isLast ? 1000 : 0;
        }
        var (boss, size) = CameraMap.instance.OrNone()?.Boss is { } one ? (isLast ? 0 : camera.WorldToCanvas(one.Middle).Y, one.Half.Y * (960 / camera.Size)) : (0, 0);
        return places.MinBy(place => (isLast ? 0 : 2 * Covered(place, hero, Hero)) + Covered(place, boss, size));

        static float Covered(float place, float at, float size) =>
            Math.Max(0, Math.Min(Usual + place + Half, at + size) - Math.Max(Usual + place - Half, at - size));
    }

    public void Hide() => Object.SetActive(false);
}

/// <summary>Chapter and floor, as the HUD tells them.</summary>
public sealed class StageProgress : Component
{
    public Label tmp_progress = null!;
    public int totalFloor, currentFloor = -1, chapter;

    public void Init(Stage stage)
    {
        totalFloor += stage.GetTotalFloor();
        currentFloor = MapBeginConfigure.Instance.OrNone()?.currentFloor ?? -1;
        chapter = stage.stageID - 999999;
        NextFloor();
    }

    public void NextFloor()
    {
        int before = currentFloor++;
        tmp_progress.Text = before == -1 ? $"{Texts.Of("label_chapter")} {chapter}" : $"{Texts.Of("label_stage")} {GetCurrentProgress()}";
    }

    public string GetCurrentProgress() => Rooms.Of(currentFloor, totalFloor);
}

/// <summary>Covers the change of the floor.</summary>
public sealed class ChangeSceneFlash : Component
{
    public CanvasGroup canvasGroup = null!;
    public float duration = 2;

    /// <summary>Opacity over the share of the time: dark when the floor changes.</summary>
    public Func<float, float> curve = t => t < 0.4f ? t / 0.4f : t < 0.6f ? 1 : (1 - t) / 0.4f;
    public bool isPlaying;

    public void PlayFlash()
    {
        Object.SetActive(true);
        StartRoutine(Play());
    }

    IEnumerator Play()
    {
        isPlaying = true;
        for (float t = 0; t <= duration; t += Time.Delta)
        {
            canvasGroup.Alpha = curve(t / duration);
            yield return null;
        }
        isPlaying = false;
        Object.SetActive(false);
    }
}
