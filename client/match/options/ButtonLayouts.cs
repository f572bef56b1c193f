/*
 * Keeps the layout editor's button settings as separate preference entries. ButtonSettingUI reads
 * both layouts when it opens; a null default makes it write the template's positions, and the
 * player's layout is written on saving. Reading and writing build their keys with the same helper,
 * so they stay matched.
 */
using System.Numerics;
using Layout = System.Collections.Generic.Dictionary<Ironveil.Client.eGameButtonType, Ironveil.Client.ButtonSettingData>;

namespace Ironveil.Client;

/// <summary>
/// The layouts of the touch buttons, stored in the preferences with one key per button, value and layout.
/// </summary>
static class ButtonLayouts
{
    const string X = "PosX2_", Y = "PosY2_", Z = "PosZ2_", Hidden = "Active2_",
        Scale = "Scale2_", Opacity = "Opacity2_";

    /// <summary>
    /// The enum member's name is part of the key: X of Shot in layout 1 is "ShotPosX2_1". Renaming
    /// a member or prefix orphans saved values.
    /// </summary>
    static string Key(eGameButtonType button, string value, int index) => $"{button}{value}{index}";

    /// <summary>Returns null if the layout was never saved.</summary>
    public static Layout? Read(int index)
    {
        // One key stands for the whole layout, so a layout written without Shot reads as never
        // saved.
        if (!Preferences.Has(Key(eGameButtonType.Shot, X, index)))
            return null;

        return Enum.GetValues<eGameButtonType>().ToDictionary(button => button, button =>
        {
            float Number(string value) => Preferences.GetFloat(Key(button, value, index));
            return new ButtonSettingData
            {
                btnPosition = new Vector3(Number(X), Number(Y), Number(Z)),
                isHide = Preferences.GetInt(Key(button, Hidden, index)),
                btnScale = Number(Scale),
                btnOpacity = Number(Opacity),
            };
        });
    }

    /// <summary>The default layout is only written once.</summary>
    public static void Write(int index, Layout layout)
    {
        foreach (var (button, setting) in layout)
        {
            // A stored default ends the whole write here, whereas layout 1 is overwritten.
            if (index == ButtonSettingUI.DefaultLayout && Preferences.Has(Key(button, X, index)))
                return;

            Preferences.Set(Key(button, X, index), setting.btnPosition.X);
            Preferences.Set(Key(button, Y, index), setting.btnPosition.Y);
            Preferences.Set(Key(button, Z, index), setting.btnPosition.Z);
            Preferences.Set(Key(button, Hidden, index), setting.isHide);
            Preferences.Set(Key(button, Scale, index), setting.btnScale);
            Preferences.Set(Key(button, Opacity, index), setting.btnOpacity);
        }
    }
}
