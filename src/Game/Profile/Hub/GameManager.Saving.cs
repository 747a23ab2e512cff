/*
 * Writes the account, the profile and the heroes' records, and holds the player's switches, the
 * reward multipliers and the count of minutes played. Amounts in the wallet are copied into a
 * record just before it is written, so callers should save through these methods instead of
 * calling UtilityGame directly. The hasAccount and hasProfile flags, set when a record is
 * assigned, keep the empty records made by the constructor from reaching the disk. Switches go to
 * Settings at once, while multipliers change the profile and save it.
 */
using Krelo.Engine;

namespace Krelo.Profile;

// Saving, settings and reward multipliers.
public sealed partial class GameManager
{
    /// <summary>
    /// In seconds; used both as the first delay and as the interval of the play timer.
    /// </summary>
    const float Minute = 60;

    public void SaveDataAccount()
    {
        if (hasAccount) UtilityGame.SaveDataAccount(dataAccount);
    }

    /// <summary>Saves the profile, with the wallet in it, and the account.</summary>
    public void SaveDataPlayerCreated()
    {
        if (hasProfile)
        {
            // Has to come before SaveUserData, or the profile would be written with the wallet's
            // former amounts.
            Wallet.SavePlayerCreatePlayer();
            UtilityGame.SaveUserData(dataPlayerCreated);
        }
        // Outside the condition, so a loaded account is saved even when no profile is.
        SaveDataAccount();
    }

    /// <summary>Saves the play record of the selected hero.</summary>
    public void SaveDataPlayer()
    {
        // Without a selected hero there is no record to write.
        if (currentDataPlayer == null) return;
        Wallet.SaveToPlayerData();
        UtilityGame.SaveSlotData(selectedSlotIndex, GetCurrDataPlayerCreated().indexCreate);
    }

    /// <summary>
    /// Covers the profile, the account and the selected hero; the records of other heroes are not
    /// written.
    /// </summary>
    public void SaveDataToLocal()
    {
        SaveDataPlayerCreated();
        SaveDataPlayer();
    }

    public void SaveDataToLocalAllSlot()
    {
        SaveDataPlayerCreated();
        for (int i = 0; i < dataPlayerCreated.listPlayerCreated.Count; i++) UtilityGame.SaveSlotData(i, dataPlayerCreated.listPlayerCreated[i].indexCreate);
    }

    // ---- settings

    public int Quality { get => Settings.GetInt(keyQuality, 60); set => Settings.SetInt(keyQuality, value); }
    /// <summary>
    /// On until the player turns it off, because IsOn assumes TRUE for a missing setting.
    /// </summary>
    public bool IsEnableAutoButton { get => IsOn(UtilityGame.IsEnableAutoButton); set => SetSwitch(UtilityGame.IsEnableAutoButton, value); }
    public bool IsEnableNotiFullStamina { get => IsOn(UtilityGame.IsEnableNotiFullStamina); set => SetSwitch(UtilityGame.IsEnableNotiFullStamina, value); }
    public bool IsEnableNotiHaveLimitedOffer { get =>
        IsOn(UtilityGame.IsEnableNotiHaveLimitedOffer); set => SetSwitch(UtilityGame.IsEnableNotiHaveLimitedOffer, value); }
    public bool IsEnableNotiBeforeEndLimitedOffer { get =>
        IsOn(UtilityGame.IsEnableNotiBeforeEndLimitedOffer); set => SetSwitch(UtilityGame.IsEnableNotiBeforeEndLimitedOffer, value); }

    /// <summary>Whether heroes attack automatically, as set by the player.</summary>
    public bool isActivedAutoAttack { get => IsOn(UtilityGame.IsActivedAutoAttack, UtilityGame.FALSE); set => SetSwitch(UtilityGame.IsActivedAutoAttack, value); }
    /// <summary>
    /// Off until the player turns it on, because FALSE is passed for a missing setting.
    /// </summary>
    public bool isActivedAutoSkill { get => IsOn(UtilityGame.IsActivedAutoSkill, UtilityGame.FALSE); set => SetSwitch(UtilityGame.IsActivedAutoSkill, value); }

