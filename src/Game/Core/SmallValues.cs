using System.Numerics;
using Krelo.Engine;

namespace Krelo.Core;

/// <summary>A pair of integers in records and tables.</summary>
public sealed class Vector2Int
{
    public int x, y;

    public Vector2Int() { }
    public Vector2Int(int x, int y) => (this.x, this.y) = (x, y);
    public Vector2Int(Vector2 point) : this((int)point.X, (int)point.Y) { }

    public override string ToString() => $"{x},{y}";
}

/// <summary>The selected index of a screen, with an event for changes.</summary>
public sealed class DataIndex : Component
{
    public int index, lastIndex;
    Action? onChangeIndex;

    public event Action changeIndex { add => onChangeIndex += value; remove => onChangeIndex -= value; }

    [PublicApi] public int LastIndex => lastIndex;

    public int Index
    {
        get => index;
        set
        {
            if (value == index) return;
            lastIndex = index;
            index = value;
            onChangeIndex?.Invoke();
        }
    }
}

/// <summary>A string and its replacement.</summary>
public sealed class MapString
{
    public string origin = "", newString = "";
}
