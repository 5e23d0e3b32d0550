#include "client/ui/common/ClickMaskWnd.h"

#include "base/Logger.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Component.h"

namespace client {

namespace {

int32_t clickMaskHolds = 0;

} // namespace

VIEW(ClickMaskWnd)

void ClickMaskWnd::Show() {
    UIManager::Instance().Show<ClickMaskWnd>();
}

void ClickMaskWnd::Close() {
    if (clickMaskHolds == 0 && UIManager::HasInstance()) UIManager::Instance().Close<ClickMaskWnd>();
}

Subscription ClickMaskWnd::ShowWhile() {
    Show();
    clickMaskHolds++;
    return Subscription([] {
        clickMaskHolds--;
        Close();
    });
}

void ClickMaskWnd::OnBind(ui::Component& pane) {
    pane.OnClick().Set([] { GAME_LOG("ClickMaskWnd遮挡了点击！！！"); });
}

} // namespace client
