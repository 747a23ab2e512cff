using System.Collections;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Tells the guests of the street when the time is known, what is switched on, and that something has changed. Until then
/// they wait, and nothing is lost.</summary>
public sealed class MenuClocks : Component
{
    const float Patience = 8, RestBeforeRating = 0.5f;
    /// <summary>A No holds for so many days.</summary>
    const int RestAfterNo = 7;
    const string NoToRating = "RatingDeclined";
    /// <summary>What begins with a day has begun a second later.</summary>
    const int Dawn = 1;
    const int CountryPort = 8021;

    /// <summary>After these the red dots may be others.</summary>
    static readonly EventID[] news =
        [EventID.SpendMoney, EventID.LevelUp, EventID.UpdateNotiEvent, EventID.ChangeGold, EventID.ChangeSoul, EventID.ChangeSkip, EventID.ChangeStamina,
            EventID.ChangeAccessoryEquipped];

    bool knowsSwitches, isStale;
    /// <summary>The day that the guests know of.</summary>
    DateTime day;

    static GameManager Hub => GameManager.Instance;
    MenuGuests Guests => Stage.Service<MenuGuests>();
    static string Page(string key) => RemoteConfig.Instance.GetStringValue(key);

    protected override void OnCreate()
    {
        foreach (var what in news) this.RegisterListener(what, (_, _) => isStale = true);
    }

    protected override void OnStart()
    {
        After(Patience, () => Run(SetNistTime()));
        After(RestBeforeRating, TryShowRate);
        Run(GetCountry());
    }

    protected override void OnUpdate()
    {
        if (UtilityGame.haveTimeServer && UtilityGame.serverNow is { } now && now > day.AddDays(1).AddSeconds(Dawn)) LearnTime(now);
        if (!knowsSwitches && RemoteConfig.Instance.IsHasData)
        {
            knowsSwitches = true;
            Guests.Each(guest => guest.SwitchesKnown());
        }
        if (!isStale) return;
        isStale = false;                                   // however much has changed in this frame, they look once
        Guests.Each(guest => guest.Look());
    }

    void LearnTime(DateTime now)
    {
        bool isNextDay = day != default;
        day = now.Date;
        Guests.Each(guest => guest.TimeKnown(now));
        if (isNextDay) Localize.SetCurrentLanguage(Localize.CurrentLanguage);      // whatever is open still speaks of yesterday
        var player = Hub.dataPlayerCreated;
        if (player.firstTimeEnterGame is not { IsKnown: true }) player.firstTimeEnterGame = new(now);
        GameCounter.Instance.UpdateLastPlayTime();         // after somebody has asked how long the player was away
        Hub.SaveDataPlayerCreated();
        Get<DailyCopy>()!.AutoBackup();
    }

    // ---- without the game's own server

    /// <summary>Any page on the web says what time it is.</summary>
    IEnumerator SetNistTime()
    {
        foreach (var page in new[] { Page("clock_page"), Page("clock_page_other") })
        {
            if (UtilityGame.haveTimeServer || !Links.IsPage(page)) continue;
            var call = Stage.Service<Web>().Get(page);
            yield return call;
            if (UtilityGame.haveTimeServer || !call.Headers.TryGetValue("Date", out var date) || UtilityGame.GetTimeFromString(date) is not { } now) continue;
            UtilityGame.currentTimeServerTimeZoneZero = now;
            UtilityGame.haveTimeServer = true;
        }
    }

    // ---- where the player lives, and what money is worth there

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

    // ---- does he like it?

    void TryShowRate()
    {
        var street = Get<ControlUIMainMenu>()!.Street;
        if (!Hub.isShowRate || street.HasOpened || street.IsInterrupted || PopupNeeds.Instance.IsTutorialPlaying || !PopupManager.Instance.IsAllPopupClose)
            return;
        if (PanelController.Instance is { currentWindow: not TypeWindowInMainMenu.None })
        {
            After(RestBeforeRating, TryShowRate);          // he is on his way to the next stage: nobody asks him there
            return;
        }
        Hub.isShowRate = false;
        var settings = Stage.Service<Settings>();
        var today = Stage.Clock.Calendar().Date;
        if (settings.GetText(NoToRating) is { Length: > 0 } said
            && Record.TryRead<TimeInGame>(said, out var no)
            && today >= no.DateTime
            && today < no.DateTime.AddDays(RestAfterNo))
            return;
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventOpenRateAsk);
        street.Interrupt();
        bool agrees = false;
        PopupManager.Instance.OpenNotification(UtilityGame.NotificationRatingContent, () =>
        {
            agrees = true;
            UtilityGame.RatingGame();
            Stage.Current.Service<Links>().Open(Page("page_fans"));
        }, isYesNo: true, actionClose: () => Stage.Current.Post(() =>
        {
            if (!agrees) settings.SetRecord(NoToRating, new TimeInGame(today));
            AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventOtherClick, agrees ? "RATE_YES" : "RATE_NO");
        }));
    }
}
