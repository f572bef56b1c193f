using System.Globalization;

namespace Ironveil.Client;

/// <summary>A slider from 0 to 1 that is displayed as a number, with a step button at each end.</summary>
public class OptionSliderBar : Component
{
    public Slider slider = null!;
    public Text sliderText = null!;

    /// <summary>
    /// Whether only multiples of <see cref="SliderValueinterval"/> are possible on the displayed scale.
    /// </summary>
    public bool UseSliderInterval;

    [NotStored, Unused] public Lobby_OptionUI? optionUI;

    /// <summary>Called with the value from 0 to 1 after every change.</summary>
    [NotStored] public Lobby_OptionUI.GetFloatValueTodo? valueChangDo;

    /// <summary>The displayed value for 1.</summary>
    public float Max = 100;

    /// <summary>The step of the buttons, on the scale from 0 to 1.</summary>
    public float ButtonValue = 0.1f;

    /// <summary>Added to the displayed number.</summary>
    public float ShowAdd;
    public int SliderValueinterval = 5;

    protected override void WhenCreated() => optionUI = SceneObject.Find("Lobby_OptionUI")?.Get<Lobby_OptionUI>();

    protected override void WhenEnabled() => GetValueToChange();

    protected override void EveryFrame()
    {
        if (UseSliderInterval)
            slider.Value = processValue(slider.Value);
    }

    /// <summary>Called when the slider was moved.</summary>
    public void OnValueChang() => GetValueToChange();

    public void GetValueToChange()
    {
        sliderText.Value = (slider.Value * Max + ShowAdd).ToString("F0", CultureInfo.InvariantCulture);
        valueChangDo?.Invoke(slider.Value);
    }

    /// <summary>Called when one of the step buttons was clicked.</summary>
    public void sliderButtonClick(bool isAdd)
    {
        Setslider(slider.Value + (isAdd ? ButtonValue : -ButtonValue));
    }

    /// <summary>Sets a value from 0 to 1.</summary>
    public void Setslider(float input)
    {
        slider.SetWithoutNotify(Math.Clamp(UseSliderInterval ? processValue(input) : input, 0, 1));
        GetValueToChange();
    }

    /// <summary>Rounds a value down to a multiple of the interval.</summary>
    public float processValue(float intput)
    {
        // Rounding errors can put a multiple slightly below its exact value.
        var shown = (int)(intput * Max + 0.1f);
        return shown / SliderValueinterval * SliderValueinterval / Max;
    }
}
