namespace Krelo.Engine;

/// <summary>Where things lie on this machine.</summary>
public static class Folders
{
    const string Game = "brushkin-sagas";

    /// <summary>The game's content: beside the program, or up the tree when it runs from its sources.</summary>
    public static string Content { get; } = FindContent();

    /// <summary>The player's own files, which must not be lost.</summary>
    public static string Data => Own("XDG_DATA_HOME", Environment.SpecialFolder.LocalApplicationData, ".local/share");

    /// <summary>What can be made again at any time.</summary>
    public static string Cache => Own("XDG_CACHE_HOME", Environment.SpecialFolder.LocalApplicationData, ".cache");

    /// <summary>Photos that the player takes of the game, beside all the others.</summary>
    public static string Pictures => Environment.GetFolderPath(Environment.SpecialFolder.MyPictures) is { Length: > 0 } all
        ? Path.Combine(all, "Brushkin Sagas") : Path.Combine(Data, "pictures");

    static string Own(string variable, Environment.SpecialFolder folder, string home)
    {
        var root = Environment.GetEnvironmentVariable(variable);
        // one that isn't there yet has a name all the same: nothing may end up in whatever folder the game was started from
        if (root == null || !Path.IsPathFullyQualified(root))
            root = OperatingSystem.IsLinux() ? Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile,
                Environment.SpecialFolderOption.DoNotVerify), home)
                : Environment.GetFolderPath(folder, Environment.SpecialFolderOption.DoNotVerify);
        return Path.Combine(root, Game);
    }

    static string FindContent()
    {
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at != null; at = at.Parent)
            if (Directory.Exists(Path.Combine(at.FullName, "content", "art"))) return Path.Combine(at.FullName, "content");
        return Path.Combine(AppContext.BaseDirectory, "content");
    }
}
