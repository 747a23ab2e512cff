using System.Collections;
using Krelo.Engine;

namespace Krelo.Spare;

public enum TypeEffectBuff { None, Attack, Def, Speed }
public enum TypeEffectDeBuff { None }
public enum TypeEffectItem { RecoverHp, RecoverMp }

/// <summary>The effect of an item on the character who uses it.</summary>
public sealed record EffectItems(TypeEffectItem type, float value, float timeProcess, bool percent);

/// <summary>A temporary effect.</summary>
public sealed class EffectBuff(bool isDeBuff, TypeEffectBuff typeBuff, TypeEffectDeBuff typeDeBuff, bool isPerSec, float timeColDown)
{
    readonly float timeStart = Time.Now;
    float countTime;

    public bool IsDeBuff => isDeBuff;
    public TypeEffectBuff TypeBuff => typeBuff;
    public TypeEffectDeBuff TypeDeBuff => typeDeBuff;

    public void CheckCountTime()
    {
        countTime += Time.Delta;
        if (countTime >= 1) countTime = 0;
    }

    /// <summary>Returns true while the effect lasts.</summary>
    public bool CheckDoneTime()
    {
        if (isPerSec) CheckCountTime();
        return Time.Now <= timeStart + timeColDown;
    }
}

/// <summary>A list of temporary effects. Expired ones are removed; one effect is checked per frame.</summary>
public sealed class EffectManager : Component
{
    public readonly List<EffectBuff> listEffectBuff = [];
    public float bonusAtk, bonusSpeed, bonusDef;
    public bool runEffect;

    public void AddEffect(EffectBuff effect) => listEffectBuff.Add(effect);

    public IEnumerator RunOffBuff()
    {
        while (runEffect)
        {
            for (int i = listEffectBuff.Count - 1; i >= 0; i--)
            {
                if (i < listEffectBuff.Count && !listEffectBuff[i].CheckDoneTime()) listEffectBuff.RemoveAt(i);
                yield return null;
            }
            if (listEffectBuff.Count == 0) yield return null;
        }
    }
}
