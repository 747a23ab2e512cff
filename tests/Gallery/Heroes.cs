using Krelo.Core;
using Krelo.Engine;
using Krelo.HeroRooms;
using Krelo.Profile;

namespace Krelo.Gallery;

/// <summary>The real rooms of the heroes, with heroes in them.</summary>
public static class Heroes
{
    public static IEnumerable<Exhibit> All =>
    [
        new("rooms/slots", () => Choose(2)) { At = 2.5f },
        new("rooms/first", () => Choose(0)) { At = 2.5f },
        new("rooms/sale", () => { Choose(1); Make(1); }) { At = 2.5f },
        new("rooms/closed", () => { Choose(1); Make(4); }) { At = 2.5f },
    ];

    /// <summary>Opens the scene of heroes with some of them there.</summary>
    public static void Choose(int heroes)
    {
        Menus.Begin(16);
        var hub = GameManager.Instance;
        if (heroes == 0) hub.RemovePlayer(0);
        string[] names = ["Otto: [FF0000FF]Red", "Wren Lowroof"];
        for (int i = 1; i < heroes; i++) hub.CreateHero(i, names[i - 1]);
        Stage.Current.Service<Art>().Load([.. SelectCharacterManager.Drawings]).Finish();
        Stage.Current.Scenes.Load(nameof(NameScene.SelectCharacter));
    }

    /// <summary>Looks at one who could be made.</summary>
    static void Make(int hero) => Stage.Current.Scenes.Opened += _ =>
    {
        SelectCharacterManager.Instance!.ShowCreate();
        SelectCharacterManager.Instance.createCharacter.playerDataIndex.Index = hero;
    };
}
