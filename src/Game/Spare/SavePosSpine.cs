using System.Collections;
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>Moves an object to a bone of a figure at an animation event, for example a projectile to the hand that releases it.</summary>
public sealed class SavePosSpine : FigureEvents
{
    /// <summary>The object to move.</summary>
    public SceneObject _transform = null!;
    public string bone = "", e_SavePos = "";
    /// <summary>Called after the object was moved.</summary>
    public Action? finisSetPos;

    Vector2 savePos;
    bool isSavePos;

    protected override void OnPassed(TrackEntry entry, string name)
    {
        if (name != e_SavePos) return;
        savePos = skeletonAnimation!.PositionOf(bone);
        isSavePos = true;
        Run(Move());
    }

    /// <summary>Moves the object again after a change of the animation clip.</summary>
    public void OnSetAnim()
    {
        if (!isSavePos) return;
        isSavePos = false;
        Run(Move());
    }

    IEnumerator Move()
    {
        yield return Wait.FrameEnd;
        _transform.WorldPosition = savePos;
        finisSetPos?.Invoke();
    }
}
