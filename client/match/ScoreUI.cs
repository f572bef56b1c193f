/*
 * Holds the score board's rows and their places, with one background for team play and one for
 * individual play. Both layouts share one row array: counted from 0, red's row 2 is at index 10.
 */
namespace Ironveil.Client;

/// <summary>The score board.</summary>
[Later]
public class ScoreUI : Component
{
    public SceneObject teamBG = null!;
    public SceneObject indiBG = null!;

    /// <summary>0 to 7 blue or everybody, 8 to 15 red.</summary>
    public ScoreItem[] scoreItems = [];
    public Transform[] itemPos = [];

    public void Init(EGameModeType gameMode, Dictionary<eTEAMFLAG, List<Character>> Info)
    {
    }

    public void RefreshScoreData()
    {
    }

    public void UpdateDeadUser(Character deadUser, bool isDead)
    {
    }

    public void OnClick_Close()
    {
    }

    public void RaycastTargetOnOff(bool isOn)
    {
    }

    public void Setitem(Character character)
    {
    }
}
