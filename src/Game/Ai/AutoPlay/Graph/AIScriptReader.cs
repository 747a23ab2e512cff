/*
 * Turns script text into a graph of AIState objects in two passes. The first goes through the
 * files line by line, creates each state with its action and conditions by reflection, and keeps
 * the targets of conditions as plain names. The second runs once after the last file, replaces
 * these names with states, and then looks for empty states, unreferenced ones and circles. Bad
 * script text doesn't throw: it adds to Faults and leaves a null or a default value in the graph,
 * so reading goes on and one run reports many errors.
 */
namespace Krelo.Ai;

/// <summary>Reads the AI scripts in content/minds; common.txt explains their syntax. Each file is one script and begins with its first state. Errors are
/// collected with their file and line.</summary>
public sealed class AIScriptReader
{
    /// <summary>The script whose states can be used in all others.</summary>
    public const string Common = "common";
    const string Nothing = "nothing";

    sealed record ParsedState(AIState State, string File, int Line)
    {
        /// <summary>
        /// IsReferenced is set for the first state of a script and for each target of a transition;
        /// IsDone once FindCycle has followed everything behind the state.
        /// </summary>
        public bool IsReferenced, IsDone;
    }

    /// <summary>
    /// Yes and No stay names until Link, because the state meant may stand further down or in a
    /// file not read yet.
    /// </summary>
    sealed record ParsedTransition(ParsedState From, AITransition Transition, string Yes, string No, int Line);

    /// <summary>
    /// The keys are "script: state", so two scripts can use the same state name.
    /// </summary>
    readonly Dictionary<string, ParsedState> states = [];
    readonly Dictionary<string, AIState> firstStates = [];
    readonly List<ParsedTransition> parsedTransitions = [];
    readonly AIState end = new(AIState.End);

    public List<(string File, int Line, string Text)> Faults { get; } = [];

    /// <summary>Returns the first state of a script, or null.</summary>
    public AIState? Find(string script) => firstStates.GetValueOrDefault(script);

    public static AIScriptReader ReadAll(string folder)
    {
        var reader = new AIScriptReader();
        // Without the folder the reader is empty and Find returns null for any script. Sorting
        // keeps the order of the faults the same everywhere.
        if (Directory.Exists(folder))
            foreach (var file in Directory.GetFiles(folder, "*.txt").Order(StringComparer.Ordinal))
                reader.Read(Path.GetFileNameWithoutExtension(file), File.ReadAllText(file));
        reader.Link();
        return reader;
    }

    // ---- reading lines

    void Read(string script, string text)
    {
        ParsedState? state = null;
        int number = 0;
        foreach (var raw in text.Split('\n'))
        {
            number++;
            // TrimEnd also removes the "\r" of Windows line ends. Blanks at the start must stay,
            // as they tell a state's lines from a state's name.
            var line = (raw.IndexOf('#') is >= 0 and var remark ? raw[..remark] : raw).TrimEnd();
            if (line == "") continue;
            if (!char.IsWhiteSpace(line[0]))
            {
                state = new(new($"{script}: {line}"), script, number);
                // A repeated name still becomes the current state, so its lines are checked, but
                // no transition can lead to it.
                if (!states.TryAdd(state.State.name, state)) Fault(script, number, $"there already is a state \"{line}\"");
                // TryAdd succeeds only for the first state of a script. It is entered from
                // outside, so it counts as referenced.
                if (firstStates.TryAdd(script, state.State)) state.IsReferenced = true;
            }
            else if (state == null) Fault(script, number, "this belongs to no state: a state's name stands without a blank before it");
            else ReadLine(state, line.Trim(), number);
        }
    }

    void Fault(string script, int line, string text) => Faults.Add((script + ".txt", line, text));

