/*
 * Calls companions with the fourth skill key and follows them from entrance to removal. PetTests
 * does so in a training ground, DuelPetTests in a duel with a companion on either side, and
 * PetModeTests in scenes loaded for four game modes. Companions are read from the list of the
 * current battle or mode, so being listed there counts as being present. Many checks depend on
 * exact times since the call, and a change to a wait shifts those after it.
 */
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Dojo;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Skills;

namespace Krelo.Tests.Ai;

/// <summary>Checks companions, which are called with the fourth skill.</summary>
public class PetTests : DataTest
{
    const float PetSeconds = 16;                                 // seconds, at the first level

    TrainingGround ground = null!;

    PlayerController Hero => ground.Hero;
    /// <summary>
    /// Single throws unless exactly one companion is listed, so each use also checks the count.
    /// </summary>
    PetController Pet => (PetController)Battle.Instance.listPets.Single();

    void Enter(int hero, params int[] charms)
    {
        stage.Build(() => ground = TrainingGround.Build(hero, skills: [1, 5, 13, 19], charms: charms));
        // Waits for at most 360 updates, which are 6 seconds at the 60 updates per second used by
        // Run.
        for (int i = 0; i < 360 && !Hero.isControl; i++) stage.Update();
        Run(0.2f);
    }

    void Run(float seconds)
    {
        // Rounding keeps an update from getting lost when a product such as 9.7 * 60 falls just
        // below a whole number.
        for (int i = (int)MathF.Round(seconds * 60); i > 0; i--) stage.Update();
    }

    void SummonPet()
    {
        stage.Service<Input>().Press(Key.D4);
        // The key must be down during an update to be noticed, and is released afterwards so that
        // it doesn't call again.
        stage.Update();
        stage.Service<Input>().Press(Key.D4, false);
    }

    [Theory]
    [InlineData(0), InlineData(1), InlineData(2), InlineData(3), InlineData(4)]
    public void Companion_comes_fights_rages_and_leaves(int hero)
    {
        Enter(hero);
        var foe = ground.Add("straw-dummy", Hero.positionX + 3.5f, health: 1e6f);
        var far = ground.Add("straw-dummy", Hero.positionX + 4.4f, health: 1e6f);
        float whole = foe.stat.health.Hp;
        SummonPet();
        var pet = Pet;
        Assert.False(pet.isFinishShowTime);
        Run(1.2f);
        Assert.True(pet.isFinishShowTime);
        float calm = pet.stat.physicalDamage.GetFinal();
        // The rage starts 5 seconds before the end, at 11 of 16 seconds. This wait ends at about
        // 10.9 seconds, when damage is still calm, and the next one at 11.3, when it must have
        // grown by more than a fifth.
        Run(PetSeconds - 5 - 1.3f);
        Assert.Equal(calm, pet.stat.physicalDamage.GetFinal());
        Run(0.4f);
        Assert.True(pet.stat.physicalDamage.GetFinal() > calm * 1.2f);
        Run(4);
        // At about 15.3 seconds the companion is still there; 4 seconds later its lifetime is
        // over.
        Assert.Same(pet, Pet);
        // The loss of both dummies is added up, as attacks may hit either, and divided by the
        // hero's damage, so that one range fits all five heroes.
        Assert.InRange((whole - foe.stat.health.Hp + whole - far.stat.health.Hp) / Hero.stat.physicalDamage.GetFinal(), 4, 20);
        Run(4);
        Assert.Empty(Battle.Instance.listPets);
        // Everything taken from a pool for the fight must be back there, not just the companion.
        Assert.DoesNotContain(stage.FindAll<PoolIdentify>(), thing => !thing.IsInPool);
    }

    /// <summary>The companion takes over the gold of its hero's costume.</summary>
    [Theory]
    [InlineData(MageController.idSkinGod, true), InlineData(-1, false)]
    public void Companion_has_a_golden_outline_with_the_golden_costume(int costume, bool isGolden)
    {
        Enter(4);
        // The costume must be on before the call, since the companion is checked only half a
        // second after it appears.
        Hero.Get<SkinPlayer>()!.UpdateInfoSkin(0, 0, costume >= 0, costume);
        Assert.Equal(isGolden, ((MageController)Hero).IsSkinGod);
        SummonPet();
        Run(0.5f);
        Assert.Equal(isGolden, Pet.skeletonAnimation.OutlineColour != null);
    }

    [Fact]
    public void Companion_returns_to_its_dead_hero()
    {
        Enter(0);
        ground.Add("straw-dummy", Hero.positionX + 12, health: 1e6f);
        SummonPet();
        Run(2.5f);                                         // it is on its way to a distant enemy
        float Away() => MathF.Abs(Pet.positionX - Hero.positionX);
        // The distance is taken before the hero dies. With the enemy still alive, only a turn
        // towards the hero makes it smaller.
        float away = Away();
        Assert.True(away > 3);
        Hero.stat.health.Minus(float.MaxValue);
        Run(1);
        Assert.True(Away() < away);
    }

