// The score panel after a competitive run: the total, and a row for each part that unfolds into its calculation.
#pragma once

#include "client/ui/common/RowCascade.h"
#include "ui/BattleBalance.h"

namespace client {
struct BalanceContext;
struct ScoreRow;
struct SettlementScore;
} // namespace client

namespace platform::ui::BattleBalance {

class UI_RacingScoreWnd : public UI_RacingScoreWndBase {
public:
    // Called when the opening animation ends; the rows may still be appearing.
    Action OnEffectFinished;

    void Init(const client::BalanceContext& result, const client::SettlementScore& score);

private:
    Transition* AddRow(const client::ScoreRow& score);
    void RefreshLevelName(int32_t levelID);
    void ToggleRow(EventContext& context);

    client::RowCascade rows_;
};

} // namespace platform::ui::BattleBalance
