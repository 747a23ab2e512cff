/*
 * Starts the game repeatedly in one data folder and checks that a deleted or cut-off account file
 * leads to one new account, to which the stored settings and the player's games then belong. Each
 * Visit is a complete run of the game; what it returns is compared with the runs before it.
 */
using Krelo.Boot;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Menu;
using Krelo.Online;
using Krelo.Profile;

namespace Krelo.Tests.Online;

public sealed class LostAccountTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("player").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    /// <summary>Starts the game and returns its account and the owner stored in its records.</summary>
    (string Account, string Owner, string? Player) Visit()
    {
        // The stage is disposed when Visit returns, so the next visit sees only what was stored in
        // the folder.
        using var stage = new Stage(new() { Data = folder });
        GameParts.Register(stage);
        GameManager.Instance.LoadPlayerCreated();
        new SceneObject("menu").Add<LoginGameService>();
        for (int i = 0; i < 3; i++) stage.Update();
        return (Account.Instance.id, stage.Service<Settings>().GetText(UtilityGame.KeyIdUser), GameManager.Instance.dataPlayerCreated.GetIdAccount());
    }

    [Theory]
    [InlineData(null)]
    [InlineData("{\"id\":\"12")]
    public void Game_with_a_lost_account_gets_a_new_one(string? left)
    {
        var (first, _, _) = Visit();
        Assert.Equal((first, first, first), Visit());
        var file = Path.Combine(folder, Account.FileName);
        if (left == null) File.Delete(file);
        else File.WriteAllText(file, left);
        var (second, owner, player) = Visit();
        Assert.NotEqual(first, second);
        // The records still named the first account when this visit began; logging in moved both
        // to the new one.
        Assert.Equal((second, second), (owner, player));
        Assert.Equal((second, second, second), Visit());
    }
}
