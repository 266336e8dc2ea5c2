namespace AshBastion.Game;

/// <summary>The runes that rules of a battle give the player. The table of the modifiers names them.</summary>
public static class RuneTemplates
{
    public const string HolyShield = "Powerups/HolyShield";

    public static void Add()
    {
        Add("Berserker", () => new HPThresholdStatRune { isGreater = false, hpThreadhold = 0.5f, statChanges = [new(StatType.BulletDamage, 0.6f)] });
        Add("BurningFloor", () => new TrailOnMove());
        Add("FitnessRun", () => new GainRadiationRingOnMove { duration = 2, isUpgrade = true, buffTime = 3, moveSpeedChange = 1.5f });
        Add("KillingStreak", () => new GainDamageOnKill { baseKillThreshold = 20, percentageATK = 0.02f, maxPercentageATK = 0.5f });
        Add("MilitaryExpert", () => new StatRune { statChanges = [new(StatType.BulletDamage, 0.25f)] });
        Add("Blessing", () => new BlessingRune { holyShieldTemplate = HolyShield, cdrPerLevel = 5 });
        Add("LunchRush", () => new DropHPOnKillRune { hpTemplate = "PF_HPPickup", baseKillThreshold = 60, thresholdReductionPerLevel = 10 });
        Add("DeepPockets", () => new EtherealRune());
        Add("GreenGraves", () => new GainRadiationRingOnKill { radiantionRingTemplate = StatusTemplates.RadiationRingTemplate });
        Add("HeadStart", () => new PassiveSlotUp { slot = 0, UpEffect = 0.5f });
        Add("NoStanding", () => new GetDamageOnIdle { percentageHPDamge = 0.02f, duration = 2 });
        Templates.Add(HolyShield, o => o.Add(new HolyShield
        {
            shield = o.Add(new PreventDamage
            {
                cooldownTime = 30,
                shell = StatusTemplates.Shell(o, new Color(0xff, 0xe2, 0x7a, 0xb0)),
            })
        }));
    }

    static void Add(string name, Func<EquipmentEffect> make) => Templates.Add("Runes/" + name, o => o.Add<EquipmentEffect>(make()));
}
