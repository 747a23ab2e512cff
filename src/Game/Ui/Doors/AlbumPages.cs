using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>A page of the Album that another subject brings along: <see cref="TypeWindowInMainMenu.Collection"/> shows it after its own.</summary>
/// <param name="Icon">On its tab.</param>
/// <param name="Name">The key of its name.</param>
/// <param name="Build">Builds it on a group of the sheet, 1232 x 564. What it answers is called each time the page comes to the front.</param>
public sealed record AlbumPage(string Icon, string Name, Func<Group, Action> Build);

/// <summary>All of them. Each folder adds its own as it registers its parts: <c>stage.Service&lt;AlbumPages&gt;().All.Add(…)</c>.</summary>
public sealed class AlbumPages
{
    public List<AlbumPage> All { get; } = [];
}
