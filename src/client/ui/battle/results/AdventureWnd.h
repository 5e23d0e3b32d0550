// The result panel after a run without a score: how far it went, and the level's in-run quests.
#pragma once

#include "client/services/Requests.h"
#include "client/ui/common/RowCascade.h"
#include "ui/BattleBalance.h"

namespace client {
class QuestData;
struct BalanceContext;
} // namespace client

namespace platform::ui::BattleBalance {

class UI_Dp : public UI_DpBase {
public:
    // The caller plays m_in.
    void Init(const client::QuestData& quest);
};

class UI_AdventureWnd : public UI_AdventureWndBase {
public:
    // Called once, when the quest rows have all appeared.
    Action EffectFinished;

    void Init(const client::BalanceContext& result);

private:
    void RefreshProgress(const client::BalanceContext& result);
    void RefreshQuests(const client::BalanceContext& result);
    base::Task<> ShowAutoCombatRank();

    client::RowCascade rows_;
    client::Requests requests_;
};

} // namespace platform::ui::BattleBalance
