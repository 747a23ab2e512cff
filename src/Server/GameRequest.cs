using System.Globalization;
using Microsoft.AspNetCore.Http;

namespace Krelo.Server;

/// <summary>What was asked: fields by their short names. Whatever is missing or makes no sense reads as empty or 0.</summary>
public sealed class GameRequest
{
    readonly IFormCollection? form;

    internal GameRequest(string route, IFormCollection? form, IHeaderDictionary headers, string body, DateTime now, string from, bool isInvited) =>
        (Route, this.form, Headers, Body, Now, Address, HasPassword) = (route, form, headers, body, now, from, isInvited);

    public string Route { get; }
    public IHeaderDictionary Headers { get; }
    /// <summary>The address that it came from. Empty for this very machine, on which a proxy may stand that names nobody.</summary>
    public string Address { get; }
    /// <summary>Whoever asks knows the password that all players share.</summary>
    public bool HasPassword { get; }
    /// <summary>The player in whose name something is done; empty until whoever asks has shown his key.</summary>
    public string Player { get; internal set; } = "";
    /// <summary>The text of a request that is no form.</summary>
    public string Body { get; }
    /// <summary>The key that proves who asks. Behind it come those that he had where the server was before, under cover.</summary>
    public string[] Keys => KeysIn(Headers);
    public static string[] KeysIn(IHeaderDictionary headers) => headers["ow"].ToString().Split(' ');
    /// <summary>The time that this request is answered with.</summary>
    public DateTime Now { get; }

    public string this[string field] => form != null && form.TryGetValue(field, out var value) ? value.ToString() : "";

    public int Int(string field) => int.TryParse(this[field], NumberStyles.Integer, CultureInfo.InvariantCulture, out int value) ? value : 0;
    public bool Bool(string field) => this[field].Equals("True", StringComparison.OrdinalIgnoreCase);

    /// <summary>Some devices write a comma.</summary>
    public float Float(string field) =>
        float.TryParse(this[field].Replace(',', '.'), NumberStyles.Float, CultureInfo.InvariantCulture, out float value) && float.IsFinite(value) ? value : 0;
}
