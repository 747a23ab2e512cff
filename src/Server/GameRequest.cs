using System.Globalization;
using Microsoft.AspNetCore.Http;

namespace Krelo.Server;

/// <summary>A request with its form fields. Missing and invalid fields read as empty or 0.</summary>
public sealed class GameRequest
{
    readonly IFormCollection? form;

    internal GameRequest(string route, IFormCollection? form, IHeaderDictionary headers, string body, DateTime now, string from, bool hasPassword)
    {
        Route = route;
        this.form = form;
        Headers = headers;
        Body = body;
        Now = now;
        Address = from;
        HasPassword = hasPassword;
    }

    public string Route { get; }
    public IHeaderDictionary Headers { get; }
    /// <summary>Address group of the client. Empty for this machine, including a proxy that doesn't name its clients.</summary>
    public string Address { get; }
    /// <summary>The request contains the password that all players share.</summary>
    public bool HasPassword { get; }
    /// <summary>Account number of the player; empty until the request was authenticated by its key.</summary>
    public string Player { get; internal set; } = "";
    /// <summary>Body of a request that is no form.</summary>
    public string Body { get; }
    /// <summary>Keys of the player: the one for the server's current address, then those for its former addresses, encrypted.</summary>
    public string[] Keys => KeysIn(Headers);
    public static string[] KeysIn(IHeaderDictionary headers) => headers["ow"].ToString().Split(' ');
    /// <summary>Time of the request.</summary>
    public DateTime Now { get; }

    public string this[string field] => form != null && form.TryGetValue(field, out var value) ? value.ToString() : "";

    public int Int(string field) => int.TryParse(this[field], NumberStyles.Integer, CultureInfo.InvariantCulture, out int value) ? value : 0;
    public bool Bool(string field) => this[field].Equals("True", StringComparison.OrdinalIgnoreCase);

    /// <summary>Some devices write a decimal comma.</summary>
    public float Float(string field) =>
        float.TryParse(this[field].Replace(',', '.'), NumberStyles.Float, CultureInfo.InvariantCulture, out float value) && float.IsFinite(value) ? value : 0;
}
