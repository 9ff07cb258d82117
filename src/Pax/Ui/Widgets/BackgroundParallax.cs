using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Game.UI.Utils;

/// <summary>A picture in tiles that moves slowly behind a menu. The tiles keep their proportions in any window.</summary>
public class BackgroundParallax : Component, ILateFrame
{
    private Picture? _image;

    /// <summary>How often the picture is repeated in a window of the base resolution, however much of it is seen.</summary>
    public Vector2 BaseTile { get; set; } = Vector2.One;
    public Vector2 BaseResolution { get; set; } = new(1920, 1080);

    /// <summary>Tiles a second.</summary>
    public Vector2 OffsetSpeed { get; set; }
    public bool BlockX { get; set; }
    public bool BlockY { get; set; }

    /// <summary>It moves by itself; otherwise its menu calls <see cref="Tick"/>.</summary>
    public bool UseEngineUpdate { get; set; }

    /// <summary>How often the picture is repeated in this window.</summary>
    public Vector2 Tiling { get; private set; } = Vector2.One;

    /// <summary>Parts of a tile, from 0 to 1.</summary>
    public Vector2 Offset { get; private set; }

    /// <summary>Once; later calls do nothing.</summary>
    public void Initialize()
    {
        if (_image is not null) return;
        _image = Object.Get<Picture>();
        AdjustWidthAndHeight();
    }

    public void Tick(float deltaTime)
    {
        var offset = Offset + OffsetSpeed * deltaTime;
        Offset = offset - new Vector2(MathF.Floor(offset.X), MathF.Floor(offset.Y));
        if (_image is null) return;
        AdjustWidthAndHeight();
        _image.TileOffset = -Offset * _image.TileSize;
    }

    public void ChangeColor(Color color)
    {
        if (_image is not null) _image.Color = color;
    }

    /// <summary>Once the canvas has followed the window.</summary>
    public void OnLateFrame(float seconds)
    {
        if (UseEngineUpdate) Tick(seconds);
    }

    /// <summary>The side that the canvas follows keeps its tiles, the other gets more or fewer.</summary>
    protected virtual Vector2 FindTiling(Vector2 stretch, Canvas? canvas) => canvas is { Match: not 0 }
        ? BaseTile with { X = stretch.X / stretch.Y * BaseTile.X }
        : BaseTile with { Y = stretch.Y / stretch.X * BaseTile.Y };

    /// <summary>The window may have changed.</summary>
    private void AdjustWidthAndHeight()
    {
        var canvas = Object.GetAbove<Canvas>()?.Root;
        var tiling = FindTiling(World.Screen.Size / BaseResolution, canvas);
        Tiling = new Vector2(BlockX ? Tiling.X : tiling.X, BlockY ? Tiling.Y : tiling.Y);
        if (_image is not null) _image.TileSize = World.Screen.Size / (canvas?.PixelsPerUnit ?? 1) / Tiling;
    }
}
