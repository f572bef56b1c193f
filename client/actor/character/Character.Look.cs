using System.Globalization;
using System.Numerics;
using System.Text;

namespace Ironveil.Client;

// The appearance of a character to other players.
public partial class Character
{
    /// <summary>The scale of a name near the camera.</summary>
    public const float NickNameOriginalScale = 0.15f;

    /// <summary>How much larger a distant name is.</summary>
    public const float NickNameMaxValue = 4;

    /// <summary>How much larger a name near the camera is; 1 leaves it unchanged.</summary>
    public const float NickNameMinValue = 1;

    /// <summary>The distance in metres from which names don't grow any more.</summary>
    public const float NickNameMaxDistanse = 20;

    /// <summary>The distance in metres from which names grow.</summary>
    public const float NickNameMinDistance = 5;

    /// <summary>The colour of team mates' names, which also show distance and hit points.</summary>
    public static readonly Color FriendColor = new(1, 0.86f, 0.38f);

    /// <summary>Seconds between two updates of distance and hit points.</summary>
    const float TextInterval = 0.2f;

    const float NameSize = 150;
    const float FriendNameSize = 80;

    /// <summary>The height of the name's lower edge above the feet, in metres.</summary>
    const float NameHeight = 1.95f;

    /// <summary>Half the height of the name at a scale of 1, in metres.</summary>
    const float HalfName = 0.65f;

    /// <summary>
    /// The names of team mates fade close to the crosshair, where they would hide enemies. The distances are fractions
    /// of the view's height.
    /// </summary>
    const float NameOpacityAtCrosshair = 0.12f;
    const float NearCrosshair = 0.08f, FarFromCrosshair = 0.2f;

    readonly StringBuilder ui_stringBuilder = new();

    /// <summary>Seconds since the last update of distance and hit points.</summary>
    float Texttime;

    /// <summary>The displayed distance.</summary>
    double saveDistance = -1;

    /// <summary>The displayed hit points.</summary>
    int saveHp = -1;

    /// <summary>
    /// The <see cref="Material.Queue"/> of bodies, of outlines behind walls, and of everything else. It has no effect.
    /// </summary>
    const int BodyQueue = 100, OutlineQueue = 2450, OtherQueue = 3000;

    /// <summary>The pattern of the character's shape behind walls.</summary>
    Sprite? effect;

    /// <summary>Turns the outline that is visible through walls on or off.</summary>
    public void ChangeShader(bool val)
    {
        if (val)
            effect ??= ResourceManager.Instance.Load<Sprite>("texture_effect");
        else
            PoolingManager.SetShader(this);

        foreach (var renderer in Transform.Owner.GetAllBelow<ModelRenderer>())
        {
            if (renderer.Materials.Length == 0 || PoolingManager.KeepsItsLook(renderer))
                continue;

            var material = renderer.OwnMaterials()[0];
            if (!val)
            {
                material.Color = Color.White;
                material.Queue = renderer is SkinnedRenderer ? BodyQueue : OtherQueue;
                continue;
            }

            material.Color = new Color(0, 1, 0);
            material.Queue = OutlineQueue;
            material.Shader = "ukx/AlwaysVisible";
            material.SetNumber("_Line", 0.3f);
            material.Texture = effect;
        }
    }

    /// <summary>Makes the character transparent, or opaque again.</summary>
    public void changeTransparencyCharacter(bool istransparency, float alphaValue)
    {
        var weapon = Inven?.CurrentWeapon.OrNull();
        if (istransparency)
        {
            weapon?.HideEnchant(this);
        }
        else
        {
            weapon?.ShowEnchant();
            PoolingManager.SetShader(this);
        }

        foreach (var renderer in Transform.Owner.GetAllBelow<ModelRenderer>())
        {
            if (PoolingManager.KeepsItsLook(renderer))
                continue;

            foreach (var material in renderer.OwnMaterials())
            {
                if (istransparency)
                {
                    material.Shader = "Custom/Simple_Trans";
                    material.SetNumber("_Alpha", alphaValue);
                }
                else
                {
                    material.Color = Color.White;
                    material.Queue = BodyQueue;
                }
            }
        }
    }

