namespace Ironveil.Client;

/// <summary>Speaks the short messages of a match.</summary>
[Later]
public class TTSManager : MonoSingleTon<TTSManager>
{
    public void Speak(string text)
    {
    }
}
