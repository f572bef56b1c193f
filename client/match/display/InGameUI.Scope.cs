namespace Ironveil.Client;

// The view through a scope or sight, and the white pictures of weapons.
public partial class InGameUI
{
    /// <summary>
    /// The view through a sniper scope, which is also that of weapons without a sight of their own, and the views
    /// through the sights of certain weapons.
    /// </summary>
    public SceneObject[] ScopeUIs = [];

    /// <summary>The lines of the sniper scope, in the order of the option "Scope style".</summary>
    public SceneObject[] ScopeStyles = [];

    /// <summary>The indexes of sights with their own colours or their own view.</summary>
    const int G36CSight = 2, Mod0Sight = 6, MonkeySight = 7;

    /// <summary>The original weapons with a sight, in the order of the views after the first.</summary>
    static readonly string[] SightsByBase = ["M4A1", "G36C", "KRISS", "XM-8", "MP7A1"];

    /// <summary>Opens the view through a scope or sight, or closes it.</summary>
    /// <param name="weaponName">
    /// The weapon whose sight is shown. Null or an empty text closes the view, unless it is a sniper scope.
    /// </param>
    public void SetAssaultScope(bool isSniper, string? weaponName)
    {
        foreach (var sight in ScopeUIs)
            sight.SetActive(false);

        // Everything around a sniper scope is black, so the scene behind it doesn't have to be drawn.
        if (Camera.Main is { } camera)
            camera.Enabled = !isSniper;

        if (!isSniper && string.IsNullOrEmpty(weaponName))
            return;

        Rows.ShowOnly(ScopeStyles, Game_Optione.instance.SniperScopeModeValue);
        var scope = ScopeUIs[isSniper ? 0 : PrepareSight(weaponName!)].Transform;
        scope.Owner.SetActive(true);
        if (!isSniper && GetShopImage("Ingame", "Scope_" + weaponName, isShop: false) is { } picture
            && scope.Child(1).Owner.Get<Image>() is { } ring)
            ring.Sprite = picture;

        if (scope.Child(0).Child(0).Owner.Get<Image>() is { } view)
            ApplyZoomRenderTexture(view);
    }

    /// <summary>
    /// Gives a weapon's sight the colour of the weapon, and returns the index of its view. Not called at the moment,
    /// because only sniper rifles have a scope.
    /// </summary>
    int PrepareSight(string weaponName)
    {
        var white = Color.White;
        var gold = new Color(0.98828125f, 0.92578125f, 0.12941177f);
        var camouflage = new Color(0.61328125f, 0.5390625f, 0.42745098f);
        switch (weaponName)
        {
            case "WHITE CAMO M4A1 MOD0":
                PaintSight(Mod0Sight, white);
                return Mod0Sight;
            case "GOLD M4A1 MOD0":
                PaintSight(Mod0Sight, gold);
                return Mod0Sight;
            case "MONKEY M4A1 MOD0":
                return MonkeySight;
        }

        var index = Array.IndexOf(SightsByBase, BaseOf(weaponName)) + 1;
        if (index == G36CSight)
            PaintSight(index, weaponName == "CAMO G36C" ? camouflage : white);

        return index;
    }

    void PaintSight(int index, Color color)
    {
        if (ScopeUIs[index].Transform.Find("ScopeImg")?.Owner.Get<Image>() is { } ring)
            ring.Color = color;
    }

    static void ApplyZoomRenderTexture(Image view)
    {
        if (LocalPlayer?._PlayerCamera.OrNull()?.Zoom.OrNull()?.Target is { } picture)
            view.View = picture;
    }

    /// <summary>The original weapon of a variant, which decides about the sight and the white picture.</summary>
    static string BaseOf(string weaponName) =>
        CSVManager.instance.GetStringItem(CSVManager.CSVList.Weapon, "NAME", weaponName, "BASE") ?? "";

    /// <summary>The white outline of a weapon.</summary>
    public Sprite? GetWhiteWeaponImage(string name)
    {
        name = WeaponNames.BaseName(name);
        string family;
        // The zone of a survival match counts as a weapon too.
        if (name == "Magnetic")
            family = name;
        else if (PoolingManager.SurvivorCar.GetList(name).Count > 0)
            family = "Vehicle";
        else
            family = BaseOf(name);

        if (family.Length == 0)
            family = "AK74";

        return GetShopImage("Ingame", "Ingame_" + family, isShop: false);
    }
}
