namespace Ironveil.Client;

/// <summary>Lets a new player choose a nickname.</summary>
[Later]
public class Popup_Create_Nickname : UIBase
{
    /// <summary>The server has looked whether somebody has the name.</summary>
    /// <param name="result">True for a name that is taken.</param>
    public void NicknameCheckAck(bool result)
    {
    }

    public void CreateAck(bool result, string nickname)
    {
    }
}
