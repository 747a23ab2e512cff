using Krelo.Bake;
using Krelo.Balance;
using Krelo.Engine;

// Writes the balance tables, then simulates the campaign with all tables as they are now. Exit code: 1 for invalid tables, 2 for a missed aim.
//     balance        players 1 to 5
//     balance 6      players 6 to 10: other random numbers, same habits
int first = 1;
if (args.Length > 0 && !int.TryParse(args[0], out first))
{
    Console.Error.WriteLine("balance [N]: N is the number of the first player to simulate; 1 by default.");
    return 1;
}
Console.WriteLine($"{GeneratedTable.Write(Path.Combine(Folders.Content, "tables"))} tables changed.\n");
if (Bakery.BakeQuietly(Folders.Content, out var problems) is not { } data)
{
    foreach (var problem in problems) Console.Error.WriteLine(problem);
    return 1;
}
var end = new Goal(Curve.Difficulties - 1, StagePlan.Places - 1);
var players = Enumerable.Range(first, 5).AsParallel().AsOrdered().Select(seed => new Player(data, seed, PlayerSkill.Typical).Until(end)).ToArray();
bool fine = new Report(data, players, Console.Out).Write();
Console.WriteLine("\nThe same campaign by players of different skill: hours to the end of Normal, defeats per hour");
foreach (var hand in new[] { PlayerSkill.Typical, PlayerSkill.Clumsy, PlayerSkill.Deft })
{
    var player = new Player(data, first, hand).Until(new(0, StagePlan.Places - 1));
    Console.WriteLine($"{hand.Name,-8} {player.Minutes / 60,5:0.0} {60 * player.Defeats.Count / player.Minutes,5:0.0}");
}
return fine ? 0 : 2;
