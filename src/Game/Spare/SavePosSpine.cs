using System.Collections;
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>Takes a thing to where a part of a figure is when its clip passes an event: a blast to the hand that let it go.</summary>
public sealed class SavePosSpine : FigureEvents
{
    /// <summary>What is moved.</summary>
    public SceneObject _transform = null!;
    public string bone = "", e_SavePos = "";
    /// <summary>It has arrived.</summary>
    public Action? finisSetPos;

    Vector2 savePos;
    bool isSavePos;

    protected override void OnPassed(TrackEntry entry, string name)
    {
        if (name != e_SavePos) return;
        savePos = skeletonAnimation!.Mark(bone);
        isSavePos = true;
        Run(Move());
    }

    /// <summary>Another clip has begun: takes it there once more, should the new one have moved it.</summary>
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
