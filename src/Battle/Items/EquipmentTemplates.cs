/*
 * Turns rows of the equipment table into templates that carry a ready EquipmentEffect. Add
 * registers one builder for each row with a runeName. When a builder runs, Make creates the effect
 * by its class name and Set writes the row's values into its public fields through reflection;
 * then Dress hangs on the pictures and helpers, and last the effect joins the object. That order
 * matters, because Dress reads values from the table and the effects' Init uses what Dress has
 * filled in. A class or field name that is not known stops the build with a FormatException.
 */
using System.Globalization;

namespace AshBastion.Game;

/// <summary>
/// What each piece of equipment can do in a battle. The table "equipment.effects" names the class of each power and its
/// values; here stands what is seen of it. Rows without a class are plain percentages, which the item's stats hold.
/// </summary>
public static class EquipmentTemplates
{
    /// <summary>
    /// Shared by several powers, so that rings of radiation look alike whichever item they come
    /// from.
    /// </summary>
    static readonly Color radiation = new(0xd0, 0xf0, 0x7e), holy = new(0xff, 0xe2, 0x7a, 0xb0), storm = new(0x9d, 0xe8, 0xff, 0xc0);

    /// <summary>
    /// A power can be named in the table only if it is entered here; a class that is left out ends
    /// in the exception in Make.
    /// </summary>
    static readonly Dictionary<string, Func<EquipmentEffect>> classes = new(
    [
        Class<AuraSlow>(), Class<AutoKill>(), Class<CritBurnOnHit>(), Class<DamageUpOnHP>(), Class<DamageUpOnMaxHP>(), Class<EquipActiveSkill>(),
        Class<ExplosionOnKill>(), Class<GainDamageOnKill>(), Class<GainHPOnKill>(), Class<GainHPOnMove>(), Class<GainRadiationRingBuff>(),
        Class<GainRadiationRingBuffRange>(), Class<GainRadiationRingOnDamage>(), Class<GainRadiationRingOnHeal>(), Class<GainRadiationRingOnKill>(),
        Class<GainRadiationRingOnMove>(), Class<GainShieldOnKill>(), Class<GainShockwaveShieldOnKill>(), Class<GainSpeedOnKill>(),
        Class<GetDamageOnIdle>(), Class<InvicibleOnPlayer>(), Class<PassiveSlotUp>(), Class<ReduceCDBow>(), Class<ReduceCDOnKill>(),
        Class<ReduceDamageOnPlayer>(), Class<ReduceProjectileDamageOnPlayer>(), Class<RegenHPOnKill>(), Class<RevivePlayerOnDeath>(),
        Class<StartWithRandomSkill>(), Class<StatBaseOnEnemy>(), Class<StatUpOnKill>(), Class<StatUpOnPickup>(), Class<StatUpOnPlayerRevive>(),
        Class<StatUpTimerOnKill>(), Class<TrailOnMove>(), Class<TriggerBows>(), Class<TriggerKatana>(), Class<TriggerOnAttacks>(),
    ]);

    /// <summary>
    /// The key is the class's own name, so renaming a class also means changing the table. The
    /// value is a factory, which gives each object an effect of its own.
    /// </summary>
    static KeyValuePair<string, Func<EquipmentEffect>> Class<T>() where T : EquipmentEffect, new() => new(typeof(T).Name, () => new T());

    sealed class Power
    {
        public string component = "";
        public string runeName = "";
        public List<string> values = [];
    }

    public static void Add()
    {
        foreach (var power in Table.Parse("equipment.effects", Resources.Load<string>("tables/equipment.effects")!).Read<Power>("item_id", "index", "opens_at_rarity"))
        {
            // Rows without a runeName have nothing to build and are passed over.
            if (power.runeName.Length > 0)
            {
                Templates.Add(ResourcesFolderPath.FOLDER_EQUIPMENT_SKILLS + power.runeName, o =>
                {
                    // Made inside the builder, so two objects from one template share no effect
                    // and no counters.
                    var effect = Make(power);
                    Dress(o, effect);
                    // Added only after Dress, so the effect does not enter the object with its
                    // shooter, shield or rings still missing.
                    o.Add<EquipmentEffect>(effect);
                });
            }
        }
    }

    static EquipmentEffect Make(Power power)
    {
        if (!classes.TryGetValue(power.component, out var make))
        {
            throw new FormatException($"equipment.effects, {power.runeName}: there is no power \"{power.component}\"");
        }
        var effect = make();
        effect.runeName = power.runeName;
        foreach (string value in power.values)
        {
            // Split at the first equals sign: "radius=3" gives the path "radius" and the text "3".
            // A value without the sign is refused like one with an unknown field.
            int equals = value.IndexOf('=');
            if (equals < 0 || !Set(effect, value[..equals], value[(equals + 1)..]))
            {
                throw new FormatException($"equipment.effects, {power.runeName}: {power.component} has no \"{value}\"");
            }
        }
        return effect;
    }

