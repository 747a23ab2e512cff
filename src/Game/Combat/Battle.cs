using System.Numerics;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>What characters ask of the match around them. The defaults describe an open field; each game mode provides a subclass with
/// <c>stage.Provide&lt;Battle&gt;(…)</c>.</summary>
public class Battle : IStageService
{
    public static Battle Instance => Stage.Current.Service<Battle>();

    public void Initialize(Stage stage) => CollisionLayers.Arrange();

    // ---- characters

    public List<BaseCharacterController> listEnemies { get; } = [];
    public List<BaseCharacterController> listPlayers { get; } = [];
    public List<BaseCharacterController> listPets { get; } = [];
    /// <summary>Number of enemies that have entered the match until now.</summary>
    public int EnemiesEntered { get; set; }

    /// <summary>The player's own hero.</summary>
    public virtual PlayerController? GetPlayer() => listPlayers.Count > 0 ? listPlayers[0] as PlayerController : null;
    /// <summary>The other hero of a duel.</summary>
    public virtual PlayerController? GetEnemy() => listPlayers.Count > 1 ? listPlayers[1] as PlayerController : null;

    // ---- the match

    public virtual TypeMode CurrentModePlay => TypeMode.None;
    /// <summary>Whether heroes fight each other: in a duel or on the ladder.</summary>
    public bool IsFightingMode => CurrentModePlay is TypeMode.PVPMode or TypeMode.Ladder;
    /// <summary>Whether this is a campaign match that is already won.</summary>
    public virtual bool isWinGame => false;
    /// <summary>Share of the match's enemies that are still to be defeated, from 1 to 0. In matches without a last enemy it is always a half.</summary>
    public virtual float ShareLeft => 0.5f;
    /// <summary>Whether the hero is only lent for a trial match, in which nothing counts.</summary>
    public virtual bool isTryingHero => false;
    /// <summary>Map and stage combined in one number: the row in tables with one row per stage.</summary>
    public virtual int GetLevelMap => 0;
    public virtual bool isPowerUpVideo => false;
    public virtual List<int>? dataPowerUp => null;
    public virtual int ratioGold => 1;
    public virtual int ratioExp => 1;
    public virtual float BuffMultiStatsEnemy => 0;
    /// <summary>Factors of the difficulty on the stats of enemies and on their rewards.</summary>
    public virtual DataGameDifficult GetGameDifficult() => ObjectDataManager.Instance.listDataGameDifficult[UtilityGame.GetTypeMapId(TypeLevelMap.Normal)];
    public virtual DataGameDifficult GetGameDifficultReward() => GetGameDifficult();
    public virtual float RewardMultiEnemy => 1;
    public virtual int GetScoreEnemy(int score) => (int)(score * GetGameDifficult().score);
    /// <summary>Stats of bosses in a player's very first match; null in all others.</summary>
    public virtual DataLevelConfig? TutorialBoss => null;

    /// <summary>Enemies don't attack. Set while a tutorial waits for the player to do something.</summary>
    public bool IsTruce { get; set; }

    /// <summary>Whether a guided tutorial is running.</summary>
    public virtual bool IsTutorialPlaying => false;
    /// <summary>Whether a tutorial lets the player do this now: "Attack", "Jump", "Dash", "MoveLeft", "MoveRight".</summary>
    public virtual bool Allows(string action) => true;

    // ---- the map

    /// <summary>Factor of the wind on the speed of a character that moves in this direction.</summary>
    public virtual float getRatioSpeed(float move) => 1;
    /// <summary>Direction of the wind: 1 to the right, -1 to the left, 0 for none.</summary>
    public virtual float Wind => 0;
    /// <summary>On ice, how many seconds a hero slides on after the last step; otherwise 0.</summary>
    public virtual float SlideSeconds => 0;
    public virtual float groundY => 0;
    public virtual Vector2 posStartPlayer => new(0, groundY);
    public virtual float posLeftGate => float.NegativeInfinity;
    public virtual float posRightGate => float.PositiveInfinity;
    /// <summary>1 beyond the right gate, -1 before the left one, 0 between them.</summary>
    public int IsOutOfGate(float x) => x > posRightGate ? 1 : x < posLeftGate ? -1 : 0;

