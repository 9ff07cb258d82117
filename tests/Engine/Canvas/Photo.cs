using System.Runtime.InteropServices;
using Pax.Engine;
using SkiaSharp;

namespace Pax.Tests.Engine.Canvas;

/// <summary>A picture of the interface as a window would show it, drawn without a window.</summary>
internal sealed class Photo : IDisposable
{
    private readonly SKBitmap _picture;

    public Photo(World world, Color ground)
    {
        var width = world.Screen.Width;
        var height = world.Screen.Height;
        _picture = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(_picture);
        canvas.Clear(new SKColor((byte)(ground.R * 255), (byte)(ground.G * 255), (byte)(ground.B * 255)));
        var list = world.Painter.Paint();
        var textures = new Dictionary<Bitmap, SKImage>();
        foreach (var batch in list.Batches)
        {
            canvas.Save();
            if (batch.Clip is { } clip) canvas.ClipRect(new SKRect(clip.X, height - clip.Top, clip.Right, height - clip.Y));
            SKImage? texture = null;
            if (batch.Texture is not null && !textures.TryGetValue(batch.Texture, out texture))
            {
                texture = Upload(batch.Texture);
                textures[batch.Texture] = texture;
            }
            Draw(canvas, CollectionsMarshal.AsSpan(list.Vertices).Slice(batch.First, batch.Count), batch, texture);
            canvas.Restore();
        }
        foreach (var texture in textures.Values) texture.Dispose();
    }

    /// <summary>Returns the colour of a pixel, counted from the lower left corner.</summary>
    public Color At(int x, int y)
    {
        var pixel = _picture.GetPixel(x, _picture.Height - 1 - y);
        return new Color(pixel.Red / 255f, pixel.Green / 255f, pixel.Blue / 255f, pixel.Alpha / 255f);
    }

    public void Dispose() => _picture.Dispose();

    private static SKImage Upload(Bitmap bitmap) => SKImage.FromPixelCopy(
        new SKImageInfo(bitmap.Width, bitmap.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul), bitmap.Pixels);

    private void Draw(SKCanvas canvas, ReadOnlySpan<CanvasVertex> vertices, CanvasBatch batch, SKImage? texture)
    {
        var positions = new SKPoint[vertices.Length];
        var places = new SKPoint[vertices.Length];
        var colors = new SKColor[vertices.Length];
        for (var i = 0; i < vertices.Length; i++)
        {
            var vertex = vertices[i];
            var rgba = vertices[i].Rgba;
            positions[i] = new SKPoint(vertex.Position.X, _picture.Height - vertex.Position.Y);
            places[i] = new SKPoint(vertex.Uv.X * (texture?.Width ?? 1), vertex.Uv.Y * (texture?.Height ?? 1));
            colors[i] = new SKColor((byte)rgba, (byte)(rgba >> 8), (byte)(rgba >> 16), (byte)(rgba >> 24));
        }
        using var paint = new SKPaint();
        var smooth = new SKSamplingOptions(SKFilterMode.Linear);
        paint.Shader = texture?.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, smooth);
        float[] grey = [0.3f, 0.59f, 0.11f, 0, 0];
        if (batch.Finish == Finish.Grey) paint.ColorFilter = SKColorFilter.CreateColorMatrix([.. grey, .. grey, .. grey, 0, 0, 0, 1, 0]);
        using var triangles = SKVertices.CreateCopy(SKVertexMode.Triangles, positions, texture is null ? null : places, colors);
        canvas.DrawVertices(triangles, texture is null ? SKBlendMode.Dst : SKBlendMode.Modulate, paint);
    }
}
