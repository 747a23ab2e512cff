/*
 * Accumulates what happens to one character and turns it into one line of the summary. The
 * recorder calls Update after each update of the fight, then AddNumber for the damage numbers over
 * this character, and Summarize at the end. Update compares the current health and position with
 * those of the previous call, and adds Clock.Tick to the time of each state or changed stat. The
 * totals only grow, so a fresh start needs a new Fighter.
 */
using System.Numerics;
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

        /// <summary>Stats whose changes during the fight are recorded.</summary>
        static readonly (string Name, Func<StatController, Combat.Attribute?> Of)[] stats =
            [("damage", s => s.physicalDamage), ("defence", s => s.physicalDefense), ("attack speed", s => s.attackSpeed), ("walking speed", s => s.moveSpeed)];

        /// <summary>
        /// States overlap: a character who is stunned and down adds time to both, so the sum may
        /// exceed the length of the fight. Ordinal sorting keeps their order in the summary stable.
        /// </summary>
        readonly SortedDictionary<string, float> secondsInState = new(StringComparer.Ordinal);
        /// <summary>For each stat its first value, its greatest change in percent, and the seconds for which it was changed.</summary>
        readonly (float First, float Change, float Seconds)[] statChanges = new (float, float, float)[stats.Length];
        public BaseCharacterController Who => who;
        /// <summary>
        /// Set through FightRecorder.Watch. Without it, neither the distance from the camera nor
        /// the height of the numbers is reported.
        /// </summary>
        public bool IsWatched { get; set; }
        /// <summary>Sum of the heights of its damage numbers above it, and their count.</summary>
        float numbersUp;
        int numbers;
        /// <summary>Greatest horizontal distance from the middle of the camera.</summary>
        float offCamera;
        /// <summary>
        /// NaN marks that there is no previous value. Comparisons with NaN are false, so the first
        /// health reading counts as neither loss nor gain.
        /// </summary>
        float health = float.NaN, lost, healed, distance, at = float.NaN;
        /// <summary>
        /// Counts updates in which health fell, not blows: two blows within one update are one hit.
        /// </summary>
        int hits;

        public void Update()
        {
            if (who.IsDestroyed) return;
            if (who.stat?.health is { } own)
            {
                // Health going from 1000 to 900 and then to 950 gives lost 100, one hit and healed
                // 50.
                if (own.Hp < health) { lost = lost + health - own.Hp; hits++; }
                if (own.Hp > health) healed += own.Hp - health;
                health = own.Hp;
            }
            // The check is needed because a single NaN would spoil the sum for good. Only
            // horizontal movement counts, and 3 m out and back make 6 m.
            if (!float.IsNaN(at)) distance += MathF.Abs(who.positionX - at);
            at = who.positionX;
            foreach (var state in States()) secondsInState[state] = secondsInState.GetValueOrDefault(state) + Clock.Tick;
            if (who.stat != null) UpdateStats(who.stat);
            if (IsWatched && Renderer.Of(who.Stage).Camera is { } camera) offCamera = MathF.Max(offCamera, MathF.Abs(who.positionX - camera.Object.X));
        }

        public void AddNumber(Vector2 at)
        {
            // Called again in each update for a number that is still listed, so the average is
            // weighted by how long numbers stay visible.
            numbersUp = numbersUp + at.Y - who.Object.WorldPosition.Y;
            numbers++;
        }

        void UpdateStats(StatController now)
        {
            for (int i = 0; i < stats.Length; i++)
            {
                if (stats[i].Of(now)?.FinalValue is not { } value) continue;
                // A reference, because changes to a copy wouldn't reach the array.
                ref var stat = ref statChanges[i];
                // Zero means not yet set, so a stat that starts at zero is measured from its first
                // other value.
                if (stat.First == 0) stat.First = value;
                // Written with "is not" so that NaN is skipped too, which 0 / 0 gives while a stat
                // is still zero.
                if (MathF.Abs(value / stat.First - 1) is not > 0.001f) continue;
                // A first value of 200 and a current one of 260 give +30. A later -50 replaces it,
                // as only the size is compared, while the seconds cover every change.
                float change = 100 * (value / stat.First - 1);
                if (MathF.Abs(change) > MathF.Abs(stat.Change)) stat.Change = change;
                stat.Seconds += Clock.Tick;
            }
        }

        IEnumerable<string> States()
        {
            if (who.isDead) yield return "dead";
            if (who.isStun) yield return "stunned";
            if (!who.CanHurt) yield return "safe";
            if (who.skeletonAnimation.HasAfterimages) yield return "afterimages";
            if (who is EnemyController enemy)
            {
                if (enemy.isFall) yield return "down";
                if (enemy.isAttack) yield return "striking";
            }
            // The remaining states exist only for heroes.
            if (who is not PlayerController hero) yield break;
            if (hero.HeroState != HeroState.Nothing) yield return hero.HeroState.ToString().ToLowerInvariant();
            if (hero.isFreeze) yield return "frozen";
            foreach (var ill in Enum.GetValues<StatusEffect>())
                if (hero.statusEffects.Of(ill).Left > 0) yield return ill.ToString().ToLowerInvariant();
        }

        /// <summary>Summary of the character, such as "near @4.9,0, 4 m, -1254 in 7 hits, damage +30% 4 s, down 2.5 s": last position, distance moved, health
        /// lost, greatest change of a stat and its duration, and seconds spent in a state.</summary>
        public string Summarize()
        {
            var sum = new StringBuilder($"{name} @{FormatPosition(who.Object.WorldPosition)}, {RoundToInteger(distance)} m");
            if (hits > 0) sum.Append($", -{RoundToInteger(lost)} in {hits} hits");
            if (healed > 0) sum.Append($", +{RoundToInteger(healed)}");
            // The mean height in centimetres: a sum of 36 over 30 numbers gives 120.
            if (IsWatched && numbers > 0 && who is EnemyController) sum.Append($", numbers {RoundToInteger(100 * numbersUp / numbers)} cm up");
            if (IsWatched && who is PlayerController) sum.Append($", {RoundToInteger(100 * offCamera)} cm off the camera");
            // Zip pairs the two arrays by position, so they must keep the same order. Here, name
            // is that of the stat and hides that of the character.
            foreach (var ((name, _), (_, change, seconds)) in stats.Zip(statChanges))
                if (seconds >= MinSeconds) sum.Append($", {name} {(change > 0 ? "+" : "")}{RoundToInteger(change)}% {Round(seconds)} s");
            foreach (var (state, seconds) in secondsInState.Where(one => one.Value >= MinSeconds)) sum.Append($", {state} {Round(seconds)} s");
            return sum.ToString();
        }
    }
}
