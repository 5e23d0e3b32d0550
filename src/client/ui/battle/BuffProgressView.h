// The upright bar at the right of the battle screen: how many layers of a building buff the hero carries.
#pragma once

#include "client/ui/common/FGUIBase.h"
#include "platform/tween/Tween.h"

namespace battle {
class IBuffInfo;
struct BuffData;
} // namespace battle
namespace platform::ui::BattleInside {
class UI_BuffProgressWnd;
}

namespace client {

class BuffProgressView final : public FGUIBase {
public:
    static void Show();

    // `create`: a layer was added, not removed.
    void ShowLayers(const battle::BuffData& buff, int32_t count, bool create);
    bool OnEscapeButtonDown() override { return true; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnUpdateBuffProgress(battle::IBuffInfo* buff, bool create);
    void PlayWarnings(float nearness);
    void SetHeight(float height);
    void StopTween();
    void HideBar();

    Maybe<ui::BattleInside::UI_BuffProgressWnd> main_;
    Ref<Tween> tweener_;
    float initHeight_ = 0;
    bool hasWarnedNear_ = false;
    bool hasWarnedFull_ = false;
};

} // namespace client
