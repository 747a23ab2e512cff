using Krelo.Boot;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Events;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Tests.Events;

/// <summary>Base for event tests: a main menu with two heroes, whose remote configuration and server time are set by the test.</summary>
public abstract class EventTest : EventWindowTest
{
    protected static readonly DateTime noon = new(2026, 5, 31, 12, 0, 0);

    protected readonly FakeRemoteConfig switches;

    protected sealed class FakeRemoteConfig : RemoteConfig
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
        stage = new(new() { Seed = 1 });
        GameParts.Register(stage);
        stage.Templates.Register<FakeRemoteConfig>("Managers/RemoteConfig");
        switches = (FakeRemoteConfig)RemoteConfig.Instance;
        switches.FetchData();
        stage.Scenes.Register("scene", BuildMenu);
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

    void BuildMenu()
    {
        var page = new SceneObject("street");
        page.Add<ScreenRoot>();
        page.Add<CountToTimeController>(times => times.Init());
        page.Add<PanelController>();
        RecordShownRewards();
    }

    protected static DateTime Now { set => UtilityGame.currentTimeServerTimeZoneZero = value; get => UtilityGame.serverNow!.Value; }
    /// <summary>The switch of an event that lasts some days. "~0" selects the shop pack that it offers.</summary>
    protected static string Period(DateTime from, int days, string pack = "") => $"true~{from:yyyyMMddHHmmss}~{from.AddDays(days):yyyyMMddHHmmss}{pack}";
    /// <summary>The switch of an event that lasts 14 days and comes again every 28 days.</summary>
    protected static string RepeatedPeriod(DateTime from) => $"true~{from:yyyyMMddHHmmss}~14/28~0";

    /// <summary>Visits the main menu at the given server time.</summary>
    protected static void Visit(DateTime now)
    {
        Now = now;
        Days.CheckNewDay(now);
        Days.CheckNewEventData();
        Seasons.Check();
    }
}
