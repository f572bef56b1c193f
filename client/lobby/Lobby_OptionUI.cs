namespace Ironveil.Client;

[Later]
public class Lobby_OptionUI : UIBase
{
    public delegate void GetIntValueTodo(int value);

    public delegate void GetFloatValueTodo(float value);
}
