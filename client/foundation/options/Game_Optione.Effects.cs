using System.Collections;

namespace Ironveil.Client;

// Applies the options. If a scene lacks an object or component, that step is skipped.
public partial class Game_Optione
{
    public void DoShadow() => DoShadow(ShdowEffectValue);

    /// <summary>1 is on, 0 is off; other values change nothing.</summary>
    public void DoShadow(int shadow)
    {
        var light = SceneObject.Find("Directional Light")?.GetBelow<Light>();
        switch (shadow)
        {
            case 1:
                // The simpler of the two kinds counts, so shadows are hard.
                Quality.Shadows = ShadowKind.Hard;
                if (light is not null)
                    light.Shadows = ShadowKind.Soft;

                break;
            case 0:
                Quality.Shadows = ShadowKind.None;
                if (light is not null)
                    light.Shadows = ShadowKind.None;

                break;
        }
    }

    public void DoGameSound(float volume) => Listener.Volume = volume;

    /// <summary>From 0 (low) to 3 (high); other values change nothing.</summary>
    public void DoTextureQullity(int quality)
    {
        if (quality is >= 0 and <= 3)
            Quality.TextureLimit = 3 - quality;
    }

    /// <summary>1 turns antialiasing on, 0 off; other values change nothing.</summary>
    public void DoTexturefillter(int filter)
    {
        const int samples = 2;
        if (filter is 0 or 1)
            Quality.AntiAliasing = filter * samples;
    }

    public void DoLobbysound() => DoLobbysound(lobbySoundValue);

    public void DoLobbysound(float volume)
    {
        if (SceneObject.Find("BGMLobby(Clone)")?.Get<SoundSource>() is { } music)
            music.Volume = volume;
    }

    /// <summary>Applies the graphics options for the lobby, where textures always have full quality.</summary>
    public void DoTexture_Filter_Quilty()
    {
        Quality.TextureLimit = 0;
        DoTexturefillter(TexturefillterValue);
        DoShadow();
        DoBloom();
    }

    public void DoBloom()
    {
        if (SceneObject.Find("Camera")?.GetBelow<Bloom>() is not { } bloom)
            return;

        var option = BloomEffectValue;
        if (option is 0 or 1)
            bloom.Enabled = option == 1;
    }

    /// <summary>Without this, the option for fog has no effect.</summary>
    [Unused]
    public void DoFogEffect()
    {
        var option = fogEffectValue;
        if (option is 0 or 1)
            Quality.Fog = option == 1;
    }

    /// <summary>
    /// Called when the cameras of a map start. Bloom is off while the game is optimised for speed. This ignores the
    /// player's option for bloom: if that is off, the match hides the whole object with the bloom.
    /// </summary>
    public void DoOptimaze()
    {
        if (GetIsOptimizeMode() is not (0 or 1) || SceneObject.Find("Camera") is not { } camera)
            return;

        foreach (var bloom in camera.GetAllBelow<Bloom>())
            bloom.Enabled = GetIsOptimizeMode() == 0;
    }

    /// <summary>Hides an object while the quality is changed.</summary>
    [Unused]
    public IEnumerator quiltyShow(SceneObject target)
    {
        target.SetActive(false);
        yield return Wait.Seconds(5);

        DoTextureQullity(TextureQullityValue);
        DoTexturefillter(TexturefillterValue);
        yield return Wait.Seconds(5);

        target.SetActive(true);
    }
}
