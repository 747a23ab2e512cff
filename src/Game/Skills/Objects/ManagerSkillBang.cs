using System.Collections;
using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>Lets things rain on a stretch of ground, wave by wave, each wave a row of two kinds.</summary>
public sealed class ManagerSkillBang : Component
{
    /// <summary>Degrees; and how far from the caster a row begins, so that nothing lands on his own head.</summary>
    const float Steepest = 50, Clear = 1.2f;

    public SkillObjectController skillObject = null!;
    /// <summary>Templates of the two kinds.</summary>
    public string itemSkill1 = "", itemSkill2 = "";
    /// <summary>The rows lie about the target; otherwise they begin at the caster and lean towards it.</summary>
    public bool fullTarget;
    public SceneObject? posShowDamge, posTarget;
    /// <summary>How far above or below <see cref="heightRain"/> they may begin.</summary>
    public float sizePos = 1;
    /// <summary>How many of each kind are made ahead.</summary>
    public int maxSize = 5;
    public float heightRain = 5;
    public float rangeRain;
    /// <summary>How fast they fall.</summary>
    public Vector2 fallSpeed;
    public int maxTurn;
    public float timeBetweenWaves;
    /// <summary>Of each kind in a wave.</summary>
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
        item.InitSkill(true, sizeWave);
        item.SetPos(from);
        item.SetPhysic(fallSpeed);
    }

    /// <summary>Degrees from straight down; to a target at the same height or above it leans as far as it may.</summary>
    internal static float Lean(Vector2 way)
    {
        if (way == default) return 0;
        float angle = MathF.Atan2(way.Y, way.X) * (180 / MathF.PI) + 90;
        if (angle > 180) angle -= 360;
        return Math.Clamp(angle, -Steepest, Steepest);
    }
}
