using Krelo.Boot;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Events;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Tests;

/// <summary>Anna and Bert in a street where a test turns the switches and the clock.</summary>
public abstract class EventTest : IDisposable
{
    protected static readonly DateTime noon = new(2026, 5, 31, 12, 0, 0);

    protected readonly Stage stage = new(new() { Seed = 1 });
    protected readonly Switchboard switches;
    /// <summary>What was shown to the player.</summary>
    protected readonly List<ItemDataPost> shown = [];

    protected sealed class Switchboard : RemoteConfig
    {
        public readonly Dictionary<string, string> Texts = [];
        public override void InitializeFirebase() { }
        public override void FetchData() => isFetched = true;
        public override string GetStringValue(string key) => Texts.GetValueOrDefault(key, "false");
        public override double GetDoubleValue(string key) => 0;
        public override long GetLongValue(string key) => 0;
        public override bool GetBooleanValue(string key) => false;
        public override IEnumerable<byte> GetByteArrayValue(string key) => [];
    }

    protected EventTest()
    {
        GameParts.Register(stage);
        stage.Templates.Register<Switchboard>("Managers/RemoteConfig");
        switches = (Switchboard)RemoteConfig.Instance;
        switches.FetchData();
        stage.Scenes.Register("scene", BuildStreet);
        stage.Scenes.Register("before", () => { });
        stage.Scenes.Load("before");
        stage.Update();
        Hub.LoadPlayerCreated();
        Hub.CreateHero(0, "Anna");
        Hub.CreateHero(1, "Bert");
        Hub.SelectPlayerStartGame(1);
        Hub.SelectPlayerStartGame(0);
        stage.Scenes.Load("scene");
        stage.Update();
        Days.LoadDataLocalAccount();
        Now = noon;
        UtilityGame.haveTimeServer = true;
    }

    void BuildStreet()
    {
        var page = new SceneObject("street");
        page.Add<ScreenRoot>();
        page.Add<CountToTimeController>(times => times.Init());
        page.Add<PanelController>();
        EventDispatcher.Instance.RegisterListener(EventID.ReceiveItemData, (_, post) => shown.Add((ItemDataPost)post!));
    }

    public virtual void Dispose()
    {
        stage.Dispose();
        GC.SuppressFinalize(this);
    }

    protected static GameManager Hub => GameManager.Instance;
    protected static DataAccount Account => Hub.dataAccount;
    protected static DataCreatePlayer Player => Hub.dataPlayerCreated;
    protected static ResourcesUtil Wallet => ResourcesUtil.Instance;
    protected static ManagerFeatureMain Days => ManagerFeatureMain.Instance;
    protected static GeneralGameData Tables => ObjectDataManager.Instance.generalGameData;
    protected static PanelController Menu => PanelController.Now!;

    protected static DateTime Now { set => UtilityGame.currentTimeServerTimeZoneZero = value; get => UtilityGame.serverNow!.Value; }
    protected static string Period(DateTime from, int days, string pack = "") => $"true~{from:yyyyMMddHHmmss}~{from.AddDays(days):yyyyMMddHHmmss}{pack}";

    /// <summary>Comes into the street at that moment.</summary>
    protected static void Visit(DateTime now)
    {
        Now = now;
        Days.CheckNewDay(now);
        Days.CheckNewEventData();
        Seasons.Check();
    }

    /// <summary>How often gifts were shown under this title.</summary>
    protected int Shown(string title) => shown.Count(post => post.title == Localize.GetLocalizedString(title));

    protected static long Owned(TypeResourcesValue coin) => Wallet.GetCountItemByIdItem(TypeResources.Resources, (int)coin);
    protected static void Give(TypeResourcesValue coin, int amount) => Wallet.AddResource(TypeResources.Resources, (int)coin, amount, true);

    // ---- hands

    protected void Pass(float seconds)
    {
        for (int i = 0; i < seconds * 60; i++) stage.Update();
    }

    protected T Open<T>(TypeWindowInMainMenu type) where T : Component
    {
        Menu.CloseToNonePopup();
        Menu.OpenPopupOnly(type);
        Pass(0.4f);
        return Menu.GetControllerUI(type)!.Get<T>()!;
    }

    /// <summary>Takes whatever can be taken in the window in front, and answers how often.</summary>
    protected int TakeAll(TypeWindowInMainMenu window)
    {
        int taken = 0;
        while (stage.FindAll<Button>().FirstOrDefault(button => button.Object.Name is "take" or "claim" && button.Object.IsShownInScene && !button.IsGrey && IsIn(button.Object, window)) is { } next && taken < 200)
        {
            int before = shown.Count;
            next.Click();
            if (shown.Count == before) break;
            taken++;
            Menu.OpenPopupOnly(window);
        }
        return taken;
    }

    static bool IsIn(SceneObject place, TypeWindowInMainMenu window)
    {
        var home = Menu.GetControllerUI(window)!.Object;
        for (var at = place; at != null; at = at.Parent)
            if (at == home) return true;
        return false;
    }

    /// <summary>Answers yes to the question that is asked.</summary>
    protected void SayYes()
    {
        Pass(0.3f);
        PopupManager.Instance.controlNotification.ClickBtnYes();
        Pass(0.3f);
    }
}
