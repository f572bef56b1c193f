using System.Numerics;

namespace Ironveil.Client;

// The pages that explain survival before the first quick start.
public sealed partial class Tutorial_Manager
{
    const int NoEntry = -1;

    /// <summary>The instructor beside a large speech bubble, or small below the picture of a page.</summary>
    const int LargeInstructor = 0, SmallInstructor = 1;

    /// <summary>
    /// Indexed by <see cref="Survival_Type"/>. The numbers are those of a text, and indexes of
    /// <see cref="Sur_Tutorial_Sprite"/> and <see cref="Sur_Tutorial_Effect"/>.
    /// </summary>
    static readonly (int Instructor, int Text, int Picture, int Effect)[] SurvivalPages =
    [
        (LargeInstructor, 1678, NoEntry, NoEntry),
        (SmallInstructor, 1679, 0, 0),
        (SmallInstructor, 1680, 1, 1),
        (SmallInstructor, 1681, 2, 2),
        (SmallInstructor, 1682, 3, 3),
        (SmallInstructor, 1683, 4, 4),
        (SmallInstructor, NoEntry, 5, NoEntry),
        (SmallInstructor, 1684, 6, 5),
    ];

    public SceneObject survivalPage = null!;
    public Sprite[] Sur_Tutorial_Sprite = [];
    public SceneObject[] Sur_Tutorial_Effect = [];
    public SceneObject[] Sur_Instructor = [];
    public Image Sur_Tutorial_Image = null!;
    public Text[] Sur_SpeechBubble = [];

    /// <summary>Shows the next page.</summary>
    public void Survival_Tutorial()
    {
        Survival_Tutorial_Init();
        // Never true at the moment, because LobbyTopUI.ShowSurvivalTutorial has already chosen the first page.
        if (State.survival_Type == Survival_Type.None)
            return;

        if (State.survival_Type == Survival_Type.End)
        {
            State.survival_Type = Survival_Type.None;
            State.ServerPacketNextStage();
            OnClose();
            // The pages came up when the player pressed the button for a quick match.
            Screens.GetUI<LobbyTopUI>(true)?.OnClick_QuickJoin();
            return;
        }

        var page = SurvivalPages[(int)State.survival_Type];
        Sur_Instructor[page.Instructor].SetActive(true);
        if (page.Text != NoEntry)
            Sur_SpeechBubble[page.Instructor].Value = GetLanguageText(page.Text);

        if (page.Picture != NoEntry)
            ShowPicture(Sur_Tutorial_Sprite[page.Picture]);

        if (page.Effect != NoEntry)
            Sur_Tutorial_Effect[page.Effect].SetActive(true);

        // The only page without a text has a larger picture.
        if (State.survival_Type == Survival_Type.Explanation)
            PlacePicture(new Vector2(1720, 655), Vector2.Zero);

        State.survival_Type++;
    }

    void Survival_Tutorial_Init()
    {
        State.tutorial_Type = Tutorial_Type.SurvivalTutorial;
        Transform.SetAsLastSibling();
        survivalPage.SetActive(true);
        foreach (var part in Sur_Instructor.Concat(Sur_Tutorial_Effect).Concat([Instructor_Img, stopButton]))
            part.SetActive(false);

        foreach (var bubble in Sur_SpeechBubble)
            bubble.Value = "";

        ShowPicture(null);
        PlacePicture(new Vector2(1100, 470), new Vector2(-8.7f, 87.221f));
    }

    void ShowPicture(Sprite? picture)
    {
        Sur_Tutorial_Image.Sprite = picture;
        Sur_Tutorial_Image.Owner.SetActive(picture is not null);
    }

    void PlacePicture(Vector2 size, Vector2 at)
    {
        var rect = (UiRect)Sur_Tutorial_Image.Transform;
        rect.Size = size;
        rect.AnchoredPosition = at;
    }
}