    /// <param name="path">A field, or a field of a field: "data.size".</param>
    static bool Set(object owner, string path, string text)
    {
        // Only the first part of the path is looked up here. GetField finds public fields alone
        // and minds upper and lower case, so a private or misspelt field gives false, which Make
        // turns into an exception.
        int dot = path.IndexOf('.');
        if (owner.GetType().GetField(dot < 0 ? path : path[..dot]) is not { } field)
        {
            return false;
        }
        if (dot >= 0)
        {
            // For "data.size" this fetches "data" and calls Set again with "size". The outer field
            // must already hold an object, since none is created here.
            object part = field.GetValue(owner)!;
            if (!Set(part, path[(dot + 1)..], text))
            {
                return false;
            }
            // A struct comes out of GetValue as a boxed copy, so without writing it back the
            // change would be lost.
            field.SetValue(owner, part); // it may be a copy
            return true;
        }
        // Lists of stat changes are split at semicolons, enums are read by name, and the rest goes
        // through Convert with the invariant culture, so "0.5" means a half on every system. Text
        // that does not fit the type throws here and does not return false.
        field.SetValue(owner, field.FieldType == typeof(StatChange[]) ? Array.ConvertAll(text.Split(';'), Change)
            : field.FieldType.IsEnum ? Enum.Parse(field.FieldType, text)
            : Convert.ChangeType(text, field.FieldType, CultureInfo.InvariantCulture));
        return true;

        static StatChange Change(string text) =>
            text.Split(':') is [var stat, var value] ? new StatChange(Enum.Parse<StatType>(stat), float.Parse(value, CultureInfo.InvariantCulture)) : throw new FormatException(text);
    }

    /// <summary>What a power shows, and what it acts through.</summary>
    static void Dress(SceneObject o, EquipmentEffect effect)
    {
        // Powers that show nothing and need no helper match no case and stay as Make left them. A
        // new power with a picture, Shooter or PreventDamage needs its case here.
        switch (effect)
        {
            case AuraSlow aura:
                var frost = StatusTemplates.Ring(o, new Color(0x9d, 0xe8, 0xff, 0x60));
                // The radius is already the one from the table, as Make has run before, so the
                // ring is as wide as the slow reaches at scale 1.
                frost.LocalScale = new Vector3(aura.radius);
                frost.SetActive(true);
                break;
            case EquipActiveSkill radiator:
                var area = new SceneObject("Radiation", o);
                const float Reach = 0.7f; // times its size: what the ring encloses burns
                area.Add(new DamageBurn { radiusTrigger = Reach });
                radiator._projectile = GunTemplates.MakeShot<RadiatorNecklaceExcellentSkill>(area, 1);
                radiator._projectile._timeToLive!.lifetime = -1; // it burns as long as the battle
                area.Tag = o.Tag; // the way to the next floor puts out all shots for good
                var embers = StatusTemplates.Ring(area, new Color(0xff, 0x9a, 0x3a, 0xa0));
                // The same constant sets the burning radius above and the ring here, so what is
                // seen and what burns change together.
                embers.LocalScale = new Vector3(Reach);
                embers.SetActive(true);
                area.Add(new ParticleEmitter
                {
                    Sprites = [ArtLibrary.Find("effects/ember")],
                    Rate = 30,
                    Duration = 0,
                    Radius = 1.7f,
                    Lifetime = new Vector2(0.5f, 1),
                    Speed = new Vector2(0.8f, 2),
                    Direction = new Vector2(60, 120),
                    StartSize = new Vector2(1.2f, 2.2f),
                    EndSize = 0.3f,
                });
                break;
            case GainRadiationRingOnDamage answer:
                answer.radiatorRingObject = StatusTemplates.Ring(o, radiation);
                break;
            case GainRadiationRingOnHeal answer:
                answer.radiatorRingObject = StatusTemplates.Ring(o, radiation);
                break;
            case GainRadiationRingOnKill rings:
                // A name and not an object, because the effect makes its own rings in Init, as
                // many as it needs.
                rings.radiantionRingTemplate = StatusTemplates.RadiationRingTemplate;
                break;
            case GainRadiationRingOnMove ring:
                ring.radiantionRingTemplate = StatusTemplates.RadiationRingTemplate;
                break;
            case GainShieldOnKill shield:
                // The shield's Init calls preventDamage without asking for null, so it has to be
                // set here.
                shield.preventDamage = o.Add(new PreventDamage { shell = StatusTemplates.Shell(o, holy) });
                break;
            case GainShockwaveShieldOnKill wave:
                wave.effectShield = StatusTemplates.Shell(o, storm);
                wave.shockwaveShield = StatusTemplates.Ring(o, storm);
                break;
            case InvicibleOnPlayer guard:
                guard.vfxInvicible = StatusTemplates.Shell(o, holy);
                break;
            case ReduceProjectileDamageOnPlayer blocks:
                // Made switched off, because the power takes an active burst as a sign that the
                // last one is still running.
                blocks.effect = new SceneObject("Burst", o, active: false);
                Pop.Make(blocks.effect, "weapons/speaker_aura", new Pop { seconds = 1, from = 0.5f, to = 2.2f, fadeAfter = 0.3f });
                break;
            case RegenHPOnKill regeneration:
                regeneration.effect = StatusTemplates.Shell(o, new Color(0x7d, 0xf0, 0x5a, 0x60));
                break;
            case StatUpOnKill rage:
                rage.effect = StatusTemplates.Shell(o, new Color(0xff, 0x8a, 0x2a, 0x80));
                break;
            case TriggerKatana waves:
                // The shooter field starts as null and is used unchecked at the first shot, so
                // this case must not be left out; the same goes for the volleys below.
                waves._shooter = o.Add(new Shooter());
                break;
            case TriggerOnAttacks volleys:
                volleys._shooter = o.Add(new Shooter());
                break;
        }
    }
}
