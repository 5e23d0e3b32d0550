#include "client/ui/battle/results/CatchMonsterResult.h"

#include "base/EngineLog.h"
#include "client/features/daily/activities/catching/CatchMonsterActivityController.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/stuff/Monster.h"
#include "client/run/FightSettlement.h"
#include "client/run/SettlementModel.h"
#include "platform/ui/Package.h"
#include "ui/CatchMonster.h"

#include <algorithm>

namespace client {

namespace {

bool IsNewCatchRecord(const Monster& monster) {
    int64_t bestPower = 0;
    for (const auto& [id, isNew] : CatchMonsterActivityController::Instance().MonsterID2NewDict) {
        if (id == monster.ID) return false;
        const Ref<Monster> owned = Make<Monster>(id);
        if (owned->ManualDefine.Get() == monster.ManualDefine.Get()) bestPower = std::max(bestPower, owned->Power());
    }
    return monster.Power() > bestPower;
}

} // namespace

bool ShowCatchMonsterResult(ui::Loader& loader, Action onContinue) {
    const SettlementModel& results = FightSettlement::Instance().Model();
    StuffData::Stuffs rewards = results.Trophies;
    rewards.insert(rewards.end(), results.PlayModeStuffList.begin(), results.PlayModeStuffList.end());
    const auto caught = std::ranges::find(rewards, config::GoodsType::Monster, [](auto& item) { return item->Type; });
    const Ref<Monster> monster = caught == rewards.end() ? nullptr : Cast<Monster>(*caught);
    if (!monster) {
        EngineLog::Error(Format("结算奖励中没有物品类型{0}", config::GoodsType::Monster));
        return false;
    }

    loader.SetUrl(ui::Package::ItemUrl("CatchMonster", "CatchMonsterBattleResult"));
    const auto panel = loader.Content<ui::CatchMonster::UI_CatchMonsterBattleResult>();
    if (!panel) return false;
    loader.CopyRelationToContent();
    loader.HandleComponentScreenSize();

    panel->m_BtnContinue->OnClick().Set(std::move(onContinue));
    panel->m_CtrlNewRecord->SetSelectedIndex(IsNewCatchRecord(*monster) ? 1 : 0);
    panel->m_LoaderMonsterIcon->SetUrl(ui::Package::ItemUrl("CatchMonster", "MonsterHandCom"));
    const auto head = panel->m_LoaderMonsterIcon->Content<ui::CatchMonster::UI_MonsterHandCom>();
    head->m_CtrlQuality->SetSelectedIndex(static_cast<int>(monster->Quality()));
    head->m_LoaderIcon->SetUrl(monster->Icon(IconType::MediumIcon));
    panel->m_TxtName->SetText(monster->Name());
    panel->m_TxtPoint->SetText(std::to_string(monster->Power()));
    panel->m_TxtDesc->SetText(monster->Describe());
    GeneralStuffShow::FillRewards(panel->m_ListReward, rewards);
    return true;
}

} // namespace client
