/*
 * Passes questions and actions of the fighters on to the match given in the constructor, and to
 * the map, the camera and the spawner. ManagerModeBase.OnCreate provides it as the Battle service
 * before it loads the scene data, the map and the hero, so answers read during setup can still be
 * null or defaults. Map and camera are looked up anew on access, with neutral values or no action
 * when they are missing. The match also keeps its lists of enemies, heroes and pets in this
 * object.
 */
using System.Numerics;
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>Gives fighters access to the current match, its map and its HUD.</summary>
public sealed class MatchBattle(ManagerModeBase match) : Battle
{
    static ManagerMapBase? Map => ManagerMapBase.IsNull ? null : ManagerMapBase.Instance;
    static ManagerStateCamera? View => ManagerStateCamera.Instance;

    /// <summary>
    /// Null until InitPlayer has created the hero, which happens after this service is provided.
    /// </summary>
    public override PlayerController? GetPlayer() => match.mController;
    public override PlayerController? GetEnemy() => match.GetEnemy();

    public override TypeMode CurrentModePlay => ModeManager.Instance.CurrentModePlay;
    public override bool isWinGame => match.isWinGame;
    /// <summary>
    /// Only stage modes count down a spawn plan: with 3 of 12 planned enemies left this gives 0.25.
    /// Other modes keep the base value.
    /// </summary>
    public override float ShareLeft => match is ManagerStageMode stage ? stage.ShareLeft : base.ShareLeft;
    public override bool isTryingHero => match.isTryingHero;
    public override int GetLevelMap => MapLevelManager.Instance.GetLevelMap();
    public override bool isPowerUpVideo => DataSceneManager.Instance.isPowerUpVideo;
    public override List<int>? dataPowerUp => match.dataPowerUp;
    public override int ratioGold => match.ratioGold;
    public override int ratioExp => match.ratioExp;
    public override float BuffMultiStatsEnemy => match.BuffMultiStatsEnemy;
    public override DataGameDifficult GetGameDifficult() => match.GetGameDifficult();
    public override DataGameDifficult GetGameDifficultReward() => match.GetGameDifficultReward();
    public override float RewardMultiEnemy => match.RewardMultiEnemy;
    public override int GetScoreEnemy(int score) => match.GetScoreEnemy(score);
    public override DataLevelConfig? TutorialBoss => match.TutorialBoss;
    public override bool IsTutorialPlaying => ManagerModeBase.IsTutorialPlaying;

    // ---- the map

    public override float getRatioSpeed(float move) => Map?.getRatioSpeed(move) ?? 1;
    /// <summary>
    /// Only the direction of the map's movement counts: a mapSpeed of -2.5 gives -1, and a map at
    /// rest or no map gives 0.
    /// </summary>
    public override float Wind => MathF.Sign(Map?.mapSpeed ?? 0);
    public override float SlideSeconds => Map?.SlideSeconds ?? 0;
    public override float groundY => match.groundY;
    public override Vector2 posStartPlayer => Map?.posStartPlayer.WorldPosition ?? new(0, groundY);
    /// <summary>
    /// Without a camera the gates lie at infinity, so no position compares as outside them.
    /// </summary>
    public override float posLeftGate => View?.posLeftGate ?? float.NegativeInfinity;
    public override float posRightGate => View?.posRightGate ?? float.PositiveInfinity;

    public override void SetTarget(SceneObject target) => View?.SetTarget(target);
    public override void AttackShake() => View?.AttackShake();
    public override void ShakeCamera() => View?.Shake();

    // ---- HUD

    public override void OnOffBonusUI(TypeBonusInMap type, bool on, bool isEnemy) => match.OnOffBonusUI(type, on, isEnemy);

    public override void SetCoolDownInputDash(PlayerController hero)
    {
        // The cooldown display belongs to the player's own hero; an opposing hero in a duel must
        // not overwrite it.
        if (!hero.isEnemy) match.SetCoolDownInputDash(hero.inputHandler.timeNextDash);
    }

    public override void SetCoolDownSkill(PlayerController hero, int indexSkill, float timeCoolDown)
    {
        if (!hero.isEnemy) match.SetCoolDownSkill(indexSkill, timeCoolDown);
    }

    public override void GetHurtPlayer(PlayerController hero)
    {
        if (!hero.isEnemy) match.GetHurtPlayer();
    }

    public override void SetLevelPlayer(int level, bool isEnemy) => match.SetLevelPlayer(level, isEnemy);
    public override void OnLevelUp() => match.OnLevelUp();

    // ---- effects of the fight on the match

    public override void BossRunThroughMap(BaseCharacterController boss)
    {
        // Takes the boss out of the update loop, which tolerates removal during an update. Unlike
        // a KillEnemy event, this call doesn't run OnEnemyDie, so it gives no experience or drops.
        match.RemoveEnemy(boss);
        Map?.BossRunThroughMap();
    }

    public override void GameOver(bool isEnemy) => match.GameOver(isEnemy);
    /// <summary>
    /// The cast cuts fractions before the gold bonus applies: 7.9 counts as 7. DropGold still drops
    /// at least 1 gold.
    /// </summary>
    public override void DropGold(float gold, Vector2 coins, Vector2 position) => match.DropGold((int)gold, coins, position);
    public override void DropGoldAccessory(PlayerController attacker, Vector2 position) => match.DropGoldAccessory(attacker, position);
    public override void DropReward() => match.DropReward();
    public override IReadOnlyList<SceneObject> listCoinInGame => match.listCoinInGame;
    public override BaseCharacterController? SpawnPet(bool isEnemy) => ManagerSpawnEnemyBase.controls?.SpawnPet(isEnemy);
    public override BaseCharacterController? SpawnSummoner(bool isEnemy) => ManagerSpawnEnemyBase.controls?.SpawnSummoner(isEnemy);

    public override void AddUsedSkillTime(string skillId, int amount) => match.AddUsedSkillTime(skillId, amount);
}
