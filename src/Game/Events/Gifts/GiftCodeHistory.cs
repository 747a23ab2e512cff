using Krelo.Engine;

namespace Krelo.Events;

/// <summary>Remembers which gift codes were granted on this device, and which claims haven't been answered yet. Saved together with the gifts.</summary>
static class GiftCodeHistory
{
    const string Key = "SecretWords";

    sealed class StoredCodes
    {
        public List<string> paid = [];
        /// <summary>Pending claims: the gifts by code.</summary>
        public Dictionary<string, string> asked = [];
    }

    static Settings Settings => Stage.Current.Service<Settings>();
    static StoredCodes Stored => Settings.GetText(Key) is { Length: > 0 } text && Record.TryRead<StoredCodes>(text, out var stored) ? stored : new();

    /// <summary>The server ignores upper and lower case too.</summary>
    static string Normalize(string code) => code.Trim().ToUpperInvariant();

    public static bool IsGranted(string code) => Stored.paid.Contains(Normalize(code));

    /// <summary>Gifts of a code with a pending claim; null if there is none.</summary>
    public static string? PendingGiftsOf(string code) => Stored.asked.GetValueOrDefault(Normalize(code));

    /// <summary>Notes a pending claim with its gifts.</summary>
    public static void AddPending(string code, string gift) => Change(codes => codes.asked[Normalize(code)] = gift);

    /// <summary>Removes a pending claim that the server has rejected.</summary>
    public static void RemovePending(string code) => Change(codes => codes.asked.Remove(Normalize(code)));

    /// <summary>Marks a code as granted.</summary>
    public static void MarkGranted(string code) => Change(codes =>
    {
        codes.asked.Remove(Normalize(code));
        codes.paid.Add(Normalize(code));
    });

    static void Change(Action<StoredCodes> change)
    {
        var codes = Stored;
        change(codes);
        Settings.SetText(Key, Record.Write(codes));
    }
}
