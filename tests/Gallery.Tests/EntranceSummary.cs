using System.Collections.Concurrent;
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Gallery.Tests;

/// <summary>Lists which widgets of each window are animated when they appear.</summary>
sealed class EntranceSummary
{
    /// <summary>The kinds of entrances. A widget that slides in also fades in; it is listed once, with the last kind.</summary>
    enum Kind { FadeIn, Grow, SlideIn, SlowlyFadeIn, SlowlyGrow, SlowlySlideIn }

    const int MinWindows = 10;
    /// <summary>Animations that take longer are slow, in seconds.</summary>
    const float MaxDuration = 0.8f;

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
        readonly record struct Look(float Alpha, Vector2 Offset, Vector2 Scale);

        /// <summary>The last look of each widget, and when it began to change.</summary>
        readonly Dictionary<Widget, (Look Look, double? Since)> before = [];

        /// <summary>Adds the widgets whose animation has ended since the last call.</summary>
        public void Update()
        {
            foreach (var widget in stage.FindAll<Widget>().Where(widget => widget is not (Window or ScrollBar)))
            {
                var (look, since) = before.GetValueOrDefault(widget, (new(1, default, Vector2.One), null));
                var now = new Look(widget.Alpha, widget.Offset, widget.Object.Scale);
                before[widget] = (now, now == look ? null : since ?? stage.Clock.RealNow);
                Kind? kind = look.Offset != default && now.Offset == default ? Kind.SlideIn : look.Scale != Vector2.One && now.Scale == Vector2.One ? Kind.Grow
                    : look.Alpha < 1 && now.Alpha == 1 ? Kind.FadeIn : null;
                if (kind is { } ended) Add(widget, stage.Clock.RealNow - since > MaxDuration ? ended + (int)Kind.SlowlyFadeIn : ended);
            }
        }

        void Add(Widget widget, Kind kind) => summary.kinds.AddOrUpdate(
            (widget.Object.GetInAncestors<Window>()?.Object.Name ?? "outside of windows", ComponentText.WithoutNumber(widget.Object.Name)),
            kind, (_, old) => old > kind ? old : kind);
    }
}
