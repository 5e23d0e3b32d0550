// The main screen of a run: top bar, boss bars, task boards, timers and banners around the play field. It only shows
// what the battle reports; its one action is pausing.
#pragma once

#include "base/OrderedMap.h"
#include "base/math/FP.h"
#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"
#include "platform/math/Rect.h"

#include <memory>
#include <vector>

namespace battle {
class ICreatureInfo;
class IRoomInfo;
enum class RacingEvent : int32_t;
enum class RoomChallengeEvent : int32_t;
enum class TrophySwitchType : int32_t;
} // namespace battle
namespace engine {
class Table;
}
namespace platform::ui::BattleInside {
class UI_GameMain;
}

namespace client {

class BossBars;
class KeeperSigns;
class QuestData;
class TaskBoards;

class GameMainView final : public FGUIBase {
public:
    GameMainView();
    ~GameMainView() override;

    static void Show();
    // By slot, 0 to 3. Opens the view if necessary.
    static void ShowBossState(const OrderedMap<int32_t, battle::ICreatureInfo*>& bosses);
    static void CloseBossState();
    // Closes it if all of the bosses have fallen.
    static void RefreshBossState();
    // The shown boss bars, task boards and ping, in the root's units, for what should keep clear of them.
    static std::vector<Rect> ShownBoards();

    // Pauses the run.
    bool OnEscapeButtonDown() override;

    // Switches of the developer panel.
    void SetDPQuestController(bool hide);
    void SetStageProgressController(bool hide);
    void SetBtnSettingController(bool hide);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void ListenToEvents();

    void Cmd_PauseBtnClick(bool losingFocus);
    void OnPauseUIOpened(bool opened);
    void SetGameMainViewEnable(bool visible);
    void RefreshStateList();
    void OnRoomLoading(battle::IRoomInfo* room);
    void OnRoomChallengeEvent(battle::RoomChallengeEvent event, engine::Table* args);
    void StartChallenge(const engine::Table& args);
    Task<> ShowChallengeTitles(std::vector<int32_t> titles);
    void PlayChallengeTitles(const std::vector<int32_t>& titles);
    void SetChallengeCountdown(int32_t seconds);
    void OnRacingEvent(battle::RacingEvent event, engine::Table* args);
    void OnUpdateQuickKillTimer(FP ratio);
    void OnUpdateQuickKillFigure(int32_t killCount, int32_t nextBonusCount);
    void OnWaveGapTimeEnable(bool enabled, int32_t wave, int32_t totalWave);
    void OnWaveCountdownUpdate(int32_t countdown);
    void ShowTrophyUI(battle::TrophySwitchType type);
    void OnNpcQuestStateBroadcast(QuestData* quest);

    Maybe<ui::BattleInside::UI_GameMain> main_;
    std::unique_ptr<BossBars> bossBars_;
    std::unique_ptr<TaskBoards> taskBoards_;
    std::unique_ptr<KeeperSigns> keeperSigns_;
    HostedEffect roomChallengeWarning_;
    OwnerScope challengeTitles_;
    int32_t lastCountdown_ = -1;
    bool hasForceHide_ = false;
    bool showEnterEffect_ = false; // of the current room challenge
};

} // namespace client
