// A burst of spectators' comments that scroll across the screen in waves. The view closes after the last one.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace config {
struct BulletCommentDefine;
}
namespace platform::ui::BattleInside {
class UI_BulletCommentView;
}

namespace client {

class BulletCommentView final : public FGUIBase {
public:
    // A row of the table BulletComment. A burst that is still running goes on beside the new one.
    static void Show(int32_t id);

    bool OnEscapeButtonDown() override { return true; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    Task<> PlayBurst(int32_t id);
    void SendWave(const config::BulletCommentDefine& define, int32_t quantity);
    Task<> SendComment(float y, float speed, int32_t textID);
    Task<> CloseWhenDone();

    Maybe<ui::BattleInside::UI_BulletCommentView> main_;
    std::vector<Ref<ui::Element>> flying_;
    int32_t sendingBursts_ = 0;
};

} // namespace client
