using System.Buffers.Binary;

namespace Pax.Engine;

/// <summary>A recorded sound. Its length is known without a device to play it.</summary>
public sealed record SoundClip(string Name, string File, double Seconds)
{
    /// <summary>No page of such a file is longer.</summary>
    private const int LongestPage = 65_307;

    /// <summary>
    /// The length of an Ogg Vorbis file: the last page tells the number of samples, the first one their rate. A song is long, and
    /// what lies between is for who plays it.
    /// </summary>
    /// <exception cref="InvalidDataException"/>
    public static SoundClip Read(string file)
    {
        using var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.Read, bufferSize: 0);
        Span<byte> first = stackalloc byte[256];
        first = first[..stream.ReadAtLeast(first, first.Length, throwOnEndOfStream: false)];
        var header = first.IndexOf("\u0001vorbis"u8);
        var endStart = Math.Max(0, stream.Length - LongestPage);
        stream.Position = endStart;
        var end = new byte[stream.Length - endStart].AsSpan();
        stream.ReadExactly(end);
        var lastPage = end.LastIndexOf("OggS"u8);
        if (header < 0 || header + 16 > first.Length || endStart + lastPage <= header || lastPage + 14 > end.Length)
            throw new InvalidDataException($"{file} is no Ogg Vorbis sound");
        var rate = BinaryPrimitives.ReadInt32LittleEndian(first[(header + 12)..]);
        var samples = BinaryPrimitives.ReadInt64LittleEndian(end[(lastPage + 6)..]);
        return new SoundClip(Path.GetFileNameWithoutExtension(file), file, (double)samples / rate);
    }
}
