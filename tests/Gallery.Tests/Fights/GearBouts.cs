/*
 * Repeats fixed fights while only the gear changes, so that the effect of a charm, passive skill,
 * companion or potion stands out. Fights with charms or passive skills and duels name a fight of
 * the same hero without them in ComparedWith. Each method opens a TestBattle with pairs of skill
 * and level and pairs of charm and level, and adds its enemies in Begin. Timed calls on the hero
 * then force damage, low health, death or revival at set moments, while a script presses the keys.
 */
using Krelo.Combat;
using Krelo.Core;
using Krelo.Data;

namespace Krelo.Gallery.Tests;

/// <summary>The same fight with each charm, each passive skill, each companion and each potion.</summary>
static class GearBouts
{
    /// <summary>
    /// ThumbRing is the index of a charm; the others are the ids of enemies that Add takes.
    /// </summary>
    const int ThumbRing = 76, Farmer = 0, Archer = 5, Goat = 1;

    /// <summary>
    /// The fights without charms come from the same methods, which would make them refer to
    /// themselves, so their ComparedWith is reset to null.
    /// </summary>
    public static IEnumerable<TestFight> All =>
    [
        .. from charm in Enumerable.Range(0, CharmExhibits.CharmCount) from level in (int[])[0, 9]
            select FightWithCharms($"charms/{charm:00}/{level}", CharmExhibits.HeroFor(charm), [], [charm, level]),
        .. from hero in Enumerable.Range(0, 5) select FightWithCharms(WithoutCharms(hero), hero, [], []) with { ComparedWith = null },
        .. from hero in Enumerable.Range(0, 5) from node in HeroBouts.PassiveNodes select FightWithCharms($"learned/{hero}/{node:00}", hero, [node, 9], []),
        .. from hero in Enumerable.Range(0, 5) from level in (int[])[0, 9] select FightWithCompanion(hero, level),
        .. from charm in Enumerable.Range(0, CharmExhibits.CharmCount) select DuelWithCharm($"duels/{charm:00}", CharmExhibits.HeroFor(charm), [charm, 9]),
        .. from hero in Enumerable.Range(0, 5) select DuelWithCharm(DuelWithoutCharms(hero), hero, []) with { ComparedWith = null },
        FightWithCompanion(0, level: 5, ThumbRing),
        .. from kind in Enum.GetValues<TypeBonusInMap>() from charm in (int[])[-1, 2] select FightWithPotions(kind, charm),
        FightWithStatusEffects(),
    ];

    /// <summary>
    /// Serves both as the name of the fight and as the reference in ComparedWith, so the two can't
    /// drift apart.
    /// </summary>
    static string WithoutCharms(int hero) => $"charms/none/{hero}";

    /// <summary>The hero attacks, is hit, jumps, dashes, uses a skill, falls to low health, dies and is revived.</summary>
    static TestFight FightWithCharms(string name, int hero, int[] skills, int[] charms)
    {
        var script = new Script("J@1.6-3.4 D1@3.5 J@5-6 L@6.1 L@6.5 K@7 J@7.2 A@7.9-8 J@8-14");
        return new(name, 17, recorder =>
        {
            // Each hero has skill 1 at level 2, and a passive skill is appended: node 7 gives 1,
            // 2, 7, 9.
            var field = TestBattle.Open(recorder, hero, [1, 2, .. skills], charms);
            field.Begin = () =>
            {
                field.KeepsAlive = false;
                // Enemies with speed 0 stay where they are put, which keeps the fights comparable.
                field.Add("near", Farmer, 1.3f, speed: 0, health: 4000);
                field.Add("weak", Farmer, 2.2f, speed: 0, health: 300);
                field.Add("archer", Archer, 6, speed: 0);
                field.Add("behind", Farmer, -2, speed: 0.5f);
                var health = field.Hero.stat.health;
                field.Hero.After(2, () => health.SetPercent(0.5f));
                field.Hero.After(9, () => health.SetPercent(0.05f));
                // Takes away exactly the health that is left at that moment, whatever the charm
                // has added or healed before.
                field.Hero.After(11, () => health.Minus(health.Hp));
                // Checked when the time comes, since the hero may be alive by then, for example if
                // he was revived in another way.
                field.Hero.After(13.5f, () => { if (field.Hero.isDead) field.Hero.ReviveGameOver(); });
            };
        }, script.Play) { ComparedWith = WithoutCharms(hero) };
    }

    static string DuelWithoutCharms(int hero) => $"duels/none/{hero}";

