/*
 * Presses random controls in the menu and looks for changes that stay unsaved. The callback given
 * to RandomInput advances the stage and compares the lists of unsaved data at regular intervals.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.Profile;
using Krelo.Tests.Profile;

namespace Krelo.Tests.Menu;

/// <summary>Every change is saved within a moment, so that a power failure costs nothing.</summary>
public sealed class SavedTests : IDisposable
{
    const int Presses = 1500, UpdatesPerPress = 20;                 // updates

    readonly Stage stage = new(new() { Seed = 1, Calendar = () => new(2026, 5, 1, 12, 0, 0) });

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Every_change_in_the_menu_is_saved_at_once()
    {
        var lost = new Dictionary<string, string>();
        HashSet<string> before = [];
        RandomInput? hand = null;
        int updates = 0;
        hand = new(stage, seed: 5, () =>
        {
            stage.Update();
            // Looks once in 20 updates. A change found in two successive lists has missed its
            // moment, while one found in a single list may just have been made. TryAdd keeps the
            // inputs of its first discovery.
            if (++updates % UpdatesPerPress != 0) return;
            var now = UnsavedData.List(stage).ToHashSet();
            foreach (var change in now.Intersect(before)) lost.TryAdd(change, string.Join(", ", hand!.RecentInputs.TakeLast(4)));
            before = now;
        });
        Menus.Open(52);
        foreach (var coin in new[] { TypeResourcesValue.Gold, TypeResourcesValue.Soul, TypeResourcesValue.Skip, TypeResourcesValue.Stamina })
            ResourcesUtil.Instance.AddResource(TypeResources.Resources, (int)coin, 10_000, save: false);
        for (int i = 0; i < 90; i++) stage.Update();
        hand.Press(Presses);
        Assert.Equal([], lost.Select(one => $"{one.Key} after {one.Value}"));
    }
}
