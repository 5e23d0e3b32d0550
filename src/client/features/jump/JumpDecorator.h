// A row that names a source of an item and leads there when it is tapped.
//
//   ComponentDecorator::Create<JumpDecorator>(list->AddItemFromPool(UI_GoodsMsgWndJumper::URL))->Init(link);
#pragma once

#include "client/ui/common/ComponentDecorator.h"
#include "config/records/UIJumpWnd.h"

namespace client {

class JumpDecorator : public ComponentDecorator {
public:
    // Runs after each tap, also if the target is locked.
    Action OnJump;

    void Init(const config::UIJumpWnd& jumpWnd);
    void RefreshView();

private:
    void OnInitializeComponent() override;

    Maybe<ui::Controller> hasJumpPage_;
    Maybe<ui::Controller> unlock_;
    Maybe<ui::Element> name_;
    config::UIJumpWnd jumpWnd_;
};

} // namespace client
