namespace Krelo.Balance;

/// <summary>Average progress of some simulated players who play one session every evening.</summary>
sealed class AverageProgress(ObjectDataManager data, SpendingHabit spree)
{
    const int longest = 60, people = 4;

    readonly List<(double Strength, int Level, int Places)>[] all = [.. Enumerable.Range(1, people).AsParallel().AsOrdered()
        .Select(seed => new Player(data, seed, PlayerSkill.Typical, habit: spree, sessionsPerDay: 1).UntilDay(longest).ProgressByDay)];

    public double Strength(int evening) => all.Average(life => life[evening - 1].Strength);
    public double Level(int evening) => all.Average(life => life[evening - 1].Level);

    /// <summary>Number of evenings by which these players are ahead of others: how much later the others reach the same strength.</summary>
    public int EveningsAheadOf(AverageProgress other, int evening) =>
        Enumerable.Range(1, longest).First(late => late == longest || other.Strength(late) >= Strength(evening)) - evening;
}
