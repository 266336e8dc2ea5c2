using Xunit;

namespace AshBastion.Game.Tests;

public sealed class StatTests
{
    public static TheoryData<string, Action<StatMod>, float, float, float> Terms => new()
    {
        // what was changed, then Modify(5), ModifyMultiplier(5), ModifyInverse(5)
        { "nothing", _ => { }, 6, 5, 5 },
        { "base", s => s.AddBaseValue(1), 7, 10, 5 },
        { "talent and gadget", s => { s.UpdateTalentTreeValue(2); s.UpdateGadgetValue(3); }, 11, 30, 5 },
        { "percentages multiply", s => { s.AddEquipmentBonus(1); s.UpdatePassiveBonus(-0.5f); s.AddBuffBonus(1); }, 7, 10, 5 },
        { "flat", s => s.AddFlatBonus(3), 9, 8, 8 },
        { "multiplier", s => s.AddMultiplierBonus(1), 6, 5, 2.5f },
        { "reduction", s => s.AddMultiplierReduction(0.5f), 6, 5, 10 },
        { "mushroom", s => s.mushroomBonus = 1.5f, 6.5f, 7.5f, 5 },
        { "talent that only tells", s => s.AddTalentTreeValue(1), 6, 5, 5 },
    };

    [Theory]
    [MemberData(nameof(Terms))]
    public void EachTermActsInItsFormulas(string what, Action<StatMod> change, float modify, float multiplier, float inverse)
    {
        var stat = new StatMod();
        change(stat);
        Assert.Equal((what, modify, multiplier, inverse), (what, stat.Modify(5), stat.ModifyMultiplier(5), stat.ModifyInverse(5)));
    }

    [Fact]
    public void SwitchCountsItsHolds()
    {
        var toggle = new BoolToggle(false);
        var told = new List<bool>();
        toggle.ToggleEvent += (_, value) => told.Add(value);
        toggle.Flip();
        toggle.Flip();
        toggle.UnFlip();
        toggle.UnFlip();
        toggle.UnFlip();
        toggle.Flip();
        Assert.Equal([true, true, true, false, false, false], told);
    }
}
