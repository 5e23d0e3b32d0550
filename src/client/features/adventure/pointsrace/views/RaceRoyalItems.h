// The parts of the points race's windows: rows of rankings, relic cards, fight slots, groups and amounts of rewards.
#pragma once

#include "base/Subscription.h"
#include "client/features/adventure/pointsrace/PointsRaceModel.h"
#include "client/ui/common/ComponentDecorator.h"
#include "ui/RaceRoyal.h"

namespace config {
struct LevelChallengeDefine;
struct RelicDefine;
} // namespace config

namespace client {

// An amount of coins or trophies, on any component with these members.
class RewardItemDecorator : public ComponentDecorator {
public:
    enum class RewardItemType : int32_t { CompeteCoin, Cup };
    enum class NumForm : int32_t { Gain, Loss, Plain };

    // A negative amount is shown as a loss.
    void Refresh(RewardItemType rewardType, int32_t num);
    void RefreshAsTotal(RewardItemType rewardType, int32_t num);

    static void ShowCoins(ui::Component* item, int32_t num) {
        Create<RewardItemDecorator>(item)->Refresh(RewardItemType::CompeteCoin, num);
    }

private:
    void OnInitializeComponent() override;
    void RefreshNum(int32_t num);

    Maybe<ui::Controller> m_CtrlRewardType;
    Maybe<ui::Controller> m_CtrlNumType;
    std::array<Maybe<ui::TextField>, 4> texts_;
};

} // namespace client

namespace platform::ui::RaceRoyal {

class UI_ComPlayerInfo : public UI_ComPlayerInfoBase {
public:
    void Refresh(const client::GroupMemberInfo& info);
};

// A place in the group's ranking. The player's own row also tells when the next coins are paid.
class UI_ComRankItem1 : public UI_ComRankItem1Base {
public:
    // True for the player's own row.
    bool Refresh(int index, const client::GroupMemberInfo& info);
    void Dispose() override;

private:
    void RefreshDailyReward();
    void AskForReward();
    void StopTimers();

    base::Subscription countdown_;
    base::Subscription poll_;
    int pollsLeft_ = 0;
};

// A place in the final ranking, with the trophies that it wins or loses.
class UI_ComRankItem3 : public UI_ComRankItem3Base {
public:
    void Refresh(int index, const client::GroupMemberInfo& info, int32_t groupMemberNum);
};

class UI_ComRankingChangeItem1 : public UI_ComRankingChangeItem1Base {
public:
    void Refresh(int32_t ranking, const client::GroupMemberInfo& info);
};

class UI_ComRankingChangeItem2 : public UI_ComRankingChangeItem2Base {
public:
    void Refresh(int32_t ranking, int32_t score, const client::GroupMemberInfo& info);
    void ShowPlace(int32_t ranking, int32_t score);
};

class UI_ComGroup : public UI_ComGroupBase {
public:
    void Refresh(config::GroupType groupType);
};

class UI_ComHeroItem : public UI_ComHeroItemBase {
public:
    void Refresh(int32_t heroID);
    int32_t HeroID() const { return heroID_; }

private:
    int32_t heroID_ = 0;
};

class UI_ComFightSlot : public UI_ComFightSlotBase {
public:
    // A tap opens the choice of heroes and then calls `onClickCall`.
    void Refresh(client::FightSlot slotType, Action onClickCall);

private:
    void OnSlotClicked(const Action& onClickCall) const;

    client::FightSlot curFightSlotType_ = client::FightSlot::None;
};

// A relic that the player may take along, at a level that costs points.
class UI_ComCardItem : public UI_ComCardItemBase {
public:
    // With a maximum of 0 the card is locked.
    void Init(const config::LevelChallengeDefine& define, int32_t levelChallengeMaxLv);

    int32_t LevelChallengeID() const { return levelChallengeID_; }
    int32_t ChallengeLv() const { return challengeLv_; }
    int32_t ChallengeMaxLv() const { return challengeMaxLv_; }
    int32_t RelicID() const { return relicID_; }
    Maybe<const config::RelicDefine> RelicDefine() const;
    // The points that the chosen level of the challenge gives.
    int32_t Points() const { return PointsAt(challengeLv_); }

private:
    void Refresh();
    void RefreshCardRelicLv();
    void OnBtnIncreaseClicked();
    void OnBtnDecreaseClicked();
    int32_t PointsAt(int32_t level) const;

    int32_t levelChallengeID_ = 0;
    int32_t challengeLv_ = 0;
    int32_t challengeMaxLv_ = 0;
    int32_t relicID_ = 0;
};

} // namespace platform::ui::RaceRoyal

namespace client {

// The relic that a level challenge gives, or 0.
int32_t RelicOf(const config::LevelChallengeDefine& challenge);

} // namespace client
