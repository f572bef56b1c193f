namespace Ironveil.Client;

/// <summary>The state of the game's logical keys.</summary>
[Later]
public class InputManager : MonoSingleTon<InputManager>;
