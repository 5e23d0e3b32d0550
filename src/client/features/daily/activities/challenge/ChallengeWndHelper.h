// Fills the window of a challenge: the days, the quests of the selected day, and the bonus row that their tokens lead
// along. Local and scheduled challenges differ in their texts, and in the day that they show first.
#pragma once

#include "client/features/daily/activities/challenge/ChallengeQuests.h"
#include "client/features/daily/activities/views/ActivityWndHelper.h"
#include "client/features/items/fly/FlyLauncher.h"

namespace platform::ui {
class List;
}

namespace client {

class ChallengeWndHelper : public ActivityWndHelperBase {
protected:
    ChallengeWndHelper(ui::Component& com, Object& shown, const ChallengeQuests& challenge, int32_t firstDay);

    virtual std::string Title() const = 0;
    virtual std::string Desc() const = 0;
    virtual void FillTime(ui::Component& time) = 0;
    // Whether bonus quests can still be claimed, and the quests of the days.
    virtual bool IsActive() const = 0;
    virtual bool CanClaimDays() const { return true; }
    // Whether the picture of a single thing has a 1.
    virtual bool CountsSingleRewards() const { return true; }
    // Another day scrolls the bonus row back to its start.
    virtual bool BonusStartsOver() const { return false; }

private:
    void Fill() override;
    void OnDispose() override { flights_.Clear(); }

    void FillDays(ui::List& days);
    void FillDay(ui::Component& button, int32_t day);
    void SelectDay(int32_t day);

    void FillQuests(ui::List& quests);
    void FillQuest(ui::Component& row, const Ref<QuestData>& quest);
    void ClaimDayQuest(const ui::Component& row, const Ref<QuestData>& quest);
    void FlyTokens(Vector2 start, const QuestData& quest);

    void FillBonus(ui::Component& bonus);
    void FillBonusNode(ui::Component& node, const Ref<QuestData>& quest, int32_t index);
    void OnBonusNodeClicked(const Ref<QuestData>& quest);
    void FillRewardIcon(ui::Component& icon, const QuestData& quest) const;
    void ShowBonusPoint(double value);
    Maybe<StuffData> RewardOf(const QuestData& quest) const; // the first that isn't the bonus token

    const ChallengeQuests& challenge_;
    int32_t selectedDay_;
    int32_t flying_ = 0;     // flights that are under way
    double shownPoints_ = 0; // counts up while tokens fly
    FlyLauncher flights_;
};

} // namespace client
