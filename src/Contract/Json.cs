using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace AshBastion.Contract;

/// <summary>How game and server read and write all their records.</summary>
public static class Json
{
    public static readonly JsonSerializerOptions Options = new()
    {
        IncludeFields = true,
        AllowTrailingCommas = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        NumberHandling = JsonNumberHandling.AllowReadingFromString,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        Converters = { new EquipmentTypeConverter(), new RarityConverter() },
    };

    public static string Write<T>(T value)
    {
        return JsonSerializer.Serialize(value, Options);
    }

    public static byte[] WriteBytes<T>(T value)
    {
        return JsonSerializer.SerializeToUtf8Bytes(value, Options);
    }

    /// <exception cref="JsonException">The text is no such record.</exception>
    public static T? Read<T>(string text)
    {
        return JsonSerializer.Deserialize<T>(text, Options);
    }

    /// <exception cref="JsonException">The text is no such record.</exception>
    public static T? Read<T>(ReadOnlySpan<byte> text)
    {
        return JsonSerializer.Deserialize<T>(text, Options);
    }

    /// <summary>A record of one's own, lists and all.</summary>
    public static T Copy<T>(T value)
    {
        return JsonSerializer.Deserialize<T>(JsonSerializer.SerializeToUtf8Bytes(value, Options), Options)!;
    }

    /// <summary>None instead of an exception, for what may be empty or damaged.</summary>
    public static T? TryRead<T>(string? text)
    {
        if (string.IsNullOrWhiteSpace(text))
        {
            return default;
        }
        try
        {
            return JsonSerializer.Deserialize<T>(text, Options);
        }
        catch (JsonException)
        {
            return default;
        }
    }

    sealed class EquipmentTypeConverter : JsonConverter<EquipmentType>
    {
        public override EquipmentType Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            if (reader.TokenType == JsonTokenType.Number)
            {
                return reader.TryGetInt32(out var number) ? (EquipmentType)number : default;
            }
            if (reader.TokenType == JsonTokenType.String)
            {
                return Enum.TryParse<EquipmentType>(reader.GetString(), true, out var value) ? value : default;
            }
            reader.Skip();
            return default;
        }

        public override void Write(Utf8JsonWriter writer, EquipmentType value, JsonSerializerOptions options)
        {
            writer.WriteStringValue(value.ToString());
        }

        public override EquipmentType ReadAsPropertyName(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            return Enum.TryParse<EquipmentType>(reader.GetString(), true, out var value) ? value : default;
        }

        public override void WriteAsPropertyName(Utf8JsonWriter writer, EquipmentType value, JsonSerializerOptions options)
        {
            writer.WritePropertyName(value.ToString());
        }
    }

    sealed class RarityConverter : JsonConverter<Rarity>
    {
        public override Rarity Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            if (reader.TokenType == JsonTokenType.Number)
            {
                return reader.TryGetInt32(out var number) ? (Rarity)number : default;
            }
            if (reader.TokenType == JsonTokenType.String)
            {
                return Enum.TryParse<Rarity>(reader.GetString(), true, out var value) ? value : default;
            }
            reader.Skip();
            return default;
        }

        public override void Write(Utf8JsonWriter writer, Rarity value, JsonSerializerOptions options)
        {
            writer.WriteStringValue(((int)value).ToString());
        }
    }
}
