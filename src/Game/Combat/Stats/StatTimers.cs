namespace Krelo.Combat;

/// <summary>Timers for changes of stats, in game time. They go on if their character is hidden, and end with the scene.</summary>
public sealed class StatTimers : SingletonMono<StatTimers>
{
    public static void After(float seconds, Action action) => Instance.After(seconds, action, name: "stat");
}
