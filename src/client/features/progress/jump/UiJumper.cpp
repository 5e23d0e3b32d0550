#include "client/features/progress/jump/UiJumper.h"

#include "client/app/Stages.h"
#include "client/features/progress/jump/Jumper.h"
#include "client/services/NamedSteps.h"
#include "client/ui/common/MessageBoxView.h"
#include "framework/mvc/UIManager.h"

namespace client {

namespace {

// Also while the results are shown: they lead to the hall, so nothing may close them.
bool IsInRun() {
    return IsInBattleStage() || IsInBattleBalanceStage();
}

} // namespace

bool UiJumper::IsJumpable(const config::UIJumpWnd& jumpWnd) {
    return JumperFactory::Generate(jumpWnd).IsUnlocked(jumpWnd) && !IsInRun();
}

bool UiJumper::Jump(const config::UIJumpWnd& link) {
    const config::UIJumpWnd jumpWnd = link; // the caller's may belong to a window that closes now
    const Jumper& jumper = JumperFactory::Generate(jumpWnd);
    if (!IsJumpable(jumpWnd)) {
        if (IsInRun())
            MessageBoxView::ShowTips(config::MessageType::CantUseQuickJumpInFight);
        else
            jumper.ShowLockTips(jumpWnd);
        return false;
    }
    if (IsInHallStage() && jumper.CloseAllWnd) UIManager::Instance().CloseCurrentAllUIAboveHall();
    RunSteps({"GashaponController.LeaveScene"});
    jumper.JumpWnd(jumpWnd);
    return true;
}

} // namespace client
