using System.Globalization;

namespace Ironveil.Client;

/// <summary>A slider from 0 to 1 that is shown as a number, with a button for a step at each end.</summary>
public class OptionSliderBar : Component
{
    public Slider slider = null!;
    public Text sliderText = null!;

    /// <summary>Only multiples of <see cref="SliderValueinterval"/> on the shown scale.</summary>
    public bool UseSliderInterval;

    [NotStored] public Lobby_OptionUI? optionUI;

    /// <summary>Told the value, 0 to 1, after every change.</summary>
    [NotStored] public Lobby_OptionUI.GetFloatValueTodo? valueChangDo;

    /// <summary>What is shown for 1.</summary>
    public float Max = 100;

    /// <summary>A step of the buttons, in values from 0 to 1.</summary>
    public float ButtonValue = 0.1f;

    /// <summary>Added to the shown number.</summary>
    public float ShowAdd;
    public int SliderValueinterval = 5;

    protected override void WhenCreated() => optionUI = SceneObject.Find("Lobby_OptionUI")?.Get<Lobby_OptionUI>();

    protected override void WhenEnabled() => GetValueToChange();

    protected override void EveryFrame()
    {
        if (UseSliderInterval)
            slider.Value = processValue(slider.Value);
    }

    /// <summary>The slider moved.</summary>
    public void OnValueChang() => GetValueToChange();

    public void GetValueToChange()
    {
        sliderText.Value = (slider.Value * Max + ShowAdd).ToString("F0", CultureInfo.InvariantCulture);
        valueChangDo?.Invoke(slider.Value);
    }

    /// <summary>One of the buttons for a step.</summary>
    public void sliderButtonClick(bool isAdd)
    {
        Setslider(slider.Value + (isAdd ? ButtonValue : -ButtonValue));
    }

    /// <summary>Shows a value from 0 to 1.</summary>
    public void Setslider(float input)
    {
        slider.SetWithoutNotify(Math.Clamp(UseSliderInterval ? processValue(input) : input, 0, 1));
        GetValueToChange();
    }

    /// <summary>The multiple of the interval at or below a value.</summary>
    public float processValue(float intput)
    {
        // A value that lies on a multiple may come out a little below it.
        var shown = (int)(intput * Max + 0.1f);
        return shown / SliderValueinterval * SliderValueinterval / Max;
    }
}
