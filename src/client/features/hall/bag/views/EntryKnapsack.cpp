/*
 * Opens the bag on a click, hides the button while NewFeatureUnlockController reports that it is
 * showing this entry, and keeps the red dot's subscription in dot_ for as long as the entry needs
 * it.
 */
#include "client/features/hall/bag/views/EntryKnapsack.h"

#include "client/features/hall/bag/views/KnapsackView.h"
#include "client/features/hall/home/views/RedDotBinding.h"
#include "client/features/hall/newfeatures/NewFeatureUnlockController.h"
#include "framework/reddot/RPath.h"
#include "platform/ui/Completion.h"

namespace platform::ui::General {

COMPONENT(UI_EntryKnapsack)

void UI_EntryKnapsack::Init() {
    OnClick().Set([] { client::KnapsackView::Show(); });
    SetVisible(!client::NewFeatureUnlockController::Instance().IsShow("EntryKnapsack"));
    dot_ = client::BindRedDot(framework::RPath::Knapsack, m_CtrlRedPoint);
}

} // namespace platform::ui::General
