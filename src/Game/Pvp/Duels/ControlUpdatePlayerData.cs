using Krelo.Engine;
using Krelo.Modes;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Pvp;

/// <summary>Keeps the hero on the server up to date, where other players meet him as a rival.</summary>
public sealed class ControlUpdatePlayerData : SingletonMonoDontDestroy<ControlUpdatePlayerData>
{
    public const string KeyChangeData = "KeyChangeDataUser";
    const float Interval = 30;

    /// <summary>The hero as he was last sent.</summary>
    public sealed class DataChange
    {
        public string pvpId = "", namePVP = "";
        public float oldPower;
        public List<int> lastAccessories = [], lastSkills = [];
        public int lastSkin;

        public DataChange() { }

        internal DataChange(DataPlayerInGamePlay hero)
        {
            pvpId = hero.id;
            namePVP = hero.n;
            oldPower = hero.po;
            lastAccessories = hero.al;
            lastSkills = hero.sl;
            lastSkin = hero.sn;
        }
    }

    static GameManager Hub => GameManager.Instance;
    static DataCreatePlayer Player => Hub.dataPlayerCreated;
    Settings Settings => Stage.Service<Settings>();

    protected override void OnCreate() => className = nameof(ControlUpdatePlayerData);

    /// <summary>Checks now, and from now on every <see cref="Interval"/> seconds.</summary>
    public void InvokeUpdateDataPlayer()
    {
        CancelTimer(nameof(UpdateEmailAndHero));
        CheckAndUpdatePlayerData();
        After(Interval, UpdateEmailAndHero, Interval);
    }

    void UpdateEmailAndHero()
    {
        if (string.IsNullOrEmpty(Player.emailGoogle) && IsOwner && SocialManager.Instance.GetEmail() is { Length: > 0 } address)
        {
            Player.emailGoogle = address;
            Hub.SaveDataPlayerCreated();
        }
        if (SceneManager.Instance.CurrentScene is not (NameScene.loadingMenu or NameScene.SelectCharacter))
            CheckAndUpdatePlayerData();
    }

    /// <summary>Whether this game belongs to the player who is logged in.</summary>
    bool IsOwner => SocialManager.Instance.IsLogin && Settings.GetText(UtilityGame.KeyIdUser) is { Length: > 0 } owner && owner == Player.GetIdAccount();

    public void CheckAndUpdatePlayerData()
    {
        if (Hub.currentDataPlayer == null || Hub.HeroLv.Lv + 1 < ModeManager.Instance.RequireLevelToUnlockLadder || !IsOwner)
            return;
        if (Settings.GetText(KeySaveOldData()) is not { Length: > 0 } text || !Record.TryRead<DataChange>(text, out var old) || IsChange(old))
            UpdatePlayerData();
    }

    public static bool IsChange(DataChange old)
    {
        var now = DuelReport.Hero();
        return old.oldPower != now.po
            || old.namePVP != now.n
            || old.lastSkin != now.sn
            || !old.lastAccessories.SequenceEqual(now.al)
            || !old.lastSkills.SequenceEqual(now.sl);
    }

    /// <summary>Sends the hero to the server, unless he has no name.</summary>
    /// <param name="answered">Called with the code of the answer, or with <see cref="ErrorCode.Disconnect"/> if nothing was sent.</param>
    public void UpdatePlayerData(Action<int>? answered = null)
    {
        var hero = DuelReport.Hero();
        if (hero.n == "" || ServerManager.Instance is not { } server)
        {
            answered?.Invoke((int)ErrorCode.Disconnect);
            return;
        }
        var key = KeySaveOldData();                        // another hero may be selected when the answer arrives
        server.ModuleLadder.UpdateDataPlayer(Record.Write(hero), er =>
        {
            if (er == (int)ErrorCode.Success) Settings.SetText(key, Record.Write(new DataChange(hero)));
            answered?.Invoke(er);
        });
    }

    /// <summary>Called when the server doesn't know the hero. The next check sends him again.</summary>
    public void ClearOldData() => Settings.SetText(KeySaveOldData(), "");

    public static string KeySaveOldData() => KeyChangeData + Hub.selectedSlotId;
}
