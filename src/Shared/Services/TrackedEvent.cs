using System.Buffers;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace AshBastion.Game;

/// <summary>One report under construction, for <see cref="PellowTracking"/>. Its members stand in the order in which they are added.</summary>
public sealed class TrackedEvent
{
    static readonly ArrayBufferWriter<byte> buffer = new(4096);
    static readonly Utf8JsonWriter writer = new(buffer, new JsonWriterOptions { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping });
    static readonly TrackedEvent current = new();

    string name = "";
    int ownStart = -1;      // in the buffer

    /// <summary>There is one at a time: it is sent before the next begins.</summary>
    public static TrackedEvent Begin(string event_id)
    {
        buffer.ResetWrittenCount();
        writer.Reset();
        writer.WriteStartObject();
        (current.name, current.ownStart) = (event_id, -1);
        return current.Add("event_id", event_id);
    }

    /// <summary>What follows is the event's own: whoever studies the players gets an event of the same name with it.</summary>
    public TrackedEvent Own()
    {
        writer.Flush();
        ownStart = buffer.WrittenCount;
        return this;
    }

    public TrackedEvent Add(string name, string? value)
    {
        writer.WriteString(name, value ?? "");
        return this;
    }

    public TrackedEvent Add(string name, long value)
    {
        writer.WriteNumber(name, value);
        return this;
    }

    public TrackedEvent Add(string name, double value)
    {
        writer.WriteNumber(name, double.IsFinite(value) ? value : 0);
        return this;
    }

    public TrackedEvent Add(string name, bool value)
    {
        writer.WriteBoolean(name, value);
        return this;
    }

    /// <summary>A whole record, member by member.</summary>
    public TrackedEvent AddRecord<T>(string name, T value)
    {
        writer.WritePropertyName(name);
        JsonSerializer.Serialize(writer, value, Json.Options);
        return this;
    }

    public TrackedEvent AddObject(string name, Action<TrackedEvent> members)
    {
        writer.WriteStartObject(name);
        members(this);
        writer.WriteEndObject();
        return this;
    }

    /// <summary>Without a copy for the analytics: they hear nothing, or other parameters.</summary>
    public void SendAlone()
    {
        ownStart = -1;
        Send();
    }

    public void Send()
    {
        writer.WriteEndObject();
        writer.Flush();
        string text = Encoding.UTF8.GetString(buffer.WrittenSpan);
        string? own = ownStart < 0 ? null : Encoding.UTF8.GetString(buffer.WrittenSpan[ownStart..]);
        PellowTracking.Instance?.StartToPutRecord(text);
        if (own is not null)
        {
            AnalyticsTracking.Begin(name).Finish(own);
        }
    }

    /// <param name="members">As they were written in another record, with what ends it.</param>
    void Finish(string members)
    {
        writer.Flush();
        PellowTracking.Instance?.StartToPutRecord(Encoding.UTF8.GetString(buffer.WrittenSpan) + members);
    }
}
