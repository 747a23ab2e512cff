using System.Numerics;
using Krelo.Ai;

namespace Krelo.Tests;

public class CreatureTextTests : DataTest
{
    [Fact]
    public void All_creatures_keep_the_rules()
    {
        var faults = new CreatureCheck(CreatureReader.ReadAll(Path.Combine(stage.Options.Content, "creatures")), stage).Run();
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    static CreatureReader Read(string text)
    {
        var reader = new CreatureReader();
        reader.Read("test.txt", text);
        return reader;
    }

    [Fact]
    public void A_creature_builds_on_its_kind()
    {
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
        Assert.Equal((7f, new Vector2(2, 1.5f), false), (controller.initRangeSee, controller.throwOut, controller.isCanFall));
        var attack = Assert.Single(goat.Attacks).Attack;
        Assert.Equal((new Vector2(0.5f, 2), true, 0.5f), (attack.rangeAttack, attack.isReduceDamge, attack.reduceDamge));
        Assert.Equal([TypeStep.Wait, TypeStep.RunThrowDamage], attack.stepAttack.Select(s => s.typeStep));
        var (wait, charge) = (attack.stepAttack[0], attack.stepAttack[1]);
        Assert.Equal(("warn", 0.4f, true), (wait.nameAnim, wait.Wait, wait.lookPlayer));
        Assert.Equal((2f, true, "bite"), (charge.rangeAttack.X, charge.loopAnim, charge.anim_sound));
        Assert.Single(reader.Find("grunt")!.Attacks);
    }

    [Theory]
    [InlineData("    isFly", "test.txt, line 1: this belongs to nobody")]
    [InlineData("0 Goat: beast", "test.txt, line 1: there is no \"beast\"")]
    [InlineData("0 Goat\n1 Goat", "test.txt, line 2: there already is a \"Goat\"")]
    [InlineData("0 Goat\n    flyheight 2", "test.txt, line 2: nobody knows \"flyheight\". Did you mean \"flyHeight\"?")]
    [InlineData("0 Goat\n    maxHit many", "test.txt, line 2: \"maxHit\" needs a whole number")]
    [InlineData("0 Goat\n    attack 3..1", "test.txt, line 2: an attack begins with how near")]
    [InlineData("0 Goat\n    attack 0..1\n        bite", "test.txt, line 3: no step begins with \"bite\"")]
    [InlineData("0 Goat\n    attack 0..1\n        wait idle for long", "test.txt, line 3: after \"for\" comes a number")]
    [InlineData("0 Goat\n    attack 0..1\n        wait idle loudly", "test.txt, line 3: a step can't be \"loudly\"")]
    public void A_fault_says_where_it_is_and_what_to_do(string text, string message) =>
        Assert.Contains(Read(text).Faults, fault => fault.StartsWith(message));
}
