// Holds the speech bubbles of a story, one for each sentence.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace engine {
class Table;
}
namespace platform::ui::BattleInside {
class UI_DramaDialogBubble;
class UI_DramaDialogMain;
} // namespace platform::ui::BattleInside

namespace client {

struct DramaLine;

class DramaDialogMainView final : public FGUIBase {
public:
    static void ShowDramaDialog(const DramaLine& line);

    bool OnEscapeButtonDown() override { return true; }

private:
    using Bubble = ui::BattleInside::UI_DramaDialogBubble;

    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override { CloseBubbles(); }
    void OnShowDramaDialogBubble(engine::Table* args);
    void OnStoryChoiceMainViewClosed();
    std::vector<Ref<Bubble>> Bubbles() const; // the latest last
    void CloseBubbles();

    Maybe<ui::BattleInside::UI_DramaDialogMain> main_;
};

} // namespace client
