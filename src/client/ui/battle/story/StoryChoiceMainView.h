// The answers to a story's question. While the story is fast-forwarded, the first one is taken.
#pragma once

#include "client/ui/common/FGUIBase.h"

#include <vector>

namespace platform::ui::BattleInside {
class UI_StoryChoiceMain;
}

namespace client {

class StoryChoiceMainView final : public FGUIBase {
public:
    static void Show(const std::vector<int32_t>& optionTextIDs);

    bool OnEscapeButtonDown() override { return true; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void Answer(int32_t index);

    Maybe<ui::BattleInside::UI_StoryChoiceMain> main_;
};

} // namespace client
