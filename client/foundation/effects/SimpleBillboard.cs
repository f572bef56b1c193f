using System.Numerics;

namespace Ironveil.Client;

/// <summary>Turns an effect towards the camera and makes it flicker.</summary>
[Unused]
public sealed class SimpleBillboard : Component
{
    /// <summary>
    /// The axis about which it turns towards the camera. Its original rotation is then added, except with LOOKAT.
    /// </summary>
    public enum EBillboardType
    {
        X_AXIS = 0,
        Y_AXIS = 1,
        BOTH = 2,
        NONE = 3,
        LOOKAT = 4,
    }

    /// <summary>Whether it changes at regular times, at random times or never.</summary>
    public enum EFlickerType
    {
        STANTARD_TIME = 0,
        RANDOM_TIME = 1,
        NONE = 2,
    }

    public EBillboardType eBillBoardType = EBillboardType.NONE;
    public EFlickerType eFlickerType = EFlickerType.NONE;

    /// <summary>
    /// Whether it fades between its own opacity and <see cref="fTargetAlpha"/> instead of switching on and off.
    /// </summary>
    public bool bUseAlpha;

    /// <summary>Whether it is fading from <see cref="fTargetAlpha"/> to its own opacity.</summary>
    public bool bFadeIn;
    public float fTargetAlpha;

    /// <summary>Seconds between two changes.</summary>
    public float fCycleTime = 1;

    /// <summary>The maximum random difference from that time.</summary>
    public float fRandomCycleOffset = 0.5f;
    [Optional] public ModelRenderer? objRenderer;

    Quaternion qOriginRot;
    Material? material;
    float fOriginAlpha, fFlickerAddTime, fRealCycleTime;

    protected override void WhenStarted()
    {
        qOriginRot = Transform.Rotation;
        objRenderer ??= Get<ModelRenderer>();
        material = bUseAlpha ? objRenderer?.OwnMaterials().FirstOrDefault() : null;
        bUseAlpha = material is not null;
        fOriginAlpha = material?.Color.A ?? 1;
    }

    protected override void AfterFrame()
    {
        if (eBillBoardType != EBillboardType.NONE && Camera.Main is { } actionCamera)
            Face(actionCamera.Transform.Position);

        if (eFlickerType != EFlickerType.NONE)
            Flicker();
    }

    void Face(Vector3 camera)
    {
        var position = Transform.Position;
        Transform.LookAt(eBillBoardType switch
        {
            EBillboardType.X_AXIS => camera with { X = position.X },
            EBillboardType.Y_AXIS => camera with { Y = position.Y },
            _ => camera,
        });
        if (eBillBoardType != EBillboardType.LOOKAT)
            Transform.Rotation *= qOriginRot;
    }

    void Flicker()
    {
        var isRandom = eFlickerType == EFlickerType.RANDOM_TIME;
        if (!isRandom)
            fRealCycleTime = fCycleTime;

        fFlickerAddTime += Clock.Delta;
        if (fFlickerAddTime > fRealCycleTime)
        {
            fFlickerAddTime = 0;
            if (isRandom)
                fRealCycleTime = fCycleTime + (Random.Shared.NextSingle() * 2 - 1) * fRandomCycleOffset;

            if (bUseAlpha)
                bFadeIn = !bFadeIn;
            else
                objRenderer?.Enabled = !objRenderer.Enabled;
        }

        if (material is null)
            return;

        var passed = fRealCycleTime > 0 ? Math.Clamp(fFlickerAddTime / fRealCycleTime, 0, 1) : 1;
        var alpha = bFadeIn
            ? float.Lerp(fTargetAlpha, fOriginAlpha, passed)
            : float.Lerp(fOriginAlpha, fTargetAlpha, passed);
        material.Color = material.Color.WithAlpha(alpha);
        // Transparent materials use this value.
        material.SetNumber("_Alpha", alpha);
    }
}
