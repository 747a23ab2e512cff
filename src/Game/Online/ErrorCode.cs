namespace Krelo.Online;

/// <summary>What became of a request. Those marked as ours are never sent.</summary>
public enum ErrorCode
{
    Success = 200,
    /// <summary>Ours: a fight on the Ladder was of a season that is over.</summary>
    Season_Over = 398,
    /// <summary>Ours: the report of a duel was not answered.</summary>
    Time_Out = 399,
    Maintain = 401,
    /// <summary>No real opponent was found; there is a name for one that the game makes up.</summary>
    None_Enemy = 402,
    /// <summary>Ours: the search for an opponent was not answered.</summary>
    Normal_Error = 404,
    Cheated = 405,
    Change_Name = 406,
    Version_Old = 407,
    /// <summary>The console was obeyed.</summary>
    Server_Success = 500,
    Server_Error_Pass = 501,
    Server_User_Not_Exist = 502,
    /// <summary>Ours: a request of the console was not answered.</summary>
    Server_Normal_Error = 504,
    /// <summary>Ours: no reply that can be read.</summary>
    Disconnect = 999,
}

/// <summary>A reply of which only the code counts; the first part of all others.</summary>
public class Error
{
    public int er;

    public bool IsSuccess => er == (int)ErrorCode.Success;
}
