namespace Krelo.Combat;

/// <summary>Stats change later on game time, whatever becomes of their owner meanwhile; with the scene all of it ends.</summary>
public sealed class StatTimers : SingletonMono<StatTimers>
{
    public static void After(float seconds, Action action) => Instance.After(seconds, action, name: "stat");
}
