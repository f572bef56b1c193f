/*
 * Holds the display objects for the points and the grenades, with one GrenadeItem for each slot,
 * indexed by the grenade's type.
 */
namespace Ironveil.Client;

/// <summary>Points and grenades of the event mode.</summary>
[Later]
public class GrenadeModeUI : Component
{
    [TemplateData]
    public class GrenadeItem
    {
        /// <summary>
        /// The null! only quiets the compiler: these references are null until something assigns
        /// them. The grenadeItem array starts empty instead, so even index 0 is out of range before
        /// it is filled.
        /// </summary>
        public SceneObject mainObj = null!;
        public SceneObject selectObj = null!;
        public SceneObject coolTimeObj = null!;
        public Image coolTimeImg = null!;
        public Text coolTimeTxt = null!;
        public Text bulletTxt = null!;
        public SceneObject noneObj = null!;
        public SceneObject purchaseObj = null!;
    }

    /// <summary>By <see cref="GrenadeType"/>.</summary>
    public GrenadeItem[] grenadeItem = [];
    public Text uiPoint = null!;
    public SceneObject infoPopup = null!;

    public void Init()
    {
    }

    public void RefreshPoint()
    {
    }

    public void ThrowGrenade(int index)
    {
    }

    public void OnClick_Grenade(int index)
    {
    }

    public void SetBulletCount()
    {
    }

    public void OnClick_Purchase(int index)
    {
    }

    public void InfoPointerDown()
    {
    }

    public void InfoPointerUp()
    {
    }
}
