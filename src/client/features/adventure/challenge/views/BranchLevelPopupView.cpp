#include "client/features/adventure/challenge/views/BranchLevelPopupView.h"

#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/views/LevelStart.h"
#include "client/run/ScopedPause.h"
#include "config/List.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/BattleInside.h"

namespace client {

VIEW(BranchLevelPopupView)

void BranchLevelPopupView::Show(int32_t levelID) {
    if (!AdventureController::Instance().GetLevelData(levelID)->Descs().empty())
        UIManager::Instance().Show<BranchLevelPopupView>(levelID);
}

void BranchLevelPopupView::OnShow() {
    using namespace ui::BattleInside;
    Shown().Add(ScopedPause::Hold());
    const auto level = AdventureController::Instance().GetLevelData(Param<int32_t>(0));
    LevelStart::FillDescs<UI_BranchLevelDescItem>(ContentPanel()->As<UI_BranchLevelPopupWnd>()->m_List, *level);
}

} // namespace client
