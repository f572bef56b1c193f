using System.Numerics;

namespace Ironveil.Client;

// The character in the lobby. On the main page it is part of the scene; beside other pages it is in a separate
// picture.
public partial class Lobby_MainUI
{
    /// <summary>The size of the floor mark that fits between a page's lists and the edge of the screen.</summary>
    const float RingBesidePage = 0.5f;

    /// <summary>The player's character in the lobby.</summary>
    [NotStored] public SceneObject? characterObj;

    /// <summary>The mark on the floor below the player's character.</summary>
    [NotStored] public SceneObject? characterObjBottom;

    /// <summary>The character in another player's profile.</summary>
    [NotStored] public SceneObject? profileCharObj;
    [Optional] public SceneObject? characterLightObj;
    public Text characterNameText = null!;

    // Half the design size of screens.
    [NotStored] public float BaseX = DesignView.Width / 2;
    [NotStored] public float BaseY = DesignView.Height / 2;

    /// <summary>Creates the player's selected character with its outfit and shows its name.</summary>
    /// <param name="destroyCheck">Whether to create it again.</param>
    public void ViewCharacter(bool destroyCheck)
    {
        UIManager.instance.GetUI<LobbyShopUI>(true)?.CapsuleShop.HideMachine();
        if (Tutorial.Instance.tutorial_Type == Tutorial_Type.CharacterShop)
            return;

        if (User.fg_usn < 0)
        {
            characterLightObj.OrNull()?.SetActive(false);
            return;
        }

        UIManager.instance.characterCamera.SetActive(true);
        foreach (var character in User.kx_character.Where(c => c.ig_usn == User.fg_usn).ToArray())
        {
            WearClothCharacter(character);
            var modelName = ForceOf(character, "FORCEFULLNAME") ?? "";
            SpawnCharacter(modelName, destroyCheck, profileCheck: false, weaponCode: "", itemCode: null);
        }

        ShowCharacterName();
    }

    static string? ForceOf(KX_CHARACTER character, string column) =>
        CSVManager.instance.GetStringItem(CSVManager.CSVList.Force, "DEFINEID", character.army, column);

    void ShowCharacterName()
    {
        var main = User.kx_character.FindIndex(c => c.ig_usn == User.fg_usn);
        if (main >= 0)
            characterNameText.Value = GetLanguageText(CSVManager.ToInt(ForceOf(User.kx_character[main], "SHOWNAME")));
    }

    /// <param name="DestroyCheck">Whether to create the character again.</param>
    /// <param name="profileCheck">
    /// Whether it is for another player's profile, with the given weapon and outfit codes.
    /// </param>
    public void SpawnCharacter(string objName, bool DestroyCheck, bool profileCheck,
        string weaponCode, List<string>? itemCode)
    {
        if (profileCheck)
        {
            SpawnForProfile(objName, weaponCode, itemCode);
            return;
        }

        if (DestroyCheck)
        {
            Remove(ref characterObj);
            Remove(ref characterObjBottom);
        }

        if (characterObj == null)
            characterObj = EquipManager.Create(objName);

        EquipManager.SetLobbyCloth();
        EquipManager.SetLobbyWeapon();
        if (characterObjBottom == null && ResourceManager.Instance.Load<SceneObject>("Effect/Indicate") is { } mark)
            characterObjBottom = SceneObject.Copy(mark);

        FaceTheCamera(characterObj);
        PlaceCharacter();
    }

    void SpawnForProfile(string objName, string weaponCode, List<string>? itemCode)
    {
        Remove(ref profileCharObj);
        profileCharObj = EquipManager.Create(objName);
        if (profileCharObj?.Get<Equip3>() is not { } body)
            return;

        if (!string.IsNullOrEmpty(weaponCode))
            EquipManager.SetWeapon(body, weaponCode, asn: -1);

        if (itemCode is not null)
            EquipManager.SetCloth(body, [.. itemCode]);

        FaceTheCamera(profileCharObj);
    }

    /// <summary>Also hides the object, because it would remain visible until the end of the frame.</summary>
    static void Remove(ref SceneObject? model)
    {
        model.OrNull()?.SetActive(false);
        SceneObject.Destroy(model);
        model = null;
    }

    static void FaceTheCamera(SceneObject? character)
    {
        if (character != null)
            character.Transform.LocalEuler = new Vector3(0, 180, 0);
    }

