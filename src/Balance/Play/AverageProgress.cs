namespace Krelo.Balance;

/// <summary>Average progress of some simulated players who play one session every evening.</summary>
sealed class AverageProgress(ObjectDataManager data, SpendingHabit habit)
{
    const int maxEvenings = 60, playerCount = 4;

    readonly List<(double Strength, int Level, int Places)>[] all = [.. Enumerable.Range(1, playerCount).AsParallel().AsOrdered()
        .Select(seed => new Player(data, seed, PlayerSkill.Typical, habit: habit, sessionsPerDay: 1).UntilDay(maxEvenings).ProgressByDay)];

    public double Strength(int evening) => all.Average(life => life[evening - 1].Strength);
    public double Level(int evening) => all.Average(life => life[evening - 1].Level);

    /// <summary>Number of evenings by which these players are ahead of others: how much later the others reach the same strength.</summary>
    public int EveningsAheadOf(AverageProgress other, int evening) =>
        Enumerable.Range(1, maxEvenings).First(late => late == maxEvenings || other.Strength(late) >= Strength(evening)) - evening;
}
