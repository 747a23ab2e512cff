using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>A page that another module adds to the album window, <see cref="TypeWindowInMainMenu.Collection"/>.</summary>
/// <param name="Icon">Icon of its tab.</param>
/// <param name="Name">Localization key of its name.</param>
/// <param name="Build">Builds the page on a group of 1232 x 564 pixels. The returned action is called each time the page is shown.</param>
public sealed record AlbumPage(string Icon, string Name, Func<Group, Action> Build);

/// <summary>All pages added to the album. Modules register theirs at startup: <c>stage.Service&lt;AlbumPages&gt;().All.Add(…)</c>.</summary>
public sealed class AlbumPages
{
    public List<AlbumPage> All { get; } = [];
}