    /// <summary>Puts copies of the worn items onto a character.</summary>
    public void WearClothCharacter(KX_CHARACTER character) => User.Dress(character);

    /// <summary>Positions the character for the open profile, or else for the page on top.</summary>
    public void PlaceCharacter()
    {
        var screens = UIManager.instance;
        var page = LobbyPage.Of(screens.nowUI.LastOrDefault());
        if (screens.GetOpen<Popup_UserProfileUI>() is { } profile)
            CharacterObjSetting(PageState.Profile, profile.isMyProfileCheck);
        else if (!page.HasTabsForCharacter)
            CharacterObjSetting(page.Character, isMyProfile: true);
        else
            screens.GetUI<LobbyShopUI>(false)?.ShowFigure();
    }

    /// <summary>Positions the lobby's character for a page.</summary>
    public void CharacterObjSetting(PageState state, bool isMyProfile)
    {
        if (characterObj == null)
            return;

        var control = Get<RawImageControl>()!;
        control.StateReset();
        control.isShop = state == PageState.Shop;
        control.isInven = state == PageState.Inventory;
        control.isProfile = state == PageState.Profile;

        var isOther = state == PageState.Profile && !isMyProfile;
        var isShown = state != PageState.None && !isOther;
        var (position, size) = LayoutOf(state);
        if (isOther)
            MoveTo(profileCharObj, position, size);
        else if (isShown)
            MoveTo(characterObj, position, size);

        if (isShown && state != PageState.Profile)
            MoveTo(characterObjBottom, position, state == PageState.MainLobby ? 1 : RingBesidePage);

        characterObj.SetActive(isShown);
        characterObjBottom.OrNull()?.SetActive(isShown && state != PageState.Profile);
        control.CharacterSetting();
        SetCharacterCamera(state, position, size);
    }

    /// <summary>
    /// The position and the size of the character in the scene. Beside pages, its own camera moves with it, so that the
    /// picture stays the same (see <see cref="SetCharacterCamera"/>).
    /// </summary>
    (Vector3 Position, float Size) LayoutOf(PageState state)
    {
        var x = GetXPosition((int)DesignView.Width, (int)DesignView.Height, state);
        return state switch
        {
            PageState.Shop or PageState.Inventory => (new Vector3(x, 0.6f, 0), 0.75f),
            PageState.Profile => (new Vector3(x, 1.13f, 0), 0.4f),
            _ => (Vector3.Zero, 1),
        };
    }

    static void MoveTo(SceneObject? model, Vector3 position, float size)
    {
        if (model == null)
            return;

        model.Transform.LocalPosition = position;
        model.Transform.LocalScale = new Vector3(size);
    }

    /// <summary>
    /// On the main page, the camera of the scene shows the character. Beside other pages, a separate camera draws it
    /// at the same angle and size into a texture that these pages display, and the scene is empty.
    /// </summary>
    public static void SetCharacterCamera(PageState state, Vector3 position, float size)
    {
        if (Camera.Main is not { } scene || UIManager.instance.characterCamera.Get<Camera>() is not { } portrait)
            return;

        const int everything = -1;
        portrait.Enabled = state is PageState.Shop or PageState.Inventory or PageState.Profile;
        scene.Mask = portrait.Enabled ? 0 : everything;
        portrait.FieldOfView = scene.FieldOfView;
        portrait.Transform.Position = position + scene.Transform.Position * size;
        portrait.Transform.Rotation = scene.Transform.Rotation;
    }

    /// <summary>
    /// How far to the side the character is in the scene while a page is open. The only caller passes the size of the
    /// design, for which the result is the offset itself.
    /// </summary>
    public float GetXPosition(int ScreenWidth, int ScreenHeight, PageState state)
    {
        var offset = state switch
        {
            PageState.Shop => 1.1f,
            PageState.Inventory => 1.2f,
            PageState.Profile => -0.95f,
            _ => 0,
        };
        var proportions = ScreenHeight * 0.5f / (ScreenWidth * 0.5f);
        return BaseY / proportions * offset / BaseX;
    }

    /// <summary>
    /// Called when the profile closes. Hides both characters, which is all that Remove does in the lobby. The lobby's
    /// own character is shown again when its position is set for the next page.
    /// </summary>
    public void DestroyProfileObj()
    {
        profileCharObj.OrNull()?.Get<Character>()?.Remove();
        characterObj.OrNull()?.Get<Character>()?.Remove();
    }
}
