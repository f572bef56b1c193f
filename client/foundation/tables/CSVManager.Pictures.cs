namespace Ironveil.Client;

// Pictures by file name, with or without an extension.
public partial class CSVManager
{
    const string ImagePath1 = "weaponImage/kx_a_";
    const string emblemImageFath = "UI/Lobby/Image/EmblemImage/";
    const string TitleImageFath = "UI/Lobby/Image/TitleImage/";

    readonly Dictionary<string, Sprite> SpriteList = [], EmblemSpriteList = [], TitleSpriteList = [];

    public Sprite? returnImage(string fileName) => Picture(SpriteList, fileName, n => $"{ImagePath1}{n}/menu/inf/weapon/{n}");

    public Sprite? returnEmblemImage(string fileName) => Picture(EmblemSpriteList, fileName, n => emblemImageFath + n);

    public Sprite? returnTitleImage(string fileName) => Picture(TitleSpriteList, fileName, n => TitleImageFath + n);

    static Sprite? Picture(Dictionary<string, Sprite> known, string fileName, Func<string, string> path)
    {
        if (!known.TryGetValue(fileName, out var sprite) && ResourceManager.Instance.Load<Sprite>(path(fileName.Split('.')[0])) is { } loaded)
            known[fileName] = sprite = loaded;

        return sprite;
    }
}
