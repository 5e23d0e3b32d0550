/*
 * Fills the tip of a resource bar and keeps it within the screen. RefreshView chooses between
 * plain text, a full notice and two countdowns, and can be called repeatedly to keep the times
 * current. ResetPosition relies on the pivot that Init sets.
 */
#include "client/features/items/topbar/views/FodderTips.h"

#include "client/ui/common/UiToolkitExtension.h"
#include "platform/ui/Completion.h"
#include "platform/ui/Root.h"

namespace platform::ui::General {

COMPONENT(UI_FodderTips)

void UI_FodderTips::Init(Ref<client::GeneralBarHelper> helper) {
    helper_ = std::move(helper);
    // With the pivot at half the width, x is the tip's centre, which the sums in ResetPosition
    // count on.
    SetPivot({0.5f, 0}, true);
}

void UI_FodderTips::RefreshView() {
    if (!helper_) return;
    if (!helper_->Recovers()) {
        m_ctrlTextType->SetSelectedPage("Normal");
        m_txtNormal->SetText(helper_->Tips());
        return;
    }
    const std::optional<int32_t> max = helper_->MaxNum();
    // Holding more than the maximum also counts as full.
    if (max && helper_->Num() >= *max) {
        const bool isEnergy = helper_->Stuff().ID == static_cast<int32_t>(config::Token::Energy);
        m_ctrlTextType->SetSelectedPage("EnergyFull");
        m_CtrlType->SetSelectedPage(isEnergy ? "Energy" : "AdvancedEnergy");
        return;
    }
    m_ctrlTextType->SetSelectedPage("EnergyNotFull");
    client::UiToolkitExtension::RefreshValues(
        m_txtEnergyNotFull, {{"time", helper_->NextRecoverTime()}, {"alltime", helper_->AllRecoverTime()}});
}

void UI_FodderTips::ResetPosition() {
    const float half = Width() / 2;
    const float usual = Width() / 4;
    const float onScreen = Parent()->LocalToRoot({usual, 0}).x;
    // At a width of 200 the centre needs 100 on either side. A centre at 80 would put the left
    // edge at -20, so the usual place is given up.
    if (onScreen < half)
        SetX(Parent()->X() + half);
    else if (onScreen + half > Root::Inst().Width())
        SetX(Parent()->RootToLocal({Root::Inst().Width(), 0}).x - half);
    else
        SetX(usual);
}

} // namespace platform::ui::General
