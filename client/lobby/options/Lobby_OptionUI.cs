using System.Collections;

namespace Ironveil.Client;

/// <summary>The options of the device and the account.</summary>
public partial class Lobby_OptionUI : UIBase
{
    public delegate void GetIntValueTodo(int value);

    public delegate void GetFloatValueTodo(float value);

    const int ControlsTab = 2;
    const int AccountTab = 3;
    const int FullTextures = 3;

    /// <summary>
    /// The tab to open: 0 account, 1 controls, any other value the last one. At the moment it is always 0.
    /// </summary>
    public static int openType;

    static Lobby_OptionUI() => Host.Resetting += () => openType = 0;

    /// <summary>The highlights of the tab buttons.</summary>
    public SceneObject[] MainTapMenu = [];

    /// <summary>The contents of the tabs.</summary>
    public SceneObject[] MainTap = [];
    [NotStored] public int ChooseTab;
    public SceneObject ReButton = null!;
    public ScrollBar[] MenusScroller = [];

    /// <summary>Options that only apply to phones.</summary>
    public SceneObject[] phoneOnly = [];

    public override void OnCreate()
    {
        base.OnCreate();
        foreach (var part in phoneOnly)
            part.SetActive(Util.IsMobile);

        BindOptions();
    }

    public override void OnOpen(object[] args)
    {
        // Controls may change before they show the saved values.
        isListening = false;
        base.OnOpen(args);
        PlatformCheck();
        ReadOptions();
        if (openType == 0)
            Click_Tab(AccountTab);
        else if (openType == 1)
            Click_Tab(ControlsTab);
    }

    public override void OnClose()
    {
        base.OnClose();
        // Outside matches, the selected quality only applies while this page is open.
        Game_Optione.instance.DoTextureQullity(FullTextures);
    }

    /// <summary>Saves the options however the page closes: by itself, with its scene, or with the window.</summary>
    protected override void WhenDisabled()
    {
        base.WhenDisabled();
        if (isListening)
            SaveOptions();

        isListening = false;
    }

    public void Click_Tab(int a)
    {
        if (a < 0 || a >= MainTapMenu.Length)
            return;

        ChooseTab = a;
        for (var i = 0; i < MainTap.Length; i++)
        {
            OptionButtons.Mark(MainTapMenu[i], i == a);
            MainTap[i].SetActive(i == a);
        }

        ReButton.SetActive(a != AccountTab);
        // This changes nothing at the moment, because TLanguageManager.ChangeLanguage updates all texts.
        if (a != AccountTab)
            ResetTextLanguage(Owner);

        StartRoutine(ScrollToTop());
    }

    IEnumerator ScrollToTop()
    {
        yield return null;
        foreach (var bar in MenusScroller)
        {
            if (bar.View is { } view)
                view.VerticalPosition = 1;
        }
    }
}
