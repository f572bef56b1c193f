namespace Ironveil.Client;

public partial class Character
{
    public const float NickNameOriginalScale = 0.15f;
    public const float NickNameMaxValue = 4;
    public const float NickNameMinValue = 1;

    /// <summary>Metres.</summary>
    public const float NickNameMaxDistanse = 20;
    public const float NickNameMinDistance = 5;

    /// <summary>An outline that shows through walls.</summary>
    public void ChangeShader(bool val)
    {
    }

    public void changeTransparencyCharacter(bool istransparency, float alphaValue)
    {
    }

    public void SetActiveNickNameUI(bool isActive)
    {
    }

    public void SetNicknameColorByTeam(Color color)
    {
    }

    /// <summary>Remembers an enchant effect on one of its weapons.</summary>
    public void GetEnchantEffect(SceneObject G)
    {
    }
}
