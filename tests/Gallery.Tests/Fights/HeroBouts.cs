/*
 * Builds the fights that show what each hero can do, by combining heroes, skill nodes, levels and
 * directions in All. Most of them use Crowd, which opens the battle, optionally has the hero
 * watched, and sets a Begin that adds four motionless enemies. A script of keys then plays the
 * hero, except in the fights on auto, where the game's own controller does. Fights that use skills
 * in quick succession reset the cooldowns before each step of the script. Scripts press no key
 * before 1.5 seconds.
 */
using Krelo.Core;
using Krelo.Data;

namespace Krelo.Gallery.Tests;

/// <summary>Every hero's attacks and skills against enemies in front, far away, behind and above.</summary>
static class HeroBouts
{
    /// <summary>
    /// The position is the number of the hero passed to TestBattle.Open, and the name becomes part
    /// of the fight's name, so the order matters.
    /// </summary>
    static readonly string[] heroes = ["madder", "gamboge", "patina", "woad", "murex"];
    /// <summary>Nodes of the skill tree: active skills, then passive ones.</summary>
    static readonly int[] used = [1, 4, 5, 13, 14];
    /// <summary>
    /// Also used for the fights with a single learned skill in GearBouts. Together with the active
    /// nodes and the companion, this covers 1 to 19, each once.
    /// </summary>
    public static readonly int[] PassiveNodes = [2, 3, 6, 7, 8, 9, 10, 11, 12, 15, 16, 17, 18];
    /// <summary>
    /// In neither of the two lists, so fights that want the companion add it themselves.
    /// </summary>
    public const int Companion = 19;
    const int Farmer = 0, Hen = 3, Archer = 5;

    /// <summary>Combinations of active skills that are used one after the other.</summary>
    static readonly int[][] rows = [[13, 4, 5], [1, 14, 13], [5, 1, 4], [14, 13, 1]];

    static readonly (string Name, string Keys)[] attacks =
    [
        ("chain", "J@1.6-4.5"), ("chain-left", "A@1.5-1.6 J@1.7-4.5"), ("chain-walking", "D@1.6-4 J@1.6-4"), ("chain-turning", "J@1.6-4.5 A@2.5-2.7 D@3.3-3.5"),
        ("leap", "K@1.6 J@1.85 K@3 J@3.1 J@3.3 J@3.5"), ("leap-left", "A@1.5-1.6 K@1.7 J@1.9"), ("dash", "L@1.6 J@1.75 L@3.4 K@3.5 J@3.7"),
        ("dash-left", "A@1.5-1.6 L@1.7 J@1.9-3"), ("run", "D@1.6-2.4 J@2.2 A@3-4 K@3.2 L@3.6"),
    ];

    /// <summary>
    /// The product of the choices grows quickly: 5 heroes, 5 nodes, 2 levels and 2 directions
    /// already make 100 fights in the second group.
    /// </summary>
    public static IEnumerable<TestFight> All =>
    [
        .. from hero in Enumerable.Range(0, heroes.Length) from blow in attacks select FightWithAttacks(hero, blow.Name, blow.Keys),
        .. from hero in Enumerable.Range(0, heroes.Length) from node in used from level in (int[])[0, 9] from isLeft in (bool[])[false, true]
           select Skill(hero, node, level, isLeft),
        .. from hero in Enumerable.Range(0, heroes.Length) from node in used select FightWithPassiveSkills(hero, node),
        .. from hero in Enumerable.Range(0, heroes.Length) from row in rows select FightWithSkillSequence(hero, row),
        .. from hero in Enumerable.Range(0, heroes.Length) from node in used select InterruptSkill(hero, node),
        .. from hero in Enumerable.Range(0, heroes.Length) from node in used select MoveDuringSkill(hero, node),
        .. from hero in Enumerable.Range(0, heroes.Length) select AtGates(hero),
        .. from node in used select FightInGoldenCostume(node),
        .. from hero in Enumerable.Range(0, heroes.Length) select FightOnAuto(hero),
    ];

