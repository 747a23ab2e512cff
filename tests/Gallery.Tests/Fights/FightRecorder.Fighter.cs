using System.Text;
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Gallery.Tests;

sealed partial class FightRecorder
{
    /// <summary>Records one character.</summary>
    sealed class Fighter(BaseCharacterController who, string name)
    {
        /// <summary>Seconds below which a state isn't mentioned.</summary>
        const float MinSeconds = 0.5f;

        readonly SortedDictionary<string, float> secondsInState = new(StringComparer.Ordinal);
        float health = float.NaN, lost, healed, distance, at = float.NaN;
        int hits;

        public void Update()
        {
            if (who.IsDestroyed) return;
            if (who.stat?.health is { } own)
            {
                if (own.Hp < health) (lost, hits) = (lost + health - own.Hp, hits + 1);
                if (own.Hp > health) healed += own.Hp - health;
                health = own.Hp;
            }
            if (!float.IsNaN(at)) distance += MathF.Abs(who.positionX - at);
            at = who.positionX;
            foreach (var state in States()) secondsInState[state] = secondsInState.GetValueOrDefault(state) + Clock.Tick;
        }

        IEnumerable<string> States()
        {
            if (who.isDead) yield return "dead";
            if (who.isStun) yield return "stunned";
            if (!who.CanHurt) yield return "safe";
            if (who is EnemyController enemy)
            {
                if (enemy.isFall) yield return "down";
                if (enemy.isAttack) yield return "striking";
            }
            if (who is not PlayerController hero) yield break;
            if (hero.HeroState != HeroState.Nothing) yield return hero.HeroState.ToString().ToLowerInvariant();
            if (hero.isFreeze) yield return "frozen";
            foreach (var ill in Enum.GetValues<StatusEffect>())
                if (hero.statusEffects.Of(ill).Left > 0) yield return ill.ToString().ToLowerInvariant();
        }

        /// <summary>Summary of the character, such as "near @4.9,0, 4 m, -1254 in 7 hits, down 2.5 s": last position, distance moved, health lost, and seconds
        /// spent in a state.</summary>
        public string Summarize()
        {
            var sum = new StringBuilder($"{name} @{FormatPosition(who.Object.WorldPosition)}, {RoundToInteger(distance)} m");
            if (hits > 0) sum.Append($", -{RoundToInteger(lost)} in {hits} hits");
            if (healed > 0) sum.Append($", +{RoundToInteger(healed)}");
            foreach (var (state, seconds) in secondsInState.Where(one => one.Value >= MinSeconds)) sum.Append($", {state} {Round(seconds)} s");
            return sum.ToString();
        }
    }
}
