using System.Collections;
using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>Strikes several places one after the other, for example by lightning.</summary>
public sealed class SkillStrike : Component
{
    const float HitSeconds = 0.06f;

    public SkillObjectController skillObject = null!;
    public string effect = "", sound = "";
    /// <summary>Positions relative to the caster, ahead and up.</summary>
    public Vector2[] places = [];
    public float pause;
    /// <summary>Hit area of the strikes; null if they are only visual.</summary>
    public DamageController? area;

    public void Begin()
    {
        if (area) CastHit.SetHit(area, skillObject.characterController!);
        Run(Strike());
    }

    IEnumerator Strike()
    {
        foreach (var place in places)
        {
            var at = Object.ToWorld(place);
            Effects.Show(effect, at);
            if (sound != "") Stage.Service<Sound>().Play(sound, at: at);
            if (area)
            {
                area.Object.Position = place;
                area.Object.Show();
                yield return Wait.Seconds(HitSeconds);
                area.Object.Hide();
            }
            yield return Wait.Seconds(pause);
        }
        SmartPool.Instance.Despawn(Object);
    }
}

/// <summary>Stuns enemies that touch it.</summary>
public sealed class StunOnTouch : Component, ITouchListener
{
    public float seconds;

    public void OnTouch(in Touch touch)
    {
        if (touch.Phase == TouchPhase.Enter && touch.Object.Get<BaseCharacterController>() is { typePlayer: TypeCharacter.Enemy } enemy)
            enemy.Stun(seconds);
    }
}
