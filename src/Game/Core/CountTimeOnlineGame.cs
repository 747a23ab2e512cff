using System.Collections;
using Krelo.Engine;

namespace Krelo.Core;

/// <summary>A periodic job. The interval is in seconds.</summary>
public sealed record ActionRepeatTimeOnGame(int timeRepeat, Action action);

/// <summary>Counts the seconds of play time and runs periodic jobs such as autosave and server requests. Stops while the game is paused.</summary>
public sealed class CountTimeOnlineGame : Component
{
    readonly Dictionary<int, ActionRepeatTimeOnGame> repeatActionWithTime = [];
    readonly List<int> removeActionIds = [];
    int time;
    bool isInit;

    /// <summary>Starts counting. Further calls are ignored.</summary>
    public void Init()
    {
        if (isInit) return;
        isInit = true;
        Run(StartCountTime());
    }

    /// <summary>Adds a job. It replaces the one with the same id, since the game can start again after restoring a backup.</summary>
    public void RegisterListener(int id, ActionRepeatTimeOnGame job)
    {
        if (!repeatActionWithTime.ContainsValue(job)) repeatActionWithTime[id] = job;
    }

    /// <summary>Removes a job at the next tick, so that a job can remove itself.</summary>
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
