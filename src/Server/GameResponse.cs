using System.Text.Encodings.Web;
using System.Text.Json;

namespace Krelo.Server;

/// <summary>Result codes in the field "er" of responses.</summary>
public static class ResultCode
{
    public const int Success = 200, Closed = 401, NoRival = 402, AlreadyUsed = 403,
        Invalid = 404, Banned = 405, OtherName = 406, OldVersion = 407, Conflict = 409, ConsoleSuccess = 500, WrongPassword = 501, Unknown = 502;
}

/// <summary>A JSON object with its HTTP status, or a file. The status is 200 for most results.</summary>
public readonly record struct GameResponse(string Text, int Status = 200)
{
    static readonly JsonSerializerOptions options = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, IncludeFields = true };

    /// <summary>A file for a browser, such as a page or a picture.</summary>
    public GameResponse(byte[] data, string type) : this("")
    {
        Data = data;
        Type = type;
    }

    public byte[]? Data { get; }
    public string Type { get; } = "application/json; charset=utf-8";

    public static GameResponse Of(object record, int status = 200) => new(JsonSerializer.Serialize(record, options), status);

    /// <summary>A response that consists of a result code only.</summary>
    public static implicit operator GameResponse(int code) => new($"{{\"er\":{code}}}");
}
