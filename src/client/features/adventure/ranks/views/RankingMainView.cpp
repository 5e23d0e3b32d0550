/*
 * Opens a leaderboard once its rows have arrived and draws it together with the player's own row.
 * Rows of the endless mode travel with the view as a parameter, while those of the other modes are
 * read from RankController by game type and score type. Both ways meet in RefreshView, which picks
 * the rows, finds the player's own and draws them all through RefreshRankItem.
 */
#include "client/features/adventure/ranks/views/RankingMainView.h"

#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/session/LogicServerData.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/common/PlayerCode.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/Ranking.h"

#include <algorithm>

namespace client {

VIEW(RankingMainView)

namespace {

// Wraps the rows in an Object so that they can be handed to the view as a parameter; Rows() reads
// them back.
struct RowsParam final : Object {
    explicit RowsParam(RankController::Rows rows) : Rows(std::move(rows)) {}
    const RankController::Rows Rows;
};

} // namespace

void RankingMainView::ShowInfiniteModeRank(int32_t regionID) {
    RankController::Instance().RequestInfiniteModeRank(regionID, [regionID](const RankController::Rows& rows) {
        // The order matters: OnShow reads the game type at 0 and the region at 1, and Rows() reads
        // the rows at 2.
        UIManager::Instance().Show<RankingMainView>(GameType::Infinite, regionID, Make<RowsParam>(rows));
    });
}

void RankingMainView::ShowRankingType(GameType gameType) {
    // The all-time list is requested because OnShow starts on that tab, and Rows() then looks it
    // up under the same key.
    RankController::Instance().RequestRankingData(gameType, RankScoreType::AllTimeHighScore, [gameType] {
        UIManager::Instance().Show<RankingMainView>(gameType);
    });
}

void RankingMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Ranking::UI_RankingMain>();
    main_->m_BtnClose->OnClick().Set(Bind<&RankingMainView::CloseSelf>(this));
    main_->m_BtnHistoryHighest->OnClick().Set(Bind(this, [this] { SelectScoreType(RankScoreType::AllTimeHighScore); }));
    main_->m_BtnDailyHighest->OnClick().Set(Bind(this, [this] { SelectScoreType(RankScoreType::DailyHighScore); }));
}

void RankingMainView::OnShow() {
    gameType_ = Param<GameType>(0);
    // Each showing starts on the all-time tab, whichever tab was chosen before.
    rankScoreType_ = RankScoreType::AllTimeHighScore;
    if (gameType_ == GameType::Infinite) {
        // Only ShowInfiniteModeRank passes a region, so parameter 1 may be read in this branch
        // alone.
        regionID_ = Param<int32_t>(1);
        const auto region = RegionController::Instance().GetRegionData(regionID_);
        const LevelNumber number =
            AdventureController::Instance().GetLevelData(region->InfiniteLevelID())->LevelNumInfo();
        UiToolkitExtension::RefreshValues(main_->m_TxtInfiniteModeTitle,
                                          {{"regionid", number.Region}, {"levelnum", number.Level}});
    }
    const auto server = PlayerController::Instance().CurrentLogicServerData();
    main_->m_TxtServerName->SetText(server ? server->Name() : std::string());
    RefreshView();
}

// A refused list leaves the tab that was shown.
void RankingMainView::SelectScoreType(RankScoreType scoreType) {
    // A tap on the tab already shown sends no request.
    if (scoreType == rankScoreType_) return;
    RankController::Instance().RequestRankingData(gameType_, scoreType, Shown().Guard([this, scoreType] {
        // The type changes only here, after the data has come, because Rows() and OwnRow() use it
        // as their key. Set earlier, a refresh in between would look for a list that has not
        // arrived.
        rankScoreType_ = scoreType;
        RefreshView();
    }));
}

// An endless-mode view without the rows parameter gets an empty list instead of a null access.
RankController::Rows RankingMainView::Rows() const {
    if (gameType_ != GameType::Infinite) return RankController::Instance().GetRankDataSet(gameType_, rankScoreType_);
    const auto param = Param<Ref<RowsParam>>(2);
    return param ? param->Rows : RankController::Rows();
}

// Prefers the player's entry in the list, so that the lower row agrees with the one above it. A
// player who isn't listed gets the controller's own data, and in the endless mode its score is
// replaced by the floor that RegionController has for this region.
Ref<RankData> RankingMainView::OwnRow(const RankController::Rows& rows) const {
    const int64_t player = PlayerController::Instance().PlayerID;
    const auto listed = std::ranges::find(rows, player, [](const Ref<RankData>& row) { return row->UID; });
    if (listed != rows.end()) return *listed;
    Ref<RankData> own = RankController::Instance().GetSelfRankData(gameType_, rankScoreType_);
    if (gameType_ == GameType::Infinite)
        own->Score = RegionController::Instance().GetInfiniteModeReachedFloor(regionID_);
    return own;
}

void RankingMainView::RefreshView() {
    main_->m_CtrlLoading->SetSelectedIndex(0);
    main_->m_CtrlGameType->SetSelectedIndex(static_cast<int>(gameType_));
    main_->m_CtrlScoreType->SetSelectedIndex(static_cast<int>(rankScoreType_));
    const RankController::Rows rows = Rows();
    const Ref<RankData> own = OwnRow(rows);
    const auto fill = [this](ui::Ranking::UI_RankItem& item, const Ref<RankData>& row) { RefreshRankItem(item, *row); };
    FillVirtualList<ui::Ranking::UI_RankItem>(main_->m_ListRanking, rows, fill);
    // Ranks count from 1 and list entries from 0: rank 7 scrolls to entry 6, and a player without
    // a rank sees the top.
    main_->m_ListRanking->ScrollToView(own->Rank > 0 ? own->Rank - 1 : 0);
    RefreshRankItem(*main_->m_PlayerSelfInfo, *own);
}

void RankingMainView::RefreshRankItem(ui::Ranking::UI_RankItem& item, const RankData& row) const {
    constexpr int32_t FirstWithoutMedal = 4;
    // Pages 1 to 3 belong to the first three ranks and page 4 to all later ones, so rank 27 gives
    // page 4. No rank, or a negative one, gives page 0.
    item.m_CtrlRanking->SetSelectedIndex(std::clamp(row.Rank, 0, FirstWithoutMedal));
    item.m_LoaderPlayerIcon->SetUrl(ItemUtility::GetPlayerPortraitIconURL(row.HeadID()));
    item.m_TxtPlayerName->SetText(row.Name());
    UiToolkitExtension::RefreshValue(item.m_TxtPlayerID, "uid", framework::LongToBase32(row.UID));
    // The comparison converts to page 1 for the player's own row and 0 for others.
    item.m_CtrlPlayerType->SetSelectedIndex(row.UID == PlayerController::Instance().PlayerID);
    for (ui::TextField* text : {item.m_TxtPoint.Get(), item.m_TxtPoint1.Get()})
        UiToolkitExtension::RefreshValue(text, "point", row.Score);
    item.m_CtrlRankType->SetSelectedIndex(gameType_ == GameType::Infinite);
    // One page serves every rank from 4 on, so the number has to be written as text.
    if (row.Rank >= FirstWithoutMedal)
        for (ui::TextField* text : {item.m_TxtRankingTxt4.Get(), item.m_TxtRankingTxt4_1.Get()})
            text->SetText(std::to_string(row.Rank));
}

} // namespace client
