/*
 * Ties the controls of the settings window to the stored preferences in both directions: handlers
 * store a change at once, and Refresh sets the controls from what is stored. Plain on/off
 * preferences go through the Switches table; frame rate, resolution, quality, skill side and low
 * battery have handlers of their own. Low battery overrides three of the others together, so it
 * saves their values on the way in and writes them back on the way out.
 */
#include "client/features/hall/settings/views/GameSettingView.h"

#include "client/services/Prefs.h"
#include "client/ui/battle/HudEvents.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "platform/files/Preferences.h"
#include "ui/SettingsView.h"

namespace client {

VIEW(GameSettingView)

namespace {

using engine::GraphicsQuality;
using engine::ScreenResolution;
using ui::SettingsView::UI_GameSettingWnd;
using ui::SettingsView::UI_SelectBtn;

// A switch that stands for one preference and nothing else.
struct PreferenceSwitch {
    Maybe<UI_SelectBtn> UI_GameSettingWnd::*button;
    bool GameSetting::*setting;
    // The value of the preference at which the button is selected. With false, as for EffectMute,
    // a selected button stores false and a stored true shows the button unselected.
    bool isOnWhen = true;
    // Raised after the new value is stored, so a listener that reads the preference sees the
    // change. Null raises nothing.
    const Event<>* changed = nullptr;
};

constexpr PreferenceSwitch Switches[] = {
    {&UI_GameSettingWnd::m_SoundBtn, &GameSetting::EffectMute, false},
    {&UI_GameSettingWnd::m_MusicBtn, &GameSetting::MusicMute, false},
    {&UI_GameSettingWnd::m_BtnFixJoystick, &GameSetting::IsJoystickFixed},
    {&UI_GameSettingWnd::m_FigureBtn, &GameSetting::HideFigure, true, &EventDef::OnHideFigureChanged},
    {&UI_GameSettingWnd::m_StateBarBtn, &GameSetting::HideStateBar, true, &EventDef::OnHideStateBarChanged},
    {&UI_GameSettingWnd::m_DroppedBtn, &GameSetting::HideDropItem, true, &EventDef::OnHideDropItemChanged},
};

} // namespace

void GameSettingView::OnBind(ui::Component& pane) {
    main_ = pane.As<UI_GameSettingWnd>();
    for (const PreferenceSwitch& one : Switches) {
        const Maybe<UI_SelectBtn> button = (*main_).*one.button;
        // Captures the button and a copy of the table row but not the view, so this handler needs
        // no Bind.
        button->OnChanged().Set([button, one] {
            Prefs::Set(one.setting, button->IsSelected() == one.isOnWhen);
            if (one.changed) EventDispatcher::TriggerEvent(*one.changed);
        });
    }
    main_->m_LowBatteryBtn->OnChanged().Set(
        Bind(this, [this] { SetLowBattery(main_->m_LowBatteryBtn->IsSelected()); }));

    // Choosing one of the three by hand ends the low-battery mode and leaves the other two as they are.
    const auto endLowBattery = [this] {
        // Clears the flag directly, because SetLowBattery(false) would write the saved values over
        // the choice just made.
        Prefs::Set(&GameSetting::LowBatteryPattern, false);
        main_->m_LowBatteryBtn->SetSelected(false);
    };
    main_->m_FrameRateBtn->OnClick().Set(Bind(this, [this, endLowBattery] {
        SetFrameRate(main_->m_FrameRateBtn->IsSelected());
        endLowBattery();
    }));
    main_->m_ResolutionBtn->OnClick().Set(Bind(this, [this, endLowBattery] {
        Prefs::Set(&GameSetting::ScreenResolution,
                   main_->m_ResolutionBtn->IsSelected() ? ScreenResolution::High : ScreenResolution::Low);
        endLowBattery();
    }));
    // One handler serves the three quality buttons. It reads the controller and casts its index,
    // so the controller's pages must keep the order of GraphicsQuality.
    const Action setQuality = Bind(this, [this, endLowBattery] {
        Prefs::Set(&GameSetting::GraphicsQuality,
                   static_cast<GraphicsQuality>(main_->m_CtrlPictureQuality->SelectedIndex()));
        endLowBattery();
    });
    for (const auto& button :
         {main_->m_PictureQualityBtn_0, main_->m_PictureQualityBtn_1, main_->m_PictureQualityBtn_2})
        button->OnChanged().Set(setQuality);

    // The index is cast here too, so the pages must follow SpecialSkillPos. The event comes after
    // the store, for listeners that read the new side.
    const Action setSide = Bind(this, [this] {
        Prefs::Set(&GameSetting::SpecialSkillPos,
                   static_cast<SpecialSkillPos>(main_->m_CtrlSpecialSkillPos->SelectedIndex()));
        EventDispatcher::TriggerEvent(EventDef::SpecialSkillPosChanged);
    });
    main_->m_SpecialSkillPosBtn_0->OnChanged().Set(setSide);
    main_->m_SpecialSkillPosBtn_1->OnChanged().Set(setSide);
}

void GameSettingView::OnShow() {
    Refresh();
    // Comes after Refresh, so that a transition started by setting the buttons is stopped as well.
    for (const auto& button : {main_->m_SoundBtn, main_->m_MusicBtn, main_->m_LowBatteryBtn}) {
        button->m_Animal_On->Stop(true, true);
        button->m_Anima_Down->Stop(true, true);
    }
}

void GameSettingView::Refresh() {
    const GameSetting& settings = Prefs::Data();
    // The reverse of the handlers in OnBind: a switch whose isOnWhen is false is selected while
    // its preference is false.
    for (const PreferenceSwitch& one : Switches)
        ((*main_).*one.button)->SetSelected(settings.*one.setting == one.isOnWhen);
    main_->m_LowBatteryBtn->SetSelected(settings.LowBatteryPattern);
    main_->m_FrameRateBtn->SetSelected(settings.HighFPS);
    // The button has two states, so a resolution other than Low counts as high.
    main_->m_ResolutionBtn->SetSelected(settings.ScreenResolution != ScreenResolution::Low);
    main_->m_CtrlPictureQuality->SetSelectedIndex(static_cast<int>(settings.GraphicsQuality));
    main_->m_CtrlSpecialSkillPos->SetSelectedIndex(static_cast<int>(settings.SpecialSkillPos));
}

// The frame rate is kept in two places, which must agree; both the button and the low-battery mode
// therefore change it through this method.
void GameSettingView::SetFrameRate(bool isHigh) {
    Preferences::Set("_HIGH_FPS_", isHigh);
    Prefs::Set(&GameSetting::HighFPS, isHigh);
}

// What the player had chosen before comes back when the mode ends.
void GameSettingView::SetLowBattery(bool isOn) {
    const GameSetting& settings = Prefs::Data();
    // Saves only on the way into the mode. Switching it on when it is already on would replace the
    // player's own values with the low ones.
    if (isOn && !settings.LowBatteryPattern) {
        Preferences::Set("beforeLowBattery.resolution", static_cast<int32_t>(settings.ScreenResolution));
        Preferences::Set("beforeLowBattery.quality", static_cast<int32_t>(settings.GraphicsQuality));
        Preferences::Set("beforeLowBattery.highFPS", settings.HighFPS);
    }
    Prefs::Set(&GameSetting::LowBatteryPattern, isOn);
    // Gives the low value while the mode is on, else the saved one, with the usual one handed to
    // Get as the fallback. If High was saved, switching on yields Low and switching off yields
    // High again.
    const auto choose = [isOn](std::string_view name, auto low, auto usual) {
        return isOn ? low : static_cast<decltype(low)>(Preferences::Get(name, static_cast<int32_t>(usual)));
    };
    Prefs::Set(&GameSetting::ScreenResolution,
               choose("beforeLowBattery.resolution", ScreenResolution::Low, ScreenResolution::High));
    Prefs::Set(&GameSetting::GraphicsQuality,
               choose("beforeLowBattery.quality", GraphicsQuality::Low, GraphicsQuality::Middle));
    SetFrameRate(choose("beforeLowBattery.highFPS", false, true));
    // Brings the resolution, quality and frame rate controls in line with the values just written.
    Refresh();
}

} // namespace client
