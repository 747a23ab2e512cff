namespace Krelo.Online;

/// <summary>Passwords of the current server. They come from the server or its invitation, never from the program.</summary>
public sealed class ConfigServer
{
    public string password = "", passwordCrypt = "", consoleKey = "";

    /// <summary>Password that all players share.</summary>
    public string PasswordServer => password;
    /// <summary>AES key for the headers of signed requests, 16 characters.</summary>
    public string PasswordCrypt => passwordCrypt;
    /// <summary>Password of the admin console; empty for players.</summary>
    public string ConsoleKey => consoleKey;
}
