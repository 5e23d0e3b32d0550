// Warns before a level that is too hard for the player's heroes, and shows what the level recommends.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::Level {
class UI_PopupDispatcher;
}

namespace client {

class PopupDispatcher final : public FGUIBase {
public:
    // Also the window's pages.
    enum class PopupViewType { Recommend, Warning };

    // `onYes` starts the fight; the window stays open meanwhile.
    static void ShowLevelWarningPopupView(int32_t levelID, Action onYes);
    // Does nothing for a level without recommendations.
    static void ShowLevelRecommendPopupView(int32_t levelID);
    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void SwitchTo(PopupViewType page);

    Maybe<ui::Level::UI_PopupDispatcher> main_;
    PopupViewType type_ = PopupViewType::Recommend;
};

} // namespace client
