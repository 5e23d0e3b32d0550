// The pop-ups of a run's tutorial. Guide trees open and close them through ComplexShows, which also fills in their text
// and picture.
#include "client/ui/battle/HudEvents.h"
#include "client/ui/battle/hud/WorldAnchor.h"
#include "client/ui/common/FGUIBase.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "platform/loop/Loop.h"
#include "ui/BattleInside.h"

namespace client {

class GuidePopup_0View : public FGUIBase {
public:
    bool OnEscapeButtonDown() override { return true; }
};
VIEW(GuidePopup_0View)

class GuidePopup_1View final : public GuidePopup_0View {};
VIEW(GuidePopup_1View)

// Its text can follow a point of the scene.
class GuidePopup_2View final : public GuidePopup_0View {
private:
    void OnShow() override {
        GuidePopup_0View::OnShow();
        Shown().Add(EventDispatcher::Listen(EventDef::BindGuideTextPosition, Bind(this, [this](Vector3 position) {
                                                follow_ = Loop::On(
                                                    Phase::Late, Bind(this, [this, position] { PlaceText(position); }));
                                            })));
    }
    void OnHide() override {
        follow_.Cancel();
        GuidePopup_0View::OnHide();
    }
    void PlaceText(Vector3 position) {
        const Maybe<ui::Component> pane = ContentPanel();
        pane->As<ui::BattleInside::UI_GuidePopup_2>()->m_text->SetPosition(WorldAnchor::Project(position, *pane));
    }

    Subscription follow_;
};
VIEW(GuidePopup_2View)

} // namespace client
