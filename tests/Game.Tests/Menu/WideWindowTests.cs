/*
 * Opens the menu in a 1720 by 720 window and visits the popups that hold a menu window, page by
 * page, to check that calling OnLocalize on the texts again moves no widget. Places takes a
 * snapshot of the boxes before and after, and differences gather in one list, so that a failure
 * names all moved widgets at once.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Tests.Menu;

/// <summary>The menu in a very wide window.</summary>
public sealed class WideWindowTests : IDisposable
{
    readonly Stage stage = new(new() { Seed = 1, Calendar = () => new(2026, 5, 1, 12, 0, 0) });

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Widgets_keep_their_place_when_texts_are_updated()
    {
        stage.Service<Screen>().Resize(1720, 720);
        Menus.Open(52);
        stage.RunFor(1.5f);
        ResourcesUtil.Instance.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Gold, 50_000_000, save: true);
        var panels = PanelController.Instance!;
        var moved = new List<string>();
        int seen = 0;
        foreach (var type in Enum.GetValues<TypeWindowInMainMenu>().Skip(1))
        {
            // Skipped popups don't count as seen.
            if (panels.GetPanelPopup(type) is not { } panel || panel is IChecksFirst || panel.Get<MenuWindow>() is not { } window)
                continue;
            panels.OpenPopupAndKeepParent(type);
            // A window without tabs counts as one page. Pages run from last to first.
            for (int page = (window.Tabs?.Tabs.Count ?? 1) - 1; page >= 0; page--)
            {
                if (window.Tabs is { } tabs) tabs.Chosen = page;
                stage.RunFor(1.5f);
                var before = Places(panel.Object);
                foreach (var text in stage.FindAll<ILocalized>()) text.OnLocalize();
                stage.RunFor(1.5f);
                // Only widgets shown in both snapshots are compared; one that appears or
                // disappears in between is ignored.
                moved.AddRange(Places(panel.Object).Where(now => before.TryGetValue(now.Key, out var was) && was != now.Value).Select(now =>
                    $"{type}, {page}: {now.Key.Object.Parent?.Name}/{now.Key.Object.Name} from {before[now.Key]} to {now.Value}"));
                seen++;
            }
            panels.BackGlobalWindow();
            stage.RunFor(0.6f);
        }
        Assert.Equal("", string.Join('\n', moved));
        // Without this, the test would also pass if nearly all popups were skipped.
        Assert.True(seen > 10);
    }

    static Dictionary<Widget, Box> Places(SceneObject of) =>
        of.GetAllInDescendants<Widget>().Where(widget => widget.Object.IsShownInScene).ToDictionary(widget => widget, widget =>
        {
            // The pivot is a share of the size: position 100, pivot 0.5 and width 40 give a left
            // edge of 80. Rounding hides shifts that stay within the same whole unit.
            var corner = widget.Object.Position - widget.Pivot * widget.Size;
            return new Box(MathF.Round(corner.X), MathF.Round(corner.Y), MathF.Round(widget.Width), MathF.Round(widget.Height));
        });
}
