/*
 * Holds the widgets of one player's row, together with its place on the board and its character.
 */
namespace Ironveil.Client;

/// <summary>A row of the score board.</summary>
[Later]
public class ScoreItem : Component
{
    public Image countryImg = null!;
    public Image rankImg = null!;
    public SceneObject mineObj = null!;
    public SceneObject deadObj = null!;
    public Text uiName = null!;
    public Text uiKill = null!;
    public Text uiDeath = null!;
    /// <summary>
    /// May be null, so test it before use.
    /// </summary>
    [Optional] public Text? uiAssist;

    [NotStored] public int posIndex;
    [NotStored] public Character? user;

    public void SetData(int index, Character info, bool isResult, bool existAssist)
    {
    }
}
