/*
 * Fills a list row from a jump link and connects its tap to UiJumper. Init keeps its own copy of
 * the link, so RefreshView can redraw the lock state later without the caller's record.
 */
#include "client/features/progress/jump/JumpDecorator.h"

#include "client/features/progress/jump/UiJumper.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/ui/Controller.h"
#include "platform/ui/List.h"

namespace client {

void JumpDecorator::OnInitializeComponent() {
    hasJumpPage_ = GetController("ctrlHasJumpPage");
    unlock_ = GetController("CtrlUnlock");
    name_ = GetComponent<ui::Element>("txtName");
}

void JumpDecorator::Init(const config::UIJumpWnd& jumpWnd) {
    jumpWnd_ = jumpWnd;
    RefreshView();
    // The handler captures nothing and reads jumpWnd_ at tap time, so a later Init on the same row
    // also changes where a tap leads.
    SetOnClicked([](ComponentDecorator& tapped) {
        const Ref<JumpDecorator> self = &static_cast<JumpDecorator&>(tapped); // the jump may close its window
        if (self->jumpWnd_.WndType == config::UIJumpWndType::None) return;
        UiJumper::Jump(self->jumpWnd_);
        if (const Action onJump = self->OnJump) onJump();
    });
}

void JumpDecorator::RefreshView() {
    name_->SetText(LocalizedStr(jumpWnd_.UIJumpTitle));
    hasJumpPage_->SetSelectedPageSilently(jumpWnd_.WndType != config::UIJumpWndType::None ? "Yes" : "No");
    // The bool serves as page index: 1 if the link can be followed now, else 0.
    unlock_->SetSelectedIndexSilently(UiJumper::IsJumpable(jumpWnd_));
}

Ref<JumpDecorator> JumpDecoratorFactory::Generate(ui::List& list, std::string_view url) {
    return ComponentDecorator::Create<JumpDecorator>(list.AddItemFromPool(url));
}

} // namespace client
