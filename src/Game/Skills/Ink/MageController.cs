using System.Collections;
using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>A clip event that fires ink, and the position where the ink starts.</summary>
public sealed record DataPosEventShot(SceneObject pos, string e_shot, bool direction = true);

/// <summary>Murex in a match. Events of her clips fire bolts of ink and create the objects of her skills.</summary>
public sealed class MageController : PlayerController
{
    /// <summary>The costume in which all her effects are golden.</summary>
    public const int idSkinGod = 7;
    [PublicApi] public const string skinGod = "skin_god", skinDefault = "set_0";

    const int Preloaded = 10;

    // ---- set by the template

    public string mageBullet = "", mageBulletGod = "";
    public DataPosEventShot[] dataPosEventShots = [];
    public SceneObject posTargetSkill = null!, posTargetSkillFireSpirit = null!, posTargetSkillBlackHole = null!, posEffectStartFire = null!;
    /// <summary>Templates of the objects that her skills create.</summary>
    public string skillFireSpiritPrefab = "", skillBlackHolePrefab = "", skillEarthSpiritPrefab = "", skillChaosPrefab = "", skillWindPrefab = "";
    /// <summary>Effect where the candle is lit.</summary>
    public string animationStartFire = "";
    public string e_SpawnFireSpirit = "", e_SpawnBlackHole = "", e_SpawnEarth = "", e_SpawnChaos = "", e_SpawnWind = "";
    public string e_AttackA = "", e_AttackB = "", e_AttackC = "", e_AttackD = "";
    /// <summary>Effects of her normal attacks.</summary>
    public string effectAttackA = "", effectAttackB = "", effectAttackC = "", effectAttackD = "";

    public MageSkillController mageSkillController => (MageSkillController)skillController;
    [PublicApi] public MageSpineController mageSpineController => (MageSpineController)spineController;
    [PublicApi] public MageSoundController? mageSoundController => soundController as MageSoundController;
    float Side => flipChar ? -1 : 1;

    public bool IsSkinGod => SkinController.SkinId == idSkinGod;

    /// <summary>Returns the name of the effect for her costume: with the golden one, that of its golden variant.</summary>
    public string EffectForCostume(string effect)
    {
        if (!IsSkinGod) return effect;
        if (!goldenEffects.TryGetValue(effect, out var name)) goldenEffects[effect] = name = (effect.EndsWith(effectSuffix) ? effect[..^effectSuffix.Length] : effect) + "_gold";
        return name;
    }

    const string effectSuffix = "_murex";
    readonly Dictionary<string, string> goldenEffects = [];

    /// <summary>Makes a created object golden if her costume is.</summary>
    public static void SetSkin(SceneObject thing, MageController mage)
    {
        if (thing.GetInDescendants<IGoldenLook>(hidden: true) is { } look) look.IsGolden = mage.IsSkinGod;
    }

    /// <summary>Whether the enemy can be aimed at. Those in the ground can't.</summary>
    public static bool CanAttackEnemy(BaseCharacterController enemy) => enemy.PosTargetAttack.WorldPosition.Y > Battle.Instance.posStartPlayer.Y;

    protected override void OnStart()
    {
        base.OnStart();
        SmartPool.Instance.Preload(IsSkinGod ? mageBulletGod : mageBullet, Preloaded);
        skeletonAnimation.ClipEvent += HandleEvent;
    }

    protected override void OnDestroy()
    {
        skeletonAnimation.ClipEvent -= HandleEvent;
        base.OnDestroy();
    }

    public override void PlayEffectWhenShowHero()
    {
        if (!IsSkinGod) base.PlayEffectWhenShowHero();
        else if (!UtilityGame.IsLoadedSceneMainMenu()) Effects.Show("swash_gold", Object.WorldPosition);
    }

    /// <summary>Handles the clip events of attacks and skills. The effects of passive skills are added when a bolt hits, not when it is fired.</summary>
    public void HandleEvent(TrackEntry entry, string name)
    {
        if (skeletonAnimation.IsCovered(entry)) return;
        if (name == e_AttackA) Splash(effectAttackA);
        else if (name == e_AttackB) Splash(effectAttackB);
        else if (name == e_AttackC) Splash(effectAttackC);
        else if (name == e_AttackD) Splash(effectAttackD);
        else if (name == e_SpawnFireSpirit) Spawn(skillFireSpiritPrefab, posTargetSkill.WorldPosition).Get<SkillFireSpirit>()!.Init(this, 3);
        else if (name == e_SpawnBlackHole) Spawn(skillBlackHolePrefab, posTargetSkill.WorldPosition).Get<SkillBlackHole>()!.Init(this);
        else if (name == e_SpawnWind) Spawn(skillWindPrefab, Object.WorldPosition).Get<SkillWind>()!.Init(this);
        else if (name == e_SpawnChaos) Spawn(skillChaosPrefab, Object.WorldPosition).Get<SkillChaos>()!.Init(this);
        else if (name == e_SpawnEarth) Spawn(skillEarthSpiritPrefab, Object.WorldPosition).Get<SkillEarthSpirit>()!.Init(this);
        else Shot(name);
    }

