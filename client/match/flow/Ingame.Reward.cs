namespace Ironveil.Client;

public partial class Ingame
{
    [Later]
    public void StartOpenResult()
    {
    }

    [Later]
    public void SetReward()
    {
    }

    [Later]
    public void OpenResult()
    {
    }
}
