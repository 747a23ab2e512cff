using Krelo.Engine;

namespace Krelo.Events;

/// <summary>Remembers which gift codes were granted on this device, and which claims haven't been answered yet. Saved together with the gifts.</summary>
static class GiftCodeHistory
{
    const string Key = "SecretWords";

    sealed class Words
    {
        public List<string> paid = [];
        /// <summary>Pending claims: the gifts by code.</summary>
        public Dictionary<string, string> asked = [];
    }

    static Settings Settings => Stage.Current.Service<Settings>();
    static Words Now => Settings.GetText(Key) is { Length: > 0 } text && Record.TryRead<Words>(text, out var stored) ? stored : new();

    /// <summary>The server ignores upper and lower case too.</summary>
    static string Plain(string code) => code.Trim().ToUpperInvariant();

    public static bool IsGranted(string code) => Now.paid.Contains(Plain(code));

    /// <summary>Gifts of a code with a pending claim; null if there is none.</summary>
    public static string? PendingGiftsOf(string code) => Now.asked.GetValueOrDefault(Plain(code));

    /// <summary>Notes a pending claim with its gifts.</summary>
    public static void AddPending(string code, string gift) => Change(words => words.asked[Plain(code)] = gift);

    /// <summary>Removes a pending claim that the server has rejected.</summary>
    public static void RemovePending(string code) => Change(words => words.asked.Remove(Plain(code)));

    /// <summary>Marks a code as granted.</summary>
    public static void MarkGranted(string code) => Change(words =>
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