    /// <summary>
    /// Any stored value other than TRUE counts as off.
    /// </summary>
    bool IsOn(string key, int otherwise = UtilityGame.TRUE) => Settings.GetInt(key, otherwise) == UtilityGame.TRUE;
    void SetSwitch(string key, bool on) => Settings.SetInt(key, on ? UtilityGame.TRUE : UtilityGame.FALSE);

    /// <summary>
    /// Kept in memory only; TrySetPremiumUser sets it from the row of the tier.
    /// </summary>
    public bool IsClaimGiftWithoutVideo { get; set; }
    [PublicApi] public void SetClaimRewardWithoutVideo(bool on) => IsClaimGiftWithoutVideo = on;

    /// <summary>Whether the membership includes auto-play.</summary>
    public bool isActiveAutoMode;
    /// <summary>Whether auto-play is available, through the membership or bought time.</summary>
    public bool IsActiveAutoMode => isActiveAutoMode || Wallet.TotalTimeAuto > 0;
    /// <summary>
    /// Changes only the membership's part: with bought time left, IsActiveAutoMode stays true even
    /// after false is passed.
    /// </summary>
    public void EnableAutoMode(bool on) => isActiveAutoMode = on;

    // ---- multipliers

    public int GetRatioExp() => dataPlayerCreated.RatioExp;
    public int GetRatioGold() => dataPlayerCreated.RatioGold;

    /// <summary>Sets the experience multiplier, for a number of days or (below 1) permanently.</summary>
    public void SetRatioExp(int ratio, int expiryDay)
    {
        // A call with 2 and 0 sets the permanent ratio to 2. With 2 and 7 it sets the limited
        // ratio to 2 with an end in 7 days and keeps the permanent one.
        if (expiryDay < 1) dataPlayerCreated.RatioExp = ratio;
        else
        {
            dataPlayerCreated.LimitedRatioExp = ratio;
            SetExpiryDate(UtilityGame.ExpiryDateLimitedExpRatio, expiryDay);
        }
        SaveDataPlayerCreated();
    }

    /// <summary>
    /// Works like SetRatioExp, but with its own pair of ratios and its own expiry key.
    /// </summary>
    public void SetRatioGold(int ratio, int expiryDay)
    {
        if (expiryDay < 1) dataPlayerCreated.RatioGold = ratio;
        else
        {
            dataPlayerCreated.LimitedRatioGold = ratio;
            SetExpiryDate(UtilityGame.ExpiryDateLimitedGoldRatio, expiryDay);
        }
        SaveDataPlayerCreated();
    }

    /// <summary>Sets the expiry date of a multiplier. A later one that exists already is kept.</summary>
    void SetExpiryDate(string key, int days)
    {
        // Counts from the device's local time, unlike the daily membership gift, which needs the
        // server's date.
        var end = new TimeInGame(Time.LocalNow.AddDays(days));
        // Periods don't add up: with 10 days left, a new period of 3 changes nothing, and with 2
        // left, the end moves to 3 days from now. A missing or unreadable date is replaced.
        if (!Record.TryRead<TimeInGame>(Settings.GetText(key), out var known) || known.CompareTo(end) < 0)
            Settings.SetText(key, Record.Write(end));
    }

    // ---- time

    int sessionMinutes;

    /// <summary>Starts counting the minutes of play.</summary>
    public void StartTimeSlotPlay()
    {
        // Stops a running timer first; with two of them each minute would count twice.
        StopTimeSlotPlay();
        // The assignment inside the call resets the counter and records 0 for the new session.
        SavedGameInfo.RecordPlayTime(Settings, sessionMinutes = 0);
        After(Minute, StartTimeMinute, Minute);
    }

    /// <summary>
    /// Cancels by name, so this must refer to the same method that StartTimeSlotPlay passes to
    /// After.
    /// </summary>
    public void StopTimeSlotPlay() => CancelTimer(nameof(StartTimeMinute));

    public void StartTimeMinute()
    {
        GameCounter.Instance.allTimeCounterData.TotalPlayedTimeMinutes++;
        // Increments before recording, so the first tick, after 60 seconds, stores 1.
        SavedGameInfo.RecordPlayTime(Settings, ++sessionMinutes);
    }

    /// <summary>
    /// A null callback starts no timer.
    /// </summary>
    public void DelayTimeCallback(Action? callback, float seconds)
    {
        if (callback != null) this.StartDelayMethod(seconds, callback);
    }
}
