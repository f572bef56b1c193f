namespace Ironveil.Client;

/// <summary>Tells the player of a new rank.</summary>
[Later]
public class Popup_RankUPUI : UIBase
{
    public void Init(int before_rank, int after_rank)
    {
    }
}
