namespace Krelo.Online;

/// <summary>Result codes of requests. Those marked "client" are never sent by a server.</summary>
public enum ErrorCode
{
    Success = 200,
    /// <summary>Client: a fight on the Ladder belongs to a past season.</summary>
    Season_Over = 398,
    /// <summary>Client: no response to a report of a duel.</summary>
    Time_Out = 399,
    Maintain = 401,
    /// <summary>No real opponent was found. The response contains a name for a bot.</summary>
    None_Enemy = 402,
    /// <summary>Client: no response to a search for an opponent.</summary>
    Normal_Error = 404,
    Cheated = 405,
    Change_Name = 406,
    Version_Old = 407,
    /// <summary>Success of a console command.</summary>
    Server_Success = 500,
    Server_Error_Pass = 501,
    Server_User_Not_Exist = 502,
    /// <summary>Client: no response to a console command.</summary>
    Server_Normal_Error = 504,
    /// <summary>Client: no valid response.</summary>
    Disconnect = 999,
}

/// <summary>Base of all responses. Contains the result code.</summary>
public class Error
{
    public int er;

    public bool IsSuccess => er == (int)ErrorCode.Success;
}