    void Splash(string effect) => Effects.Show(EffectForCostume(effect), skeletonAnimation.PositionOf("tip"), flipped: flipChar);

    SceneObject Spawn(string template, Vector2 at)
    {
        var thing = SmartPool.Instance.Spawn(template, at);
        thing.IsFlipped = flipChar;
        SetSkin(thing, this);
        return thing;
    }

    void Shot(string name)
    {
        foreach (var place in dataPosEventShots)
        {
            if (place.e_shot != name) continue;
            place.pos.WorldPosition = PointBlank.Start(this, skeletonAnimation.PositionOf("tip"));
            var bullet = SmartPool.Instance.Spawn(IsSkinGod ? mageBulletGod : mageBullet, place.pos.WorldPosition).Get<MageBulletController>()!;
            var hit = GetDamageIgnorLifeSteal(0);
            bullet.damageController.characterController = this;
            bullet.damageController.SetDamage(hit.damage, hit.reduceDamage, 1, isSkillDamage: false, hit.isCrit, hit.crit, hit.isFall);
            Shot(bullet, place.direction);
            return;
        }
    }

    /// <summary>Sends a bolt to the nearest enemy ahead, or straight ahead if there is none.</summary>
    public void Shot(MageBulletController bullet, bool direction)
    {
        if (GetEnemyDirection() is { } character) bullet.SetTarget(this, character, onDeSpawn: null, TypeBulletMage.Curve);
        else bullet.SetTarget(this, new Vector2(positionX + RandNumber.Random(9, 11) * Side, bullet.Object.WorldPosition.Y), onDeSpawn: null,
            TypeBulletMage.Curve);
    }

    /// <summary>The nearest enemy ahead that she can aim at; null if there is none.</summary>
    public BaseCharacterController? GetEnemyDirection()
    {
        var battle = Battle.Instance;
        if (battle.IsFightingMode)
        {
            var rival = isEnemy ? battle.GetPlayer() : battle.GetEnemy();
            return rival is { isDead: false } && IsAhead(rival) ? rival : null;
        }
        BaseCharacterController? nearest = null;
        float best = rangeAttack;
        foreach (var enemy in battle.listEnemies)
        {
            if (enemy.isDead || !enemy.IsTargetable || !IsAhead(enemy)) continue;
            float away = Vector2.Distance(enemy.PosTargetAttack.WorldPosition, Object.WorldPosition);
            if (away < best && CanAttackEnemy(enemy)) { nearest = enemy; best = away; }
        }
        return nearest;
    }

    bool IsAhead(BaseCharacterController character) => (character.positionX - positionX) * Side >= 0;

    // ---- skills

    public void PlaySkill(SkillDataInGame item) => spineController.SetAnimation(1, item.SkillBase!.NameAnimChar, isLoop: false);

    public void PlaySkillFireSpirit(SkillDataInGame item)
    {
        posTargetSkill.Position = posTargetSkillFireSpirit.Position;
        PlaySkill(item);
        if (animationStartFire != "") Effects.Show(EffectForCostume(animationStartFire), posEffectStartFire.WorldPosition, flipped: flipChar);
    }

    public void PlaySkillBlackHole(SkillDataInGame item)
    {
        posTargetSkill.Position = posTargetSkillBlackHole.Position;
        PlaySkill(item);
    }

    public void PlaySkillEarthSpirit(SkillDataInGame item) => PlaySkill(item);
    public void PlaySkillChaos(SkillDataInGame item) => PlaySkill(item);
    public void PlaySkillWindSpirit(SkillDataInGame item) => Run(WindSpirit(item));

    /// <summary>The wind skill. Murex can't be controlled while it begins.</summary>
    IEnumerator WindSpirit(SkillDataInGame item)
    {
        var skill = item.SkillBase!;
        Begin(HeroState.Channelling);
        spineController.SetAnimation(1, skill.NameAnimCharStart, isLoop: false);
        spineController.AddAnimation(1, skill.NameAnimCharLoop, loop: true, 0);
        yield return Wait.Seconds(HoldSeconds);
        if (HeroState != HeroState.Channelling) yield break;
        End(HeroState.Channelling, HeroState.Skill);
        spineController.SetAnimation(1, skill.NameAnimCharEnd, isLoop: false);
    }

    /// <summary>Seconds for which the skill holds her; the wind itself lasts longer.</summary>
    const float HoldSeconds = 0.9f;
}

/// <summary>An object with a second, golden look.</summary>
public interface IGoldenLook
{
    bool IsGolden { set; }
}

/// <summary>Tints all drawings of an object gold.</summary>
public sealed class GoldenTint : Component, IGoldenLook
{
    const float GoldAmount = 0.62f;

    public bool IsGolden
    {
        set
        {
            foreach (var look in Object.GetAllInDescendants<Prop>(hidden: true))
            {
                look.FillAmount = value ? GoldAmount : 0;
                look.FillColour = Pigment.Gold;
            }
        }
    }
}
