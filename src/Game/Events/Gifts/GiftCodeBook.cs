using Krelo.Engine;

namespace Krelo.Events;

/// <summary>Which secret words this game has paid, and which it has asked for without hearing an answer. It is stored together with
/// what they brought.</summary>
static class GiftCodeBook
{
    const string Key = "SecretWords";

    sealed class Words
    {
        public List<string> paid = [];
        /// <summary>With what they are good for.</summary>
        public Dictionary<string, string> asked = [];
    }

    static Settings Settings => Stage.Current.Service<Settings>();
    static Words Now => Settings.GetText(Key) is { Length: > 0 } text && Record.TryRead<Words>(text, out var stored) ? stored : new();

    /// <summary>The far end doesn't look at the size of letters either.</summary>
    static string Plain(string code) => code.Trim().ToUpperInvariant();

    public static bool IsPaid(string code) => Now.paid.Contains(Plain(code));

    /// <summary>What a word is good for that was asked for already; null if it wasn't.</summary>
    public static string? Asked(string code) => Now.asked.GetValueOrDefault(Plain(code));

    public static void Ask(string code, string gift) => Change(words => words.asked[Plain(code)] = gift);

    /// <summary>Somebody else has it, or nobody knows it.</summary>
    public static void Forget(string code) => Change(words => words.asked.Remove(Plain(code)));

    public static void Pay(string code) => Change(words =>
    {
        words.asked.Remove(Plain(code));
        words.paid.Add(Plain(code));
    });

    static void Change(Action<Words> change)
    {
        var words = Now;
        change(words);
        Settings.SetText(Key, Record.Write(words));
    }
}
