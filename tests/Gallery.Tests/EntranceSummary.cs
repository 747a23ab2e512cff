using System.Collections.Concurrent;
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Gallery.Tests;

/// <summary>Lists which widgets of each window are animated when they appear.</summary>
sealed class EntranceSummary
{
    /// <summary>The kinds of entrances. A widget that slides in also fades in; it is listed once, with the last kind.</summary>
    enum Kind { FadeIn, Grow, SlideIn }

    const int MinWindows = 10;

    readonly ConcurrentDictionary<(string Window, string Widget), Kind> kinds = [];

    /// <summary>One line for each window and kind of entrance. Widgets of many windows are listed once.</summary>
    public List<string> All
    {
        get
        {
            var common = kinds.CountBy(one => (one.Key.Widget, one.Value)).Where(one => one.Value >= MinWindows).Select(one => one.Key).ToHashSet();
            return [.. kinds.GroupBy(one => (Window: common.Contains((one.Key.Widget, one.Value)) ? "many windows" : one.Key.Window, Kind: one.Value), one => one.Key.Widget)
                .Select(group => $"{group.Key.Window}: {group.Key.Kind} {string.Join(", ", group.Distinct().Order(StringComparer.Ordinal))}")];
        }
    }

    /// <summary>Watches an exhibit.</summary>
    public sealed class Watch(EntranceSummary summary, Stage stage)
    {
        readonly Dictionary<Widget, (float Alpha, Vector2 Offset, Vector2 Scale)> before = [];

        /// <summary>Adds the widgets whose animation has ended since the last call.</summary>
        public void Update()
        {
            foreach (var widget in stage.FindAll<Widget>().Where(widget => widget is not (Window or ScrollBar)))
            {
                var (alpha, offset, scale) = before.GetValueOrDefault(widget, (1, default, Vector2.One));
                before[widget] = (widget.Alpha, widget.Offset, widget.Object.Scale);
                if (offset != default && widget.Offset == default) Add(widget, Kind.SlideIn);
                else if (scale != Vector2.One && widget.Object.Scale == Vector2.One) Add(widget, Kind.Grow);
                else if (alpha < 1 && widget.Alpha == 1) Add(widget, Kind.FadeIn);
            }
        }

        void Add(Widget widget, Kind kind) => summary.kinds.AddOrUpdate(
            (widget.Object.GetInAncestors<Window>()?.Object.Name ?? "outside of windows", widget.Object.Name.TrimEnd('0', '1', '2', '3', '4', '5', '6', '7', '8', '9')),
            kind, (_, old) => old > kind ? old : kind);
    }
}
