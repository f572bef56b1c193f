using System.Collections;
using System.Globalization;

namespace Ironveil.Client;

/// <summary>The player's points and grenades in the event mode.</summary>
public class GrenadeModeUI : Component
{
    /// <summary>One kind of grenade in the panel.</summary>
    public class GrenadeItem : Component
    {
        public SceneObject mainObj = null!;
        public Image picture = null!;

        /// <summary>The frame of the selected grenade.</summary>
        public SceneObject selectObj = null!;

        /// <summary>Covers the grenade until the next throw.</summary>
        public SceneObject coolTimeObj = null!;
        public Image coolTimeImg = null!;
        public Text coolTimeTxt = null!;
        public Text bulletTxt = null!;

        /// <summary>Covers a grenade that was not bought.</summary>
        public SceneObject noneObj = null!;
        public SceneObject purchaseObj = null!;
    }

    /// <summary>In points.</summary>
    public const int CRAZYMONKEYPRICE = 300, SICKSHEEPPRICE = 700, DEATHGRENADEPRICE = 1000;

    /// <summary>Indexed by <see cref="GrenadeType"/>.</summary>
    public GrenadeItem[] grenadeItem = [];
    public Text uiPoint = null!;

    /// <summary>The shop. It is shown while its button is held, or between two presses of its key.</summary>
    public SceneObject infoPopup = null!;
    public GrenadeOffer[] offers = [];

    /// <summary>The selected grenade.</summary>
    int curGrenadeIdx;

    static Character? LocalPlayer => Character.MyPlayer.OrNull();

    protected override void WhenStarted() => Init();

    protected override void EveryFrame()
    {
        var shop = infoPopup.Get<FreePointer>()!;
        var isKeyPressed = shop.CanToggle && InputManager.GetKeyDown(KeyEvent.WeaponData);
        if (isKeyPressed || shop.Take(Key.Escape))
        {
            infoPopup.SetActive(!infoPopup.Active);
            return;
        }

        // While the shop is open, the digit keys buy. The first kind is free, so the key 1 does nothing.
        var kind = shop.TakeChoice(grenadeItem.Length);
        if (kind > 0)
            OnClick_Purchase(kind);
    }

    public void Init()
    {
        OnClick_Grenade(0);
        infoPopup.SetActive(false);
        for (var i = 0; i < grenadeItem.Length; i++)
        {
            var name = GrenadeRules.EventGrenades[i];
            grenadeItem[i].picture.Sprite = InGameUI.instance?.GetShopImage("Weapon", name, isShop: false);
        }

        // The first kind of grenade is free. All others must be bought.
        foreach (var item in grenadeItem.AsSpan(1))
        {
            item.noneObj.SetActive(true);
            item.purchaseObj.SetActive(false);
            item.coolTimeObj.SetActive(false);
            item.bulletTxt.Value = "-";
        }

        RefreshPoint();
    }

    /// <summary>Marks a grenade as selected.</summary>
    public void OnClick_Grenade(int index)
    {
        const float selectedHeight = 10;
        curGrenadeIdx = index;
        for (var i = 0; i < grenadeItem.Length; i++)
        {
            var position = grenadeItem[i].mainObj.Transform.LocalPosition;
            position.Y = i == index ? selectedHeight : 0;
            grenadeItem[i].mainObj.Transform.LocalPosition = position;
            grenadeItem[i].selectObj.SetActive(i == index);
        }
    }

    /// <summary>Enables the grenades that the player can pay for.</summary>
    void CheckPurchase()
    {
        for (var i = 1; i < grenadeItem.Length; i++)
        {
            var item = grenadeItem[i];
            var state = LocalPlayer?.m_event;
            var canPay = state is not null && state.Point >= state.GrenadeInfos[i].Price;
            item.purchaseObj.SetActive(canPay && item.noneObj.Active);
            if (state is not null)
                offers[i - 1].Show(i, state, item.picture.Sprite);
        }
    }

    public void RefreshPoint()
    {
        uiPoint.Value = (LocalPlayer?.m_event.Point ?? 0).ToString(CultureInfo.InvariantCulture);
        CheckPurchase();
    }

    public void OnClick_Purchase(int index)
    {
        if (index <= 0 || !grenadeItem[index].noneObj.Active || LocalPlayer?.m_event.Buy((GrenadeType)index) != true)
            return;

        grenadeItem[index].noneObj.SetActive(false);
        infoPopup.SetActive(false);
        RefreshPoint();
        SetBulletCount();
    }

    /// <summary>
    /// Shows how many grenades of each kind the player has: one of each that was bought, because throwing doesn't use
    /// it up. If the player has none of the selected kind, this selects the free one.
    /// </summary>
    public void SetBulletCount()
    {
        if (LocalPlayer?.Inven is not { } inventory)
            return;

        for (var i = 1; i < grenadeItem.Length; i++)
        {
            if (inventory.Weapons[i].OrNull() is not { } grenade)
                continue;

            grenadeItem[i].bulletTxt.Value = grenade.CurrentMagazine.ToString(CultureInfo.InvariantCulture);
            if (grenade.CurrentMagazine == 0 && i == curGrenadeIdx)
                OnClick_Grenade(0);
        }
    }

    /// <summary>Called when the player has thrown a grenade. Starts its cooldown.</summary>
    public void ThrowGrenade(int index)
    {
        SetBulletCount();
        if (LocalPlayer?.m_event is { } state)
            StartRoutine(CoolDown(grenadeItem[index], state.GrenadeInfos[index].CoolTime));
    }

    /// <param name="duration">In seconds.</param>
    static IEnumerator CoolDown(GrenadeItem item, float duration)
    {
        item.coolTimeObj.SetActive(true);
        for (var elapsed = Clock.Delta; elapsed < duration; elapsed += Clock.Delta)
        {
            item.coolTimeImg.FillAmount = elapsed / duration;
            item.coolTimeTxt.Value = (duration - elapsed).ToString("0.0", CultureInfo.InvariantCulture);
            yield return null;
        }

        item.coolTimeTxt.Value = "0.0";
        item.coolTimeImg.FillAmount = 1;
        item.coolTimeObj.SetActive(false);
    }

    public void InfoPointerDown() => infoPopup.SetActive(true);

    public void InfoPointerUp() => infoPopup.SetActive(false);
}
