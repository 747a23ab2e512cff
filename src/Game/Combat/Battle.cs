using System.Numerics;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>What fighters ask of the match around them. A mode provides its own answers in place of these, which are an open field's:
/// <c>stage.Provide&lt;Battle&gt;(…)</c>.</summary>
public class Battle : IStageService
{
    public static Battle Instance => Stage.Current.Service<Battle>();

    public void Join(Stage stage) => Layers.Arrange();

    // ---- who fights

    public List<BaseCharacterController> listEnemies { get; } = [];
    public List<BaseCharacterController> listPlayers { get; } = [];
    public List<BaseCharacterController> listPets { get; } = [];
    /// <summary>So many enemies have come until now.</summary>
    public int Comers { get; set; }

    /// <summary>The player's own hero.</summary>
    public virtual PlayerController? GetPlayer() => listPlayers.Count > 0 ? listPlayers[0] as PlayerController : null;
    /// <summary>The other hero of a duel.</summary>
    public virtual PlayerController? GetEnemy() => listPlayers.Count > 1 ? listPlayers[1] as PlayerController : null;

    // ---- what is being played

    public virtual TypeMode CurrentModePlay => TypeMode.None;
    /// <summary>A duel or the ladder: hero against hero.</summary>
    public bool IsFightingMode => CurrentModePlay is TypeMode.PVPMode or TypeMode.Ladder;
    /// <summary>A campaign match that is already won.</summary>
    public virtual bool isWinGame => false;
    /// <summary>The hero is only being tried.</summary>
    public virtual bool isTryingHero => false;
    /// <summary>Stage and map in one number, for tables with a row a level.</summary>
    public virtual int GetLevelMap => 0;
    public virtual bool isPowerUpVideo => false;
    public virtual List<int>? dataPowerUp => null;
    public virtual int ratioGold => 1;
    public virtual int ratioExp => 1;
    public virtual float BuffMultiStatsEnemy => 0;
    /// <summary>What the difficulty makes of enemies, and of what they are worth.</summary>
    public virtual DataGameDifficult GetGameDifficult() => ObjectDataManager.Instance.listDataGameDifficult[UtilityGame.GetTypeMapId(TypeLevelMap.Normal)];
    public virtual DataGameDifficult GetGameDifficultReward() => GetGameDifficult();
    public virtual float RewardMultiEnemy => 1;
    public virtual int GetScoreEnemy(int score) => (int)(score * GetGameDifficult().score);
    /// <summary>The levels that bosses have in a hero's first trial.</summary>
    public virtual DataLevelConfig? TutorialBoss => null;

    /// <summary>The hero is being told something: until he has done it, nobody strikes at him.</summary>
    public bool IsTruce { get; set; }

    /// <summary>A guided tutorial runs.</summary>
    public virtual bool IsTutorialPlaying => false;
    /// <summary>Whether a tutorial lets the player do this now: "Attack", "Jump", "Dash", "MoveLeft", "MoveRight".</summary>
    public virtual bool Allows(string action) => true;

    // ---- the map

    /// <summary>How much faster the wind makes somebody who moves this way.</summary>
    public virtual float getRatioSpeed(float move) => 1;
    /// <summary>Which way it blows: 1 to the right, -1 to the left.</summary>
    public virtual float Wind => 0;
    /// <summary>On ice: the seconds that somebody slides on after his last step.</summary>
    public virtual float Glide => 0;
    public virtual float groundY => 0;
    public virtual Vector2 posStartPlayer => new(0, groundY);
    public virtual float posLeftGate => float.NegativeInfinity;
    public virtual float posRightGate => float.PositiveInfinity;
    /// <summary>1 beyond the right gate, -1 before the left one, 0 between them.</summary>
    public int IsOutOfGate(float x) => x > posRightGate ? 1 : x < posLeftGate ? -1 : 0;

    // ---- the camera

    protected static Camera? Camera => Renderer.Of(Stage.Current).Camera;

    /// <summary>The camera follows this object and nothing else.</summary>
    public virtual void SetTarget(SceneObject target)
    {
        if (Camera is not { } camera) return;
        camera.LeaveAll();
        camera.Follow(target, offset: new(0, 1.39f));
    }

    public void SetPlayerTarget()
    {
        if (GetPlayer() is { } hero) SetTarget(hero.Object);
    }

    /// <summary>A critical blow.</summary>
    public virtual void AttackShake() => Camera?.Shake(1);
    /// <summary>The ground answers.</summary>
    public virtual void EarthQuake() => Camera?.Shake(0);

    // ---- what floats up

    public virtual void SetHpLostInMap(Vector2 position, float amount, bool isCrit, object? sumOf = null) =>
        TextHPLost.ShowHP(Beside(position), Up(amount), isCrit, sumOf, isHis: sumOf != null && sumOf == GetPlayer()?.stat);
    public virtual void SetHpGainInMap(Vector2 position, float amount) => TextHPLost.ShowHPGain(Beside(position), Up(amount));
    public virtual void SetTextMultiDamage(Vector2 position, float multi) => TextHPLost.ShowMultiDamage(position, multi);
    public virtual void SetDodgeInMap(Vector2 position) => TextHPLost.ShowDodge(position);
    public virtual void SetPowerBuffInMap(Vector2 position) => TextHPLost.ShowPowerBuff(position);

    /// <summary>In a duel numbers rise beside the two: over their heads an arm goes up.</summary>
    Vector2 Beside(Vector2 position)
    {
        const float aside = 0.8f, down = 0.4f;
        if (!IsFightingMode || GetPlayer() is not { } one || GetEnemy() is not { } other) return position;
        return position + new Vector2(position.X < (one.positionX + other.positionX) / 2 ? -aside : aside, -down);
    }

    static int Up(float amount) => (int)MathF.Ceiling(MathF.Abs(amount));

    // ---- the screen around the fight

    public virtual void OnOffBonusUI(TypeBonusInMap type, bool on, bool isEnemy) { }
    public virtual void SetCoolDownInputDash(PlayerController hero) { }
    public virtual void SetCoolDownSkill(PlayerController hero, int indexSkill, float timeCoolDown) { }
    public virtual void SetLevelPlayer(int level, bool isEnemy) { }
    public virtual void OnLevelUp() { }
    /// <summary>A hero was hurt. If it is the player's, the edges of the picture redden.</summary>
    public virtual void GetHurtPlayer(PlayerController hero) { }

    // ---- what the fight brings about

    /// <summary>A boss has left unbeaten: nobody waits for it any more.</summary>
    public virtual void BossRunThroughMap(BaseCharacterController boss) { }

    public virtual void GameOver(bool isEnemy) { }
    public virtual void DropGold(float gold, Vector2 coins, Vector2 position) { }
    public virtual void DropGoldAccessory(PlayerController attacker, Vector2 position) { }
    public virtual void DropReward() { }
    public virtual IReadOnlyList<SceneObject> listCoinInGame => [];
    /// <summary>Calls the companion of a hero.</summary>
    public virtual BaseCharacterController? SpawnPet(bool isEnemy) => null;
    public virtual BaseCharacterController? SpawnSummoner(bool isEnemy) => null;

    // ---- what others count

    public virtual void AddUsedSkillTime(string skillId, int amount) { }
}