    static TestFight FightWithAttacks(int hero, string name, string keys)
    {
        var script = new Script(keys);
        return new($"blows/{heroes[hero]}/{name}", 6, recorder => Crowd(recorder, hero, []), script.Play);
    }

    static TestFight Skill(int hero, int node, int level, bool isLeft)
    {
        // The short step to the left turns the hero before the skill starts at 1.7.
        var script = new Script(isLeft ? "A@1.5-1.6 D1@1.7 D1@5" : "D1@1.7 D1@5 J@5.5-6");
        return new($"skills/{heroes[hero]}/{node}/{level}{(isLeft ? "/left" : "")}", 7, recorder => Crowd(recorder, hero, [node, level]), script.Play);
    }

    /// <summary>A skill together with all passive ones.</summary>
    static TestFight FightWithPassiveSkills(int hero, int node)
    {
        var script = new Script("J@1.7-2.5 D1@2.6 D4@3 J@4-5 D1@6");
        // The conditions keep a node from appearing twice: node 1 gets 4 and 13 beside it, node 13
        // gets 1 and 14, the others get 1 and 13. The companion stays fourth, and D4 is pressed
        // for it.
        return new($"skills/{heroes[hero]}/{node}/all", 8, recorder =>
            Crowd(recorder, hero, [node, 5, node == 1 ? 4 : 1, 5, node == 13 ? 14 : 13, 5, Companion, 5, .. PassiveNodes.SelectMany(one => (int[])[one, 5])]),
                script.Play);
    }

    /// <summary>Three skills one after the other, twice, the second time facing left.</summary>
    static TestFight FightWithSkillSequence(int hero, int[] nodes)
    {
        var script = new Script("D1@1.7 D2@4.5 J@6 D3@7 A@9.6-9.8 D3@9.9 D1@12.5 K@15 D2@15.2 L@17 D2@18");
        // Assigned by the setup and read by the callback at each step, which therefore can't run
        // before the setup.
        TestBattle field = null!;
        // The nodes 13, 4 and 5 give the name "13-4-5" and the pairs 13, 2, 4, 2, 5, 2.
        return new($"rows/{heroes[hero]}/{string.Join('-', nodes)}", 21, recorder =>
            field = Crowd(recorder, hero, [.. nodes.SelectMany(one => (int[])[one, 2])], isWatched: false), time =>
        {
            // Done before the script plays, so a skill is ready in the very step in which its key
            // is pressed.
            EndCooldowns(field);
            script.Play(time);
        });
    }

    /// <summary>The hero is stunned during a skill, then hit, then killed, and uses it again each time.</summary>
    static TestFight InterruptSkill(int hero, int node)
    {
        var script = new Script("D1@1.7 D1@4.6 J@7 D1@8 D1@11.5 L@11.9 J@12.3 D1@14.5 K@14.9 J@16");
        TestBattle field = null!;
        return new($"cut/{heroes[hero]}/{node}", 18, recorder =>
        {
            field = Crowd(recorder, hero, [node, 2], isWatched: false);
            var who = field.Hero;
            field.KeepsAlive = false;
            // Each interruption comes 0.3 to 0.4 seconds after a press of D1: stun at 2.1 after
            // 1.7, hit at 4.9 after 4.6, death at 8.4 after 8. Changing the script means moving
            // these times too.
            who.After(2.1f, () => who.Stun(0.8f));
            // The first enemy is looked up when the time comes, so at least one must still be in
            // the list then.
            who.After(4.9f, () => who.takeDamage!.Execute(Combat.DamageAttack.NormalHit(field.listEnemies[0], 900)));
            who.After(8.4f, () => who.stat.health.Minus(1e7f));
            who.After(10, () => who.ReviveGameOver());
        }, time =>
        {
            EndCooldowns(field);
            script.Play(time);
        });
    }

    /// <summary>The hero turns, jumps and walks during a skill.</summary>
    static TestFight MoveDuringSkill(int hero, int node)
    {
        var script = new Script("D1@1.7 A@2-2.4 D@2.7-3.2 K@3.4 A@3.6-4.4 J@4.5-5");
        return new($"skills/{heroes[hero]}/{node}/turning", 7, recorder => Crowd(recorder, hero, [node, 4]), script.Play);
    }

