namespace Ironveil.Client;

[Later]
public class LobbyTopUI : UIBase
{
    /// <summary>Shows or hides the money.</summary>
    public void PropertySetting(bool check)
    {
    }

    /// <summary>Shows or hides the back button.</summary>
    public void exitButtonSetting(bool check)
    {
    }

    public void CharacterOnOffSetting(bool check)
    {
    }

    public void BottomMenuSetting(bool check)
    {
    }

    /// <summary>Opens or closes the slide menu; closes it in any case when forced.</summary>
    public void OnClick_Menu(bool forcedCheck)
    {
    }

    /// <summary>Shows the small chat line, unless the chat window is open, or hides it.</summary>
    public void DefultChattingSetting(bool check, bool isLeft)
    {
    }

    /// <summary>Opens or closes the chat window.</summary>
    public void MainChattingSetting(bool check)
    {
    }

    public void OnClick_Back()
    {
    }
}
