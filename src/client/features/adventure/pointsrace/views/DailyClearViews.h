// The coins that the group's ranking pays every evening: what the player's place is worth, and what waits.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::RaceRoyal {
class UI_DailyClearIntroMain;
class UI_DailyClearMain;
} // namespace platform::ui::RaceRoyal

namespace client {

class DailyClearIntroMainView final : public FGUIBase {
public:
    static void Show();

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;

    Maybe<ui::RaceRoyal::UI_DailyClearIntroMain> main_;
};

class DailyClearMainView final : public FGUIBase {
public:
    // Both do nothing unless coins wait. Without the button the player claims them first.
    static void ShowWithCloseBtn() { Show(true); }
    static void ShowWithoutCloseBtn() { Show(false); }
    bool OnEscapeButtonDown() override;

private:
    static void Show(bool hasCloseBtn);
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void Refresh();
    void Claim();

    Maybe<ui::RaceRoyal::UI_DailyClearMain> main_;
};

} // namespace client
