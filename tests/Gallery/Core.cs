/*
 * Shows the loading view early, midway and finished: Loading hands journey and progress, where 1
 * is complete, to the view as it is added, so no later step is needed to fill it.
 */
using Krelo.Core;
using Krelo.Engine;

namespace Krelo.Gallery;

/// <summary>What all scenes share.</summary>
static class Cores
{
    public static IEnumerable<Exhibit> All =>
    [
        Loading("core/loading", 0.6f, new("pressed-woods", "Page 212", "Pressed Woods 2-8", "hero2")),
        Loading("core/loading-begins", 0.06f, new("paperwhite", "Where Paint Stops", "Paperwhite 3-1", "hero0")),
        Loading("core/loading-done", 1, new("the-spill", "Eight Excuses", "The Spill 6-15", "hero4")) with { Size = (1680, 720) },
    ];

    static Exhibit Loading(string name, float progress, Journey journey) => new(name, () =>
        new SceneObject("loading").Add<LoadingView>(view => (view.Journey, view.Progress) = (journey, progress))) { At = 1.5f };
}
