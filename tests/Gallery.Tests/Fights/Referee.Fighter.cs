/*
 * Follows one character through a fight and reports to the referee only what has changed since the
 * last look. Look turns his condition into short named texts, compares them with those it noted
 * before, and also adds up health lost, health regained and the time spent in each state. Sum
 * writes these totals, while Numbers lists his current stats, independent of what Look has
 * gathered.
 */
using System.Reflection;
using System.Text;
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;
using Attribute = Krelo.Combat.Attribute;

namespace Krelo.Gallery.Tests;

sealed partial class Referee
{
    /// <summary>What is known of one of them.</summary>
    sealed class Fighter(BaseCharacterController who, string name)
    {
        /// <summary>
        /// Found once for the class. Numbers skips fields whose declaring type does not fit a
        /// fighter's own stat object, so one list serves all kinds of fighters.
        /// </summary>
        static readonly FieldInfo[] numbers = [.. typeof(StatPlayerController).GetFields().Where(field => field.FieldType.IsAssignableTo(typeof(Attribute)))];

        readonly Dictionary<string, string> last = [];
        readonly SortedDictionary<string, float> suffered = new(StringComparer.Ordinal);
        /// <summary>
        /// Health starts as NaN, meaning not yet seen, so that the first look is not taken for a
        /// loss or a gain.
        /// </summary>
        float health = float.NaN, lost, healed;
        int hits;

        public string Name => name;
        public string Kind { get; } = who.Object.Name;
        public bool IsHero => who is PlayerController;

        /// <summary>
        /// Position and shown parts are noted only when isTime is set; everything else is compared
        /// at each look.
        /// </summary>
        public void Look(Referee referee, bool isTime)
        {
            if (who.IsGone) return;
            if (who.stat?.health is { } own)
            {
                // The difference is taken before the new value is stored. Two blows between two
                // looks therefore count as one hit, and a blow and a cure cancel out in part.
                if (!float.IsNaN(health) && own.Hp != health) Lose(referee, health - own.Hp);
                health = own.Hp;
            }
            var now = new List<(string What, string Is)>();
            for (int track = 0; track < 6; track++) now.Add(("clip" + track, who.skeletonAnimation.Playing(track)?.Name ?? ""));
            now.Add(("is", string.Join('+', States())));
            now.Add(("looks", who.flipChar ? "left" : "right"));
            string haste = (who.bonusSpeed == 0 ? "" : " " + Round(who.bonusSpeed)) + (who.bonusSpeedAtk == 0 ? "" : "*" + Round(who.bonusSpeedAtk));
            now.Add(("pace", Round(who.speedEffect, 2) + haste));
            now.Add(("hits", Whole(who.bonusAttack) + " " + Whole(who.bonusDef) + " " + Round(who.reduceDamage)));
            now.Add(("clips at", Round(who.skeletonAnimation.Rate, 2)));
            if (isTime) now.Add(("at", Place(who.Object.WorldPosition)));
            // A hidden part is left out together with all that hangs on it.
            if (isTime) now.Add(("has", string.Join('+', Parts(who.Object))));
            foreach (var (what, value) in now)
            {
                // A text not noted before counts as "", so an empty track is not mentioned at
                // first, but a clip that ends is.
                if (last.GetValueOrDefault(what, "") == value) continue;
                last[what] = value;
                referee.Note($"{name} {what} {value}");
            }
            // Adds one tick per look, which gives seconds only if Look is called once each tick.
            // States that hold together each get the full time.
            foreach (var state in States()) suffered[state] = suffered.GetValueOrDefault(state) + Clock.Tick;
        }

        /// <summary>What hangs on him, and is shown.</summary>
        static IEnumerable<string> Parts(SceneObject thing) => thing.Children.Where(part => part.IsShown).SelectMany(part => Parts(part).Prepend(part.Name));

        void Lose(Referee referee, float amount)
        {
            // From 100 to 130 the amount is -30: healed grows by 30, and the note shows a gain.
            // Only losses count as hits.
            if (amount > 0) (lost, hits) = (lost + amount, hits + 1); else healed -= amount;
            referee.Note($"{name} {Whole(-amount)}");
        }

        /// <summary>
        /// Several states can hold at once. The order of these checks is the order in the note, so
        /// changing it changes the recorded text.
        /// </summary>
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
            if (hero.Doing != Doing.Nothing) yield return hero.Doing.ToString().ToLowerInvariant();
            if (hero.isFreeze) yield return "frozen";
            foreach (var ill in Enum.GetValues<Ill>())
                if (hero.ills.Of(ill).Left > 0) yield return ill.ToString().ToLowerInvariant();
        }

        /// <summary>
        /// Losses are written as the total and the number of hits, as in "-120/3"; losses, gains
        /// and states that did not occur are left out.
        /// </summary>
        public string Sum()
        {
            var sum = new StringBuilder($"{name} @{Place(who.Object.WorldPosition)}");
            if (hits > 0) sum.Append($" -{Whole(lost)}/{hits}");
            if (healed > 0) sum.Append($" +{Whole(healed)}");
            foreach (var (state, seconds) in suffered) sum.Append($" {state} {Round(seconds)}");
            return sum.ToString();
        }

        /// <summary>What a fight reads of him.</summary>
        public IEnumerable<string> Numbers() =>
            from field in numbers
            where field.DeclaringType!.IsInstanceOfType(who.stat)
            let number = (Attribute?)field.GetValue(who.stat)
            where number != null && (number.FinalValue != 0 || number.Enable)
            select $"{field.Name} {Round(number.FinalValue, 2)}";
    }
}
