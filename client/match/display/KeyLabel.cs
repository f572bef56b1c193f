namespace Ironveil.Client;

/// <summary>
/// Shows keys, such as "W A S D", with the letters that they have on the player's keyboard. Templates name them after
/// the US layout.
/// </summary>
public class KeyLabel : Component
{
    protected override void WhenCreated()
    {
        var text = Get<Text>()!;
        text.Value = string.Join(' ', text.Value.Split(' ').Select(LabelOf));
    }

    static string LabelOf(string key) =>
        key is [>= 'A' and <= 'Z' and var letter] ? $"{Input.LetterOn(Key.A + (letter - 'A'))}" : key;
}
