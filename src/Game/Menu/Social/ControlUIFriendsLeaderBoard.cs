using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Shows the player and his friends who play, too. Nothing is requested from the network before he logs in.</summary>
public sealed class ControlUIFriendsLeaderBoard : AnimatorPanel
{
    readonly List<FriendFace> listUserFriends = [];
    FriendsView view = null!;
    FriendPictures pictures = null!;
    string namePlayer = "", friendsLine = "";
    Sprite? avatar;
    /// <summary>True when the friends were loaded in this visit of the menu.</summary>
    bool isLoaded;
    int loadCount;

    static FacebookManager Network => FacebookManager.Instance;
    static DataCreatePlayer Player => GameManager.Instance.dataPlayerCreated;

    protected override void OnCreate()
    {
        view = Object.Add<FriendsView>(v => v.Build());
        pictures = new SceneObject("pictures", Object.Parent).Add<FriendPictures>();          // pictures are also loaded while the window is closed
        view.Window.BackButton.Clicked += Close;
        view.Login.Clicked += LoginFB;
    }

    protected override void OnDestroy()
    {
        if (pictures) pictures.Object.Destroy();
    }

    public override void OpenPanelOnly()
    {
        SceneMainMenu.controls?.controlsUI.Entries.SetDot(windowType, 0);
        Show();
        base.OpenPanelOnly();
        if (Player.isLoggedFacebook) LogInAgain();         // there may be new friends
    }

    void Show()
    {
        bool isIn = Player.isLoggedFacebook && isLoaded;
        var name = namePlayer != "" ? namePlayer : GameManager.Instance.currentDataPlayer?.Name ?? "";
        view.ShowPlayer(TypedText.Escape(name), GameManager.Instance.selectedHeroId, avatar,
            UtilityGame.FormatNumber(GameCounter.Instance.allTimeCounterData.Score), friendsLine, !isIn);
        view.ShowFriends(isIn ? listUserFriends : [], Localize.GetLocalizedString(isIn ? "nobody_met_yet" : "no_friends_yet"));
    }

    void LoginFB()
    {
        PopupManager.Instance.OpenWaiting(UtilityGame.Waiting);
        if (Network.IsLogin) OnLoggedIn();
        else Network.Login(OnLoggedIn, Fail);
    }

    /// <summary>Repeats an earlier login. There is no message if it fails, because the button for the login stays visible.</summary>
    void LogInAgain()
    {
        if (Network.IsLogin) Load();
        else Network.Login(Load, error: null);

        void Load() => UpdateUIItem(null);
    }

    /// <summary>Called after a login, also if the player had logged in elsewhere.</summary>
    void OnLoggedIn()
    {
        Player.isLoggedFacebook = true;
        GameManager.Instance.SaveDataPlayerCreated();
        UpdateUIItem(Fail);
    }

    static void Fail() => PopupManager.Instance.CloseWaiting(() => PopupManager.Instance.OpenNotification(UtilityGame.LoginFall));

    /// <summary>Loads the player's name and friends. The pictures may arrive later.</summary>
    void UpdateUIItem(Action? failed)
    {
        Network.LoadPlayerName(name => namePlayer = name, error: null);
        Network.LoadPlayerPictureUrl(address => pictures.LoadOwn(address, picture =>
        {
            avatar = picture;
            if (IsOpened) Show();
        }), error: null);
        Network.LoadFriends(ShowFriends, failed);
    }

    void ShowFriends(List<FacebookFriend> friends, int count)
    {
        PopupManager.Instance.CloseWaiting();
        int load = ++loadCount;
        isLoaded = true;
        listUserFriends.Clear();
        listUserFriends.AddRange(friends.Select(friend =>
            new FriendFace(TypedText.Escape(friend.Name), friend.Hero, friend.Place + 1, UtilityGame.FormatNumber(friend.Score))));
        friendsLine = count == 0 ? "" : UtilityGame.Format(Localize.GetLocalizedString("friends_who_play"), friends.Count, count);
        for (int i = 0; i < friends.Count; i++)
        {
            int place = i;
            Network.LoadAvatar(friends[i].Id, address => pictures.Load(address, picture =>
            {
                if (load != loadCount || picture == null) return;
                listUserFriends[place].Picture = picture;
                if (IsOpened) view.FriendList.Refresh();
            }), error: null);
        }
        Show();
    }
}
