// The publisher's terms, shown on the first start. Refusing them quits the game.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::PreLoad {
class UI_ExplainUI;
}
namespace protocol {
struct Legal;
}

namespace client {

class ExplainView final : public FGUIBase {
public:
    using FGUIBase::Show;
    static void Show(const protocol::Legal& legal, Action onAgreeCall, Action onRefuseCall);
    bool OnEscapeButtonDown() override { return true; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnAgreeBtnClicked();
    void OnRefuseBtnClicked();
    static void OnClickLink(ui::EventContext& context);

    Maybe<ui::PreLoad::UI_ExplainUI> main_;
};

} // namespace client
