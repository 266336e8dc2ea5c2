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
        Converters = { new SafeStringEnumConverter<EquipmentType>(EquipmentType.Weapon, type => type.ToString()), new SafeStringEnumConverter<Rarity>(default, rarity => ((int)rarity).ToString()) },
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
}

/// <summary>Reads an enumeration from names and numbers. A name that this version does not know is the default, and no error.</summary>
/// <param name="write">How it is written.</param>
sealed class SafeStringEnumConverter<T>(T defaultValue, Func<T, string> write) : JsonConverter<T> where T : struct, Enum
{
    public T DefaultValue => defaultValue;

    public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        if (reader.TokenType == JsonTokenType.Number)
        {
            return reader.TryGetInt32(out var number) ? (T)Enum.ToObject(typeof(T), number) : defaultValue;
        }
        if (reader.TokenType == JsonTokenType.String)
        {
            return Parse(reader.GetString());
        }
        reader.Skip();
        return defaultValue;
    }

    public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options)
    {
        writer.WriteStringValue(write(value));
    }

    public override T ReadAsPropertyName(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        return Parse(reader.GetString());
    }

    public override void WriteAsPropertyName(Utf8JsonWriter writer, T value, JsonSerializerOptions options)
    {
        writer.WritePropertyName(write(value));
    }

    T Parse(string? name)
    {
        return Enum.TryParse<T>(name, true, out var value) ? value : defaultValue;
    }
}
