namespace Ironveil.Client;

// Pictures by file name, with or without extension. The folder weaponImage doesn't exist.
public partial class CSVManager
{
    const string ImagePath1 = "weaponImage/kx_a_";
    const string emblemImageFath = "UI/Lobby/Image/EmblemImage/";
    const string TitleImageFath = "UI/Lobby/Image/TitleImage/";

    [Unused]
    public Sprite? returnImage(string fileName) => Picture(n => $"{ImagePath1}{n}/menu/inf/weapon/{n}", fileName);

    [Unused]
    public Sprite? returnEmblemImage(string fileName) => Picture(n => emblemImageFath + n, fileName);

    [Unused]
    public Sprite? returnTitleImage(string fileName) => Picture(n => TitleImageFath + n, fileName);

    /// <summary>The assets already cache pictures, so nothing is cached here.</summary>
    static Sprite? Picture(Func<string, string> path, string fileName) =>
        ResourceManager.Instance.Load<Sprite>(path(fileName.Split('.')[0]));
}
