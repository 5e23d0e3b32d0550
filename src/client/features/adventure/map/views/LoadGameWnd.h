// Offers to resume an interrupted run. It only closes through one of its buttons.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::General {
class UI_LoadGameWnd;
}

namespace client {

class LevelData;

class LoadGameWnd final : public FGUIBase {
public:
    // `resumeCount`: the resumes that this run has already used.
    static void Show(int32_t resumeLevelId, int32_t resumeCount, Action onYes, Action onNo);
    bool OnEscapeButtonDown() override { return false; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void RefreshLevelName(const LevelData& level);
    void Answer(const Action& action);

    Maybe<ui::General::UI_LoadGameWnd> main_;
};

} // namespace client
