/*
 * Opens the knapsack window on a tap, and hides the entry if NewFeatureUnlockController reports
 * "EntryKnapsack" as showing at the time of Init.
 */
#include "client/ui/common/kit/EntryKnapsack.h"

#include "client/features/newfeatures/NewFeatureUnlockController.h"
#include "framework/mvc/UIID.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Completion.h"

namespace platform::ui::General {

COMPONENT(UI_EntryKnapsack)

void UI_EntryKnapsack::Init() {
    OnClick().Set([] { framework::UIManager::Instance().Show(framework::UIID::KnapsackView); });
    SetVisible(!client::NewFeatureUnlockController::Instance().IsShow("EntryKnapsack"));
}

} // namespace platform::ui::General
