using System.Collections;
using Krelo.Engine;

namespace Krelo.Core;

/// <summary>A job that comes again every so many seconds.</summary>
public sealed record ActionRepeatTimeOnGame(int timeRepeat, Action action);

/// <summary>Counts the seconds that the game is played, and does small jobs on the way: saving, asking the server. It stands still
/// while the game is paused.</summary>
public sealed class CountTimeOnlineGame : Component
{
    readonly Dictionary<int, ActionRepeatTimeOnGame> repeatActionWithTime = [];
    readonly List<int> removeActionIds = [];
    int time;
    bool isInit;

    /// <summary>Starts to count; once is enough.</summary>
    public void Init()
    {
        if (isInit) return;
        isInit = true;
        Run(StartCountTime());
    }

    /// <summary>Adds a job. One that had its id before ends: the game may begin again, with a copy that was brought back.</summary>
    public void RegisterListener(int id, ActionRepeatTimeOnGame job)
    {
        if (!repeatActionWithTime.ContainsValue(job)) repeatActionWithTime[id] = job;
    }

    /// <summary>Ends a job with the next second. A job may end itself.</summary>
    public void RemoveListener(int id) => removeActionIds.Add(id);

    IEnumerator StartCountTime()
    {
        while (true)
        {
            time++;
            CheckAction();
            yield return UtilityGame.OneSecond;
        }
    }

    void CheckAction()
    {
        foreach (int id in removeActionIds) repeatActionWithTime.Remove(id);
        removeActionIds.Clear();
        foreach (var job in repeatActionWithTime.Values.ToArray())
        {
            if (time % job.timeRepeat != 0) continue;
            try { job.action(); }
            catch (Exception error) { Log.Error(UtilityGame.Format("Action Null: {0}", error)); }
        }
    }
}
