/*
 * Sets up a battle in PVP mode between two heroes and checks who obeys the keys, who gets hurt,
 * and what feedback appears. The constructor registers templates, provides the battle, adds the
 * component that drives the heroes, and only then makes and starts them. After 120 updates both
 * get control, and the tests go on from there by pressing keys or calling the heroes directly.
 * Battle.Instance.listPlayers ties it together: Make adds heroes to it, and Match updates those it
 * finds there.
 */
using Krelo.Combat;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Heroes;

namespace Krelo.Tests.Combat;

/// <summary>Checks fights of a hero against another hero.</summary>
public class DuelTests : IDisposable
{
    sealed class Duel : Battle
    {
        public override TypeMode CurrentModePlay => TypeMode.PVPMode;
    }

    sealed class Match : Component
    {
        protected override void OnUpdate()
        {
            foreach (var hero in Battle.Instance.listPlayers) hero.UpdateCharacter(Time.Delta);
        }

        protected override void OnPhysicsStep()
        {
            // The cast demands that the list holds nothing but PlayerController objects.
            foreach (var hero in Battle.Instance.listPlayers) ((PlayerController)hero).FixedUpdateCharacter(0);
        }
    }

    readonly Stage stage = new(new() { Seed = 5 });
    readonly PlayerController one, other;

    public DuelTests()
    {
        CombatParts.Register(stage);
        HeroParts.Register(stage);
        if (!stage.Templates.Has("Managers/" + nameof(ObjectDataManager))) DataTemplates.Register(stage.Templates);
        stage.Provide<Battle>(new Duel());
        new SceneObject("match").Add<Match>();
        // The box is 4 high and centred at -2, so its top, on which the heroes stand, is at height
        // 0.
        new SceneObject("floor") { Position = new(0, -2), Layer = CollisionLayers.Ground }.Add<BoxShape>(s => s.Size = new(400, 4));
        (one, other) = (Make("one", -0.7f), Make("other", 0.7f));
        // Besides name and place, this flag is the only difference in how the two are set up.
        other.isEnemy = true;
        one.GamePlayStart();
        other.GamePlayStart();
        for (int i = 0; i < 120; i++) stage.Update();
        one.isControl = other.isControl = true;
    }

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// Loads the hero's data before its values are updated and its health is filled. Without
    /// further arguments the skill list is empty.
    /// </summary>
    PlayerController Make(string name, float x, int kind = 0, params List<int> skills)
    {
        var hero = stage.Templates.Make(HeroTemplates.Path(kind))!.Get<PlayerController>()!;
        hero.Object.Name = name;
        hero.Object.X = x;
        hero.LoadDataHero(new() { h = kind, l = 10, n = name, sl = skills });
        hero.UpdateInfo();
        hero.RecoveryFullHP();
        Battle.Instance.listPlayers.Add(hero);
        return hero;
    }

    [Fact]
    public void Keys_control_one_hero_and_hits_hurt_only_the_other()
    {
        // The other hero stands on the right, so being flipped means that it faces its opponent.
        Assert.True(other.flipChar);
        stage.Service<Input>().Press(Key.J);
        for (int i = 0; i < 60; i++) stage.Update();
        Assert.True(one.isAttack);
        Assert.False(other.isAttack);
        Assert.Equal(1, one.stat.health.GetPercent());
        Assert.True(other.stat.health.GetPercent() < 1);
        Assert.Equal((true, false), (one.playerTag!.IsShown, other.playerTag!.IsShown));
    }

    [Fact]
    public void Combo_count_resets_for_both_heroes()
    {
        one.statPlayer.comboHit.AddCombo();
        other.statPlayer.comboHit.AddCombo();
        // At 60 updates a second this is 1.1 seconds, by which time both counts must have run out.
        for (int i = 0; i < 66; i++) stage.Update();
        Assert.Equal((0, 0), (one.statPlayer.comboHit.Total, other.statPlayer.comboHit.Total));
    }

    /// <summary>The skill used here also takes control from its hero, which must not suppress the message.</summary>
    [Fact]
    public void Hit_on_an_invulnerable_hero_gives_feedback()
    {
        const int patina = 2, wholeBox = 400;
        // Off the list, the old opponent is no longer updated by Match; hidden, it leaves its
        // place at 0.7 to the new one.
        Battle.Instance.listPlayers.Remove(other);
        other.Object.Hide();
        var laughing = Make("laughing", 0.7f, patina, wholeBox, 1);
        laughing.GamePlayStart();
        for (int i = 0; i < 120; i++) stage.Update();
        laughing.isControl = true;
        laughing.skillController.UseSkillIndex(0);
        stage.Service<Input>().Press(Key.J);
        for (int i = 0; i < 60; i++) stage.Update();
        // The lost control proves that the skill was running, and the full health that the hit was
        // blocked.
        Assert.Equal((false, 1f), (laughing.isControl, laughing.stat.health.GetPercent()));
        Assert.Contains("shutter_hit", stage.Service<Sound>().RequestedSounds);
    }
}
