#include "client/features/shop/gacha/views/GachaEffectMainView.h"

#include "base/MainThread.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/shop/gacha/GashaponController.h"
#include "client/features/shop/gacha/GashaponPool.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Transition.h"
#include "ui/Gacha.h"

namespace client {

VIEW(GachaEffectMainView)

void GachaEffectMainView::Show(Action closeCall) {
    UIManager::Instance().Show<GachaEffectMainView>(std::move(closeCall));
}

void GachaEffectMainView::OnShow() {
    closeCall_ = Param<Action>(0);
    if (const auto pool = GashaponController::Instance().CurSelectedPool())
        SelectPage(ContentPanel()->GetController("CtrlPoolType"), pool->Type());
    const auto machine = ContentPanel()->GetTransition("Anim_Gacha");
    machine->Play(Bind(this, [this, machine] {
        machine->RecoverStateFromRestoreTargetState();
        CloseSelf();
    }));
}

void GachaEffectMainView::CloseSelf() {
    if (const Action call = std::exchange(closeCall_, {})) call();
    FGUIBase::CloseSelf();
}

// The player was sent elsewhere: the results follow as soon as the windows have closed.
void GachaEffectMainView::OnHide() {
    if (closeCall_) MainThread::Post(std::exchange(closeCall_, {}));
}

} // namespace client
