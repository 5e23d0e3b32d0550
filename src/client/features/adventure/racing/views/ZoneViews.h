// The screens of racing and boss rush, with one page for each level, and the lists of their grades' rewards.
#pragma once

#include "client/features/adventure/racing/views/ZoneItems.h"
#include "client/ui/common/FGUIBase.h"

namespace client {

// One screen for both modes. The controller holds the levels and scores; the view keeps only its
// page, its UI and its tip switches, and rebuilds the rest on each refresh.
template <class Zone>
class ZoneMainView : public FGUIBase {
public:
    void OnCmd(const ViewCmd& cmd) override;
    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;

    void Refresh();
    void RefreshLevelItems();
    void LocateDefaultPage();
    void RefreshMaxRewardEntry();
    void RefreshRankEntry();
    void RefreshPrivilege();
    void RefreshButtons();
    void RefreshRedNotices();
    void Turn(int step);
    void OnPageChanged();
    std::vector<typename Zone::LevelItem*> Items() const;
    // Empty if no item stands at curPage_.
    Maybe<typename Zone::LevelItem> CurrentItem() const;
    void ShowTip(ui::Component* tip, ui::TextField* title, const std::string& text, const ui::Element& button);

    Maybe<typename Zone::Main> main_;
    // Counts the listed items, not all levels of the mode, and starts at 0 even when the list is
    // empty.
    int curPage_ = 0;
    std::vector<Subscription> tipSwitches_; // of the level items
};

// Lists the grades up to the highest that can be passed today, and sends the claim for a row.
template <class Zone>
class ZoneMaxRewardWnd : public FGUIBase {
private:
    // The order matters: the value is used as the page of the row's state controller, so Open is
    // 0, Claimable 1 and Claimed 2.
    enum class State { Open, Claimable, Claimed };
    struct MaxRacingTask {
        int32_t GradeID;
        int32_t Goal;
        State StateIdx;
        // Built anew on each Refresh.
        StuffData::Stuffs Awards;
    };

    void OnBind(ui::Component& pane) override;
    void OnShow() override;

    void Refresh();
    void Claim(const MaxRacingTask& task);

    Maybe<typename Zone::RewardWnd> main_;
};

class RacingMainView final : public ZoneMainView<RacingZone> {};
class BossRushMainView final : public ZoneMainView<BossRushZone> {};

class RacingMaxRewardWnd final : public ZoneMaxRewardWnd<RacingZone> {
public:
    static void Show();
};
class BossRushMaxRewardWnd final : public ZoneMaxRewardWnd<BossRushZone> {
public:
    static void Show();
};

} // namespace client
