using System.Collections;
using System.Globalization;

namespace Ironveil.Client;

/// <summary>Uses several pieces of a consumable, with one request for each.</summary>
public sealed class Popup_ItemUse : UIBase
{
    /// <summary>How long a held button waits before its first step, its second, and all others, in seconds.</summary>
    static readonly double[] Pauses = [0.3, 1, 0.1];

    public Image Imagesprite = null!;
    public new Text Name = null!;
    public Text CountText = null!;

    [NotStored] public int itemCode;

    /// <summary>The number of pieces that are still to be used.</summary>
    [NotStored] public uint useCount;
    [NotStored] public uint Max;
    [NotStored] public SceneObject? Caller;

    /// <summary>Changes the number while the plus or minus button is held. It doesn't use anything.</summary>
    Routine? useItem;

    public void GetInfo(int cid, SceneObject row, uint count)
    {
        itemCode = cid;
        Caller = row;
        Max = count;
        var look = ItemLook.Consumable((uint)cid);
        Name.Value = look.Name;
        Imagesprite.Sprite = look.Picture;
        SetCount(1);
        UIManager.instance.StopWaiting();
    }

    void SetCount(long count)
    {
        useCount = (uint)Math.Clamp(count, 0, Max);
        CountText.Value = useCount.ToString(CultureInfo.InvariantCulture);
    }

    public void countButtonTouch(bool isAdd) => SetCount(useCount + (isAdd ? 1L : -1L));

    /// <summary>Called when the plus button is pressed or released.</summary>
    public void OnTouchingOKButton() => Repeat(true);

    public void OffTouchingOKButton() => useItem?.Stop();

    /// <summary>Called when the minus button is pressed or released.</summary>
    public void OnTouchingCansleButton() => Repeat(false);

    public void OffTouchingCansleButton() => useItem?.Stop();

    void Repeat(bool isAdd)
    {
        useItem?.Stop();
        useItem = StartRoutine(KeepCounting(isAdd));
    }

    IEnumerator KeepCounting(bool isAdd)
    {
        for (var step = 0; ; step = Math.Min(step + 1, Pauses.Length - 1))
        {
            yield return Wait.Seconds(Pauses[step]);
            countButtonTouch(isAdd);
        }
    }

    public void useButtonTouch()
    {
        // The player is still holding the plus or minus button.
        if (useItem is { IsRunning: true })
            return;

        if (useCount > 0)
            Item_Inentory.Use((uint)itemCode, Caller);
        else
            CloseButtonTouch();
    }

    /// <summary>Called when a piece was used: continues with the next.</summary>
    public void SubtractionCout()
    {
        // Each request gets the full timeout of the busy popup.
        UIManager.instance.StopWaiting();
        SetCount(useCount - 1L);
        if (useCount > 0)
        {
            Item_Inentory.Use((uint)itemCode, Caller);
            return;
        }

        InventoryTexts.ShowMessage(InventoryTexts.Use, InventoryTexts.Used);
        OnClose();
    }

    public void CloseButtonTouch()
    {
        UIManager.instance.StopWaiting();
        OnClose();
    }
}
