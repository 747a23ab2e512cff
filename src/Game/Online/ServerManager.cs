using System.Collections;
using System.Globalization;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Online;

/// <summary>Speaks to the far end: time, rivals, rankings, copies of the game. The first scene brings it along.</summary>
/// <remarks>Everything is asked while the game goes on, and every question is answered exactly once, if only by "there was no reply".</remarks>
public sealed partial class ServerManager : Component
{
    /// <summary>Seconds until a question counts as unanswered.</summary>
    internal float timeout = 10;

    public ConfigServer configSercurity = new();
    /// <summary>What is known until the game ends, whatever becomes of the component.</summary>
    sealed class Knowledge
    {
        public int Session, CooldownTime = -1;
        public bool IsMaintain;
    }

    static Knowledge Known => Stage.Current.Service<Knowledge>();

    /// <summary>The far end is closed for a while.</summary>
    public static bool isMaintain { get => Known.IsMaintain; set => Known.IsMaintain = value; }
    /// <summary>The week of duels that the player saw last.</summary>
    public static int session { get => Known.Session; set => Known.Session = value; }
    /// <summary>Seconds to the end of this week of duels; -1 until it is known.</summary>
    public static int cooldownTime { get => Known.CooldownTime; set => Known.CooldownTime = value; }

    /// <summary>Null until its object was created.</summary>
    public static ServerManager? Instance => Stage.Current.Service<Latest<ServerManager>>().Now;

    static OnlineNeeds Needs => OnlineNeeds.Instance;
    static GameManager Hub => GameManager.Instance;

    protected override void OnCreate()
    {
        if (Instance)
        {
            Object.Destroy();
            return;
        }
        Stage.Service<Latest<ServerManager>>().Now = this;
        Object.OutlivesScenes = true;
    }

    /// <summary>Finds the far end: the one that the player was invited to, or else the game's own.</summary>
    public void Init()
    {
        if (Stage.Options.Data is not { } folder || Config.Instance.PvpHost != "") return;
        invitation = Invitation.Load(folder);
        if (invitation != null) Connect(invitation.address, new() { password = invitation.password, passwordCrypt = invitation.phrase, consoleKey = invitation.consoleKey });
        else StartLocalServer();
    }

    /// <summary>The far end is somebody else's server, to which the player was invited.</summary>
    public bool IsRemote => invitation != null;
    Invitation? invitation;

    /// <summary>Asks whether the server still knows the invitation: Success, Server_Error_Pass, or why nobody can tell.</summary>
    public void CheckPassword(Action<ErrorCode> answer) => Send<Error>(Config.Instance.RouterUpdateRankingData, () => [], reply =>
        answer(reply == null ? ErrorCode.Disconnect
            : (ErrorCode)reply.er is var code and (ErrorCode.Maintain or ErrorCode.Server_Error_Pass) ? code
            : ErrorCode.Success));

    /// <summary>Another running game may keep the folder; then this one's server forgets everything at its end.</summary>
    void StartLocalServer() => Stage.Service<LocalServer>().Start(Stage.Service<Settings>().IsKept ? Path.Combine(Stage.Options.Data!, "server") : null, own =>
        Connect(own.Address, new() { password = own.Secrets.Password, passwordCrypt = own.Secrets.Phrase, consoleKey = own.Secrets.ConsoleKey }));

    internal void Connect(string address, ConfigServer secrets)
    {
        configSercurity = secrets;
        aesEncryption = SecurityHelper.AesEncryption.Make(secrets.PasswordCrypt);
        Config.Instance.SetHosts(address);
    }

    /// <summary>Takes reports of failures and purchases.</summary>
    public ServerModuleLog ModuleLog => Object.GetOrAdd<ServerModuleLog>();

    // ---- questions

    /// <summary>Shows that this player was invited. It goes along with every form, for nobody else is written down there; signatures hide it in themselves, and
    /// the console has a key of its own.</summary>
    internal (string Name, string Value) Password => ("pa", configSercurity.PasswordServer);
    (string Name, string Value)[] WithPassword((string Name, string Value)[] form) => form.Any(field => field.Name == "pa") ? form : [.. form, Password];

    static string Number(int value) => value.ToString(CultureInfo.InvariantCulture);

    /// <summary>Asks with a form, or simply asks if there is none.</summary>
    /// <param name="form">Written when there is a server to send it to: only then its password is known.</param>
    /// <param name="answer">Told the record, or nothing if there was no reply that can be read.</param>
    /// <param name="signed">The text that a signature goes along for.</param>
    internal void Send<T>(string route, Func<(string Name, string Value)[]>? form, Action<T?> answer, string? signed = null,
        float? longer = null) where T : class =>
        Run(SendAndWait(route, form, answer, signed, longer));

    IEnumerator SendAndWait<T>(string route, Func<(string, string)[]>? form, Action<T?> answer, string? signed = null, float? longer = null) where T : class
    {
        float patience = longer ?? this.timeout;
        var config = Config.Instance;
        if (config.HostOf(route) == "") Init();                                   // it may have failed to start before
        for (float waited = 0; config.HostOf(route) == "" && Stage.Service<LocalServer>().IsStarting && waited < patience; waited += Time.RealDelta)
            yield return null;
        T? reply = null;
        if (config.HostOf(route) is { Length: > 0 } host && (signed == null || aesEncryption != null))
        {
            var web = Stage.Service<Web>();
            var call = form == null ? web.Get(host + route, patience)
                : signed == null ? web.PostForm(host + route, WithPassword(form()), [Owner], patience)
                : web.PostForm(host + route, form(), [Owner, .. GetDataHeader(signed).Select(part => (part.Key, part.Value))], patience);
            yield return call;
            if (call.Text != "") Record.TryRead(call.Text, out reply);
            if (reply == null) Journal.Warn($"No reply from {route}: {(call.Error != "" ? call.Error : "it can't be read")}");
        }
        answer(reply);
    }

    // ---- answers

    /// <summary>Does what a code demands, and tells the player. Closes the sign of waiting.</summary>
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
            case ErrorCode.None_Enemy: break;                                     // whoever searches goes on waiting
            case ErrorCode.Cheated:
                Needs.CloseWaiting(Text("banned_user"));
                Ban(true);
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

    /// <summary>It lasts as long as this server says so, and takes nothing that he has.</summary>
    static void Ban(bool isBanned)
    {
        Hub.dataPlayerCreated.isCheated = isBanned;
        Hub.SaveDataPlayerCreated();
    }

    /// <summary>The same for a reply that may be missing. Answers the code.</summary>
    int HandleCode(int? er)
    {
        GetErrorCode(er ?? Disconnect);
        return er ?? Disconnect;
    }

    const int Disconnect = (int)ErrorCode.Disconnect;
}
