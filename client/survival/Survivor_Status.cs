namespace Ironveil.Client;

/// <summary>How a survival match stands.</summary>
[Later]
public class Survivor_Status : Singleton<Survivor_Status>
{
    public void Init(SceneObject G)
    {
    }

    /// <summary>Notes the place of a player who died.</summary>
    public void GetDeadUser(ushort DeadUserId)
    {
    }

    /// <summary>Place of a player; 1 for who still lives.</summary>
    public int GetDeadUser_rank(ushort DeadUserId) => 1;

    /// <summary>What was picked up, or else what was used.</summary>
    public string GetJson(bool isGet) => "";

    public void subtractionResurrectionItem()
    {
    }
}
