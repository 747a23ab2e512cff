namespace Krelo.Online;

/// <summary>What this game and its server both know. It comes from the server, never from the program.</summary>
public sealed class ConfigServer
{
    public string password = "", passwordCrypt = "", consoleKey = "";

    /// <summary>Goes along with what changes anything.</summary>
    public string PasswordServer => password;
    /// <summary>16 letters that lock the headers of signed requests.</summary>
    public string PasswordCrypt => passwordCrypt;
    /// <summary>Opens the routes that steer the server; empty for players.</summary>
    public string ConsoleKey => consoleKey;
}
