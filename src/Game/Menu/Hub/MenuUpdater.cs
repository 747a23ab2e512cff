using System.Collections;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Tells the <see cref="MenuModules"/> when the time of the server and the remote configuration are known, when a new day begins, and when red dots
/// may have changed.</summary>
public sealed class MenuUpdater : Component
{
    const float ServerTimeout = 8, RatingDelay = 0.5f;
    /// <summary>Days until a player who has declined is asked for a rating again.</summary>
    const int DaysAfterDecline = 7;
    const string KeyRatingDeclined = "RatingDeclined";
    /// <summary>Seconds after midnight when a new day is announced, so that everything that starts with the day has started.</summary>
    const int NewDayDelay = 1;
    const int CountryPort = 8021;

    /// <summary>Events after which the red dots may have changed.</summary>
    static readonly EventID[] dotEvents =
        [EventID.SpendMoney, EventID.LevelUp, EventID.UpdateNotiEvent, EventID.ChangeGold, EventID.ChangeSoul, EventID.ChangeSkip, EventID.ChangeStamina,
            EventID.ChangeAccessoryEquipped];

    bool isConfigLoaded, isStale;
    /// <summary>The day that was announced last.</summary>
    DateTime day;

    static GameManager Hub => GameManager.Instance;
    MenuModules Modules => Stage.Service<MenuModules>();
    static string Page(string key) => RemoteConfig.Instance.GetStringValue(key);

    protected override void OnCreate()
    {
        foreach (var what in dotEvents) this.RegisterListener(what, (_, _) => isStale = true);
    }

    protected override void OnStart()
    {
        After(ServerTimeout, () => Run(SetNistTime()));
        After(RatingDelay, TryShowRate);
        Run(GetCountry());
    }

    protected override void OnUpdate()
    {
        if (UtilityGame.haveTimeServer && UtilityGame.serverNow is { } now && now > day.AddDays(1).AddSeconds(NewDayDelay))
            AnnounceTime(now);
        if (!isConfigLoaded && RemoteConfig.Instance.IsHasData)
        {
            isConfigLoaded = true;
            Modules.Each(guest => guest.OnConfigLoaded());
        }
        if (!isStale) return;
        isStale = false;                                   // once per frame, however much has changed
        Modules.Each(guest => guest.UpdateDots());
    }

    void AnnounceTime(DateTime now)
    {
        bool isNextDay = day != default;
        day = now.Date;
        Modules.Each(guest => guest.OnTimeKnown(now));
        if (isNextDay) Localize.SetCurrentLanguage(Localize.CurrentLanguage);      // updates all visible texts, which may depend on the day
        var player = Hub.dataPlayerCreated;
        if (player.firstTimeEnterGame is not { IsKnown: true }) player.firstTimeEnterGame = new(now);
        GameCounter.Instance.UpdateLastPlayTime();         // after the modules have read how long the player was away
        Hub.SaveDataPlayerCreated();
        Get<DailyBackup>()!.AutoBackup();
    }

    // ---- time without the game's server

    /// <summary>Reads the time from the header of a web page.</summary>
    IEnumerator SetNistTime()
    {
        foreach (var page in new[] { Page("clock_page"), Page("clock_page_other") })
        {
            if (UtilityGame.haveTimeServer || !Links.IsPage(page)) continue;
            var call = Stage.Service<Web>().Get(page);
            yield return call;
            if (UtilityGame.haveTimeServer || !call.Headers.TryGetValue("Date", out var date) || UtilityGame.GetTimeFromString(date) is not { } now)
                continue;
            UtilityGame.currentTimeServerTimeZoneZero = now;
            UtilityGame.haveTimeServer = true;
        }
    }

    // ---- country and exchange rate

    sealed class IpInfo { public string ip = "", country_code = "", country_name = ""; }

    IEnumerator GetCountry()
    {
        var settings = Stage.Service<Settings>();
        UtilityGame.country_code = settings.GetText(UtilityGame.country_code_key);
        if (UtilityGame.country_code == "")
        {
            if (Page("country_host") is not { Length: > 0 } host) yield break;
            var call = Stage.Service<Web>().Get($"{host}:{CountryPort}/region/check/unencrypt");
            yield return call;
            if (call.Error != "" || !Record.TryRead<IpInfo>(call.Text, out var place) || place.country_code == "")
            {
                Log.Error("Can't get ip");
                yield break;
            }
            UtilityGame.country_code = place.country_code.ToUpperInvariant();
            settings.SetText(UtilityGame.country_code_key, UtilityGame.country_code);
        }
        ServerManager.Instance?.SendGetExchangeRate(UtilityGame.country_code, rate =>
        {
            var currency = ObjectDataHelper.GetCurrency(UtilityGame.country_code);
            ObjectDataHelper.cacheExchangeRate ??= new() { countryCode = UtilityGame.country_code, currency = currency };
            ObjectDataHelper.cacheExchangeRate.exchangeRate = rate;
        });
    }

    // ---- rating

    void TryShowRate()
    {
        var entries = Get<ControlUIMainMenu>()!.Entries;
        if (!Hub.isShowRate || entries.HasUnlocked || entries.HasOpenedWindow || PopupNeeds.Instance.IsTutorialPlaying
            || !PopupManager.Instance.IsAllPopupClose)
            return;
        if (PanelController.Instance is { currentWindow: not TypeWindowInMainMenu.None })
        {
            After(RatingDelay, TryShowRate);          // a window leads the player to the next stage: ask later
            return;
        }
        Hub.isShowRate = false;
        var settings = Stage.Service<Settings>();
        var today = Stage.Clock.Calendar().Date;
        if (settings.GetText(KeyRatingDeclined) is { Length: > 0 } said
            && Record.TryRead<TimeInGame>(said, out var no)
            && today >= no.DateTime
            && today < no.DateTime.AddDays(DaysAfterDecline))
            return;
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventOpenRateAsk);
        entries.MarkWindowOpened();
        bool agrees = false;
        PopupManager.Instance.OpenNotification(UtilityGame.NotificationRatingContent, () =>
        {
            agrees = true;
            UtilityGame.RatingGame();
            Stage.Current.Service<Links>().Open(Page("page_fans"));
        }, isYesNo: true, actionClose: () => Stage.Current.Post(() =>
        {
            if (!agrees) settings.SetRecord(KeyRatingDeclined, new TimeInGame(today));
            AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventOtherClick, agrees ? "RATE_YES" : "RATE_NO");
        }));
    }
}
