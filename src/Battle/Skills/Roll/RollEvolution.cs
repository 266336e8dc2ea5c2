namespace AshBastion.Game;

/// <summary>
/// A chest holds an evolution: the two skills that it is made of rise out of the ring and meet, and its line turns open
/// there. In real time; a press opens it at once. It only shows: the line itself gives the skill.
/// </summary>
public sealed class RollEvolution : Component
{
    /// <summary>Seconds until the line opens, and until the next one may begin.</summary>
    public const float Opens = 0.5f, Length = 0.9f;

    const float Flight = 0.4f, Turn = 0.24f, Large = 1.12f;

    static readonly float[] trail = [30, 17, 7];

    readonly Image[] parents = new Image[2];
    readonly Image[] drops = new Image[2 * 3];
    readonly List<(float At, StatSkill Line, SkillData Skill)> coming = [];
    Image aura = null!, hit = null!;
    StatSkill? line;
    Vector3 from;
    float time;

    /// <summary>Made before the lines, so that its light lies behind them.</summary>
    public static RollEvolution Make(EngineObject parent)
    {
        var show = new RollEvolution { aura = parent.Image("ui/battle/roll-aura", 540, 850, 1000, 1000).Hidden() };
        return parent.Group(540, 850, 0, 0, "Evolution").Object.Add(show);
    }

    /// <summary>What flies lies before the lines.</summary>
    public void MakeParents(EngineObject parent)
    {
        for (int i = 0; i < drops.Length; i++)
        {
            float size = 2 * trail[i % 3];
            drops[i] = parent.Image("effects/ember", 540, 850, size, size).Hidden();
        }
        for (int i = 0; i < parents.Length; i++)
        {
            parents[i] = parent.Image(null, 540, 850, 128, 128).Hidden();
            parents[i].KeepsProportions = true;
        }
        hit = parent.Image("effects/hit", 540, 850, 250, 250).Hidden();
    }

    /// <param name="ring">Out of whose middle they come.</param>
    public void Begin(StatSkill result, SkillData skill, Vector3 ring, float delay)
    {
        from = ring;
        coming.Add((delay, result, skill));
        result.StartAfter(delay + Opens, skill);
    }

    public void End()
    {
        coming.Clear();
        line = null;
        foreach (var image in (Image[])[aura, hit, .. parents, .. drops])
        {
            image.Object.SetActive(false);
        }
    }

    public override void FrameTick()
    {
        for (int i = 0; i < coming.Count; i++)
        {
            coming[i] = coming[i] with { At = coming[i].At - Time.UnscaledDelta };
        }
        if (coming.Count > 0 && coming[0].At <= 0)
        {
            Start(coming[0].Line, coming[0].Skill);
            coming.RemoveAt(0);
        }
        if (line is null)
        {
            return;
        }
        time += Time.UnscaledDelta;
        if (time < Opens && (Input.WasPressed || Actions.Get("Submit").WasPressed))
        {
            time = Opens;
            line.OpenNow();
        }
        var to = line.Object.LocalPosition;
        for (int i = 0; i < parents.Length; i++)
        {
            float side = i == 0 ? -1 : 1;
            parents[i].Object.SetActive(parents[i].Sprite is not null && time < Opens);
            parents[i].Object.LocalPosition = Place(time);
            for (int k = 0; k < 3; k++)
            {
                var drop = drops[3 * i + k].Object;
                drop.SetActive(time < Opens);
                drop.LocalPosition = Place(time - 0.035f * (k + 1));
            }

            Vector3 Place(float when)
            {
                float s = Ease.InOutQuad.At(Math.Clamp(when / Flight, 0, 1));
                return Vector3.Lerp(from, to, s) + new Vector3(side * 4 * s * (1 - s) * 230, 0, 0);
            }
        }
        float flash = (time - Flight) / 0.2f;
        hit.Object.SetActive(flash is > 0 and < 1);
        hit.Object.LocalPosition = aura.Object.LocalPosition = to;
        hit.Object.LocalScale = new Vector3(0.6f + flash);
        aura.Object.SetActive(time > Flight);
        aura.Object.LocalRotation = 12 * time;
        aura.Object.LocalScale = new Vector3(Math.Clamp((time - Flight) / Turn, 0.1f, 1));
        if (time >= Opens)
        {
            // About its long middle.
            float turned = Ease.OutBack.At(Math.Min(1, (time - Opens) / Turn));
            line.Object.LocalScale = new Vector3(Large, Large * turned, 1);
        }
    }

    void Start(StatSkill result, SkillData skill)
    {
        if (line is not null)
        {
            line.Object.LocalScale = Vector3.One; // the light goes on to the next
        }
        (line, time) = (result, 0);
        var made = SkillGenerator.Instance!.skillSelecteds.FindAll(s => EvolutionReveal.IsParent(s.id, skill.id));
        for (int i = 0; i < parents.Length; i++)
        {
            parents[i].Sprite = i < made.Count ? made[i].GetSprite() : null;
        }
        AudioManager.Instance.PlaySound(SoundName.Lucky_Train_Skill_Pick);
    }
}
