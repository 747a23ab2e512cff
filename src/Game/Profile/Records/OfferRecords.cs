using Krelo.Data;

namespace Krelo.Profile;

/// <summary>The pack around a hero that the player doesn't have.</summary>
public sealed partial class UserAdvancePackData
{
    /// <summary>Its row in the table; -1 without an offer.</summary>
    public int indexPackCurrent = -1;
    /// <summary>The day on which it opens by itself.</summary>
    public TimeInGame? dayShow;
    public bool isAutoShow = true;
    /// <summary>The heroes that the player let pass.</summary>
    public List<int> heroSkip = [];
    /// <summary>The campaign place (map × 15 + stage) that was asked for last.</summary>
    public int stageSet = -1;

    static List<AdvancePackData> Packs => ObjectDataManager.Instance.generalGameData.advancePackageData;

    /// <summary>Looks for a hero who can be had and isn't.</summary>
    public bool SetPackAvailable()
    {
        indexPackCurrent = Packs.FindIndex(pack => pack.hero is { id: var hero } && !GameManager.Instance.dataPlayerCreated.IsUnlockedHero(hero)
            && UtilityGame.IsUnlockStageUnlockHero(hero) && !heroSkip.Contains(hero));
        return indexPackCurrent >= 0;
    }

    /// <summary>Goes on to the next pack, or waits for the next stage that brings one.</summary>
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

/// <summary>The round of limited offers: each group is on sale for a time, then another comes, depending on what was bought.</summary>
public sealed partial class UserLimitedOffer
{
    const int None = -1;

    /// <summary>The group on sale; below 0 without one.</summary>
    public int idPackCurrent = -2;
    /// <summary>By the server's clock.</summary>
    public TimeInGame? timeStart;
    public List<int> idsBought = [];
    public bool isAutoShow;

    List<LimitedOfferData> Rows => ObjectDataHelper.GetPackLimitedOffer(idPackCurrent);

    LimitedOfferData? LastBought => idsBought.Count > 0 ? ObjectDataHelper.GetLimitedOfferData(idsBought[^1]) : null;

    public bool CanBuy => Rows.Exists(offer => !idsBought.Contains(offer.id));

    /// <summary>Seconds.</summary>
    public int GetDuration() => Rows is [var first, ..] ? first.duration : 0;

    public DateTime GetTimeEnd() => Rows is [var first, ..] && timeStart != null ? After(first.duration) : DateTime.MinValue;

    /// <summary>So many seconds after the start; it stays within the calendar.</summary>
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

    /// <summary>Opens the next group when the time of this one is over.</summary>
    public void CheckNextPack(DateTime currentTime)
    {
        if (Rows is not [var first, ..]) return;
        if (timeStart is not { IsKnown: true })      // it began when nobody knew the time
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

    /// <summary>Follows the groups from one to the next, up to one that may be offered now. A circle without such a group leads nowhere.</summary>
    public int GetIdPackNext(int currentId)
    {
        var allowed = ProfileNeeds.Instance.ListLimitedOfferPackAvailable;
        var seen = new HashSet<int>();
        while (seen.Add(currentId))
        {
            if (ObjectDataHelper.GetPackLimitedOffer(currentId) is not [var first, ..]) return None;
            currentId = currentId == idPackCurrent && LastBought is { } last ? last.idPackNextBuy : first.idPackNextNotBuy;
            if (currentId is 0 or None || allowed.Contains(currentId)) return currentId;
        }
        return None;
    }

    [Offered] public void StartPackImidiateNow(DateTime dateTimeNow, int oldPack)
    {
        if (Rows is [var first, ..]) NextPack(dateTimeNow, LastBought?.idPackNextBuy ?? first.idPackNextNotBuy);
    }

    /// <summary>Nothing is left to buy: its time ends now.</summary>
    public void EndImidiately(DateTime dateTimeNow)
    {
        if (Rows is [var first, ..]) timeStart = new(dateTimeNow.AddSeconds(-first.duration));
    }
}
