namespace Krelo.Ai;

/// <summary>Reads the AI scripts in content/minds; common.txt explains their syntax. Each file is one script and begins with its first state. Errors are
/// collected with their file and line.</summary>
public sealed class AIScriptReader
{
    /// <summary>The script whose states can be used in all others.</summary>
    public const string Common = "common";
    const string Nothing = "nothing";

    sealed record Written(AIState State, string File, int Line)
    {
        public bool IsNamed, IsDone;
    }

    sealed record Way(Written From, AITransition Transition, string Yes, string No, int Line);

    readonly Dictionary<string, Written> states = [];
    readonly Dictionary<string, AIState> starts = [];
    readonly List<Way> ways = [];
    readonly AIState end = new(AIState.End);

    public List<(string File, int Line, string Text)> Faults { get; } = [];

    /// <summary>Returns the first state of a script, or null.</summary>
    public AIState? Find(string mind) => starts.GetValueOrDefault(mind);

    public static AIScriptReader ReadAll(string folder)
    {
        var reader = new AIScriptReader();
        if (Directory.Exists(folder))
            foreach (var file in Directory.GetFiles(folder, "*.txt").Order(StringComparer.Ordinal))
                reader.Read(Path.GetFileNameWithoutExtension(file), File.ReadAllText(file));
        reader.Link();
        return reader;
    }

    // ---- reading lines

    void Read(string mind, string text)
    {
        Written? state = null;
        int number = 0;
        foreach (var raw in text.Split('\n'))
        {
            number++;
            var line = (raw.IndexOf('#') is >= 0 and var remark ? raw[..remark] : raw).TrimEnd();
            if (line == "") continue;
            if (!char.IsWhiteSpace(line[0]))
            {
                state = new(new($"{mind}: {line}"), mind, number);
                if (!states.TryAdd(state.State.name, state)) Fault(mind, number, $"there already is a state \"{line}\"");
                if (starts.TryAdd(mind, state.State)) state.IsNamed = true;
            }
            else if (state == null) Fault(mind, number, "this belongs to no state: a state's name stands without a blank before it");
            else ReadLine(state, line.Trim(), number);
        }
    }

    void Fault(string mind, int line, string text) => Faults.Add((mind + ".txt", line, text));

    void ReadLine(Written state, string line, int number)
    {
        var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words is ["do", _, ..])
        {
            if (state.State.action != null || state.State.transitions.Length > 0) Fault(state.File, number, "a state does one thing, before it asks anything");
            state.State.action = Make<AIAction>(words.AsSpan(1), state.File, number);
            return;
        }
        int then = Array.IndexOf(words, "then");
        if (words[0] != "if" || then < 2)
        {
            Fault(state.File, number, "a line is \"do Attack\", or \"if CanDash then leave else strike\"");
            return;
        }
        int or = Array.IndexOf(words, "else", then);
        string Name(int from, int to) => string.Join(' ', words[from..to]);
        bool asksOther = words[1] == "enemy";
        var way = new AITransition { decision = Make<AIDecision>(words.AsSpan(asksOther ? 2 : 1, then - (asksOther ? 2 : 1)), state.File, number) };
        if (way.decision != null && asksOther) way.decision.applyFor = AIDecision.Type.Enemy;
        state.State.transitions = [.. state.State.transitions, way];
        ways.Add(new(state, way, Name(then + 1, or < 0 ? words.Length : or), or < 0 ? Nothing : Name(or + 1, words.Length), number));
    }

    /// <summary>Creates an action or a condition from its class name and fields: "InMultipleRangeAttack minValue 3 multipleValue 8".</summary>
    T? Make<T>(ReadOnlySpan<string> words, string mind, int number) where T : class
    {
        var type = words.Length == 0 ? null : typeof(AIScriptReader).Assembly.GetType($"{typeof(AIScriptReader).Namespace}.{words[0]}");
        if (type is not { IsAbstract: false } || !type.IsAssignableTo(typeof(T)))
        {
            Fault(mind, number, $"nobody knows \"{(words.Length == 0 ? "" : words[0])}\"{Guess(words.Length == 0 ? "" : words[0], Known<T>())}");
            return null;
        }
        var node = (T)Activator.CreateInstance(type)!;
        for (int i = 1; i < words.Length; i += 2)
        {
            string value = i + 1 < words.Length ? words[i + 1] : "";
            if (FieldText.Find(type, words[i]) is not { } field)
                Fault(mind, number, $"{words[0]} has no \"{words[i]}\"{Guess(words[i], type.GetFields().Select(f => f.Name))}");
            else if (!FieldText.TryRead(field.FieldType, value, out var read))
                Fault(mind, number, $"\"{words[i]}\" needs {FieldText.Example(field.FieldType)}, not \"{value}\"");
            else field.SetValue(node, read);
        }
        return node;
    }

    static IEnumerable<string> Known<T>() =>
        typeof(AIScriptReader).Assembly.GetTypes().Where(t => !t.IsAbstract && t.IsAssignableTo(typeof(T))).Select(t => t.Name);
    static string Guess(string word, IEnumerable<string> names) => FieldText.Nearest(word, names) is { } near ? $". Did you mean \"{near}\"?" : "";

    // ---- linking states

    void Link()
    {
        foreach (var way in ways) (way.Transition.trueState, way.Transition.falseState) = (Find(way, way.Yes), Find(way, way.No));
        foreach (var one in states.Values)
        {
            if (one.State is { action: null, transitions: [] }) Fault(one.File, one.Line, "this state neither does nor asks anything");
            if (!one.IsNamed) Fault(one.File, one.Line, "nothing leads to this state");
            FindCircle(one, []);
        }
    }

    AIState? Find(Way way, string name)
    {
        if (name == Nothing) return end;
        if (!states.TryGetValue($"{way.From.File}: {name}", out var found) && !states.TryGetValue($"{Common}: {name}", out found))
        {
            Fault(way.From.File, way.Line, $"there is no state \"{name}\"{Guess(name, states.Keys.Select(key => key.Split(": ")[1]))}");
            return null;
        }
        found.IsNamed = true;
        return found.State;
    }

    /// <summary>Reports states that lead back to themselves: such a script would never end.</summary>
    void FindCircle(Written one, List<Written> path)
    {
        if (one.IsDone) return;
        int before = path.IndexOf(one);
        if (before >= 0)
        {
            Fault(one.File, one.Line,
                $"the mind runs in a circle: {string.Join(" > ", path.Skip(before).Append(one).Select(s => s.State.name.Split(": ")[1]))}");
            return;
        }
        path.Add(one);
        foreach (var way in one.State.transitions)
            foreach (var next in new[] { way.trueState, way.falseState })
                if (next != null && states.TryGetValue(next.name, out var written)) FindCircle(written, path);
        path.Remove(one);
        one.IsDone = true;
    }
}
