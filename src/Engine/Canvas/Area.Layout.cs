using System.Numerics;

namespace Pax.Engine;

public sealed partial class Area
{
    /// <summary>From its own units to those of its parent.</summary>
    internal Matrix3x2 ToParent
    {
        get
        {
            var (position, rotation, scale) = (Object.LocalPosition, Object.LocalRotation, Object.LocalScale);
            if (rotation.IsIdentity) return new Matrix3x2(scale.X, 0, 0, scale.Y, position.X, position.Y);
            var right = Vector3.Transform(new Vector3(scale.X, 0, 0), rotation);
            var up = Vector3.Transform(new Vector3(0, scale.Y, 0), rotation);
            return new Matrix3x2(right.X, right.Y, up.X, up.Y, position.X, position.Y);
        }
    }

    /// <summary>Gives it a size around its pivot.</summary>
    internal void Resize(Vector2 size) => _rect = new Rect(-_pivot.X * size.X, -_pivot.Y * size.Y, size.X, size.Y);

    internal void LayOutBelow()
    {
        foreach (var child in Object.Children)
        {
            if (!child.IsActive) continue;
            var area = child.Area ?? child.Add<Area>();
            area.PlaceIn(_rect);
            area.LayOutBelow();
        }
    }

    private void PlaceIn(Rect parent)
    {
        Resize((_anchorMax - _anchorMin) * parent.Size + _sizeDelta);
        MoveTo(parent.Min + parent.Size * (_anchorMin + (_anchorMax - _anchorMin) * _pivot) + _anchoredPosition);
    }

    private void MoveTo(Vector2 position)
    {
        var now = Object.LocalPosition;
        if (now.X != position.X || now.Y != position.Y) Object.LocalPosition = new Vector3(position, now.Z);
    }
}
