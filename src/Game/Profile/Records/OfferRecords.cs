using Krelo.Data;

namespace Krelo.Profile;

/// <summary>State of the offers for packages with a hero that the player doesn't own.</summary>
public sealed partial class UserAdvancePackData
{
    /// <summary>Row of the current package in the table; -1 if there is none.</summary>
    public int indexPackCurrent = -1;
    /// <summary>The day on which the offer opens automatically.</summary>
    public TimeInGame? dayShow;
    public bool isAutoShow = true;
    /// <summary>Heroes whose packages the player didn't buy.</summary>
    public List<int> heroSkip = [];
    /// <summary>The last stage (map × 15 + stage) that was required for an offer.</summary>
    public int stageSet = -1;

    static List<AdvancePackData> Packs => ObjectDataManager.Instance.generalGameData.advancePackageData;

    /// <summary>Selects a package with an available hero that the player doesn't own. Returns false if there is none.</summary>
    public bool SetPackAvailable()
    {
        indexPackCurrent = Packs.FindIndex(pack => pack.hero is { id: var hero } && !GameManager.Instance.dataPlayerCreated.IsUnlockedHero(hero)
            && UtilityGame.IsUnlockStageUnlockHero(hero) && !heroSkip.Contains(hero));
        return indexPackCurrent >= 0;
    }

    /// <summary>Selects the next package, or else the next stage that starts an offer.</summary>
    public void NextPack()
    {
        if (SetPackAvailable())
        {
            if (UtilityGame.serverNow is { } now) dayShow = new(dayShow?.IsSameDay(now) == true ? now.Date.AddDays(1) : now.Date);
            isAutoShow = true;
            return;
        }
        if (heroSkip.Count > 0 && Packs is [{ stageConditions: var stages }, ..] && stages.IndexOf(stageSet) is >= 0 and var at && at < stages.Count - 1)
        {
            stageSet = stages[at + 1];
            indexPackCurrent = -1;
            heroSkip.Clear();
            return;
        }
        isAutoShow = false;
    }
}

/// <summary>State of the limited offers. Packs are offered one after another; the next one depends on what was bought.</summary>
public sealed partial class UserLimitedOffer
{
    const int None = -1;

    /// <summary>Id of the current pack; negative if there is none.</summary>
    public int idPackCurrent = -2;
    /// <summary>Start of the current pack, by the server's clock.</summary>
    public TimeInGame? timeStart;
    public List<int> idsBought = [];
    public bool isAutoShow;

    List<LimitedOfferData> Rows => ObjectDataHelper.GetPackLimitedOffer(idPackCurrent);

    LimitedOfferData? LastBought => idsBought.Count > 0 ? ObjectDataHelper.GetLimitedOfferData(idsBought[^1]) : null;

    public bool CanBuy => Rows.Exists(offer => !idsBought.Contains(offer.id));

    /// <summary>Duration of the current pack, in seconds.</summary>
    public int GetDuration() => Rows is [var first, ..] ? first.duration : 0;

    public DateTime GetTimeEnd() => Rows is [var first, ..] && timeStart != null ? After(first.duration) : DateTime.MinValue;

    /// <summary>The time this many seconds after the start, limited to valid dates.</summary>
    DateTime After(long seconds)
    {
        var start = timeStart!.IsNever ? DateTime.MinValue : timeStart.DateTime;
        return seconds < (DateTime.MaxValue - start).TotalSeconds ? start.AddSeconds(Math.Max(seconds, 0)) : DateTime.MaxValue;
    }

    public void NextPack(DateTime timeStart, int idPackNext)
    {
        idPackCurrent = idPackNext;
        this.timeStart = new(timeStart);
        idsBought.Clear();
        isAutoShow = true;
        GameManager.Instance.SaveDataPlayerCreated();
    }

    /// <summary>Starts the next pack when the time of the current one is over.</summary>
    public void CheckNextPack(DateTime currentTime)
    {
        if (Rows is not [var first, ..]) return;
        if (timeStart is not { IsKnown: true })      // it started while the time was unknown
        {
            NextPack(currentTime, idPackCurrent);
            return;
        }
        long wait = idsBought.Count > 0 ? first.timeNextBuy : first.timeNextNotBuy;
        if (After(wait + first.duration) < currentTime) NextPack(currentTime, GetIdPackNext(idPackCurrent));
        else if (After(first.duration) >= currentTime) return;
        else if (LastBought is { } last) NextPack(After(wait + last.duration), last.idPackNextBuy);
        else NextPack(After(wait + first.duration), first.idPackNextNotBuy);
    }

    /// <summary>Follows the packs to the next one that may be offered now. Returns -1 if there is none.</summary>
    public int GetIdPackNext(int currentId)
    {
        var allowed = ProfileNeeds.Instance.ListLimitedOfferPackAvailable;
        var seen = new HashSet<int>();
        while (seen.Add(currentId))
        {
            if (ObjectDataHelper.GetPackLimitedOffer(currentId) is not [var first, ..]) return None;
            currentId = currentId == idPackCurrent && LastBought is { } last ? last.idPackNextBuy : first.idPackNextNotBuy;
            // the first pack may always be offered
            if (currentId is 0 or None || allowed.Contains(currentId)) return currentId;
        }
        return None;
    }

    [PublicApi] public void StartPackImidiateNow(DateTime dateTimeNow, int oldPack)
    {
        if (Rows is [var first, ..]) NextPack(dateTimeNow, LastBought?.idPackNextBuy ?? first.idPackNextNotBuy);
    }

    /// <summary>Ends the current pack now, because nothing is left to buy.</summary>
    public void EndImidiately(DateTime dateTimeNow)
    {
        if (Rows is [var first, ..]) timeStart = new(dateTimeNow.AddSeconds(-first.duration));
    }
}
