using System.Buffers.Binary;

namespace Pax.Engine;

/// <summary>A recorded sound. Its length is known without a device to play it.</summary>
public sealed record SoundClip(string Name, string File, double Seconds)
{
    /// <summary>The length of an Ogg Vorbis file: the last page tells the number of samples, the first one their rate.</summary>
    /// <exception cref="InvalidDataException"/>
    public static SoundClip Read(string file)
    {
        var bytes = System.IO.File.ReadAllBytes(file).AsSpan();
        var header = bytes.IndexOf("\u0001vorbis"u8);
        var lastPage = bytes.LastIndexOf("OggS"u8);
        if (header < 0 || lastPage <= header) throw new InvalidDataException($"{file} is no Ogg Vorbis sound");
        var rate = BinaryPrimitives.ReadInt32LittleEndian(bytes[(header + 12)..]);
        var samples = BinaryPrimitives.ReadInt64LittleEndian(bytes[(lastPage + 6)..]);
        return new SoundClip(Path.GetFileNameWithoutExtension(file), file, (double)samples / rate);
    }
}
