#include "client/ui/common/FGUIBase.h"
#include "framework/mvc/Registry.h"
#include "platform/time/Waits.h"
#include "ui/BattleInside.h"

namespace client {

// A tip in the middle of the screen. Its parameter is the time that it stays, in seconds of the game's time.
class GuideTips_MidView final : public FGUIBase {
public:
    bool OnEscapeButtonDown() override { return true; }

private:
    void OnShow() override {
        const auto main = ContentPanel()->As<ui::BattleInside::UI_GuideTips_Mid>();
        main->m_disappear->Stop();
        main->m_show->Play();
        const auto disappear = [this, main] { main->m_disappear->Play(Bind<&GuideTips_MidView::CloseSelf>(this)); };
        close_ = CallLater(Param<float>(0), Bind(this, disappear));
    }
    void OnHide() override { close_.Cancel(); }

    Subscription close_; // showing the tip again starts anew
};

VIEW(GuideTips_MidView)

} // namespace client
