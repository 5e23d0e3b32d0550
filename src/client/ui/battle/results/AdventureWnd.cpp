/*
 * Fills the result window of a run with its title, the floors reached and the quests of the level.
 * RefreshProgress picks the title page by play mode; for an auto combat it also starts a request
 * whose reply switches to the rank page later. RefreshQuests adds the quest rows one after
 * another. Init runs both before it starts the window's own animation.
 */
#include "client/ui/battle/results/AdventureWnd.h"

#include "base/Logger.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/run/FightSettlement.h"
#include "client/run/PlayerRecordController.h"
#include "client/ui/battle/LevelTitle.h"
#include "client/ui/battle/results/BalanceContext.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/enums/PublicRankType.h"
#include "config/enums/QuestState.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/ui/Completion.h"
#include "protocol/Request.h"

#include <algorithm>

namespace platform::ui::BattleBalance {

COMPONENT(UI_Dp)
COMPONENT(UI_AdventureWnd)

using client::UiToolkitExtension::RefreshValue;

namespace {

// The pages of m_CtrlLevelType that follow those of the level's title.
constexpr int EndlessModePage = 3;
constexpr int AutoCombatRankPage = 4;
constexpr int32_t WinnerText = 46189;

} // namespace

void UI_Dp::Init(const client::QuestData& quest) {
    RefreshValue(m_txtName, "text", quest.Desc());
    // States after Complete count as done, too.
    m_ctrlIsDone->SetSelectedPage(quest.State() >= config::QuestState::Complete ? "Yes" : "No");
    if (quest.IsCompletedAfterFight()) m_light->Play();
}

void UI_AdventureWnd::Init(const client::BalanceContext& result) {
    RefreshProgress(result);
    RefreshQuests(result);
    m_win->Play();
}

void UI_AdventureWnd::RefreshProgress(const client::BalanceContext& result) {
    m_ctrlIsAllClear->SetSelectedPage(result.IsPassed ? "Yes" : "No");
    // Leaves the outcome for the guide, which is set anew by each result, passed or not.
    client::GuideManager::Instance().IsAdventureFailed = !result.IsPassed;
    const client::LevelTitleForm form = client::FillLevelTitle(
        result.LevelId, {.plain = m_TxtLevelName, .region = m_txtRegionLevelName, .branch = m_TxtBranchLevelName});
    // Only an adventure uses the form of its title. Other modes start on page 0, which the endless
    // mode and the rank may replace.
    m_CtrlLevelType->SetSelectedIndex(result.PlayMode == config::PlayMode::Adventure ? static_cast<int>(form) : 0);
    // Has to come after FillLevelTitle, as it overwrites the name that was filled in there.
    if (const std::string& winner = client::PlayerRecordController::Instance().DuelWinner; !winner.empty())
        RefreshValue(m_TxtLevelName, "name", client::LocalizedFormatStr(WinnerText, winner));
    m_CtrlIsTop->SetSelectedIndex(0);
    // Floors count from 0, so a result of 4 is shown as floor 5.
    RefreshValue(m_txtFloorNum, "current", result.Floor + 1);
    RefreshValue(m_txtFloorNum, "max", result.AllFloorNum);

    // Runs on its own while the rest is filled. Until the reply arrives, the title page chosen
    // above stays.
    if (result.PlayMode == config::PlayMode::AfkCombat) requests_.Run(ShowAutoCombatRank());
    // An endless run whose level belongs to no region also keeps that page.
    if (result.PlayMode != config::PlayMode::Infinite ||
        !client::RegionController::Instance().GetRegionDataByLevelID(result.LevelId))
        return;
    const client::LevelNumber number =
        client::AdventureController::Instance().GetLevelData(result.LevelId)->LevelNumInfo();
    m_CtrlLevelType->SetSelectedIndex(EndlessModePage);
    RefreshValue(m_TxtInfiniteModeName, "regionid", number.Region);
    RefreshValue(m_TxtInfiniteModeName, "levelnum", number.Level);
    RefreshValue(m_TxtInfiniteModePassFloor, "current", result.Floor + 1);
    m_CtrlIsTop->SetSelectedIndex(client::FightSettlement::Instance().InfiniteModeNewTop ? 1 : 0);
}

void UI_AdventureWnd::RefreshQuests(const client::BalanceContext& result) {
    m_ListDp->RemoveChildrenToPool();
    client::QuestController::Quests quests = client::QuestController::Instance().GetLevelQuests(result.LevelId);
    // The quests are those of the level's normal run, but an endless one can complete them, too.
    if (result.PlayMode == config::PlayMode::Infinite)
        std::erase_if(quests, [](const auto& quest) { return !quest->IsCompletedAfterFight(); });
    // Higher states come first, so finished quests precede open ones. Quests in the same state
    // keep their order.
    std::ranges::stable_sort(quests, std::greater(), [](const auto& quest) { return quest->State(); });
    // Holds a copy of the quests, since rows can be added after RefreshQuests has returned. The
    // row has to be in the list before it is scrolled to.
    const auto addRow = [this, quests](int index) -> Transition* {
        const auto row = m_ListDp->AddItemFromPool()->As<UI_Dp>();
        m_ListDp->ScrollToView(index, true);
        row->Init(*quests[static_cast<size_t>(index)]);
        return row->m_in;
    };
    rows_.Start(static_cast<int>(quests.size()), "nextDp", addRow, EffectFinished);
}

base::Task<> UI_AdventureWnd::ShowAutoCombatRank() {
    const protocol::ReqSelfRankC2S request{.PubRankType = static_cast<int32_t>(config::PublicRankType::AfkAutoCombat)};
    const auto reply = co_await requests_.Ask<protocol::MessageID::ReqSelfRank>(request);
    // Without a reply there is no rank to show, and the window keeps its title page.
    if (!reply) {
        GAME_WARNING("自动战斗结束时请求自动战斗排名失败，Code:{0}", reply.Code);
        co_return;
    }
    // An actual rank goes before a percentage: rank 12 selects page 1, rank 0 with a percentage of
    // 1 or more selects page 2, and neither selects page 0.
    m_CtrlRankPos->SetSelectedIndex(reply->RankNumber >= 1 ? 1 : reply->RankPercent >= 1 ? 2 : 0);
    RefreshValue(m_TxtRank, "value", reply->RankNumber);
    // The value counts thousandths: 125 becomes 0.125 and is shown as 12.5 percent.
    RefreshValue(m_TxtRankPercent, "value", base::Format("{0:P1}", static_cast<float>(reply->RankPercent) / 1000));
    // Switched last, when both texts are in place.
    m_CtrlLevelType->SetSelectedIndex(AutoCombatRankPage);
}

} // namespace platform::ui::BattleBalance