    [Fact]
    public void Companion_finishes_its_attack_before_it_leaves()
    {
        Enter(0);
        ground.Add("straw-dummy", Hero.positionX + 3, health: 1e6f);
        SummonPet();
        var pet = Pet;
        Run(1.2f);
        pet.PetDie();                                      // it has its full lifetime left
        Assert.False(pet.isDead);
        for (int i = 0; i < 300 && !pet.isAttack; i++) stage.Update();
        // Asking it to leave is not enough while isDead is false. Even with isDead set, a running
        // attack goes on and the companion stays listed until that is over.
        pet.isDead = true;
        pet.PetDie();
        Assert.True(pet.isAttack);
        Assert.Single(Battle.Instance.listPets);
        Run(2.5f);
        Assert.Empty(Battle.Instance.listPets);
        Assert.False(pet.Object.IsShownInScene);

        // The pool hands out the same object again, so flags left from its last life would show
        // here.
        stage.Build(() => ground.SpawnPet(isEnemy: false));         // the same object, with a fresh state
        Assert.Same(pet, Pet);
        Assert.False(pet.isDead || pet.isAttack || pet.isFinishShowTime);
        Assert.Equal(1, pet.rate);
    }

    /// <summary>Without an enemy it follows its hero from a distance of 8 units on, until it is 2 units away.</summary>
    [Fact]
    public void Companion_without_enemies_follows_its_hero()
    {
        Enter(2);
        SummonPet();
        Run(1.2f);
        void Put(float away) => Pet.Object.X = Hero.positionX + away;
        // At 7.9 units it must not move at all; at 8.1 it sets off and stops just inside 2 units.
        Put(7.9f);
        Run(0.2f);
        Assert.Equal(7.9f, Pet.positionX - Hero.positionX, 0.01f);
        Put(8.1f);
        Run(4);
        Assert.InRange(Pet.positionX - Hero.positionX, 1.7f, 2);
        var foe = ground.Add("straw-dummy", Hero.positionX + 4, health: 1e6f);
        Run(0.1f);
        // The companion is now 10 units from its hero, far enough to follow him, but 2 units from
        // the enemy. If it chose the hero, it would come nearer than 8.1 units.
        foe.Object.X = Hero.positionX + 12;
        Put(10);
        Run(3);
        Assert.InRange(Pet.positionX - Hero.positionX, 8.1f, 16);                  // it prefers a distant enemy to its hero
    }

    /// <summary>Depending on its distance from the enemy, it backs off, attacks, walks or runs.</summary>
    [Theory]
    [InlineData(1.5f, -1.2f), InlineData(1.65f, 0), InlineData(3.55f, 0), InlineData(4.2f, 0.5f), InlineData(4.6f, 1.2f)]
    public void Companion_moves_to_the_distance_of_its_attack(float away, float pace)
    {
        Enter(0);
        var foe = ground.Add("straw-dummy", Hero.positionX + 9, health: 1e6f);
        SummonPet();
        Run(1);
        var pet = Pet;
        // Gives it up to 60 updates to find its enemy, because the distance matters only once it
        // has one.
        for (int i = 0; i < 60 && pet.autoController.aiBase!.NeedFindEnemy; i++) stage.Update();
        pet.Object.X = foe.positionX - away;
        // An update of zero length makes the decision at exactly the distance just set, before
        // anything moves.
        pet.autoController.Update(0);
        Assert.Equal(pace, pet.MoveDir.X);
        Assert.Equal(pace == 0, pet.isAttack);
    }

    [Fact]
    public void Damage_factor_of_a_companion_applies_to_one_hit()
    {
        Enter(4);
        SummonPet();
        var pet = Pet;
        pet.reduceDamge = 2.5f;
        // GetDamage uses up the factor: the first call returns 2.5 and the second is back at 1.
        // The order of the two calls therefore matters.
        Assert.Equal([2.5f, 1f], new[] { pet.GetDamage(0).reduceDamage, pet.GetDamage(0).reduceDamage });
        Assert.Same(pet, pet.GetDamage(0).characterController);
        Assert.Same(Hero, pet.Master);
        // A companion can't be killed by damage; it leaves by its lifetime or by PetDie.
        pet.TakeDamageCharacter(new() { damage = 1e6f, canHurt = true, reduceDamage = 1 });
        Assert.False(pet.isDead);
    }

