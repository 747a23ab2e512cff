using System.Numerics;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Something to be seen on a character: its template, and the object that was made of it.</summary>
public sealed class AnimatorEffect
{
    /// <summary>Path of the template; empty for nothing.</summary>
    public string animPre = "";
    public SceneObject? animInstance;

    /// <summary>Shows it below a parent. It is made once.</summary>
    public void Play(SceneObject? parent, Vector2 position)
    {
        if (animPre == "") return;
        if (!animInstance) animInstance = Stage.Current.Templates.Make(animPre, parent);
        if (!animInstance) return;
        animInstance.Position = position;
        animInstance.Show();
    }

    /// <summary>Plays it once at a place of the world.</summary>
    public void Play(Vector2 position)
    {
        try { animInstance = SmartPool.Instance.Spawn(animPre, position); }
        catch (ArgumentException) { Log.Error($"There is no effect {animPre}"); }
    }

    public void Disable() => animInstance?.Hide();
}
