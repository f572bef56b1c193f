/*
 * Offers the tutorial's steps, its buttons and the stages of its match as public methods on one
 * panel. The bodies are empty, so a call returns at once: it changes no page, no field and nothing
 * in Tutorial, and the methods depend on no order of calls.
 */
namespace Ironveil.Client;

/// <summary>The instructor and the pages of the tutorial.</summary>
[Later]
public class Tutorial_Manager : UIBase
{
    public void Tutorial_NextStageOpen()
    {
    }

    public void Tutorial_WeaponShopEnd()
    {
    }

    /// <summary>Hides the guidance inside the shop, its second step.</summary>
    public void HideShopGuide()
    {
    }

    public void Survival_Tutorial()
    {
    }

    public void Tutorial_IngameInfo()
    {
    }

    public void IngameStageEnd()
    {
    }

    public void InstructorOff()
    {
    }

    public void OnClick_ShopBtn()
    {
    }

    public void OnClick_BackBtn()
    {
    }

    public void OnClick_EmblemTitle()
    {
    }

    public void Tutorial_emblem_Equip()
    {
    }

    public void Tutorial_title_Equip()
    {
    }

    public void StopTheTutorial()
    {
    }

    public void Btn_Continue()
    {
    }

    public void Btn_Stop()
    {
    }

    /// <summary>
    /// The number is neither read nor checked, so 0, a negative or a very large stage gives the
    /// same result.
    /// </summary>
    public void IngameStage(int stage)
    {
    }

    public void IngameStageSave()
    {
    }

    public void IngameExit()
    {
    }
}
