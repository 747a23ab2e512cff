/*
 * Runs simulated duels from the command line and prints the results. After the options are read,
 * one of three jobs runs: a search for weights, seasons on the Ladder, or duels of all chosen
 * pairs with their tables. Fight plays a batch in parallel and serves both the first and the last
 * job. Results must go through the saved console writer, since Console.Out is silenced before any
 * duel starts.
 */
using System.Globalization;
using Krelo.Stand;

const string help = """
    stand                    simulates duels of each hero against each other one, and prints who wins
      --who player|beginner|brawler   skill of the simulated player; the opponent is controlled by the AI  (player)
      --practice 0-1               skill of the AI; 0.35 in a player's first duels                 (0.85)
      --level 12-150               level, equipment and skills of both heroes                      (40)
      --duels N                    number of duels for each pair                                   (20)
      --seed N                     seed of the random numbers                                      (1)
      --heroes 0,1,2,3,4           heroes of the player                                            (all)
      --weights                    also prints how uneven the pairs are, and which attacks cause the damage
      --seasons N                  simulates N seasons on the Ladder instead
      --balance N                  searches for better damage weights in N rounds, for the given level (12, 25, 40, 100 or 150) or all of these; copy them to src/Game/Heroes
      --threads N                                                                                  (4)
    """;

if (args.Contains("--help"))
{
    Console.WriteLine(help);
    return;
}

// Returns the argument after the name, or the fallback if the name is absent or comes last.
string Option(string name, string otherwise) => Array.IndexOf(args, name) is >= 0 and var i && i + 1 < args.Length ? args[i + 1] : otherwise;
int Number(string name, int otherwise) => int.Parse(Option(name, $"{otherwise}"), CultureInfo.InvariantCulture);

string who = Option("--who", "player");
// An unknown name throws here, before anything is simulated.
var limits = HumanLimits.All[who];
var kit = Kit.At(Number("--level", 40));
var practice = float.Parse(Option("--practice", "0.85"), CultureInfo.InvariantCulture);
var duels = Number("--duels", 20);
var seed = Number("--seed", 1);
int[] heroes = [.. Option("--heroes", "0,1,2,3,4").Split(',').Select(int.Parse)];

var console = Console.Out;
Console.SetOut(TextWriter.Null);                           // hides the logs of the simulated matches
Console.SetError(TextWriter.Null);

SimulatedDuel[] Fight(Kit kit, int seed)
{
    // By default 5 × 5 × 20 = 500 duels. All pairs share the same seeds, which SimulatedDuel.Fight
    // mixes with the two heroes.
    var jobs = (from mine in heroes from theirs in Enumerable.Range(0, 5) from i in Enumerable.Range(0, duels) select (mine, theirs, seed: seed + i)).ToArray();
    var bouts = new SimulatedDuel[jobs.Length];
    // Each job writes only its own element, so the order of results does not depend on which
    // thread finishes first.
    Parallel.For(0, jobs.Length, new ParallelOptions { MaxDegreeOfParallelism = Number("--threads", 4) }, i =>
        bouts[i] = SimulatedDuel.Fight(kit, jobs[i].mine, jobs[i].theirs, jobs[i].seed, limits, practice));
    return bouts;
}

if (Number("--balance", 0) is > 0 and var rounds)
{
    // Kits compare their skill arrays by reference, so only a kit taken from Kit.All itself can
    // match. An interpolated one, such as level 30, selects nothing, and the weights are printed
    // unchanged.
    WeightSearch.Find(console, rounds, seed, [.. Enumerable.Range(0, Kit.All.Length).Where(i => !args.Contains("--level") || Kit.All[i] == kit)], Fight);
    return;
}

if (Number("--seasons", 0) is > 0 and var seasons)
{
    var climbs = new Season.Result[heroes.Length][];
    // Seeds lie 10,000 apart, which keeps the heroes' ranges separate as long as all seasons
    // together have fewer fights than that.
    Parallel.For(0, heroes.Length, new ParallelOptions { MaxDegreeOfParallelism = Number("--threads", 4) }, i =>
        climbs[i] = Season.Climb(kit, heroes[i], limits, seasons, seed + i * 10_000));
    console.WriteLine($"**{who} on the Ladder, level {kit.Level}**\n");
    Season.Write(console, [.. heroes.Select((hero, i) => (Tables.names[hero], climbs[i]))]);
    return;
}

var bouts = Fight(kit, seed);
console.WriteLine($"**{who}, level {kit.Level}, practice {practice.ToString(CultureInfo.InvariantCulture)}, {duels} duels a pair**\n");
Tables.Write(console, bouts, heroes);
if (!args.Contains("--weights")) return;
Tables.WriteWeights(console, bouts, heroes);
Tables.WriteHits(console, bouts, heroes);