    /// <summary>Receives an enchantment effect of one of its weapons, which is hidden after each respawn.</summary>
    public void GetEnchantEffect(SceneObject G)
    {
        if (!EffectList.Contains(G))
            EffectList.Add(G);
    }

    void MakeNickName()
    {
        if (ResourceManager.Instance.Load<SceneObject>("UI/InGame/NickNameUI") is not { } template)
            return;

        m_nickUI = SceneObject.Copy(template);
        m_NickText = m_nickUI.GetBelow<WorldText>();
        if (m_NickText is null)
            return;

        m_NickText.Text = Nickname;
        m_NickText.FontSize = NameSize;
    }

    public void SetActiveNickNameUI(bool isActive) => m_nickUI.OrNull()?.SetActive(isActive);

    public void SetNicknameColorByTeam(Color color)
    {
        if (m_NickText == null)
            return;

        m_NickText.Color = color;
        m_NickText.Material = color == FriendColor ? Ingame.Instance.OrNull()?.Text_AlwayVisible : null;
    }

    /// <summary>
    /// Keeps the name above the head. Its size increases with the distance, so that it stays readable.
    /// </summary>
    void FollowWithNickName()
    {
        if (m_nickUI is not { Active: true } || m_NickText == null || this == MyPlayer)
            return;

        if (MyPlayer.OrNull()?._PlayerCamera.OrNull()?.Transform is not { } camera)
            return;

        if (m_NickText.Color == FriendColor)
            UpdateNameText();

        var distance = Math.Clamp(Vector3.Distance(camera.Position, Transform.Position),
            NickNameMinDistance, NickNameMaxDistanse);
        var growth = (distance - NickNameMinDistance) / (NickNameMaxDistanse - NickNameMinDistance);
        var scale = float.Lerp(NickNameMinValue, NickNameMaxValue, growth) * NickNameOriginalScale;
        var height = new Vector3(0, NameHeight + HalfName * scale, 0);
        var label = m_NickText.Transform;
        label.LocalScale = new Vector3(scale, scale, 1);
        // In front of the head, as seen by the camera.
        label.Position = Transform.Position + height - 0.4f * camera.Forward;
        label.Rotation = camera.Rotation;
        m_NickText.Opacity = NameOpacity(label.Position);
    }

    /// <summary>Only names of team mates fade. An enemy's name appears because the player aims at the enemy.</summary>
    float NameOpacity(Vector3 position)
    {
        if (m_NickText!.Color != FriendColor || MyPlayer is not { Status.IsAlive: true, _PlayerCamera: { } camera })
            return 1;

        var direction = Vector3.Normalize(position - camera.Transform.Position);
        var cosine = Math.Clamp(Vector3.Dot(direction, camera.Transform.Forward), -1, 1);
        var distance = Angles.Degrees(MathF.Acos(cosine)) / camera.FieldOfView;
        var visibility = Math.Clamp((distance - NearCrosshair) / (FarFromCrosshair - NearCrosshair), 0, 1);
        return float.Lerp(NameOpacityAtCrosshair, 1, visibility);
    }

    void UpdateNameText()
    {
        Texttime += Clock.Delta;
        if (Texttime <= TextInterval)
            return;

        Texttime = 0;
        m_NickText!.FontSize = FriendNameSize;
        var hp = Status.Current.HP;
        if (hp <= 0)
        {
            m_NickText.Text = "";
            saveHp = hp;
            return;
        }

        // The game displays half the real distance.
        var metres = Vector3.Distance(m_NickText.Transform.Position, MyPlayer!.Transform.Position);
        var distance = Math.Round(metres * 0.5, 1);
        if (distance == saveDistance && hp == saveHp)
            return;

        saveDistance = distance;
        saveHp = hp;
        m_NickText.Text = ui_stringBuilder.Clear()
            .Append(CultureInfo.InvariantCulture, $"{Nickname}[{distance}m]\n[{hp}]")
            .ToString();
    }
}
