
namespace Krelo.Combat;

/// <summary>Applies charms that lower the stats of opponents.</summary>
static class Opponent
{
    /// <summary>Seconds after which both heroes of a duel certainly have their stats.</summary>
    public const float Delay = 2;

    public static PlayerController? Of(PlayerController hero) => hero.isEnemy ? Battle.Instance.GetPlayer() : Battle.Instance.GetEnemy();

    public static void Weaken(Attribute own, PlayerController hero, Func<StatPlayerController, ReduceStatEnemyInit> by)
    {
        if (!hero) return;
        if (!Of(hero)) Log.Error("There is nobody to weaken him");
        else if (by(Of(hero)!.statPlayer) is { Enable: true } reduction) own.AddBonus(reduction.Copy());
    }

    /// <summary>Lowers a stat of a new enemy by the charms of the player's hero.</summary>
    public static void Weaken(Attribute own, Func<StatPlayerController, ReduceStatEnemyInit> by)
    {
        if (Battle.Instance.GetPlayer()?.stat is StatPlayerController stat && by(stat) is { Enable: true } reduction)
            own.AddBonus(reduction.Copy());
    }
}

/// <summary>Reduction of one stat of all opponents, applied when their stats are created.</summary>
public sealed class ReduceStatEnemyInit : IndependantAttribute
{
    internal Bonus Copy() => new(BaseValue, Multiplier);
}
