using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Profile;

// Stamina, gifts, the daily reward and costumes.
public sealed partial class GameManager
{
    const int FreeVideos = 5;

    bool _cdGrift;

    // ---- stamina, which regenerates up to a limit

    static long Stamina => Wallet.GetResourceStamina();
    static int Interval => Math.Max(1, Data.maxTimeCDStamina.GetSecondTime());

    public bool IsFullStamina() => Stamina >= UtilityGame.MAX_STAMINA;

    /// <summary>Adds stamina if it isn't full, and restarts the regeneration timer.</summary>
    public void UpdateStamina(int value) => UpdateStamina(value, Time.LocalNow);

    void UpdateStamina(int value, DateTime since)
    {
        dataPlayerCreated.timeSaveStamina = new(since);
        if (!IsFullStamina()) Wallet.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Stamina, value, save: true, int.MaxValue);
    }

    public void SubStatmina(int value)
    {
        if (IsFullStamina()) dataPlayerCreated.timeSaveStamina = new(Time.LocalNow);
        Wallet.SubResource(TypeResources.Resources, (int)TypeResourcesValue.Stamina, value, save: true);
    }

    /// <summary>Time elapsed since the last regenerated point.</summary>
    public TimeSpan getTimeCDStamina()
    {
        if (dataPlayerCreated.timeSaveStamina is { IsKnown: true } since) return since.Passed(Time.LocalNow);
        UpdateStamina(0);
        return TimeSpan.Zero;
    }

    /// <summary>Adds the points regenerated since the last call. Returns the time until the next one, as minutes and seconds.</summary>
    public TimeInGame CheckStamina()
    {
        long elapsed = (long)getTimeCDStamina().TotalSeconds;
        long begun = elapsed % Interval, points = Math.Min(elapsed / Interval, UtilityGame.MAX_STAMINA - Stamina);
        if (points > 0) UpdateStamina((int)points, Time.LocalNow.AddSeconds(-begun));
        long left = Interval - begun;
        return new(0, 0, 0, 0, (int)(left / 60), (int)(left % 60));
    }

    // ---- gifts for rewarded videos

    /// <summary>Whether the next gift has a cooldown. The first few of a day have none.</summary>
    public bool cdGift { get => _cdGrift; set => _cdGrift = value && Settings.GetInt(keyCountGriftVideo) > FreeVideos; }

    void BeginDayOfGifts()
    {
        if (!TimeInGame.IsDayOver(Settings.GetInt(keyDayGriftVideo), Time.LocalNow)) return;
        Settings.SetInt(keyDayGriftVideo, TimeInGame.DayOf(Time.LocalNow));
        Settings.SetInt(keyCountGriftVideo, 0);
    }

    [PublicApi] public void ClaimGift()
    {
        Settings.SetInt(keyCountGriftVideo, Settings.GetInt(keyCountGriftVideo) + 1);
        dataPlayerCreated.timeGift = new(Time.LocalNow);
        cdGift = true;
        SaveDataPlayerCreated();
    }

    public TimeSpan getTimeCDGift() => dataPlayerCreated.timeGift is { IsKnown: true } last ? last.Passed(Time.LocalNow) : TimeSpan.FromDays(1);

    /// <summary>Time until the next gift, as hours and minutes.</summary>
    [PublicApi] public TimeInGame CheckGift()
    {
        long left = Data.maxTimeCDGift.GetSecondTime() - (long)getTimeCDGift().TotalSeconds;
        cdGift = left > 0 && left <= Data.maxTimeCDGift.GetSecondTime();
        return left > 0 && left <= Data.maxTimeCDGift.GetSecondTime() ? new(0, 0, 0, (int)(left / 3600), (int)(left % 3600 / 60), 0) : TimeInGame.Never;
    }

    // ---- the daily reward, by the server's date

    DateTime? Calendar => isTest ? Time.LocalNow : UtilityGame.haveTimeServer ? UtilityGame.serverNow : null;

    /// <summary>Whether today's reward was claimed. Also true while the server's time is unknown.</summary>
    public bool IsCollectedDailyReward() => Calendar is not { } today || dataPlayerCreated.timeCollect is not { } last || !last.IsDayOver(today);

    /// <summary>Claims today's reward, and saves that.</summary>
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
    /// <summary>Whether the player owns a costume or hero. For costumes, hero -1 stands for the selected one.</summary>
    public bool IsOwned(Item thing) => thing.type switch
    {
        TypeResources.Skin => IsOwnedSkin(thing.id < 0 ? selectedHeroId : thing.id, thing.value),
        TypeResources.Hero => dataPlayerCreated.IsUnlockedHero(thing.id),
        _ => false,
    };

    [PublicApi] public bool CheckOwnedSkins(int heroId, int skinId) => IsOwnedSkin(heroId, skinId);

    public void SetEquipSkin(int idSkin)
    {
        if (currentDataPlayer is not { } record) return;
        record.activeSkinId = GetCurrDataPlayerCreated().activeSkinId = idSkin;
        SaveDataToLocal();
    }

    // ---- growth packages

    public void ClaimGrowUpPackage(int idPack, int idReward)
    {
        if (currentDataPlayer is not { } record) return;
        if (idPack == 0) record.claimedGrowUpPackageId.Add(idReward);
        else if (idPack == 1) record.claimedGrowUpPackageSkipId.Add(idReward);
        SaveDataPlayer();
    }
}
