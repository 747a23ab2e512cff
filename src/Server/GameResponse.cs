using System.Text.Encodings.Web;
using System.Text.Json;

namespace Krelo.Server;

/// <summary>What the players' game reads in "er".</summary>
public static class ResultCode
{
    public const int Success = 200, Closed = 401, NoRival = 402, AlreadyUsed = 403, Invalid = 404, Banned = 405, OtherName = 406, OldVersion = 407, Conflict = 409,
        ConsoleSuccess = 500, WrongPassword = 501, Unknown = 502;
}

/// <summary>One JSON object and the status that it travels with, 200 for nearly all.</summary>
public readonly record struct GameResponse(string Text, int Status = 200)
{
    static readonly JsonSerializerOptions options = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, IncludeFields = true };

    /// <summary>A page or a picture for a browser, in place of a text.</summary>
    public GameResponse(byte[] data, string type) : this("") => (Data, Type) = (data, type);

    public byte[]? Data { get; }
    public string Type { get; } = "application/json; charset=utf-8";

    public static GameResponse Of(object record, int status = 200) => new(JsonSerializer.Serialize(record, options), status);

    /// <summary>Only a code.</summary>
    public static implicit operator GameResponse(int code) => new($"{{\"er\":{code}}}");
}
