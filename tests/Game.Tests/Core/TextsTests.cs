using Xunit;

namespace AshBastion.Game.Tests;

public sealed class TextsTests : IDisposable
{
    public void Dispose() => LocalizationSystem.language = LocalizationSystem.Language.English;

    [Theory]
    [InlineData(LocalizationSystem.Language.German, "Gold Laser", "Goldlaser")]
    [InlineData(LocalizationSystem.Language.German, "Patrol gold +2.5%", "Streifengold +2,5\u00a0%")]
    [InlineData(LocalizationSystem.Language.Turkish, "Patrol gold +20%", "Devriye altını +%20")]
    [InlineData(LocalizationSystem.Language.French, "Collect 25,000 gold on patrol", "Or récolté en ronde\u00a0: 25\u00a0000")]
    [InlineData(LocalizationSystem.Language.German, "Level 3 ", "Stufe 3 ")]
    [InlineData(LocalizationSystem.Language.German, "A sentence that nobody translated, 1.5", "A sentence that nobody translated, 1.5")]
    [InlineData(LocalizationSystem.Language.English, "Patrol gold +2.5%", "Patrol gold +2.5%")]
    public void An_English_text_is_found_whatever_its_numbers_are(LocalizationSystem.Language language, string english, string expected)
    {
        LocalizationSystem.language = language;
        Assert.Equal(expected, Texts.Say(english));
    }

    [Theory]
    [InlineData("de-AT", LocalizationSystem.Language.German)]
    [InlineData("pt-PT", LocalizationSystem.Language.BrazilPortuguese)]
    [InlineData("zh-TW", LocalizationSystem.Language.TChinese)]
    [InlineData("zh-Hant-HK", LocalizationSystem.Language.TChinese)]
    [InlineData("zh-CN", LocalizationSystem.Language.Chinese)]
    [InlineData("sv-SE", LocalizationSystem.Language.English)]
    public void A_new_player_reads_what_his_system_speaks(string locale, LocalizationSystem.Language expected) =>
        Assert.Equal(expected, LocalizationSystem.Of(locale));

    [Fact]
    public void Values_of_a_sentence_are_said_too_and_stand_where_the_language_wants_them()
    {
        string currency = "Gold", time = "3d 04h", unknown = "Wren 2.0.1";
        Assert.Equal("You need 1.5 more Gold", Texts.Say($"You need {1.5f} more {currency}"));
        LocalizationSystem.language = LocalizationSystem.Language.Japanese;
        Assert.Equal("ゴールドがあと1.5必要です", Texts.Say($"You need {1.5f} more {currency}"));
        LocalizationSystem.language = LocalizationSystem.Language.German;
        Assert.Equal("Noch 3 T 04 h", Texts.Say($"Time left: {time}"));
        Assert.Equal("Gold\nWren 2.0.1", Texts.Say($"{currency}\n{unknown}"));
    }
}
