using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.DevTools;

/// <summary>Switches test mode on and off, by three clicks on the left edge and three on the right edge of the screen within a few seconds. While it is on, F10
/// opens the developer tools.</summary>
public sealed class CheatController : Component
{
    const int ClicksPerEdge = 3;
    const float ClickSeconds = 4, EdgeWidth = 20;

    DeveloperTools? developerTools;
    CheatGamePlay? match;

    /// <summary>Number of clicks on the left and on the right edge.</summary>
    public int counter1, counter2;
    public bool CanCheat => counter1 >= ClicksPerEdge && counter2 >= ClicksPerEdge;

    static GameManager Hub => GameManager.Instance;

    protected override void OnCreate() => Stage.Scenes.Opened += ConnectSecretCode;
    protected override void OnDestroy() => Stage.Scenes.Opened -= ConnectSecretCode;

    /// <summary>Lets a secret code switch test mode, too.</summary>
    void ConnectSecretCode(string scene)
    {
        if (scene != nameof(NameScene.loadingMenu)) Hub.switchTest = SetCheat;
    }

    protected override void OnUpdate()
    {
        var input = Stage.Service<Input>();
        if (input.PointerPressed && input.Pointer.X < EdgeWidth) OnClickButton1();
        else if (input.PointerPressed && input.Pointer.X > Stage.Service<Screen>().Size.X - EdgeWidth) OnClickButton2();
        if (Hub is not { isTest: true }) return;
        if (input.WasPressed(Key.F10)) (developerTools ??= DeveloperTools.Make(this)).Toggle();
        if (!match) match = CheatGamePlay.Make();
    }

    public void OnClickButton1() => Count(ref counter1);
    public void OnClickButton2() => Count(ref counter2);

    void Count(ref int counter)
    {
        if (counter1 + counter2 == 0) After(ClickSeconds, ResetValue);
        counter++;
        if (CanCheat) Cheat();
    }

    public void Cheat()
    {
        TurnOnCheat();
        ResetValue();
    }

    public void ResetValue() => counter1 = counter2 = 0;
    public void TurnOnCheat() => SetCheat();

    /// <summary>Switches test mode. A profile that was ever tested keeps a mark, because its records prove nothing.</summary>
    public void SetCheat()
    {
        Hub.isTest = !Hub.isTest;
        if (Hub.isTest && !Hub.dataPlayerCreated.wasTested)
        {
            Hub.dataPlayerCreated.wasTested = true;
            Hub.SaveDataPlayerCreated();
        }
        UpdateCheat();
    }

    public void UpdateCheat()
    {
        AdsManager.Instance.testMode = AnalyticManager.Instance.IsTest = Hub.isTest;
        Hub.TurnOnDebug(Hub.isTest);
        developerTools?.Show();
        PopupManager.Instance.OpenNotification(Hub.isTest ? "Test mode is on. F10 opens the tools." : "Test mode is off.");
    }
}
