using System.Collections;

namespace Ironveil.Client;

/// <summary>The device's options, and what concerns the account.</summary>
public partial class Lobby_OptionUI : UIBase
{
    public delegate void GetIntValueTodo(int value);

    public delegate void GetFloatValueTodo(float value);

    const int ControlsTab = 2;
    const int AccountTab = 3;

    /// <summary>Which tab an opening shows: 0 the account's, 1 the controls', any other the last one.</summary>
    public static int openType;

    static Lobby_OptionUI() => Host.Forgetting += () => openType = 0;

    /// <summary>Marks on the buttons of the tabs.</summary>
    public SceneObject[] MainTapMenu = [];

    /// <summary>What the tabs show.</summary>
    public SceneObject[] MainTap = [];
    [NotStored] public int ChooseTab;
    public SceneObject ReButton = null!;
    public ScrollBar[] MenusScroller = [];

    /// <summary>Options that only mean something on a phone.</summary>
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
        // What is shown now still tells the values of the last opening.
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
        Game_Optione.instance.DoTextureQullity(FullTextures);
    }

    /// <summary>However the page goes: closed, with its scene, or with the window.</summary>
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