    /// <summary>The hero fights another hero, who doesn't move, but hits back every second.</summary>
    static TestFight DuelWithCharm(string name, int hero, int[] charms)
    {
        var script = new Script("J@2.6-5 D1@5.2 J@7-10");
        return new(name, 11, recorder =>
        {
            var field = TestBattle.Open(recorder, hero, [1, 2], charms, mode: TypeMode.PVPMode);
            // The rival is added during the setup and not in Begin, because both heroes are placed
            // right afterwards, 1.2 apart.
            var rival = field.AddHero("rival", 0);
            (field.Hero.Object.X, rival.Object.X) = (-0.6f, 0.6f);
            field.Begin = () =>
            {
                var own = field.Hero;
                // Both heroes get control at the same moment, just before the script attacks at
                // 2.6.
                own.After(2.5f, () => own.isControl = rival.isControl = true);
                // The hit is executed directly on the hero with the rival as its source, so it
                // doesn't depend on the rival attacking. It repeats each second from 3 on.
                own.After(3, () => own.takeDamage!.Execute(Combat.DamageAttack.NormalHit(rival, 400)), every: 1);
                own.After(6, () => own.stat.health.SetPercent(0.2f));
            };
        }, script.Play) { ComparedWith = DuelWithoutCharms(hero) };
    }

    /// <summary>The hero summons a companion. With a charm, its summoned helper comes too.</summary>
    static TestFight FightWithCompanion(int hero, int level, int charm = -1)
    {
        var script = new Script("D4@1.7 D1@2 J@4-5 D1@20");
        // A charm of -1 means none. The fight with a charm needs its own name, as hero and level
        // alone would not tell it apart.
        return new(charm >= 0 ? "pets/thumbprint" : $"pets/{hero}/{level}", 30, recorder =>
        {
            // The companion is the fourth pair, and D4 is the first key of the script. The level
            // applies to the companion and also to the charm, if there is one.
            var field = TestBattle.Open(recorder, hero, [1, 1, 4, 1, 13, 1, HeroBouts.Companion, level], charm >= 0 ? [charm, level] : []);
            field.Begin = () =>
            {
                field.KeepsAlive = false;
                field.Add("walker", Farmer, 4);
                field.Add("one", Farmer, -5, speed: 0);
                field.Add("weak", Goat, 6, health: 500);
                if (charm >= 0) field.SpawnSummoner(isEnemy: false);
            };
        }, script.Play);
    }

    /// <summary>Takes a potion, another while the first is active, and a third after its end.</summary>
    static TestFight FightWithPotions(TypeBonusInMap kind, int charm)
    {
        var script = new Script("J@1.6-4 D@4-5 A@5-6 J@6-16");
        // The name tells only whether there is a charm, not which, so a second charm in the list
        // of fights would produce the same name twice.
        return new($"cups/{kind}{(charm >= 0 ? "/charm" : "")}".ToLowerInvariant(), 18, recorder =>
        {
            var field = TestBattle.Open(recorder, 0, [12, 5], charm >= 0 ? [charm, 5] : []);
            field.Begin = () =>
            {
                field.Add("near", Farmer, 1.3f, speed: 0);
                field.Add("behind", Goat, -3);
                // Starts below full health, which leaves room for a potion that heals.
                field.Hero.stat.health.SetPercent(0.4f);
                // The second potion follows the first after 1.5 seconds, the third only 9 seconds
                // later. A kind for which BuffOf returns null is skipped without an error.
                foreach (float when in (float[])[1.5f, 3, 12])
                    field.Hero.After(when, () => PotionKind.Of(kind).BuffOf(field.Hero.Object)?.Execute(4, 0.3f));
            };
        }, script.Play);
    }

    /// <summary>Status effects one after the other and at the same time, and a death during one.</summary>
    static TestFight FightWithStatusEffects()
    {
        var script = new Script("D@1.6-30 J@3-4 K@5 J@12-13 L@14");
        return new("ills", 34, recorder =>
        {
            var field = TestBattle.Open(recorder, 0);
            var hero = field.Hero;
            field.Begin = () =>
            {
                field.KeepsAlive = false;
                field.Add("near", Farmer, 4, speed: 0);
                hero.After(2, () => hero.Stun(1.2f));
                // This stun alone would end at 2.8, within the first one, which lasts from 2 to
                // 3.2, so the record shows what a shorter stun does to a longer one.
                hero.After(2.5f, () => hero.Stun(0.3f));
                hero.After(5, () => hero.ChangeSpeedInDuration(0.5f, 2));
                hero.After(6, () => hero.ChangeSpeedInDuration(0.3f, 2));
                hero.After(9, () => hero.buffController.buffStuning!.Execute(2, 0));
                hero.After(12, () => hero.Object.GetOrAdd<GiveDamageOnTime>().StartGiveDamage(DamageAttack.MagicHit(owner: null, 300), 3.5f, "", () => { }));
                // All effects begin together, but the third argument grows by 0.3 with the value
                // of the enum: 1, 1.3, 1.6 and so on.
                hero.After(18, () => { foreach (var ill in Enum.GetValues<StatusEffect>()) hero.statusEffects.Begin(ill, ill, 1 + (int)ill * 0.3f, 0.9f); });
                hero.After(23, () => hero.Stun(5));
                // Death at 24 and revival at 27 both fall within the stun of 5 seconds that begins
                // at 23.
                hero.After(24, () => hero.stat.health.Minus(hero.stat.health.Hp));
                hero.After(27, () => hero.ReviveGameOver());
            };
        }, script.Play);
    }
}
