/*
 * Builds a developer window over all scenes and carries out the actions of its first page, such as
 * setting the hero's level, adding currency or winning a stage. CheatController creates it through
 * Make at the first F10 in test mode and keeps it; from then on, Toggle opens and closes the same
 * window. OnCreate builds the view, hands its other pages to the components responsible for them,
 * and connects the controls. Typed values pass through Read, which rejects them while test mode is
 * off. Hub.isTest holds the mode itself, and Show copies it back to the switch.
 */
using Krelo.Engine;
using Krelo.Events;
using Krelo.Menu;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.DevTools;

/// <summary>The developer tools, which can be opened over every scene, and the actions of their first page.</summary>
public sealed class DeveloperTools : Component
{
    DevToolsView view = null!;
    CheatController cheats = null!;
    ShowFPS? frames;

    static GameManager Hub => GameManager.Instance;

    internal static DeveloperTools Make(CheatController cheats)
    {
        // Two nested objects: the outer one hangs on the controller's object and carries the
        // screen root, the inner one carries the tools. ShowFrames relies on this parent.
        var page = new SceneObject("trapdoor", cheats.Object);
        page.Add<ScreenRoot>(root => root.Order = 1000);
        return new SceneObject("tools", page).Add<DeveloperTools>(tools => tools.cheats = cheats);
    }

    protected override void OnCreate()
    {
        view = Object.Add<DevToolsView>();
        view.Build();
        view.Window.BackButton.Clicked += view.Window.Close;
        view.Window.Balances.Object.Hide();
        Object.Add<CheatAccessory>(things => things.Init(view.Things));
        Object.Add<TestServer>(server => server.Bind(view.Server));
        Object.Add<TestResourceAccessories>(bag => bag.Bind(view.Testers));
        var page = view.Switches;
        page.Test.Changed += on =>
        {
            // SetCheat flips the mode instead of setting it. Without the comparison, a change that
            // merely repeats the current mode would switch it the wrong way.
            if (on != Hub.isTest) cheats.SetCheat();
        };
        page.Frames.Changed += ShowFrames;
        // Lv counts from 0 and SetLevelHero expects the displayed level, so one level up is Lv +
        // 2: with Lv = 4 (displayed as 5), "7" is passed and 6 is requested, two above the stored
        // value.
        page.LevelUp.Clicked += () => SetLevelHero($"{Hub.HeroLv.Lv + 2}");
        page.PassStage.Clicked += CheatPassStage;
        page.Pumpkins.Clicked += CheatEventCoin;
        page.SampleWheel.Clicked += SampleWheel;
        page.HeroLevel.Do.Clicked += () => SetLevelHero(page.HeroLevel.Field.Text);
        page.LadderPoints.Do.Clicked += () => SetLadderPoint(page.LadderPoints.Field.Text);
        page.PatronTier.Do.Clicked += () => SetVip(page.PatronTier.Field.Text);
        page.TrickRound.Do.Clicked += () => CheatRound(page.TrickRound.Field.Text);
    }

    public void Toggle()
    {
        if (view.Window.IsOpen) view.Window.Close();
        else view.Window.Open();
        Show();
    }

    public void Show() => view.Switches.Show(Hub.isTest);

    void ShowFrames(bool on)
    {
        // Created when the switch is first used, and put on the parent page beside the tools, so
        // that it doesn't belong to their object.
        if (frames == null) (frames = Object.Parent!.PutOnPage<ShowFPS>("frames", default)).Build();
        frames.Object.Show(on);
    }

    // ---- values; anything but a whole number is ignored

    static bool Read(string text, out int number)
    {
        // Stays 0 if test mode is off, since the text isn't parsed then.
        number = 0;
        return Hub.isTest && int.TryParse(text, out number);
    }

    /// <param name="text">The level as it is displayed, counted from 1.</param>
    public static void SetLevelHero(string text)
    {
        if (!Read(text, out int level)) return;
        // "20" is stored as 19. "0" gives -1, which is raised to 0, and numbers that are too high
        // end at MAX_HERO_LEVEL.
        Hub.HeroLv.SetLevel(Math.Clamp(level - 1, 0, UtilityGame.MAX_HERO_LEVEL));
        Hub.SaveDataPlayer();
    }

    public static void SetLadderPoint(string text)
    {
        if (Read(text, out int points)) Add(TypeResourcesValue.LadderPoint, points);
    }

    public static void SetVip(string text)
    {
        if (Read(text, out int tier)) Hub.premiumUserTest = tier;
    }

    public static void CheatRound(string text)
    {
        // Needs a running match in trick mode; in another mode or in the menu, the number is
        // ignored.
        if (Read(text, out int round) && ManagerModeBase.Instance is ManagerTrickMode theatre)
            theatre.CheatRound(round);
    }

    // ---- buttons

    static void Add(TypeResourcesValue currency, int amount) => ResourcesUtil.Instance.AddResource(TypeResources.Resources, (int)currency, amount, save: true);

    public static void CheatEventCoin()
    {
        if (Hub.isTest) Add(TypeResourcesValue.EventCoin, 1000);
    }

    /// <summary>Marks the stage as won whose window is open.</summary>
    static void CheatPassStage()
    {
        if (Hub.isTest && PanelController.Instance?.GetControllerUI(TypeWindowInMainMenu.MapRequest) is ControlRequestMap { IsOpened: true } request)
            request.CheatPassStage();
    }

    static void SampleWheel()
    {
        foreach (int slot in AutumnWheel.Instance.Sample(1000)) Log.Info($"Random: {slot}");
    }
}