    // ---- the camera

    protected static Camera? Camera => Renderer.Of(Stage.Current).Camera;

    /// <summary>Makes the camera follow only this object.</summary>
    public virtual void SetTarget(SceneObject target)
    {
        if (Camera is not { } camera) return;
        camera.UnfollowAll();
        camera.Follow(target, offset: new(0, 1.39f));
    }

    public void SetPlayerTarget()
    {
        if (GetPlayer() is { } hero) SetTarget(hero.Object);
    }

    /// <summary>Camera shake of a critical hit.</summary>
    public virtual void AttackShake() => Camera?.Shake(1);
    /// <summary>Camera shake of an attack that hits the ground.</summary>
    public virtual void ShakeCamera() => Camera?.Shake(0);

    // ---- floating combat text

    public virtual void SetHpLostInMap(Vector2 position, float amount, bool isCrit, object? sumOf = null) =>
        TextHPLost.ShowHP(MoveAsideInDuels(position), RoundUp(amount), isCrit, sumOf, isOwnHero: sumOf != null && sumOf == GetPlayer()?.stat);
    public virtual void SetHpGainInMap(Vector2 position, float amount) => TextHPLost.ShowHPGain(MoveAsideInDuels(position), RoundUp(amount));
    public virtual void SetTextMultiDamage(Vector2 position, float multi) => TextHPLost.ShowMultiDamage(position, multi);
    public virtual void SetDodgeInMap(Vector2 position) => TextHPLost.ShowDodge(position);
    public virtual void SetPowerBuffInMap(Vector2 position) => TextHPLost.ShowPowerBuff(position);

    /// <summary>In duels, moves the text to the outer side of each hero, because raised arms would hide it above the head.</summary>
    Vector2 MoveAsideInDuels(Vector2 position)
    {
        const float aside = 0.8f, down = 0.4f;
        if (!IsFightingMode || GetPlayer() is not { } one || GetEnemy() is not { } other) return position;
        return position + new Vector2(position.X < (one.positionX + other.positionX) / 2 ? -aside : aside, -down);
    }

    static int RoundUp(float amount) => (int)MathF.Ceiling(MathF.Abs(amount));

    // ---- user interface

    public virtual void OnOffBonusUI(TypeBonusInMap type, bool on, bool isEnemy) { }
    public virtual void SetCoolDownInputDash(PlayerController hero) { }
    public virtual void SetCoolDownSkill(PlayerController hero, int indexSkill, float timeCoolDown) { }
    public virtual void SetLevelPlayer(int level, bool isEnemy) { }
    public virtual void OnLevelUp() { }
    /// <summary>Called when a hero is hurt. For the player's hero, the edges of the screen turn red.</summary>
    public virtual void GetHurtPlayer(PlayerController hero) { }

    // ---- outcome and drops

    /// <summary>Called when a boss leaves the map undefeated, so that the match no longer waits for its defeat.</summary>
    public virtual void BossRunThroughMap(BaseCharacterController boss) { }

    public virtual void GameOver(bool isEnemy) { }
    public virtual void DropGold(float gold, Vector2 coins, Vector2 position) { }
    public virtual void DropGoldAccessory(PlayerController attacker, Vector2 position) { }
    public virtual void DropReward() { }
    public virtual IReadOnlyList<SceneObject> listCoinInGame => [];
    /// <summary>Spawns a hero's companion.</summary>
    public virtual BaseCharacterController? SpawnPet(bool isEnemy) => null;
    public virtual BaseCharacterController? SpawnSummoner(bool isEnemy) => null;

    // ---- statistics

    public virtual void AddUsedSkillTime(string skillId, int amount) { }
}
