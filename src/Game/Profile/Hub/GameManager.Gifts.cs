using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Profile;

// Stamina, gifts, the day's reward and costumes.
public sealed partial class GameManager
{
    const int FreeVideos = 5;

    bool _cdGrift;

    // ---- stamina: it comes back with time, up to a limit

    static long Stamina => Wallet.GetResourceStamina();
    static int Interval => Math.Max(1, Data.maxTimeCDStamina.GetSecondTime());

    public bool IsFullStamina() => Stamina >= UtilityGame.MAX_STAMINA;

    /// <summary>Begins to wait anew for the next point.</summary>
    public void UpdateStamina(int value) => UpdateStamina(value, Time.LocalNow);

    void UpdateStamina(int value, DateTime since)
    {
        dataPlayerCreated.timeSaveStamina = new(since);
        if (!IsFullStamina()) Wallet.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Stamina, value, true, int.MaxValue);
    }

    public void SubStatmina(int value)
    {
        if (IsFullStamina()) dataPlayerCreated.timeSaveStamina = new(Time.LocalNow);
        Wallet.SubResource(TypeResources.Resources, (int)TypeResourcesValue.Stamina, value, true);
    }

    /// <summary>The time since the wait for the next point began.</summary>
    public TimeSpan getTimeCDStamina()
    {
        if (dataPlayerCreated.timeSaveStamina is { IsKnown: true } since) return since.Passed(Time.LocalNow);
        UpdateStamina(0);
        return TimeSpan.Zero;
    }

    /// <summary>Gives the points that time has brought, and tells how long the next one takes: minutes and seconds.</summary>
    public TimeInGame CheckStamina()
    {
        long elapsed = (long)getTimeCDStamina().TotalSeconds;
        long begun = elapsed % Interval, points = Math.Min(elapsed / Interval, UtilityGame.MAX_STAMINA - Stamina);
        if (points > 0) UpdateStamina((int)points, Time.LocalNow.AddSeconds(-begun));
        long left = Interval - begun;
        return new(0, 0, 0, 0, (int)(left / 60), (int)(left % 60));
    }

    // ---- gifts for watching a film

    /// <summary>The next gift must be waited for: true only after the first few of a day.</summary>
    public bool cdGift { get => _cdGrift; set => _cdGrift = value && Settings.GetInt(keyCountGriftVideo) > FreeVideos; }

    void BeginDayOfGifts()
    {
        if (!TimeInGame.IsDayOver(Settings.GetInt(keyDayGriftVideo), Time.LocalNow)) return;
        Settings.SetInt(keyDayGriftVideo, TimeInGame.DayOf(Time.LocalNow));
        Settings.SetInt(keyCountGriftVideo, 0);
    }

    [Offered] public void ClaimGift()
    {
        Settings.SetInt(keyCountGriftVideo, Settings.GetInt(keyCountGriftVideo) + 1);
        dataPlayerCreated.timeGift = new(Time.LocalNow);
        cdGift = true;
        SaveDataPlayerCreated();
    }

    public TimeSpan getTimeCDGift() => dataPlayerCreated.timeGift is { IsKnown: true } last ? last.Passed(Time.LocalNow) : TimeSpan.FromDays(1);

    /// <summary>How long the next gift takes: hours and minutes.</summary>
    [Offered] public TimeInGame CheckGift()
    {
        long left = Data.maxTimeCDGift.GetSecondTime() - (long)getTimeCDGift().TotalSeconds;
        cdGift = left > 0 && left <= Data.maxTimeCDGift.GetSecondTime();
        return left > 0 && left <= Data.maxTimeCDGift.GetSecondTime() ? new(0, 0, 0, (int)(left / 3600), (int)(left % 3600 / 60), 0) : TimeInGame.Never;
    }

    // ---- the day's reward, by the server's calendar

    DateTime? Calendar => isTest ? Time.LocalNow : UtilityGame.haveTimeServer ? UtilityGame.serverNow : null;

    /// <summary>Without the server's time it counts as taken.</summary>
    public bool IsCollectedDailyReward() => Calendar is not { } today || dataPlayerCreated.timeCollect is not { } last || !last.IsDayOver(today);

    public void ClampDailyReward()
    {
        dataPlayerCreated.ClaimDailyReward();
        SaveDataPlayerCreated();
    }

    // ---- costumes

    public void SetSkinOwned(int heroId, int idSkin)
    {
        try
        {
            dataPlayerCreated.dataSkinHeroes.GetDataSkinHero(heroId).AddSkin(idSkin);
            SaveDataPlayerCreated();
        }
        catch (Exception error) { Log.Error(error); }
    }

    public bool IsOwnedSkin(int heroId, int skinId) => dataPlayerCreated.dataSkinHeroes.GetDataSkinHero(heroId).ownedSkinsId.Contains(skinId);
    /// <summary>A costume or a hero that he has already. Hero -1 is the one who plays.</summary>
    public bool IsOwned(Item thing) => thing.type switch
    {
        TypeResources.Skin => IsOwnedSkin(thing.id < 0 ? selectedHeroId : thing.id, thing.value),
        TypeResources.Hero => dataPlayerCreated.IsUnlockedHero(thing.id),
        _ => false,
    };

    [Offered] public bool CheckOwnedSkins(int heroId, int skinId) => IsOwnedSkin(heroId, skinId);

    public void SetEquipSkin(int idSkin)
    {
        if (currentDataPlayer is not { } record) return;
        record.activeSkinId = GetCurrDataPlayerCreated().activeSkinId = idSkin;
        SaveDataToLocal();
    }

    // ---- packages that pay with each level

    public void ClaimGrowUpPackage(int idPack, int idReward)
    {
        if (currentDataPlayer is not { } record) return;
        if (idPack == 0) record.claimedGrowUpPackageId.Add(idReward);
        else if (idPack == 1) record.claimedGrowUpPackageSkipId.Add(idReward);
        SaveDataPlayer();
    }
}
