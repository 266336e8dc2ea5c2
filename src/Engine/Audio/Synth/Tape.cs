using System.IO.MemoryMappedFiles;

namespace AshBastion.Engine.Synthesis;

/// <summary>
/// A long mix in the making. Music needs hundreds of megabytes for a moment; here the system has them back at once, while
/// the collector of a game that makes little garbage would keep them for ever.
/// </summary>
public sealed unsafe class Tape : IDisposable
{
    readonly MemoryMappedFile memory;
    readonly MemoryMappedViewAccessor view;
    readonly float* samples;

    public Tape(int length)
    {
        Length = length;
        memory = MemoryMappedFile.CreateNew(null, Math.Max(1, (long)length * sizeof(float)));
        view = memory.CreateViewAccessor();
        byte* start = null;
        view.SafeMemoryMappedViewHandle.AcquirePointer(ref start);
        samples = (float*)start;
    }

    public int Length { get; }

    /// <summary>Silence at first. Not to be used after the end of this object.</summary>
    public Span<float> Samples => new(samples, Length);

    public void Dispose()
    {
        view.SafeMemoryMappedViewHandle.ReleasePointer();
        view.Dispose();
        memory.Dispose();
    }
}
