using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Boot;

/// <summary>Goes straight on into the menu with the hero who has come farthest, or with the first one of all.</summary>
sealed class StraightOn : Component
{
    protected override void OnCreate()
    {
        Object.Add<ScreenRoot>();
        Object.Put<PaperGround>("paper", new(0, 0, Screen.LeastWidth, Screen.LeastHeight), p => p.KeepsTo = Edges.All);
    }

    protected override void OnStart()
    {
        var hub = GameManager.Instance;
        var slots = hub.dataPlayerCreated.listPlayerCreated;
        if (slots.Count == 0) hub.CreateHero(0, ObjectDataManager.Instance.GetHero(0).Name);
        hub.SelectPlayerStartGame(slots.IndexOf(slots.MaxBy(slot => slot.LvPlayer)!));
        SceneManager.Instance.LoadScence(NameScene.mainMenu, false);
    }
}