    /// <summary>The charm has its own timer.</summary>
    [Fact]
    public void Charm_summons_a_small_helper()
    {
        const int charm = 76;
        Enter(0, charm);
        var summoner = Hero.statPlayer.summoner;
        Assert.True(summoner.IsRunning);
        Run(summoner.TimeSpawn - 1);
        var small = Assert.IsType<SummonerController>(Pet);
        Assert.Equal(summoner.Duration, small.timeLife);
        // The helper lives as long as the summoner's Duration; the extra 1.5 seconds leave time
        // for its exit.
        Run(summoner.Duration + 1.5f);
        Assert.Empty(Battle.Instance.listPets);
    }
}

/// <summary>Checks companions in duels.</summary>
public class DuelPetTests : DuelTestBase
{
    [Fact]
    public void Companion_hurts_only_the_opponent()
    {
        var match = Begin(FighterWithSkills(0), FighterWithSkills(0));
        var (mine, theirs) = (match.mController, match.eController!);
        // Without its AI the opponent doesn't interfere, and the loss of health can be put down to
        // the companion.
        theirs.autoController.RemoveAI();
        theirs.Object.X = mine.positionX + 4;
        var spawner = ManagerSpawnEnemyBase.controls!;
        var own = MakeStrong(spawner.SpawnPet(isEnemy: false));
        Assert.True(own.playerTag!.IsShown);
        // Health that drops with time drops for both. The gap between below 93 and above 95
        // percent shows that just one side was hit.
        Until(() => theirs.stat.health.GetPercent() < 0.93f, 12);
        Assert.True(mine.stat.health.GetPercent() > 0.95f);                        // in duels, health also drops with time
        match.RemovePet(own);
        own.SetDeactive();

        var rival = MakeStrong(spawner.SpawnPet(isEnemy: true));
        Assert.False(rival.playerTag!.IsShown);
        Assert.Same(theirs, rival.Master);
        // Damage from a companion is reduced by the same rules as damage from its master.
        Assert.Equal(DuelRules.DamageTaken(100, isSkill: false, mine, theirs), DuelRules.DamageTaken(100, isSkill: false, mine, rival));
        // The opponent was hurt in the first half and would fail the last check without a refill.
        theirs.stat.SetFullHp();
        Until(() => mine.stat.health.GetPercent() < 0.93f, 12);
        Assert.True(theirs.stat.health.GetPercent() > 0.95f);
    }

    /// <summary>Makes a companion stronger, because heroes have much more health in duels.</summary>
    static PetController MakeStrong(PetController? pet)
    {
        // The rate has to be set before UpdateInfo, which works it into the companion's values.
        pet!.rate = 3;
        pet.UpdateInfo();
        return pet;
    }

    static DataPlayerInGamePlay FighterWithSkills(int hero)
    {
        var fighter = DuelScene.Fighter(hero);
        fighter.sl = [100, 3, 400, 3, 1300, 3, 1900, 3];
        return fighter;
    }
}

/// <summary>Checks companions in other modes.</summary>
public class PetModeTests : MatchTestBase
{
    [Theory]
    [InlineData(NameScene.gameplayHeroTryingMode), InlineData(NameScene.gameplayServivalMode), InlineData(NameScene.gameplayTrickGameMode),
        InlineData(NameScene.gameplayPVEMode)]
    public void Companion_can_be_called_in_each_mode(NameScene scene)
    {
        // The mode's data and the player's must be stored before the scene is loaded, as the scene
        // is built from them.
        var set = DataSceneManager.Instance;
        if (scene == NameScene.gameplayHeroTryingMode) set.SaveDataHeroTrying(3);            // a lent hero has its own skills
        else if (scene == NameScene.gameplayServivalMode) set.SaveDataSurvival([], 1, 1, 0);
        else if (scene == NameScene.gameplayTrickGameMode) set.SaveDataTrickMode([], 1, 1, 0);
        else set.SaveDataPVE(TypeLevelMap.Normal, mapId: 1, stageId: 3, watchedVideo: 0, ratioGold: 1, ratioExp: 1, rateDropEventCoin: 0);
        set.dataPlayer = new() { h = 3, l = 60, w = 20, a = 20, r = 20, v = 20, sl = [100, 3, 400, 3, 1300, 3, 1900, 3] };
        var load = stage.Scenes.Load(scene.ToString())!;
        Until(() => load.IsDone && Hero is { isControl: true }, 30);
        // NaN lies outside any range, so the last check also fails if the event never came. The
        // listener must be in place before the key is pressed.
        float distance = float.NaN;                        // its entrance is heard from where it appears
        EventDispatcher.Instance.RegisterListener(EventID.SpawnPet, (_, pet) => distance = MathF.Abs(((PetController)pet!).positionX - Hero.positionX));
        stage.Service<Input>().Press(Key.D4);
        Until(() => ManagerModeBase.Instance!.listPets is [PetController { id: 3, isFinishShowTime: true } pet] && pet.Master == Hero, 3);
        Assert.InRange(distance, 0, 1);
    }
}
