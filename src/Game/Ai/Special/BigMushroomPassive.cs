using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>Releases a cloud of poison at an event of its attack clip. The cloud affects a hero who stands near, or comes near while the cloud lasts.</summary>
public sealed class BigMushroomPassive : Component
{
    /// <summary>Duration of the poison in seconds.</summary>
    const float timeRedure = 5;
    const float CloudSeconds = 0.9f, CloudWidth = 3.4f, CloudHeight = 1.2f;

    /// <summary>Names of the attack clip, and of the event at which it releases the cloud.</summary>
    public string a_Passive = "sulk", e_Gas = "fx_sulk";
    /// <summary>Damage per second, as a share of the enemy's normal hit.</summary>
    public float share = 0.28f;

    EnemyController controller = null!;
    SceneObject colliderSkill = null!;

    protected override void OnCreate()
    {
        controller = Get<EnemyController>()!;
        controller.skeletonAnimation.ClipEvent += ReleaseCloud;
        colliderSkill = new("gas", Object) { Layer = CollisionLayers.Attacks, Tag = PlayerController.TagDeBuff };
        colliderSkill.Add<BoxShape>(s =>
        {
            s.Size = new(CloudWidth, CloudHeight);
            s.Offset = new(0, CloudHeight / 2);
            s.IsTrigger = true;
        });
        colliderSkill.Add<CheckTriggerEnter>(c => c.onTriggerEnter = Poison);
        colliderSkill.Hide();
    }

    void ReleaseCloud(TrackEntry entry, string moment)
    {
        if (moment != e_Gas || entry.Name != a_Passive || controller.isDead) return;
        colliderSkill.Show();
        After(CloudSeconds, colliderSkill.Hide);
    }

    void Poison(Shape who)
    {
        if (who.Object.Tag != "Player" || Battle.Instance.GetPlayer() is not { CanHurt: true, isDead: false } hero)
            return;
        hero.Object.GetOrAdd<SkillBigMushroom>().StartGiveDamage(HazardDamage.OfHit(controller, hero, share), timeRedure, "Effect/Poison", finish: null);
    }

    protected override void OnDisable() => colliderSkill.Hide();
}

/// <summary>Poison of this cloud on a hero.</summary>
public sealed class SkillBigMushroom : GiveDamageOnTime;
