#include "client/ui/common/kit/EntryKnapsack.h"

#include "base/NotBuilt.h"
#include "framework/mvc/UIID.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Completion.h"

namespace platform::ui::General {

COMPONENT(UI_EntryKnapsack)

void UI_EntryKnapsack::Init() {
    OnClick().Set([] { framework::UIManager::Instance().Show(framework::UIID::KnapsackView); });
    const bool isBeingUnlocked = base::NotBuilt("NewFeatureUnlockController.IsShow");
    SetVisible(!isBeingUnlocked);
}

} // namespace platform::ui::General
