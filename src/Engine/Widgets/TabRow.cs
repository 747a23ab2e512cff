using System.Numerics;

namespace Krelo.Engine;

/// <summary>The tabs of a panel. Add it before the panel, so that the panel covers the lower ends of the tabs.</summary>
public sealed class TabRow : Widget
{
    readonly List<Toggle> tabs = [];
    readonly ToggleGroup group = new();

    public TabRow() => group.Changed += tab => Changed?.Invoke(tabs.IndexOf(tab));

    /// <summary>Raised when another tab is selected, with its index.</summary>
    public event Action<int>? Changed;

    public IReadOnlyList<Toggle> Tabs => tabs;

    public int Chosen
    {
        get => group.Chosen is { } tab ? tabs.IndexOf(tab) : -1;
        set => tabs[value].IsOn = true;
    }

    /// <summary>Creates the tabs, from left to right. They share the width.</summary>
    public void Set(params ReadOnlySpan<string> names)
    {
        foreach (var tab in tabs) tab.Object.Destroy();
        tabs.Clear();
        float wide = (Width + 2) / names.Length;
        for (int i = 0; i < names.Length; i++)
        {
            string name = names[i];
            tabs.Add(this.Put<Tab>(name, new(i * wide, 0, wide - 2, Height), t => { t.Text = name; t.Group = group; }));
        }
    }

    sealed class Tab : Toggle
    {
        (TextBlock? Text, Sprite? Stroke) cached;

        public Tab() => Look = ToggleLook.Tab;

        public string Text = "";

        protected override void OnLookChanged()
        {
            base.OnLookChanged();
            cached = default;
        }

        /// <summary>The tabs that aren't selected are a little lower.</summary>
        protected override Vector2 ExtraOffset => new(0, IsOn ? 0 : 6);

        protected override void Paint(Painter painter, in Matrix3x2 transform)
        {
            base.Paint(painter, transform);
            float size = Height * 0.34f;
            var style = new TextStyle(size, Face.Display, IsOn ? Pigment.Vermilion : Pigment.Umber, Align: Align.Top, ShrinkToFit: true);
            var block = cached.Text ??= Stage.Service<Typesetter>().Set(Text, style, new(Width - 20, Height));
            block.Style = style;
            var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
            block.Draw(painter, Matrix3x2.CreateTranslation(10, Height * 0.17f) * corner, Tint);
            if (!IsOn) return;
            float wide = MathF.Min(Width - 24, block.Size.X + 12);
            cached.Stroke ??= Paper.Swash(MathF.Round(wide), 7, Pigment.Vermilion, hasContour: false);
            painter.Draw(cached.Stroke, Matrix3x2.CreateTranslation((Width - wide) / 2, Height * 0.64f) * corner, Tint);
        }
    }
}
