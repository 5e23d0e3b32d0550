// Lies over the show of a draw: a button that skips it, then the results, with a button to draw again.
#pragma once

#include "client/ui/common/FGUIBase.h"

#include <vector>

namespace platform::ui::Gacha {
class UI_GachaResultSlot;
class UI_GachaResultView;
} // namespace platform::ui::Gacha

namespace client {

// Also the pages of the window.
enum class GachaState : int32_t { PlayShow, PlayShowWithSkipBtn, PlayEnd, ShowResult };
BASE_ENUM(GachaState, PlayShow, PlayShowWithSkipBtn, PlayEnd, ShowResult)

class GachaResultView final : public FGUIBase {
public:
    static void Show();

    // The results can't be dismissed by accident.
    bool OnEscapeButtonDown() override { return false; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;

    void SetState(GachaState state);
    void Refresh();
    void RefreshGachaBtn();
    void RefreshGachaResult();
    bool IsRevealing() const;
    void DrawAgain();
    void CloseGachaView();

    Maybe<ui::Gacha::UI_GachaResultView> main_;
    std::vector<ui::Gacha::UI_GachaResultSlot*> slots_; // of several results
    GachaState state_{};
    int32_t costIndex_ = 0;
    Subscription skipWait_;
};

} // namespace client