    void ReadLine(ParsedState state, string line, int number)
    {
        var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words is ["do", _, ..])
        {
            if (state.State.action != null || state.State.transitions.Length > 0) Fault(state.File, number, "a state does one thing, before it asks anything");
            state.State.action = Make<AIAction>(words.AsSpan(1), state.File, number);
            return;
        }
        // Below 2 means that "then" is missing or directly follows "if", with no condition between
        // them.
        int then = Array.IndexOf(words, "then");
        if (words[0] != "if" || then < 2)
        {
            Fault(state.File, number, "a line is \"do Attack\", or \"if CanDash then leave else strike\"");
            return;
        }
        // In "if CanDash then leave else strike", then is 2 and or is 4, so Yes is "leave" and No
        // is "strike". Without "else", No becomes "nothing". Names may have several words.
        int or = Array.IndexOf(words, "else", then);
        string Name(int from, int to) => string.Join(' ', words[from..to]);
        bool asksOther = words[1] == "enemy";
        var transition = new AITransition { decision = Make<AIDecision>(words.AsSpan(asksOther ? 2 : 1, then - (asksOther ? 2 : 1)), state.File, number) };
        if (transition.decision != null && asksOther) transition.decision.applyFor = AIDecision.Type.Enemy;
        state.State.transitions = [.. state.State.transitions, transition];
        parsedTransitions.Add(new(state, transition, Name(then + 1, or < 0 ? words.Length : or), or < 0 ? Nothing : Name(or + 1, words.Length), number));
    }

    /// <summary>Creates an action or a condition from its class name and fields: "InMultipleRangeAttack minValue 3 multipleValue 8".</summary>
    T? Make<T>(ReadOnlySpan<string> words, string script, int number) where T : class
    {
        var type = words.Length == 0 ? null : typeof(AIScriptReader).Assembly.GetType($"{typeof(AIScriptReader).Namespace}.{words[0]}");
        // The check against T also rejects an action after "if" and a condition after "do".
        if (type is not { IsAbstract: false } || !type.IsAssignableTo(typeof(T)))
        {
            Fault(script, number, $"nobody knows \"{(words.Length == 0 ? "" : words[0])}\"{Guess(words.Length == 0 ? "" : words[0], ClassNames<T>())}");
            return null;
        }
        // Needs a public constructor without parameters, otherwise this throws instead of adding a
        // fault.
        var node = (T)Activator.CreateInstance(type)!;
        // Words come in pairs of field and value; a last field without a value is read as "".
        // After a fault the node is kept and that field has its default.
        for (int i = 1; i < words.Length; i += 2)
        {
            string value = i + 1 < words.Length ? words[i + 1] : "";
            if (FieldText.Find(type, words[i]) is not { } field)
                Fault(script, number, $"{words[0]} has no \"{words[i]}\"{Guess(words[i], type.GetFields().Select(f => f.Name))}");
            else if (!FieldText.TryRead(field.FieldType, value, out var read))
                Fault(script, number, $"\"{words[i]}\" needs {FieldText.Example(field.FieldType)}, not \"{value}\"");
            else field.SetValue(node, read);
        }
        return node;
    }

    static IEnumerable<string> ClassNames<T>() =>
        typeof(AIScriptReader).Assembly.GetTypes().Where(t => !t.IsAbstract && t.IsAssignableTo(typeof(T))).Select(t => t.Name);
    static string Guess(string word, IEnumerable<string> names) => FieldText.Nearest(word, names) is { } near ? $". Did you mean \"{near}\"?" : "";

    // ---- linking states

    void Link()
    {
        // All transitions must be linked before the loop below, which relies on IsReferenced and
        // on the linked states.
        foreach (var transition in parsedTransitions) (transition.Transition.trueState, transition.Transition.falseState) = (Find(transition, transition.Yes), Find(transition, transition.No));
        foreach (var one in states.Values)
        {
            if (one.State is { action: null, transitions: [] }) Fault(one.File, one.Line, "this state neither does nor asks anything");
            if (!one.IsReferenced) Fault(one.File, one.Line, "nothing leads to this state");
            FindCycle(one, []);
        }
    }

    AIState? Find(ParsedTransition transition, string name)
    {
        if (name == Nothing) return end;
        // The script's own states come first, so one of them hides a state of the same name in the
        // common script.
        if (!states.TryGetValue($"{transition.From.File}: {name}", out var found) && !states.TryGetValue($"{Common}: {name}", out found))
        {
            Fault(transition.From.File, transition.Line, $"there is no state \"{name}\"{Guess(name, states.Keys.Select(key => key.Split(": ")[1]))}");
            return null;
        }
        found.IsReferenced = true;
        return found.State;
    }

    /// <summary>Reports states that lead back to themselves: such a script would never end.</summary>
    void FindCycle(ParsedState one, List<ParsedState> path)
    {
        // Depth-first search: path holds the states from the start to here. If a leads to b, b to
        // c and c back to b, b is found at index 1 and "b > c > b" is reported. IsDone keeps
        // states that several others lead to from being searched again.
        if (one.IsDone) return;
        int before = path.IndexOf(one);
        if (before >= 0)
        {
            Fault(one.File, one.Line,
                $"the mind runs in a circle: {string.Join(" > ", path.Skip(before).Append(one).Select(s => s.State.name.Split(": ")[1]))}");
            return;
        }
        path.Add(one);
        foreach (var transition in one.State.transitions)
            foreach (var next in new[] { transition.trueState, transition.falseState })
                if (next != null && states.TryGetValue(next.name, out var parsedState)) FindCycle(parsedState, path);
        path.Remove(one);
        one.IsDone = true;
    }
}
