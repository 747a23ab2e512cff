namespace Krelo.Server;

/// <summary>What a route demands before it is answered.</summary>
[Flags]
public enum RouteOptions
{
    None = 0,
    /// <summary>The password that all players share.</summary>
    Password = 1,
    /// <summary>Headers that prove who sent it, and that it arrived as it was sent.</summary>
    Signature = 2,
    /// <summary>The key of whoever runs the server.</summary>
    ConsoleKey = 4,
    /// <summary>A whole game is sent along.</summary>
    LongBody = 8,
    /// <summary>A text of its own instead of a form.</summary>
    RawBody = 16,
}

public sealed record Route(Func<GameRequest, GameResponse> Reply, RouteOptions Options = RouteOptions.None, string SignedField = "");

/// <summary>All routes by their path; each subject adds its own.</summary>
public sealed class RouteTable
{
    readonly Dictionary<string, Route> routes = [];

    public void Get(string path, Func<GameRequest, GameResponse> reply) => routes.Add("GET " + path, new(reply));
    public void Post(string path, Func<GameRequest, GameResponse> reply, RouteOptions demand = RouteOptions.None, string signedField = "") =>
        routes.Add("POST " + path, new(reply, demand, signedField));

    public Route? Find(string method, string path) => routes.GetValueOrDefault(method + " " + path);
}
