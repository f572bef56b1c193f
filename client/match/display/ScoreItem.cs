using System.Globalization;

namespace Ironveil.Client;

/// <summary>A player's row on the scoreboard and on the result screen.</summary>
public class ScoreItem : Component
{
    public Image countryImg = null!;
    public Image rankImg = null!;

    /// <summary>Marks the local player's row.</summary>
    public SceneObject mineObj = null!;

    /// <summary>Marks a dead player.</summary>
    public SceneObject deadObj = null!;
    public Text uiName = null!;
    public Text uiKill = null!;
    public Text uiDeath = null!;
    [Optional] public Text? uiAssist;

    [NotStored] public int posIndex;
    [NotStored] public Character? user;

    /// <param name="index">The row.</param>
    /// <param name="isResult">Whether the match is over, so that nobody is marked as dead.</param>
    /// <param name="existAssist">Whether the mode has teams, so that assists are displayed.</param>
    public void SetData(int index, Character info, bool isResult, bool existAssist)
    {
        posIndex = index;
        user = info;
        deadObj.SetActive(!isResult && (info.Status.IsDeath || info.Status.IsWatch));
        mineObj.SetActive(info == Character.MyPlayer);
        uiName.Value = info.Nickname;
        uiKill.Value = info.GetKillCount().ToString(CultureInfo.InvariantCulture);
        uiDeath.Value = info.PlayData.DeadCount.ToString(CultureInfo.InvariantCulture);
        if (uiAssist is { } assists)
        {
            assists.Value = info.PlayData.AssistCount.ToString(CultureInfo.InvariantCulture);
            assists.Owner.SetActive(existAssist);
        }

        Get<Panel>()!.Look = info.GetTeamFlag() switch
        {
            eTEAMFLAG.BLUETEAM => "blueRow",
            // The condition changes nothing: without teams, everybody on the board has the flag INDIVIDUAL.
            eTEAMFLAG.REDTEAM when existAssist => "redRow",
            _ => "row",
        };
        ShowMember(info.Nickname);
        MoveTo(Owner.GetAbove<ScoreTable>()?.itemPos);
    }

    /// <summary>Shows the data that is only stored in the room.</summary>
    void ShowMember(string nickname)
    {
        var members = UserInfo.instance.myStats.gameRoomData.room_userdata.Values;
        var member = members.FirstOrDefault(m => m.nickname == nickname);
        uiName.Color = UIBase.NameColor(member.color_nickname);
        if (InGameUI.instance is not { } display)
            return;

        rankImg.Sprite = display.GetImage(member.rank, "RankImage", size: 66) ?? rankImg.Sprite;
        countryImg.Sprite = display.GetFlag(user!.CountryCode);
    }

    void MoveTo(Transform[]? positions)
    {
        if (positions is null || posIndex >= positions.Length)
            return;

        Transform.SetParent(positions[posIndex], keepWorld: false);
        Transform.LocalPosition = default;
    }
}
