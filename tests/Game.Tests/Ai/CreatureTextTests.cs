/*
 * Checks the text form of creatures in two stages: CreatureReader turns text into creatures and
 * gathers faults of form, and CreatureCheck compares what was read with the stage, such as its
 * figures, sounds and shots. The first test runs both over the creatures in the content folder,
 * the theory after it over one small goat with a single change per case. The remaining tests need
 * the reader alone. Faults are texts that begin with the file name and the line, so a new wording
 * or another way of counting lines breaks the expectations here.
 */
using System.Numerics;
using Krelo.Ai;

namespace Krelo.Tests.Ai;

public class CreatureTextTests : DataTest
{
    [Fact]
    public void All_creatures_follow_the_rules()
    {
        Creatures.Register(stage);                         // the check needs the templates of their projectiles and hazards
        // Run returns its faults as a list instead of stopping at the first, and the joined list
        // is the message, so one failing run shows them together.
        var faults = new CreatureCheck(CreatureReader.ReadAll(Path.Combine(stage.Options.Content, "creatures")), stage).Run();
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    const string Goat = "1 Five-Leg Goat: runner\n    body 1.1 1.2\n    attack 1.6..5\n        strike warn\n        charge gallop past 2 loops\n";

    /// <summary>Each case puts one error into a correct creature.</summary>
    [Theory]
    [InlineData("", "", null)]
    [InlineData("1 Five", "2 Five", "line 1: number 2 is \"Bowless Archer\" in the tables")]
    [InlineData("1 Five", "Five", "line 1: nobody builds on \"Five-Leg Goat\"")]
    [InlineData("body 1.1 1.2", "figure six-leg-goat", "line 2: there is no figure \"six-leg-goat\"")]
    [InlineData("body 1.1 1.2", "ai EnemyAI9", "line 2: there is no mind \"EnemyAI9\"")]
    [InlineData("body 1.1 1.2", "dontCountDie", "line 2: a stage would wait for this one for ever")]
    [InlineData("body 1.1 1.2", "haveShowTime", "line 2: Five-Leg Goat can never be hurt")]
    [InlineData("body 1.1 1.2", "ai BossAI1", "line 2: Five-Leg Goat stands for ever")]
    [InlineData("body 1.1 1.2", "partner Half Farmer", "line 2: there is no \"Half Farmer\". Write it below")]
    [InlineData("body 1.1 1.2", "child Goat's Kid", "line 2: there is no \"Goat's Kid\" with a number")]
    [InlineData("body 1.1 1.2", "bullet Thrown Horn", "line 2: there is no shot \"Thrown Horn\"")]
    [InlineData("body 1.1 1.2", "s_swing whoosh", "line 2: there is no sound \"whoosh\"")]
    [InlineData("        strike warn\n", "", "line 4: this hurts from its first moment, and nobody sees it coming")]
    [InlineData("strike warn", "strike gallop", "line 4: \"gallop\" hits after 0 s")]
    [InlineData("strike warn", "strike bleat", "line 4: five-leg-goat has no clip \"bleat\". It has ")]
    [InlineData("strike warn", "strike warn says bleat", "line 4: there is no text \"bleat\"")]
    [InlineData("strike warn", "strike", "line 4: this step needs a clip")]
    [InlineData("body 1.1 1.2\n    attack 1.6..5\n        strike warn", "ai BossAI2\n    attack 1.6..5\n        go", "line 4: BossAI2 never ends this step")]
    [InlineData("past 2 loops", "past 2", "line 5: this must hurt until it ends")]
    [InlineData("charge gallop past 2 loops", "dive gallop loops", "line 5: only who flies can dive")]
    [InlineData("        strike warn\n        charge gallop past 2 loops\n", "", "line 3: this attack has no steps")]
    [InlineData("        strike warn\n        charge gallop past 2 loops\n", "        appear\n", "line 3: this attack only leaps to and fro")]
    [InlineData("    attack 1.6..5\n        strike warn\n        charge gallop past 2 loops\n", "", "line 1: Five-Leg Goat has nothing to do")]
    public void Each_violated_rule_gives_advice(string right, string wrong, string? message)
    {
        // The goat builds on "runner", so the kinds go into the same reader before it.
        var reader = new CreatureReader();
        reader.Read("kinds.txt", File.ReadAllText(Path.Combine(stage.Options.Content, "creatures", "kinds.txt")));
        // string.Replace throws on an empty search text, so the case without an error takes the
        // goat as it is.
        reader.Read("test.txt", right == "" ? Goat : Goat.Replace(right, wrong));
        var faults = new CreatureCheck(reader, stage).Run().FindAll(fault => fault.StartsWith("test.txt"));
        // The unchanged goat must be free of faults, or the other cases would prove nothing about
        // their one change. Those accept further faults beside the expected one and compare just
        // its beginning, since the list after "It has" depends on the figure.
        if (message == null) Assert.Empty(faults);
        else Assert.Contains(faults, fault => fault.StartsWith("test.txt, " + message));
    }

    static CreatureReader Read(string text)
    {
        var reader = new CreatureReader();
        reader.Read("test.txt", text);
        return reader;
    }

    [Fact]
    public void Creature_inherits_from_its_kind()
    {
        // The closing quotes set the margin that is cut from each line, so both headers start at
        // column 0 and their contents stay indented below them.
        var reader = Read("""
            grunt:
                initRangeSee 7
                isCanFall
                attack 0..1
                    strike attack

            3 Tall Goat: grunt              # it grew
                throwOut 2 1.5
                isCanFall no
                attack 0.5..2 weak 0.5
                    wait warn for 0.4 looks
                    charge attack past 2 loops with bite
            """);
        Assert.Empty(reader.Faults);
        var goat = reader.Find("Tall Goat")!;
        var controller = new EnemyController();
        goat.Fill(controller);
        // The 7 comes from the kind, throwOut is the goat's own, and "isCanFall no" takes back
        // what the kind switched on.
        Assert.Equal((7f, new Vector2(2, 1.5f), false), (controller.initRangeSee, controller.throwOut, controller.isCanFall));
        // An attack of its own replaces that of the kind; if they were added up, there would be
        // two.
        var attack = Assert.Single(goat.Attacks).Attack;
        Assert.Equal((new Vector2(0.5f, 2), true, 0.5f), (attack.rangeAttack, attack.isReduceDamge, attack.reduceDamge));
        Assert.Equal([TypeStep.Wait, TypeStep.RunThrowDamage], attack.stepAttack.Select(s => s.typeStep));
        var wait = attack.stepAttack[0];
        var charge = attack.stepAttack[1];
        Assert.Equal(("warn", 0.4f, true), (wait.nameAnim, wait.Wait, wait.lookPlayer));
        Assert.Equal((2f, true, "bite"), (charge.rangeAttack.X, charge.loopAnim, charge.anim_sound));
        // The kind must still have one attack, so reading the goat must not add to the kind's
        // list.
        Assert.Single(reader.Find("grunt")!.Attacks);
    }

    /// <summary>
    /// CreatureCheck isn't run here, so the reader itself has to notice these errors.
    /// </summary>
    [Theory]
    [InlineData("    isFly", "test.txt, line 1: this belongs to nobody")]
    [InlineData("0 Goat: beast", "test.txt, line 1: there is no \"beast\"")]
    [InlineData("0 Goat\n1 Goat", "test.txt, line 2: there already is a \"Goat\"")]
    [InlineData("0 Goat\n    flyheight 2", "test.txt, line 2: nobody knows \"flyheight\". Did you mean \"flyHeight\"?")]
    [InlineData("0 Goat\n    throwOt 2 1", "test.txt, line 2: nobody knows \"throwOt\". Did you mean \"throwOut\"?")]
    [InlineData("0 Goat\n    place 1 2", "test.txt, line 2: a place to hit is its middle")]
    [InlineData("0 Goat\n    maxHit many", "test.txt, line 2: \"maxHit\" needs a whole number")]
    [InlineData("0 Goat\n    attack 3..1", "test.txt, line 2: an attack begins with how near")]
    [InlineData("0 Goat\n    attack 0..1\n        bite", "test.txt, line 3: no step begins with \"bite\"")]
    [InlineData("0 Goat\n    attack 0..1\n        wait idle for long", "test.txt, line 3: after \"for\" comes a number")]
    [InlineData("0 Goat\n    attack 0..1\n        wait idle loudly", "test.txt, line 3: a step can't be \"loudly\"")]
    public void Errors_name_their_line_and_give_advice(string text, string message) =>
        Assert.Contains(Read(text).Faults, fault => fault.StartsWith(message));
}
