// The cells of the screens of racing and boss rush: a level's page, the progress of the day, and its tasks. The two
// packages have the same cells, so one template serves both; a Zone names the classes of one of them.
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "client/features/adventure/racing/BaseRacingController.h"
#include "ui/ZoneBossRush.h"
#include "ui/ZoneRacing.h"

namespace client {

struct RacingZone {
    static constexpr config::PlayMode Mode = config::PlayMode::Racing;
    static constexpr std::string_view Package = "ZoneRacing";
    using LevelItemBase = ui::ZoneRacing::UI_LevelItemBase;
    using LevelItem = ui::ZoneRacing::UI_LevelItem;
    using GoButton = ui::ZoneRacing::UI_Btn_Go;
    using MopUpButton = ui::ZoneRacing::UI_BtnMopup;
    using ProgressBase = ui::ZoneRacing::UI_ProgressInfoBase;
    using TaskBase = ui::ZoneRacing::UI_TaskDetailBase;
    using Task = ui::ZoneRacing::UI_TaskDetail;
    using Main = ui::ZoneRacing::UI_RacingMain;
    using RewardWnd = ui::ZoneRacing::UI_RacingMaxRewardWnd;
    using RewardRow = ui::ZoneRacing::UI_MaxTaskCom;
};

struct BossRushZone {
    static constexpr config::PlayMode Mode = config::PlayMode::BossRush;
    static constexpr std::string_view Package = "ZoneBossRush";
    using LevelItemBase = ui::ZoneBossRush::UI_LevelItemBase;
    using LevelItem = ui::ZoneBossRush::UI_LevelItem;
    using GoButton = ui::ZoneBossRush::UI_Btn_Go;
    using MopUpButton = ui::ZoneBossRush::UI_BtnMopup;
    using ProgressBase = ui::ZoneBossRush::UI_ProgressInfoBase;
    using TaskBase = ui::ZoneBossRush::UI_TaskDetailBase;
    using Task = ui::ZoneBossRush::UI_TaskDetail;
    using Main = ui::ZoneBossRush::UI_BossRushMain;
    using RewardWnd = ui::ZoneBossRush::UI_BossRushMaxRewardWnd;
    using RewardRow = ui::ZoneBossRush::UI_MaxTaskCom;
};

template <class Zone>
inline constexpr bool IsBossRush = Zone::Mode == config::PlayMode::BossRush;

// Shows the line about extra rewards while a promotion lasts.
void ShowPrivilegeLine(ui::Controller* state, ui::TextField* text, config::Privilege privilege);

// A level: what it drops, its challenge, and the buttons that start and sweep it.
template <class Zone>
class ZoneLevelItem : public Zone::LevelItemBase {
public:
    void Refresh(const config::LevelDefine& level, int32_t modeID, bool isUnlocked, bool showScoreRate);
    void Dispose() override;

    int32_t LevelID() const { return levelID_; }
    int32_t ModeID() const { return modeID_; }
    void OnBtnGoClicked(int32_t partners = 0);

    // Whether the level can be swept, in boss rush with any challenge that the player may choose.
    bool AnyChallengeLvMopUpEnable() const;
    void ResetMopUpRedPoint();
    // Marks the button that sweeps, or that leads to a challenge with which the level can be swept. Returns false if
    // there is none.
    bool TrySetMopUpRedPoint();

private:
    void Init();
    void RefreshLock(const config::LevelDefine& level, bool isUnlocked);
    void RefreshSetChallenge(const config::LevelDefine& level);
    void RefreshChallengeInfo();
    void RefreshEnergyCostState();
    void ChangeChallenge(int32_t step);
    void ShowNextChallengeUnlockDesc();
    void OnBtnMopUpClicked();
    ui::TextField* GradeText() const;

    int32_t levelID_ = 0;
    int32_t modeID_ = 0;
    Maybe<typename Zone::GoButton> m_BtnGo;
    Maybe<typename Zone::MopUpButton> m_BtnMopup;
    OwnerScope scope_;
};

template <class Zone>
class ZoneTaskItem : public Zone::TaskBase {
public:
    void Refresh(const MinRacingTask& task);

private:
    void OnRewardItemClicked();

    MinRacingTask task_;
    OwnerScope scope_;
};

// The best score of the day, with the tasks that it has reached.
template <class Zone>
class ZoneProgress : public Zone::ProgressBase {
public:
    void Refresh();
    void RfsCtrlComplete();
    void Dispose() override;

    // Each task owns an equal part of the bar.
    static float GetProgressValue(const BaseRacingController::Tasks& tasks, int32_t score);

private:
    void ShowTasks(const BaseRacingController::Tasks& tasks);
    void RfsTasks();
    Task<> RfsTasksByTweenAnim();

    OwnerScope animation_;
    Subscription countdown_;
};

} // namespace client

namespace platform::ui::ZoneRacing {
class UI_LevelItem : public client::ZoneLevelItem<client::RacingZone> {};
class UI_TaskDetail : public client::ZoneTaskItem<client::RacingZone> {};
class UI_ProgressInfo : public client::ZoneProgress<client::RacingZone> {};
} // namespace platform::ui::ZoneRacing

namespace platform::ui::ZoneBossRush {
class UI_LevelItem : public client::ZoneLevelItem<client::BossRushZone> {};
class UI_TaskDetail : public client::ZoneTaskItem<client::BossRushZone> {};
class UI_ProgressInfo : public client::ZoneProgress<client::BossRushZone> {};
} // namespace platform::ui::ZoneBossRush
