// The leaderboard of one mode, with the player's own row below it: of an endless mode, or of racing and boss rush with
// one tab for the best of all time and one for today's.
#pragma once

#include "client/features/adventure/ranks/RankController.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui::Ranking {
class UI_RankItem;
class UI_RankingMain;
} // namespace platform::ui::Ranking

namespace client {

class RankingMainView final : public FGUIBase {
public:
    using GameType = ranking::GameType;
    using RankScoreType = ranking::RankScoreType;

    // Both open once the rows have arrived.
    static void ShowInfiniteModeRank(int32_t regionID);
    static void ShowRankingType(GameType gameType);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;

    void SelectScoreType(RankScoreType scoreType);
    void RefreshView();
    RankController::Rows Rows() const;
    Ref<RankData> OwnRow(const RankController::Rows& rows) const;
    void RefreshRankItem(ui::Ranking::UI_RankItem& item, const RankData& row) const;

    Maybe<ui::Ranking::UI_RankingMain> main_;
    GameType gameType_{};
    RankScoreType rankScoreType_{};
    int32_t regionID_ = 0; // of the endless mode
};

} // namespace client
