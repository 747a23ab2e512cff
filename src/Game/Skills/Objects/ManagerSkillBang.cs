using System.Collections;
using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>Lets objects rain on a stretch of ground in waves, each with a row of two kinds of objects.</summary>
public sealed class ManagerSkillBang : Component
{
    /// <summary>Greatest lean in degrees, and distance between the caster and a row, so that nothing lands on the caster.</summary>
    const float MaxLean = 50, Clear = 1.2f;

    public SkillObjectController skillObject = null!;
    /// <summary>Templates of the two kinds.</summary>
    public string itemSkill1 = "", itemSkill2 = "";
    /// <summary>Whether the rows are centred on the target. Otherwise they begin at the caster and lean towards the target.</summary>
    public bool fullTarget;
    public SceneObject? posShowDamge, posTarget;
    /// <summary>Greatest random deviation from <see cref="heightRain"/>.</summary>
    public float sizePos = 1;
    /// <summary>Number of objects of each kind to create in advance.</summary>
    public int maxSize = 5;
    public float heightRain = 5;
    public float rangeRain;
    /// <summary>Velocity of the falling objects.</summary>
    public Vector2 fallSpeed;
    public int maxTurn;
    public float timeBetweenWaves;
    /// <summary>Number of objects of each kind in a wave.</summary>
    public int sizeWave;

    protected override void OnCreate()
    {
        SmartPool.Instance.Preload(itemSkill1, maxSize);
        SmartPool.Instance.Preload(itemSkill2, maxSize);
    }

    public void ShowSkill()
    {
        var caster = skillObject.characterController!;
        if (!fullTarget) posShowDamge = caster.Object;
        posTarget = caster.targetTransform;
        Run(SpawnRainBang(caster));
    }

    IEnumerator SpawnRainBang(BaseCharacterController caster)
    {
        float gap = rangeRain / sizeWave, half = rangeRain * 0.5f;
        var centre = posTarget?.WorldPosition ?? caster.Object.WorldPosition;
        for (int j = 0; j < maxTurn; j++)
        {
            var posShow = fullTarget ? centre : posShowDamge!.WorldPosition;
            float angle = fullTarget || !posTarget ? 0 : Lean(posTarget.WorldPosition - posShow);
            float step = !fullTarget && !posTarget && caster.flipChar ? -gap : gap;     // without a target: ahead
            float first = fullTarget ? -half : MathF.CopySign(Clear, step);
            for (int kind = 0; kind < 2; kind++)
                for (int i = 0; i < sizeWave; i++)
                {
                    Drop(kind == 0 ? itemSkill1 : itemSkill2, caster,
                        posShow + new Vector2(first + step * i, RandNumber.Random(heightRain - sizePos, heightRain + sizePos)), angle);
                    yield return null;
                }
            yield return Wait.Seconds(timeBetweenWaves);
        }
        SmartPool.Instance.Despawn(Object);
    }

    void Drop(string template, BaseCharacterController caster, Vector2 from, float angle)
    {
        var item = SmartPool.Instance.Spawn(template, from, angle).Get<ItemRainDrop>()!;
        item.characterController = caster;
        item.InitSkill(isUseDamgeChild: true, sizeWave);
        item.SetPos(from);
        item.SetPhysic(fallSpeed);
    }

    /// <summary>Degrees from straight down. A target at the same height or above gets the greatest lean.</summary>
    internal static float Lean(Vector2 way)
    {
        if (way == default) return 0;
        float angle = Angles.Of(way) + 90;
        if (angle > 180) angle -= 360;
        return Math.Clamp(angle, -MaxLean, MaxLean);
    }
}
