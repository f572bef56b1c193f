namespace Ironveil.Client;

/// <summary>Hides parts of a match, to see what they cost.</summary>
[Later]
public class inGameTestUI : UIBase
{
    public void OpenRemoveIUI()
    {
    }

    public void Remove_Map()
    {
    }

    public void Remove_Characte()
    {
    }

    public void Remove_Effect()
    {
    }

    public void Remove_UI()
    {
    }
}
