
namespace Krelo.Combat;

/// <summary>Bonus on the experience for a defeated enemy.</summary>
public sealed class AddExpRecieve(float ratio) : IndependantAttribute
{
    /// <summary>Returns the additional experience. The factor of the match applies first, then skills and charms.</summary>
    public float GetFinalExp(float exp)
    {
        float multiplied = exp * ratio;
        return MathF.Max(0, multiplied - exp + _bonusValue + _bonusMultiplier * multiplied);
    }
}

/// <summary>Bonus on the value of coins.</summary>
public sealed class AddGoldDrop(float ratio) : IndependantAttribute
{
    /// <summary>Returns the gold for coins, at least 1. The factor of the match applies first, then skills and charms.</summary>
    public override float GetFinal(float gold = 0) => FightRules.GoldFor((int)(gold * ratio), _finalValue);
}
