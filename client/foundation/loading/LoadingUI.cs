namespace Ironveil.Client;

/// <summary>The loading screen. The first screen of the new scene closes it.</summary>
public sealed class LoadingUI : UIBase
{
    /// <summary>The maps with their own picture.</summary>
    static readonly eSceneType[] Maps =
    [
        eSceneType.Desertcamp, eSceneType.Missle, eSceneType.Shanghai, eSceneType.Nervegas,
    ];

    public Text t_notice = null!;
    public Image i_progress = null!;

    /// <summary>Pictures for the other scenes: all remaining ones of the pack "loading".</summary>
    [NotStored] public Sprite[] i_BgList = [];
    public Image bg = null!;

    /// <summary>The pictures of Desertcamp, Missle, Shanghai and Nervegas, if the pack has them.</summary>
    [NotStored] public Sprite?[] i_LoadingList = [];

    /// <summary>Shown on top of the map pictures.</summary>
    public SceneObject LefttopLogo = null!;

    /// <summary>The number of assets to load, if they are counted.</summary>
    public int LoadTotalCount = 1;

    /// <summary>The number of assets loaded so far.</summary>
    [NotStored] public int LoadNowCount;

    /// <summary>The start value of the bar if assets are counted.</summary>
    public float backup_fillAmount;

    public override void OnCreate()
    {
        base.OnCreate();
        i_LoadingList = Array.ConvertAll(Maps, map => ResourceManager.Instance.Load<Sprite>("Loading/" + map));
        i_BgList = ResourceManager.Instance.LoadAll<Sprite>("Loading").Where(p => !i_LoadingList.Contains(p)).ToArray();
    }

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        // Keep the size of the template, also for long texts.
        foreach (var text in Owner.GetAllBelow<Text>(includeHidden: true))
            text.BestFit = false;

        ResetTextLanguage(Owner);
    }

    /// <summary>Sets the text for a scene.</summary>
    public void NoticeSetting(string Type)
    {
        const int toLobby = 1973, toTitle = 2110, toMap = 2109;
        t_notice.Value = Type switch
        {
            nameof(eSceneType.Lobby) => GetLanguageText(toLobby) + "...",
            nameof(eSceneType.Title) => GetLanguageText(toTitle),
            _ => GetLanguageText(toMap),
        };
    }

    /// <summary>Sets the picture for a scene.</summary>
    public void ImageSetting(eSceneType Type)
    {
        var map = Array.IndexOf(Maps, Type);
        LefttopLogo.SetActive(map >= 0);
        if (map >= 0 && i_LoadingList[map] is { } picture)
            bg.Sprite = picture;
        else
            RandomSpriteSetting();
    }

    /// <summary>Without the pack, the picture of the template stays.</summary>
    public void RandomSpriteSetting()
    {
        if (i_BgList.Length > 0)
            bg.Sprite = i_BgList[Random.Shared.Next(i_BgList.Length)];
    }

    /// <summary>Makes the screen as large as the design view.</summary>
    [Unused]
    public void ChangeSize(eSceneType scene) =>
        Rect.Size = new System.Numerics.Vector2(DesignView.Width, DesignView.Height);

    [Unused]
    public void Clear_Progress() => i_progress.FillAmount = 0;

    /// <summary>Shows how many of the counted assets are loaded.</summary>
    public void Loading_Progress() =>
        i_progress.FillAmount = backup_fillAmount + (1 - backup_fillAmount) * LoadNowCount / LoadTotalCount;
}
