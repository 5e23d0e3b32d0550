// Up to four lines of narration that fade in one after the other on a dark screen. A tap then continues the story.
#pragma once

#include "client/ui/common/FGUIBase.h"

#include <array>
#include <vector>

namespace platform::ui::BattleInside {
class UI_NarrateItem;
class UI_StoryNarrate;
} // namespace platform::ui::BattleInside

namespace client {

class StoryNarrateView final : public FGUIBase {
public:
    // An open narration is replaced, and its background stays.
    static void Show(const std::vector<int32_t>& textIDs);
    // Fades out and continues the story.
    static void Close();

    bool OnEscapeButtonDown() override { return true; }

private:
    enum class State { Revealing, WaitClick, WaitFadeout };

    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void Init(const std::vector<int32_t>& textIDs, bool fadesIn);
    void NextItem();
    void FadeOutAndClose();

    Maybe<ui::BattleInside::UI_StoryNarrate> main_;
    std::array<Maybe<ui::BattleInside::UI_NarrateItem>, 4> items_;
    size_t count_ = 0;
    size_t curIndex_ = 0; // the lines that have started
    State state_ = State::Revealing;
};

} // namespace client
