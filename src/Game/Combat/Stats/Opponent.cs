
namespace Krelo.Combat;

/// <summary>What the two heroes of a duel take from each other when it begins.</summary>
static class Opponent
{
    /// <summary>By then both of them are there.</summary>
    public const float Delay = 2;

    public static PlayerController? Of(PlayerController hero) => hero.isEnemy ? Battle.Instance.GetPlayer() : Battle.Instance.GetEnemy();

    public static void Weaken(Attribute own, PlayerController hero, Func<StatPlayerController, ReduceStatEnemyInit> by)
    {
        if (!hero) return;
        if (!Of(hero)) Log.Error("There is nobody to weaken him");
        else if (by(Of(hero)!.statPlayer) is { Enable: true } reduction) own.AddBonus(reduction.Copy());
    }

    /// <summary>What the player's hero takes from an enemy that comes.</summary>
    public static void Weaken(Attribute own, Func<StatPlayerController, ReduceStatEnemyInit> by)
    {
        if (Battle.Instance.GetPlayer()?.stat is StatPlayerController stat && by(stat) is { Enable: true } reduction) own.AddBonus(reduction.Copy());
    }
}

/// <summary>What a hero takes from his opponents when they are made.</summary>
public sealed class ReduceStatEnemyInit : IndependantAttribute
{
    internal Bonus Copy() => new(BaseValue, Multiplier);
}
