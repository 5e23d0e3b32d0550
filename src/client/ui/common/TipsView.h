// A short text that floats above everything for a few seconds, also while the game is paused. A new tip replaces the
// visible one and all queued ones.
#pragma once

#include "client/ui/common/FGUIBase.h"

#include <deque>
#include <string>

namespace platform::ui::General {
class UI_TipsWnd;
}

namespace client {

class TipsView : public FGUIBase {
public:
    using Texts = std::deque<std::string>;

    static void ShowTips(std::string text);
    // One after the other.
    static void ShowTipsByMultiple(Texts texts);

    bool OnEscapeButtonDown() override { return true; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;

    void SetDisplay(const std::string& text);
    void StartShowing(Texts texts);
    Task<> Display(Texts texts);
    Task<> HideTips();
    void Put(const std::string& text);

    Maybe<ui::General::UI_TipsWnd> main_;
    Task<> task_;
};

} // namespace client
