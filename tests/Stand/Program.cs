using System.Globalization;
using Krelo.Stand;

const string help = """
    stand                    lets somebody fight duels with each hero against each other one, and says who wins
      --who player|beginner|brawler   who is at the keys; his rival is a mind                    (player)
      --practice 0-1               how well his rivals fight: in his first duels 0.35            (0.85)
      --level 12|40|80|150         what both wear and know                                       (40)
      --duels N                    of each pair                                                  (20)
      --seed N                     other numbers, other duels                                    (1)
      --heroes 0,1,2,3,4           whom he plays
      --weights                    also says how far from even they are, and what hurts whom
      --seasons N                  has them climb the Ladder for so long, each among neighbours of his own
      --balance N                  looks for better weights in N rounds, for the given level or all of them; they belong into src/Game/Heroes
      --threads N                                                                                (4)
    """;

if (args.Contains("--help"))
{
    Console.WriteLine(help);
    return;
}

string Option(string name, string otherwise) => Array.IndexOf(args, name) is >= 0 and var i && i + 1 < args.Length ? args[i + 1] : otherwise;
int Number(string name, int otherwise) => int.Parse(Option(name, $"{otherwise}"), CultureInfo.InvariantCulture);

string who = Option("--who", "player");
var limits = Limits.All[who];
var (kit, practice, duels, seed) = (Kit.At(Number("--level", 40)), float.Parse(Option("--practice", "0.85"), CultureInfo.InvariantCulture), Number("--duels", 20),
    Number("--seed", 1));
int[] heroes = [.. Option("--heroes", "0,1,2,3,4").Split(',').Select(int.Parse)];

var console = Console.Out;
Console.SetOut(TextWriter.Null);                           // hides the logs of the simulated matches
Console.SetError(TextWriter.Null);

Bout[] Fight(Kit kit, int seed)
{
    var jobs = (from mine in heroes from theirs in Enumerable.Range(0, 5) from i in Enumerable.Range(0, duels) select (mine, theirs, seed: seed + i)).ToArray();
    var bouts = new Bout[jobs.Length];
    Parallel.For(0, jobs.Length, new ParallelOptions { MaxDegreeOfParallelism = Number("--threads", 4) }, i =>
        bouts[i] = Bout.Fight(kit, jobs[i].mine, jobs[i].theirs, jobs[i].seed, limits, practice));
    return bouts;
}

if (Number("--balance", 0) is > 0 and var rounds)
{
    Balance.Find(console, rounds, seed, args.Contains("--level") ? [Array.IndexOf(Kit.All, kit)] : [.. Enumerable.Range(0, Kit.All.Length)], Fight);
    return;
}

if (Number("--seasons", 0) is > 0 and var seasons)
{
    var climbs = new Season.Result[heroes.Length][];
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