    /// <summary>The hero runs, dashes and uses skills against both gates, and must not pass them.</summary>
    static TestFight AtGates(int hero)
    {
        var script = new Script("L@1.6 D@1.6-3 K@2.2 J@2.5 L@3.2 D1@4 A@5.2-9 L@6 K@7 L@7.3 J@8-9.5 L@9.6");
        return new($"gates/{heroes[hero]}", 12, recorder =>
        {
            var field = Crowd(recorder, hero, [5, 2], isWatched: false);
            // Starts close to the right gate, towards which the first half of the script runs. At
            // 5 the hero is moved to the other side, just before the script turns left at 5.2.
            field.Hero.Object.X = 7;
            field.Hero.After(5, () => field.Hero.Object.X = -7);
        }, script.Play);
    }

    /// <summary>Murex has a costume that gilds the effects of her skills.</summary>
    static TestFight FightInGoldenCostume(int node)
    {
        // Position of the name in the array of heroes.
        const int murex = 4;
        var script = new Script("J@1.7-2.4 D1@2.6 J@5-6");
        // The costume is put on during the setup, before any key is pressed. A hero without a
        // SkinPlayer would make this throw.
        return new($"skills/golden/{node}", 8, recorder =>
            Crowd(recorder, murex, [node, 2]).Hero.Get<Combat.SkinPlayer>()!.UpdateInfoSkin(0, 0, isActiveSkin: true, Skills.MageController.idSkinGod),
            script.Play);
    }

    /// <summary>Auto fights alone against different enemies on all sides. Records in which order it defeats them.</summary>
    static TestFight FightOnAuto(int hero) => new($"auto/{heroes[hero]}", 30, recorder =>
    {
        // There is no script, as the auto player makes all decisions.
        var field = TestBattle.Open(recorder, hero, [1, 2, 13, 2], mode: TypeMode.PVEMode);
        field.KeepsAlive = false;
        field.Begin = () =>
        {
            // Different names keep the recorded order of defeats unambiguous. All have 900 health
            // but one with 2500, so distance, direction and strength can each influence the order.
            field.Add("near", Farmer, 2, health: 900);
            field.Add("strong", Farmer, 3.5f, health: 2500);
            field.Add("behind", Farmer, -3, health: 900);
            field.Add("archer", Archer, 7, health: 900);
            field.Add("archer behind", Archer, -7, health: 900);
            field.Add("above", Hen, 4, 2.5f, health: 900);
            // The AI is added before auto play is switched on, and only once the enemies are
            // there.
            field.Hero.autoController.AddAI();
            field.Hero.autoController.SetAutoPlayer(true);
        };
    });

    /// <summary>Ends all cooldowns.</summary>
    static void EndCooldowns(TestBattle field)
    {
        // Pretends that each skill was last used long before the fight, so that its cooldown has
        // passed.
        foreach (var skill in field.Hero.skillController.ListSkillActive) skill.UsedTime = -100;
    }

    /// <param name="isWatched">Whether the hero's clips and the camera are recorded.</param>
    static TestBattle Crowd(FightRecorder recorder, int hero, int[] skills, bool isWatched = true)
    {
        var field = TestBattle.Open(recorder, hero, skills);
        // Watch looks the hero up among the recorder's fighters and throws if he is missing, so it
        // must come after Open.
        if (isWatched) recorder.Watch(field.Hero);
        // A caller that assigns its own Begin to the returned battle would lose these enemies.
        // That is why the callers here schedule extra events on the hero instead.
        field.Begin = () =>
        {
            field.Add("near", Farmer, 1.2f, speed: 0);
            field.Add("far", Farmer, 5, speed: 0);
            field.Add("behind", Farmer, -1.5f, speed: 0);
            field.Add("above", Hen, 2, 2.5f, speed: 0);
        };
        return field;
    }
}
