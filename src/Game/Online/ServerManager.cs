using System.Collections;
using System.Globalization;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Online;

/// <summary>Client of the game server. The first scene creates it.</summary>
/// <remarks>Requests run in the background. Every callback is called exactly once, even without a response.</remarks>
public sealed partial class ServerManager : Component
{
    /// <summary>Timeout of requests in seconds.</summary>
    internal float timeout = 10;

    public ConfigServer configSercurity = new();
    /// <summary>State that is kept until the game ends, even if the component is created again.</summary>
    sealed class SharedState
    {
        public int Session, CooldownTime = -1;
        public bool IsMaintain;
    }

    static SharedState Shared => Stage.Current.Service<SharedState>();

    /// <summary>The server is closed for maintenance.</summary>
    public static bool isMaintain { get => Shared.IsMaintain; set => Shared.IsMaintain = value; }
    /// <summary>The last duel week that the player has seen.</summary>
    public static int session { get => Shared.Session; set => Shared.Session = value; }
    /// <summary>Remaining seconds of the duel week; -1 while unknown.</summary>
    public static int cooldownTime { get => Shared.CooldownTime; set => Shared.CooldownTime = value; }

    /// <summary>Null before the component was created.</summary>
    public static ServerManager? Instance => Stage.Current.Service<Latest<ServerManager>>().Current;

    static OnlineNeeds Needs => OnlineNeeds.Instance;
    static GameManager Hub => GameManager.Instance;

    protected override void OnCreate()
    {
        if (Instance)
        {
            Object.Destroy();
            return;
        }
        Stage.Service<Latest<ServerManager>>().Current = this;
        Object.OutlivesScenes = true;
    }

    /// <summary>Connects to the server of the invitation, or starts a local one.</summary>
    public void Init()
    {
        if (Stage.Options.Data is not { } folder || Config.Instance.PvpHost != "") return;
        invitation = Invitation.Load(folder);
        if (invitation != null)
            Connect(invitation.address, new() { password = invitation.password, passwordCrypt = invitation.phrase, consoleKey = invitation.consoleKey });
        else StartLocalServer();
    }

    /// <summary>The server belongs to somebody else.</summary>
    public bool IsRemote => invitation != null;
    Invitation? invitation;

    /// <summary>Checks whether the password of the invitation is valid. The callback gets Success, Server_Error_Pass, or why it is unknown.</summary>
    public void CheckPassword(Action<ErrorCode> answer) => Send<Error>(Config.Instance.RouterUpdateRankingData, () => [], reply =>
        answer(reply == null ? ErrorCode.Disconnect
            : (ErrorCode)reply.er is var code and (ErrorCode.Maintain or ErrorCode.Server_Error_Pass) ? code
            : ErrorCode.Success));

    /// <summary>The server keeps its data in memory if another running game uses the folder.</summary>
    void StartLocalServer() => Stage.Service<LocalServer>()
        .Start(Stage.Service<Settings>().IsPersistent ? Path.Combine(Stage.Options.Data!, "server") : null, own =>
        Connect(own.Address, new() { password = own.Secrets.Password, passwordCrypt = own.Secrets.Phrase, consoleKey = own.Secrets.ConsoleKey }));

    internal void Connect(string address, ConfigServer secrets)
    {
        configSercurity = secrets;
        aesEncryption = SecurityHelper.AesEncryption.Make(secrets.PasswordCrypt);
        Config.Instance.SetHosts(address);
    }

    public ServerModuleLog ModuleLog => Object.GetOrAdd<ServerModuleLog>();

    // ---- requests

    /// <summary>The password field. It is added to all forms, since servers store nothing without it. Signed requests contain it in their headers.</summary>
    internal (string Name, string Value) Password => ("pa", configSercurity.PasswordServer);
    (string Name, string Value)[] WithPassword((string Name, string Value)[] form) => form.Any(field => field.Name == "pa") ? form : [.. form, Password];

    static string Number(int value) => value.ToString(CultureInfo.InvariantCulture);

    /// <summary>Sends a form, or a GET request if there is none.</summary>
    /// <param name="form">Called when the server is known, since the password depends on it.</param>
    /// <param name="answer">Gets the response; null if there is no valid one.</param>
    /// <param name="signed">Text to sign; null for unsigned requests.</param>
    internal void Send<T>(string route, Func<(string Name, string Value)[]>? form, Action<T?> answer, string? signed = null,
        float? customTimeout = null) where T : class =>
        Run(SendAndWait(route, form, answer, signed, customTimeout));

    IEnumerator SendAndWait<T>(string route, Func<(string, string)[]>? form, Action<T?> answer, string? signed = null, float? customTimeout = null) where T : class
    {
        float maxWait = customTimeout ?? this.timeout;
        var config = Config.Instance;
        if (config.HostOf(route) == "") Init();            // the last start may have failed
        for (float waited = 0; config.HostOf(route) == "" && Stage.Service<LocalServer>().IsStarting && waited < maxWait; waited += Time.RealDelta)
            yield return null;
        T? reply = null;
        if (config.HostOf(route) is { Length: > 0 } host && (signed == null || aesEncryption != null))
        {
            var web = Stage.Service<Web>();
            var call = form == null ? web.Get(host + route, maxWait)
                : signed == null ? web.PostForm(host + route, WithPassword(form()), [Owner], maxWait)
                : web.PostForm(host + route, form(), [Owner, .. GetDataHeader(signed).Select(part => (part.Key, part.Value))], maxWait);
            yield return call;
            if (call.Text != "") Record.TryRead(call.Text, out reply);
            if (reply == null) Journal.Warn($"No reply from {route}: {(call.Error != "" ? call.Error : "it can't be read")}");
        }
        answer(reply);
    }

    // ---- responses

    /// <summary>Handles a result code: shows its message and closes the waiting indicator.</summary>
    public void GetErrorCode(int er)
    {
        switch ((ErrorCode)er)
        {
            case ErrorCode.Success:
                if (isMaintain) GetTimeArena();
                isMaintain = false;
                Needs.CloseWaiting();
                break;
            case ErrorCode.Disconnect: Needs.CloseWaiting(Text("disconnect_server")); break;
            case ErrorCode.Maintain:
                isMaintain = true;
                Needs.CloseWaiting(Text("server_maintain"));
                break;
            case ErrorCode.None_Enemy: break;              // the search goes on
            case ErrorCode.Cheated:
                Needs.CloseWaiting(Text("banned_user"));
                Ban(isBanned: true);
                break;
            case ErrorCode.Change_Name:
                Needs.CloseWaiting(Text("server_rename"));
                if (Hub.currentDataPlayer is { } player)
                {
                    player.isRequireChangeName = true;
                    player.numberRequireChangeName++;
                }
                Hub.SaveDataPlayerCreated();
                Hub.SaveDataPlayer();
                break;
            default: Needs.CloseWaiting(Text("not_found")); break;
        }
    }

    /// <summary>Stores whether this server has banned the player.</summary>
    static void Ban(bool isBanned)
    {
        Hub.dataPlayerCreated.isCheated = isBanned;
        Hub.SaveDataPlayerCreated();
    }

    /// <summary>Handles the result code of a response, and returns it. Null stands for no response.</summary>
    int HandleCode(int? er)
    {
        GetErrorCode(er ?? Disconnect);
        return er ?? Disconnect;
    }

    const int Disconnect = (int)ErrorCode.Disconnect;
}
