// A row that names a source of an item and leads there when it is tapped.
//
//   JumpDecoratorFactory::Generate(*list, UI_GoodsMsgWndJumper::URL)->Init(link);
#pragma once

#include "client/ui/common/ComponentDecorator.h"
#include "config/records/UIJumpWnd.h"

namespace platform::ui {
class List;
}

namespace client {

class JumpDecorator : public ComponentDecorator {
public:
    // Runs after each tap on a source with a window, also if that is locked.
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

struct JumpDecoratorFactory {
    // Appends a row of that item to the list, from the list's pool.
    static Ref<JumpDecorator> Generate(ui::List& list, std::string_view url);
};

} // namespace client
