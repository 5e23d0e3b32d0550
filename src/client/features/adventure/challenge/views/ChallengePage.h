// The hall's challenge page: one entry for each mode. An entry shows whether its mode is open, whether something waits
// there, and now and then a tip. A mode is added as a row in Init.
#pragma once

#include "base/OwnerScope.h"
#include "client/features/adventure/challenge/views/ChallengeSlots.h"
#include "client/features/adventure/map/ChallengeType.h"
#include "client/features/hall/home/views/HallPage.h"
#include "client/features/progress/unlocks/LockGate.h"

#include <vector>

namespace platform::ui::Challenge {

class UI_ChallengeView : public UI_ChallengeViewBase, public client::HallPage {
public:
    void Init() override;
    void UnInit() override;
    void OnShow() override { Refresh(); }
    void OnCmd(const framework::ViewCmd& cmd) override;
    void OnModelChangedEvent(const framework::ModelEventArgs& args) override;
    void OnPageEntered(client::HallNavItem previous) override;
    void OnPageLeft() override { isPlayingTips_ = false; }
    void OnHallResume() override;
    void OnHallLoseFocus() override { isPlayingTips_ = false; }
    void ReturnFromRun(config::PlayMode playMode) override;

private:
    struct Entry {
        client::ChallengeType Type;
        Component* Slot;
        client::Feature Feature;
        Transition* Unlock;
        void (*Open)();
        std::string_view GeneralDot = {};              // while it is on, the slot's tips are shown
        std::vector<std::string_view> RewardDots = {}; // any of them marks the slot
        std::string_view RewardController = "CtrlCanReward";
    };

    void Refresh();
    void RefreshEntry(Entry& entry);
    void RefreshRedDots(const Entry& entry);
    void RefreshElementRegionEntry();
    void OnEntryClicked(const Entry& entry);
    Entry& EntryOf(client::ChallengeType type);

    void TryPlayUnlockShow();
    void TryPlayTips();
    base::Task<> RollPlayTask();
    void StartTestFight();

    std::vector<Entry> entries_;
    bool isPlayingTips_ = false;
    bool isRollStarted_ = false;
    base::OwnerScope scope_;
};

} // namespace platform::ui::Challenge
