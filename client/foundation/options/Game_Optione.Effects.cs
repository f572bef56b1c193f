using System.Collections;

namespace Ironveil.Client;

// What the options do. An object or component that a scene lacks only skips its step.
public partial class Game_Optione
{
    public void DoShadow() => DoShadow(ShdowEffectValue);

    /// <summary>1 on, 0 off; others change nothing.</summary>
    public void DoShadow(int shadow)
    {
        var light = SceneObject.Find("Directional Light")?.GetBelow<Light>();
        switch (shadow)
        {
            case 1:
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

    /// <summary>0 (coarse) to 3 (fine); others change nothing.</summary>
    public void DoTextureQullity(int quality)
    {
        if (quality is >= 0 and <= 3)
            Quality.TextureLimit = 3 - quality;
    }

    /// <summary>1 smooths edges, 0 does not; others change nothing.</summary>
    public void DoTexturefillter(int filter)
    {
        if (filter is 0 or 1)
            Quality.AntiAliasing = filter * 2;
    }

    public void DoLobbysound() => DoLobbysound(lobbySoundValue);

    public void DoLobbysound(float volume)
    {
        if (SceneObject.Find("BGMLobby(Clone)")?.Get<SoundSource>() is { } music)
            music.Volume = volume;
    }

    public void DoTexture_Filter_Quilty()
    {
        Quality.TextureLimit = 0;
        DoTexturefillter(TexturefillterValue);
        DoShadow();
        DoBloom();
    }

    public void DoBloom()
    {
        if (SceneObject.Find("Camera")?.GetBelow<Bloom>() is { } bloom && BloomEffectValue is (0 or 1) and var on)
            bloom.Enabled = on == 1;
    }

    public void DoFogEffect()
    {
        if (fogEffectValue is (0 or 1) and var on)
            Quality.Fog = on == 1;
    }

    /// <summary>Bloom goes off while the game is set to run as fast as it can.</summary>
    public void DoOptimaze()
    {
        if (GetIsOptimizeMode() is not (0 or 1) || SceneObject.Find("Camera") is not { } camera)
            return;

        foreach (var bloom in camera.GetAllBelow<Bloom>())
            bloom.Enabled = GetIsOptimizeMode() == 0;
    }

    /// <summary>Hides an object while the picture's quality is set anew.</summary>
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
