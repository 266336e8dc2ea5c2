/*
 * Groups three power-ups in a record, and writes the power-ups of a pool to disk. LoadJson reads
 * nothing in: it makes the folder and writes one text file per entry, named after its
 * nameStringID. Describe builds the content from the fields by reflection.
 */
using System.Reflection;
using System.Text.Json.Nodes;

namespace AshBastion.Game;

/// <summary>A power-up between those that go with it.</summary>
public sealed record PowerupTreeUIData(Powerup startingPowerup, Powerup leftPowerup, Powerup rightPowerup);

public static class PowerupPoolProfileExtras
{
    /// <summary>Writes each power-up of the pool as a text, for whoever balances them.</summary>
    public static void LoadJson(this PowerupPoolProfile profile)
    {
        string folder = DataFolder.File(Path.Combine("Resources", "Json"));
        Directory.CreateDirectory(folder);
        foreach (var powerup in profile.powerupPool)
        {
            File.WriteAllText(Path.Combine(folder, powerup.nameStringID + ".txt"), Describe(powerup).ToJsonString());
        }
    }

    static JsonObject Describe(Powerup powerup)
    {
        var text = new JsonObject();
        // Covers inherited public fields but no properties, so a new public field shows up by
        // itself while computed texts such as description stay out.
        foreach (var field in powerup.GetType().GetFields(BindingFlags.Public | BindingFlags.Instance))
        {
            // Other power-ups are written as their IDs only, so that a chain of prerequisites is
            // not unrolled into each text. Sprites become null.
            text[field.Name] = field.GetValue(powerup) switch
            {
                null or Sprite => null,
                List<Powerup> others => new JsonArray([.. others.Select(other => JsonValue.Create(other.nameStringID))]),
                var value => JsonNode.Parse(Json.Write(value)),
            };
        }
        return text;
    }
}
