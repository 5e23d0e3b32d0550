// A bar at the top of the screen that shows texts one after another and then closes.
//
//   GuideTips_TopView::Show("Pick up the coins", 3);
#pragma once

#include "base/Task.h"
#include "client/ui/common/FGUIBase.h"

#include <deque>

namespace platform::ui::BattleInside {
class UI_GuideTips_Top;
}

namespace client {

class GuideTips_TopView final : public FGUIBase {
public:
    static void Show(std::string_view text, float seconds);
    // Each text stays for a second while others wait, and the last one for its own time.
    void Enqueue(std::string_view text, float seconds);

    bool OnEscapeButtonDown() override { return true; }

private:
    struct TextTask {
        std::string text;
        float seconds;
    };

    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    Task<> PlayQueue();

    Maybe<ui::BattleInside::UI_GuideTips_Top> main_;
    std::deque<TextTask> queue_;
    bool isPlaying_ = false;
    bool isReplaced_ = false; // the current text gives way at once
};

} // namespace client
