using System.Globalization;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Online;

/// <summary>Client for the Ladder: season, group, fights, lists and rewards.</summary>
/// <remarks>Callbacks are called exactly once, except in trial fights, which are not reported.</remarks>
public sealed partial class ServerModuleLadder : Component
{
    /// <summary>Seconds for which a group and a list are cached.</summary>
    public const int TIME_CACHE_GROUP = 600, TIME_CACHE_LEADER_BOARD = 0;

    const int Success = (int)ErrorCode.Success, Disconnect = (int)ErrorCode.Disconnect;

    static GameManager Hub => GameManager.Instance;
    static Config Routes => Config.Instance;
    Settings Settings => Stage.Service<Settings>();
    ServerManager Server => Get<ServerManager>()!;

    protected override void OnCreate() => InitSkilLData();

    // ---- hero and fights

    /// <summary>Sends the hero's current data.</summary>
    /// <param name="data">JSON of a <see cref="DataPlayerInGamePlay"/>.</param>
    public void UpdateDataPlayer(string data, Action<int>? callback)
    {
        if (Hub.isTryingHero) return;
        Server.Send<DataResult>(Routes.RouterUpdatePlayerData, () => [Server.Password, ("dt", StringCompressor.CompressString(data))],
            reply => ReportCode(reply, callback));
    }

    /// <summary>Reports a fight.</summary>
    /// <param name="data">JSON of a <see cref="WinLoseUpdate"/>.</param>
    public void UpdateWinLose(string data, Action<int>? callback)
    {
        if (Hub.isTryingHero) return;
        var group = UtilityGame.KeyTimeGetGroupDataLadder + Hub.selectedSlotId;
        Server.Send<FightResult>(Routes.RouterUpdateWinLose, () => [Server.Password, ("dt", data)], reply =>
        {
            if (reply?.er == (int)ErrorCode.Server_User_Not_Exist) Settings.Remove(group);
            // at the end of a season, the server also answers Maintain, but with the number of the new season
            if (reply is { er: (int)ErrorCode.Maintain, ss: > 0 }) reply.er = (int)ErrorCode.Season_Over;
            ReportCode(reply, callback);
        }, signed: data);
    }

    /// <summary>Passes on the result code, and shows a message if the player is banned.</summary>
    void ReportCode(Error? reply, Action<int>? callback)
    {
        if (reply?.er == (int)ErrorCode.Cheated) Server.GetErrorCode(reply.er);
        callback?.Invoke(reply?.er ?? Disconnect);
    }

    // ---- group

    /// <summary>Requests the player's group. Members not beaten yet come first.</summary>
    /// <param name="id">Id of the hero.</param>
    /// <param name="currentSession">Number of the season, which limits the steps of bots.</param>
    public void GetGroupData(string id, int currentSession, Action<int, AllDataGroupMem?>? callback)
    {
        string slot = Hub.selectedSlotId.ToString(), time = UtilityGame.KeyTimeGetGroupDataLadder + slot, text = UtilityGame.KeyGroupLadder + slot;
        if (IsFresh(time, TIME_CACHE_GROUP) && ReadGroup(Settings.GetText(text)) is { } known)
        {
            Complete(Success, known);
            return;
        }
        Server.Send<DataLadderResult>(Routes.RouterGetGroupLadder, () => [("id", id)], reply =>
        {
            if (slot != Hub.selectedSlotId.ToString()) reply = null;  // the player has changed the hero
            var group = reply?.er switch
            {
                Success => ReadGroup(reply.dt),
                (int)ErrorCode.Maintain => ReadGroup(Settings.GetText(text)),
                _ => null,
            };
            if (reply is { er: Success } && group != null) StoreGroup(reply);
            Complete(group != null ? Success : reply is null or { er: Success } ? Disconnect : reply.er, group);
        });

        void StoreGroup(DataLadderResult reply)
        {
            Settings.SetRecord(time, new TimeInGame(Time.LocalNow));
            Settings.SetText(text, reply.dt!);
            if (Hub.currentDataPlayer is not { } hero) return;
            hero.numTurnBattleLadder = Math.Max(reply.tr, 0);
            Hub.SaveDataPlayer();
        }

        void Complete(int code, AllDataGroupMem? group)
        {
            if (group != null)
            {
                AddBotData(group, currentSession);
                SortAllGroupData(group);
            }
            callback?.Invoke(code, group);
        }
    }

    bool IsFresh(string key, int seconds) =>
        Settings.Has(key)
            && Record.TryRead<TimeInGame>(Settings.GetText(key), out var at)
            && !at.IsNever
            && (Time.LocalNow - at.DateTime).Duration().TotalSeconds < seconds;

    static AllDataGroupMem? ReadGroup(string? packed) => Unpack<AllDataGroupMem>(packed)?.Check();

    /// <summary>Returns null if the data can't be read.</summary>
    static T? Unpack<T>(string? packed) where T : class
    {
        if (string.IsNullOrEmpty(packed)) return null;
        try { return Record.Read<T>(StringCompressor.DecompressString(packed)); }
        catch (Exception error)
        {
            Log.Warning($"An answer about the Ladder can't be read: {error.Message}");
            return null;
        }
    }

