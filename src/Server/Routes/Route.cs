namespace Krelo.Server;

/// <summary>Requirements and properties of a route.</summary>
[Flags]
public enum RouteOptions
{
    None = 0,
    /// <summary>Requires the password that all players share.</summary>
    Password = 1,
    /// <summary>Requires signed headers.</summary>
    Signature = 2,
    /// <summary>Requires the password of the admin console.</summary>
    ConsoleKey = 4,
    /// <summary>The body contains a whole game.</summary>
    LongBody = 8,
    /// <summary>The body is plain text, not a form.</summary>
    RawBody = 16,
}

public sealed record Route(Func<GameRequest, GameResponse> Reply, RouteOptions Options = RouteOptions.None, string SignedField = "");

/// <summary>Routes by method and path.</summary>
public sealed class RouteTable
{
    readonly Dictionary<string, Route> routes = [];

    public void Get(string path, Func<GameRequest, GameResponse> reply) => routes.Add("GET " + path, new(reply));
    public void Post(string path, Func<GameRequest, GameResponse> reply, RouteOptions options = RouteOptions.None, string signedField = "") =>
        routes.Add("POST " + path, new(reply, options, signedField));

    public Route? Find(string method, string path) => routes.GetValueOrDefault(method + " " + path);
}
