/*
 * Parses indented text files into Creature objects, found by name. Read goes through a file line
 * by line: an unindented line begins a creature in ReadFirstLine, lines deeper than an open attack
 * are its steps, and the others are fields. The current creature, attack and place are kept in
 * fields that these methods share, so lines must be read in order, and a base must be read before
 * the creatures that build on it. Errors go to Faults and reading continues. CreatureBuilder uses
 * the static helpers here to turn class names into components.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>Reads the texts of content/creatures; kinds.txt explains their syntax. Errors are collected with their file and line, and with advice.</summary>
public sealed class CreatureReader
{
    static readonly Dictionary<string, TypeStep> verbs = new()
    {
        ["strike"] = TypeStep.Attack, ["wait"] = TypeStep.Wait, ["back"] = TypeStep.MoveBackPlayer, ["away"] = TypeStep.MoveFar, ["go"] = TypeStep.MoveToPoint,
        ["run"] = TypeStep.RunThrowPlayer, ["charge"] = TypeStep.RunThrowDamage, ["dive"] = TypeStep.AttackToPlayerPosGround,
        ["appear"] = TypeStep.TelepostToTarget, ["depth"] = TypeStep.SetPosZ, ["return"] = TypeStep.TelepostBack,
    };

    /// <summary>
    /// Creatures, bases and projectiles share this one set of names. For a duplicate name the first
    /// entry stays.
    /// </summary>
    readonly Dictionary<string, Creature> all = [];
    /// <summary>
    /// The creature whose lines are being read; null until the first unindented line of a file.
    /// </summary>
    Creature? creature;
    /// <summary>
    /// The attack that takes the steps below it; null after any other field or a new creature.
    /// </summary>
    AttackText? attack;
    /// <summary>
    /// Indentation of the open attack's line. Only deeper lines are its steps.
    /// </summary>
    int attackDepth;
    /// <summary>
    /// The current line, which Fault puts before each message and which is stored with fields,
    /// attacks and steps.
    /// </summary>
    Place at;

    public IReadOnlyCollection<Creature> All => all.Values;
    public Creature? Find(string name) => all.GetValueOrDefault(name);
    /// <summary>Errors in the texts.</summary>
    public List<string> Faults { get; } = [];

    public static CreatureReader ReadAll(string folder)
    {
        var reader = new CreatureReader();
        if (!Directory.Exists(folder)) return reader;
        // False sorts before true, so kinds.txt comes first and its bases are known to the other
        // files. The ordinal order of the rest makes the result the same on every machine.
        var files = Directory.GetFiles(folder, "*.txt").OrderBy(f => Path.GetFileName(f) != "kinds.txt").ThenBy(f => f, StringComparer.Ordinal);
        foreach (var file in files) reader.Read(Path.GetFileName(file), File.ReadAllText(file));
        return reader;
    }

    public void Read(string file, string text)
    {
        // Without this reset, indented lines at the top of a file would go to the last creature of
        // the previous one.
        creature = null;
        attack = null;
        int number = 0;
        foreach (var raw in text.Split('\n'))
        {
            at = new(file, ++number);
            // TrimEnd also removes the carriage return that Windows line ends leave after the
            // split.
            var line = StripComment(raw).TrimEnd();
            if (line.Trim() == "") continue;
            // Each leading white-space character counts as one, a tab too. With an attack at depth
            // 2, a line at depth 4 is a step and one at depth 2 a field.
            int depth = line.Length - line.TrimStart().Length;
            line = line.TrimStart();
            if (depth == 0) ReadFirstLine(line);
            else if (creature == null) Fault("this belongs to nobody. Begin a creature first: a number and a name, without a blank before them");
            else if (attack != null && depth > attackDepth) ReadStep(line);
            else ReadField(line, depth);
        }
    }

    /// <summary>
    /// Adds the place and the full stop, so messages are written without them. It doesn't throw;
    /// the caller must go on or return by itself.
    /// </summary>
    void Fault(string text) => Faults.Add($"{at}: {text}.");

    /// <summary>
    /// A # begins a comment only at the start or after a blank, and only if a blank or the line's
    /// end follows. So "speed 3 # fast" is cut after the 3, while "#ff0000" stays whole.
    /// </summary>
    static string StripComment(string line)
    {
        for (int i = 0; i < line.Length; i++)
            if (line[i] == '#' && (i == 0 || line[i - 1] == ' ') && (i + 1 == line.Length || line[i + 1] is ' ' or '\r'))
                return line[..i];
        return line;
    }

    /// <summary>
    /// Without a blank the second part is empty, and empty text gives two empty parts, which ends
    /// the loop in BeginAttack.
    /// </summary>
    static (string First, string Others) SplitFirstWord(string text)
    {
        int blank = text.IndexOf(' ');
        return blank < 0 ? (text, "") : (text[..blank], text[(blank + 1)..].Trim());
    }

    // ---- creatures

    /// <summary>Reads the first line of a creature or a projectile: "0 Half Farmer: grunt", "grunt: walker" or "shot Thrown Arrow".</summary>
    void ReadFirstLine(string line)
    {
        attack = null;
        var (name, kinds) = line.Split(':', 2) is [var before, var after] ? (before.Trim(), after) : (line, "");
        var (first, rest) = SplitFirstWord(name);
        // A number counts as an id only if a name follows: "0 Half Farmer" gives id 0 and "Half
        // Farmer", while a lone "7" is a name.
        int id = int.TryParse(first, out int number) && rest != "" ? number : -1;
        bool isShot = first == "shot" && rest != "";
        if (id >= 0 || isShot) name = rest;
        creature = new() { Name = name, Id = id, At = at, IsShot = isShot };
        // A duplicate is reported but still read, so that errors in its own lines show up too.
        if (!all.TryAdd(name, creature)) Fault($"there already is a \"{name}\", in {all[name].At}. Give this one another name");
        // Bases apply from left to right: a later one replaces fields of the same name, and its
        // attacks or places replace the whole list if it has any.
        foreach (var kind in kinds.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            if (!all.TryGetValue(kind, out var parent))
            {
                Fault($"there is no \"{kind}\" to build on. Known are {string.Join(", ", all.Values.Where(c => c.Id < 0 && !c.IsShot && c != creature).Select(c => c.Name))}");
                continue;
            }
            parent.IsBase = true;
            // The copied value keeps the place of the base's line. Lines of the creature itself
            // come later and overwrite it.
            foreach (var (word, value) in parent.Fields) creature.Fields[word] = value;
            // The list is new but its AttackText objects are shared with the base. Clearing the
            // list leaves the base intact; changing an attack in it would not.
            if (parent.Attacks.Count > 0) creature.Attacks = [.. parent.Attacks];
            if (parent.Attacks2.Count > 0) creature.Attacks2 = [.. parent.Attacks2];
            if (parent.Places.Count > 0) creature.Places = [.. parent.Places];
        }
    }

    void ReadField(string line, int depth)
    {
        var (word, text) = SplitFirstWord(line);
        if (word is "attack" or "attack2")
        {
            BeginAttack(word, text, depth);
            return;
        }
        // Any other field closes the attack, so deeper lines after it are no longer steps.
        attack = null;
        // Unlike attacks, own places are added to the inherited ones. Other words are checked
        // against their field's type here but stored as text, which Creature.Fill reads again for
        // each object.
        if (word == "place") ReadPlace(text);
        else if (FieldOf(word) is not { } type) Fault($"nobody knows \"{word}\"{Nearest(word)}");
        else if (!FieldText.TryRead(type, text, out _)) Fault($"\"{word}\" needs {FieldText.Example(type)}, not \"{text}\"");
        else creature!.Fields[word] = (at, text);
    }

    /// <summary>Reads an area where the creature can be hit: "place 0.4 1.2 0.8 0.5 numbers".</summary>
    void ReadPlace(string text)
    {
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        // Exactly four numbers are needed, with at most the word "numbers" behind them; anything
        // else adds no area.
        if (words is [var x, var y, var w, var h, .. var more] && more is [] or ["numbers"]
            && FieldText.Number(x) is { } left && FieldText.Number(y) is { } up && FieldText.Number(w) is { } wide && FieldText.Number(h) is { } high)
            creature!.Places.Add(new(new(left, up), new(wide, high), more.Length > 0));
        else
            Fault("a place to hit is its middle, ahead and up, its width and its height: \"place 0.4 1.2 0.8 0.5\"; \"numbers\" behind them lets the numbers leap out there");
    }

    /// <summary>
    /// The classes whose fields the current creature may set. They depend on what has been read so
    /// far, so the words for AI, controller and parts must stand above the fields that only those
    /// classes have.
    /// </summary>
    Type[] Parts => creature!.IsShot ? [typeof(ArrowController), typeof(ShotBody)]
        : [typeof(CreatureBody), typeof(EnemyController), AIClassOf(creature) ?? typeof(EnemyAI0), typeof(EnemySoundController), typeof(ManagerBoss1),
           .. creature.Body.parts.Append(creature.Body.controller).Select(Find<Component>).OfType<Type>()];

    /// <summary>Finds a class by its name that derives from <typeparamref name="T"/>, or null.</summary>
    public static Type? Find<T>(string name) where T : class =>
        typeof(CreatureReader).Assembly.GetType("Krelo.Ai." + name) is { IsAbstract: false } type && type.IsAssignableTo(typeof(T)) ? type : null;

    /// <summary>
    /// Null if there is no such class, or if it is abstract or not a T; the callers choose what to
    /// do then. The class needs a public constructor without parameters.
    /// </summary>
    public static T? New<T>(string name) where T : class => Find<T>(name) is { } type ? (T)Activator.CreateInstance(type)! : null;

    /// <summary>Returns the class of a creature's AI.</summary>
    public static Type? AIClassOf(Creature creature) =>
        creature.Fields.TryGetValue("ai", out var word) ? typeof(EnemyAIMain).Assembly.GetType("Krelo.Ai." + word.Text) : typeof(EnemyAI0);

    /// <summary>
    /// If several classes have a field of this name, the first in Parts decides which type the text
    /// is checked against.
    /// </summary>
    Type? FieldOf(string word) => Parts.Select(part => FieldText.Find(part, word)?.FieldType).FirstOrDefault(type => type != null);

    string Nearest(string word)
    {
        var near = FieldText.Nearest(word, Parts.SelectMany(p => p.GetFields()).Select(f => f.Name));
        return near == null ? ". Take one of the words of kinds.txt, or a field of its controller, its mind or its voice" : $". Did you mean \"{near}\"?";
    }

    // ---- attacks

    /// <summary>Reads the first line of an attack: "attack 0..1.6". The first own attack of a creature removes all inherited ones.</summary>
    void BeginAttack(string word, string text, int depth)
    {
        var (band, options) = SplitFirstWord(text);
        if (ReadRange(band) is not { } range)
        {
            Fault($"an attack begins with how near and how far: \"{word} 0.4..1.5\"");
            return;
        }
        attack = new(at, new() { rangeAttack = range }, []);
        // Kept so that Read can tell this attack's steps from the next field.
        attackDepth = depth;
        // Takes pairs of word and number: "weak 0.5 below 0.6" gives weak with 0.5, then below
        // with 0.6, then an empty word that ends the loop. After an error the attack is still
        // added, with the options read until then.
        for (var (how, rest) = SplitFirstWord(options); how != ""; (how, rest) = SplitFirstWord(rest))
        {
            (var share, rest) = SplitFirstWord(rest);
            if (FieldText.Number(share) is { } number && SetAttackOption(attack.Attack, how, number))
                continue;
            Fault("after its distance an attack may be weak, come above or below a share of its owner's health, or turn the fight there: \"weak 0.5 below 0.6\"");
            break;
        }
        var list = word == "attack" ? creature!.Attacks : creature!.Attacks2;
        if (list.Exists(a => a.At.Line < creature.At.Line || a.At.File != creature.At.File))
            list.Clear();
        list.Add(attack);
    }

    /// <summary>
    /// Returns false for an unknown word. "turns 0.5" sets the same limit as "below 0.5" and also
    /// marks the attack as a turn.
    /// </summary>
    static bool SetAttackOption(RangeAttackEnemy attack, string how, float number)
    {
        if (how == "weak") { attack.isReduceDamge = true; attack.reduceDamge = number; }
        else if (how == "above") attack.above = number;
        else if (how == "below") attack.below = number;
        else if (how == "turns") { attack.isTurn = true; attack.below = number; }
        else return false;
        return true;
    }

    /// <summary>
    /// "0.4..1.5" gives (0.4, 1.5). Null if a number is missing or the first is greater than the
    /// second; equal ones are allowed.
    /// </summary>
    static Vector2? ReadRange(string text) =>
        text.Split("..") is [var near, var far] && FieldText.Number(near) is { } x && FieldText.Number(far) is { } y && x <= y ? new(x, y) : null;

    /// <summary>Reads a step of an attack, which has a verb, a clip and options: "strike attack with voice_small_attack".</summary>
    void ReadStep(string line)
    {
        var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (!verbs.TryGetValue(words[0], out var what))
        {
            Fault($"no step begins with \"{words[0]}\". There are {string.Join(", ", verbs.Keys)}");
            return;
        }
        // A step has the range of its attack unless "at" or "past" replaces it.
        var step = new StepAttack { typeStep = what, rangeAttack = attack!.Attack.rangeAttack };
        int i = 1;
        // The clip is optional: in "wait for 0.5" the second word is an option, so no clip is set.
        if (i < words.Length && !IsStepOption(words[i])) step.nameAnim = words[i++];
        // Moves i on to the value, so that the loop doesn't take it for an option. At the end of
        // the line it returns an empty text, which Number reports.
        string Next() => i + 1 < words.Length ? words[++i] : "";
        float Number(string word, string text)
        {
            if (FieldText.Number(text) is { } n) return n;
            Fault($"after \"{word}\" comes a number");
            return 0;
        }
        for (; i < words.Length; i++)
            switch (words[i])
            {
                // The condition has already consumed the word after "at", so the next case only
                // reports it and the loop goes on behind it.
                case "at" when ReadRange(Next()) is { } band: step.rangeAttack = band; break;
                case "at": Fault("after \"at\" comes how near and how far: \"at 0.4..1.5\""); break;
                case "for": step.Wait = Number("for", Next()); break;
                // Only the first number is used here; the second is always 0. If "at" and "past"
                // both occur, the later one wins.
                case "past": step.rangeAttack = new(Number("past", Next()), 0); break;
                case "by": step.MoveAway.X = Number("by", Next()); break;
                case "up": step.MoveAway.Y = Number("up", Next()); break;
                case "z": step.PosZ = Number("z", Next()); break;
                case "with": step.anim_sound = Next(); break;
                case "says": step.words = Next(); break;
                case "sheds": step.sheds = Next(); break;
                case "hums": step.loopAudio = true; break;
                case "loops": step.loopAnim = true; break;
                case "flying": step.isFlyAttack = true; break;
                case "hurts": step.waitDamage = step.isHaveDamge = true; break;
                case "looks": step.lookPlayer = true; break;
                case "shaky": step.isShaky = true; step.shakyUntil = Number("shaky", Next()); break;
                case "ends": step.isAnimFinish = true; break;
                case "remembers": step.isSavePos = true; break;
                // The cast cuts off decimals, so 1.9 becomes 1.
                case "object": step.isSkillObject = true; step.indexObjectSkill = (int)Number("object", Next()); break;
                case "partner": step.useChild = true; step.indexSkillChild = (int)Number("partner", Next()); break;
                default: Fault($"a step can't be \"{words[i]}\". It can be {string.Join(", ", stepOptions)}"); break;
            }
        // Steps grows together with stepAttack, so that the same index gives a step and its line.
        // A step with a wrong option is still added, one with an unknown verb isn't.
        attack.Attack.stepAttack = [.. attack.Attack.stepAttack, step];
        attack.Steps.Add(at);
    }

    /// <summary>
    /// Must contain each word of the switch in ReadStep. One that is missing here would be taken
    /// for a clip name when it directly follows the verb.
    /// </summary>
    static readonly string[] stepOptions =
        ["at", "for", "past", "by", "up", "z", "with", "says", "sheds", "hums", "loops", "flying", "hurts", "looks", "shaky", "ends", "remembers", "object",
            "partner"];

    static bool IsStepOption(string word) => Array.IndexOf(stepOptions, word) >= 0;
}