    /// <summary>Moves beaten members to the end.</summary>
    internal static void SortAllGroupData(AllDataGroupMem group)
    {
        var members = group.ldtu;
        var beaten = group.ldid.ToHashSet();
        for (int i = 0; i < members.Count; i++)
            for (int j = 0; j < i; j++)
                if (!beaten.Contains(members[i].dtl.id) && beaten.Contains(members[j].dtl.id))
                    (members[i], members[j]) = (members[j], members[i]);
    }

    // ---- season

    /// <summary>Requests the season.</summary>
    /// <param name="callback">Gets the result code, and the season on success.</param>
    public void GetTimeEndLadder(Action<int, TimeAndSesionLadder?>? callback) =>
        Server.Send<TimeAndSesionLadder>(Routes.RouterGetTimeLadder, form: null, reply =>
    {
        if (reply is { IsSuccess: true } && !(IsValidTime(reply.ts) && IsValidTime(reply.te) && IsValidTime(reply.ti)))
            reply = null;
        callback?.Invoke(reply?.er ?? Disconnect, reply is { IsSuccess: true } ? reply : null);
    });

    static bool IsValidTime(string? text)
    {
        try { return UtilityGame.ConvertStringTime(text ?? "") != default; }
        catch (FormatException) { return false; }
    }

    /// <summary>Requests the reward of the last season.</summary>
    /// <param name="callback">Gets the result code, and JSON of a <see cref="PlayerRewardLadder"/> on success.</param>
    /// <param name="paid">All seasons before this one were paid.</param>
    public void GetRewardedLadder(string id, Action<int, string?>? callback, int paid = 0) =>
        Server.Send<DataResult>(Routes.RouterGetRewardLadder, () => [("id", id), ("ss", paid.ToString(CultureInfo.InvariantCulture))],
            reply => callback?.Invoke(reply?.er ?? Disconnect, reply?.dt));

    /// <summary>Requests the rewards of all steps.</summary>
    [PublicApi] public void GetAllRewardedLadder(Action<int, AllRewardLadder?>? callback) =>
        Server.Send<AllRewardLadder>(Routes.RouterGetAllRewardLadder, form: null, reply =>
    {
        if (reply == null) Server.GetErrorCode(Disconnect);
        callback?.Invoke(reply?.er ?? Disconnect, reply is { IsSuccess: true, dt: not null } ? reply : null);
    });

    /// <summary>The result is Success if the hero took part in the last season.</summary>
    [PublicApi] public void CheckOnLadderBefore(string id, Action<int>? callback) =>
        Server.Send<DataResult>(Routes.RouterCheckOnLadderBefore, () => [("id", id.Replace("b", ""))], reply => callback?.Invoke(reply?.er ?? Disconnect));

    // ---- lists

    public void GetLeaderBoardLadder(Action<int, DataLeaderBoardTabResult?>? callback)
    {
        if (IsFresh(UtilityGame.KeyTimeGetLeaderBoard, TIME_CACHE_LEADER_BOARD)
            && ReadLists(Settings.GetText(UtilityGame.KeyDataLadderLeaderBoard)) is { } known)
        {
            callback?.Invoke(Success, known);
            return;
        }
        Server.Send<DataResult>(Routes.RouterGetLeaderBoardLadder, () => [Server.Password], reply =>
        {
            var lists = reply is { IsSuccess: true } ? ReadLists(reply.dt) : null;
            if (lists != null)
            {
                Settings.SetRecord(UtilityGame.KeyTimeGetLeaderBoard, new TimeInGame(Time.LocalNow));
                Settings.SetText(UtilityGame.KeyDataLadderLeaderBoard, reply!.dt!);
            }
            callback?.Invoke(lists != null ? Success : reply is null or { er: Success } ? Disconnect : reply.er, lists);
        });
    }

    static DataLeaderBoardTabResult? ReadLists(string? packed)
    {
        if (Unpack<DataLeaderBoardTabResult>(packed) is not { } lists) return null;
        lists.bpl = lists.bpl ?? new();
        lists.wll = lists.wll ?? new();
        lists.bpcl = lists.bpcl ?? new();
        foreach (var list in (DataLeaderBoardTab[])[lists.bpl, lists.wll, lists.bpcl])
        {
            list.dt = [.. (list.dt ?? []).OfType<LadderDataJsonLadder>()];
            foreach (var row in list.dt)
            {
                row.id = row.id ?? "";
                row.na = row.na ?? "";
                row.rk = LadderSteps.Clamp(row.rk);
                row.lv = Math.Clamp(row.lv, 0, UtilityGame.MAX_HERO_LEVEL);
                row.h = Math.Clamp(row.h, -1, UtilityGame.MAX_HERO - 1);
            }
        }
        return lists;
    }
}

public sealed partial class ServerManager
{
    public ServerModuleLadder ModuleLadder => Object.GetOrAdd<ServerModuleLadder>();
}
