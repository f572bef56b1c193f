namespace Ironveil.Client;

[Later]
public class Lobby_OptionUI : UIBase
{
    public delegate void GetIntValueTodo(int value);

    public delegate void GetFloatValueTodo(float value);

    /// <summary>Signs the player out and leads back to the title.</summary>
    public void LogOutToDo(bool input)
    {
    }
}
