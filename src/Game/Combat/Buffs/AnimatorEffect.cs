using System.Numerics;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>An effect shown on a character: its template, and the object created from it.</summary>
public sealed class AnimatorEffect
{
    /// <summary>Path of the template; empty for no effect.</summary>
    public string animPre = "";
    public SceneObject? animInstance;

    /// <summary>Shows the effect below a parent. The object is created by the first call and reused by later ones.</summary>
    public void Play(SceneObject? parent, Vector2 position)
    {
        if (animPre == "") return;
        if (!animInstance) animInstance = Stage.Current.Templates.Make(animPre, parent);
        if (!animInstance) return;
        animInstance.Position = position;
        animInstance.Show();
    }

    /// <summary>Plays the effect once at a position in the world.</summary>
    public void Play(Vector2 position)
    {
        try { animInstance = SmartPool.Instance.Spawn(animPre, position); }
        catch (ArgumentException) { Log.Error($"There is no effect {animPre}"); }
    }

    public void Disable() => animInstance?.Hide();
}
