// The last screen inside a run: victory, or the reasons for a defeat. A tap ends the run, which leads to the
// settlement.
#pragma once

#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"

#include <vector>

namespace config {
struct LevelDefine;
}
namespace platform::ui::BattleInside {
class UI_BattleResultWnd;
}

namespace client {

class BattleResultView final : public FGUIBase {
public:
    // AdventureController::IsPassed decides the page. After a defeat, `heroIDs` are the player's own heroes that
    // fought. Returns false if the view can't be opened.
    static bool Show(std::vector<int32_t> heroIDs = {});

    bool OnEscapeButtonDown() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;

    void ShowVictory(const config::LevelDefine& level);
    void ShowDefeat(const config::LevelDefine& level, const std::vector<int32_t>& heroIDs);
    Task<> NameWhoGaveUp();
    void OnScreenClicked();

    Maybe<ui::BattleInside::UI_BattleResultWnd> main_;
    HostedEffect passedEffect_;
    bool screenClicked_ = false;
};

} // namespace client
