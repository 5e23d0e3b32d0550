// The last window before a run: a level's goals, rewards and cost. A challenge level has a second page, on which the
// player sets its challenges.
#pragma once

#include "client/features/adventure/map/views/ChallengeEditor.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui::Level {
class UI_LevelWnd;
}

namespace client {

class LevelWndView final : public FGUIBase {
public:
    static void Show(int32_t levelID);
    // On the settings page this goes back to the main page.
    void CloseSelf() override;

private:
    enum Page { MainPage, SettingsPage };

    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnResume() override;
    void OnCmd(const ViewCmd& cmd) override;

    void ShowLevel(int32_t levelID);
    void RefreshHeading();
    void RefreshGoals();
    void RefreshTopBar();
    void RefreshFightBtn();
    void RefreshRewardList();
    void CheckProgressQuest();

    bool IsChallengeLevel() const;
    bool HasOpenChallengeQuest() const;
    void ShowPage(Page page);
    void ShowCustomLevelChallengeView();
    void RefreshPressureProgress();

    void OnBtnFightClick();
    void OpenInfiniteMode();
    Task<> PlayUnlockShows();

    Maybe<ui::Level::UI_LevelWnd> main_;
    Ref<LevelData> level_;
    ChallengeEditor editor_;
    Action onCloseCallback_;
    bool showInfModeUnlock_ = false;
};

} // namespace client
