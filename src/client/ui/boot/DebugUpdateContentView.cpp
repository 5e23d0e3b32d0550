/*
 * Shows a developer a text with two buttons: yes closes the view and runs the given action, no
 * quits the game. Show passes both values through the UI manager, and the view reads them back by
 * position.
 */
#include "client/ui/boot/DebugUpdateContentView.h"

#include "client/app/Restart.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/PreLoad.h"

namespace client {

VIEW(DebugUpdateContentView)

void DebugUpdateContentView::Show(std::string content, Action confirmCall) {
    UIManager::Instance().Show<DebugUpdateContentView>(std::move(content), std::move(confirmCall));
}

void DebugUpdateContentView::OnBind(ui::Component& pane) {
    const auto main = pane.As<ui::PreLoad::UI_DebugUpdateContentWnd>();
    main->m_BtnYes->OnClick().Set(Bind<&DebugUpdateContentView::Confirm>(this));
    main->m_BtnNo->OnClick().Set(&QuitGame);
}

void DebugUpdateContentView::OnShow() {
    ContentPanel()->As<ui::PreLoad::UI_DebugUpdateContentWnd>()->m_ComContent->m_TxtContent->SetText(
        Param<std::string>(0));
}

void DebugUpdateContentView::Confirm() {
    // Taken out before CloseSelf, so the call below doesn't depend on the parameters of a closed
    // view.
    const Action confirmed = Param<Action>(1);
    CloseSelf();
    if (confirmed) confirmed();
}

} // namespace client
