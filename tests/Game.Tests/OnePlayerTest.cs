/*
 * Gives each test its own stage with a fixed random seed, on which the game's parts are registered
 * before the player and hero 0 are created through them and the game starts.
 */
using Krelo.Boot;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Tests;

/// <summary>Base for tests with a new player who owns one hero.</summary>
public abstract class OnePlayerTest : IDisposable
{
    protected readonly Stage stage = new(new() { Seed = 1 });

    protected OnePlayerTest()
    {
        GameParts.Register(stage);
        Hub.LoadPlayerCreated();
        Hub.CreateHero(0, "Anna");
        Hub.SelectPlayerStartGame(0);
    }

    public void Dispose() => stage.Dispose();

    protected static GameManager Hub => GameManager.Instance;
    protected static long Owned(TypeResourcesValue coin) => ResourcesUtil.Instance.GetCountItemByIdItem(TypeResources.Resources, (int)coin);
}
