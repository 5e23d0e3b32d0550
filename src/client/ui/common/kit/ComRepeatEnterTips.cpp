/*
 * Fills the tips from a level's configuration and opens or closes the explanation with a switch on
 * the info button. Rfs may be called again for another level: it renews the texts but registers
 * the switch only once. Hiding the component also closes the explanation.
 */
#include "client/ui/common/kit/ComRepeatEnterTips.h"

#include "client/ui/common/SwitchManager.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/DataTableManager.h"
#include "config/GameDefEnumExtension.h"
#include "config/enums/Token.h"
#include "config/records/LevelDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/ui/Completion.h"

namespace platform::ui::General {

COMPONENT(UI_ComRepeatEnterTips)

void UI_ComRepeatEnterTips::Rfs(int32_t levelID) {
    const auto level = config::DataTableManager::Instance().ConfigData()->GetLevelByID(levelID);
    // An unknown level leaves the previous texts in place.
    if (!level) return;
    const std::string longer = framework::LocalizedStr(level->EnergyCostRepeatText);
    m_CtrlShowBtn->SetSelectedIndexSilently(longer.empty() ? 0 : 1);
    client::UiToolkitExtension::Refresh(m_TxtTips0,
                                        framework::LocalizedStr(config::GameDefEnumExtension::Text(level->EnergyType)));
    client::UiToolkitExtension::Set(m_TxtTips, longer);
    if (!switch_)
        switch_ =
            client::SwitchManager::Instance().Add(m_BtnInfo, Bind<&UI_ComRepeatEnterTips::OnBtnInfoChanged>(this));
}

void UI_ComRepeatEnterTips::Dispose() {
    // The switch's callback is bound to this component, so it is withdrawn before the base class
    // disposes of it.
    switch_.Cancel();
    Component::Dispose();
}

void UI_ComRepeatEnterTips::OnBtnInfoChanged(bool isOn) {
    m_CtrlShowTips->SetSelectedIndexSilently(isOn);
}

void UI_ComRepeatEnterTips::OnVisibleChanged() {
    Component::OnVisibleChanged();
    // The controller may still be null when the visibility changes.
    if (!IsVisible() && m_CtrlShowTips) OnBtnInfoChanged(false);
}

} // namespace platform::ui::General
