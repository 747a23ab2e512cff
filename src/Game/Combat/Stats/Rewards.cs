
namespace Krelo.Combat;

/// <summary>What a kill teaches.</summary>
public sealed class AddExpRecieve(float ratio) : IndependantAttribute
{
    /// <summary>The part that comes on top: the match multiplies first, then skills and charms add theirs.</summary>
    public float GetFinalExp(float exp)
    {
        float multiplied = exp * ratio;
        return MathF.Max(0, multiplied - exp + _bonusValue + _bonusMultiplier * multiplied);
    }
}

/// <summary>What coins are worth.</summary>
public sealed class AddGoldDrop(float ratio) : IndependantAttribute
{
    /// <summary>At least one coin. The match multiplies first, then skills and charms add theirs.</summary>
    public override float GetFinal(float gold = 0) => FightRules.Picked((int)(gold * ratio), _finalValue);
}
