#include "client/ui/battle/results/LevelRewardView.h"

#include "base/Logger.h"
#include "client/features/daily/idle/AfkEvent.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/run/FightSettlement.h"
#include "client/run/SettlementModel.h"
#include "client/services/AudioManager.h"
#include "client/ui/common/FillList.h"
#include "config/records/AfkAutoCombatEventDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/BattleBalance.h"

#include <algorithm>
#include <optional>

namespace client {

VIEW(LevelRewardView)

namespace {

struct RewardRow {
    Ref<StuffData> item;
    std::optional<std::string> questText = {}; // of a level reward
};

std::vector<RewardRow> TakeRewardRows(SettlementModel& results) {
    std::vector<RewardRow> rows;
    std::vector<LevelReward> levelRewards = std::exchange(results.LevelRewardList, {});
    std::ranges::stable_sort(levelRewards, [](const LevelReward& a, const LevelReward& b) {
        return a.PriorityType != b.PriorityType ? a.PriorityType > b.PriorityType : a.QuestID < b.QuestID;
    });
    for (const LevelReward& reward : levelRewards)
        for (const Ref<StuffData>& item : reward.RewardList) rows.push_back({item, reward.Desc()});

    StuffData::Stuffs found = std::exchange(results.DPRewardList, {});
    for (const Ref<StuffData>& item : std::exchange(results.Trophies, {}))
        if (item->Type != config::GoodsType::HeroExp) found.push_back(item);
    for (const Ref<StuffData>& item : GeneralStuffShow::GeneralSortList(ItemUtility::OverlayStuffDataList(found)))
        rows.push_back({item});
    return rows;
}

void ShowStageText(config::List<config::I18n> texts, int32_t index, ui::TextField& field, ui::Controller& isShown) {
    const std::string text = index >= 0 && index < texts.Count() ? LocalizedStr(texts[index]) : "";
    field.SetText(text);
    isShown.SetSelectedIndex(text.empty() ? 0 : 1);
}

} // namespace

void LevelRewardView::Show(bool isAfkEventReward, Action onClickExit) {
    UIManager::Instance().Show<LevelRewardView>(isAfkEventReward, std::move(onClickExit));
}

void LevelRewardView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::BattleBalance::UI_LevelRewardMain>();
}

void LevelRewardView::OnShow() {
    onClickExit_ = Param<Action>(1);
    // The entrance starts first, so that the window can be closed even if filling it fails.
    isEffectFinished_ = false;
    main_->m_move->SetHook("ItemIn", Shown().Guard([this] { PlayRows(); }));
    main_->m_move->SetHook("fx", Shown().Guard([this] { sparkle_.Play(main_->m_fx, "UEF_Bling_01", 0.9f); }));
    main_->m_move->Play(Shown().Guard([this] { isEffectFinished_ = true; }));

    AudioManager::Instance().PlaySound("Reward");
    RefreshTitleAndContent(Param<bool>(0));
    RefreshRewards();
}

void LevelRewardView::OnHide() {
    sparkle_.Clear();
}

void LevelRewardView::CloseSelf() {
    if (!isEffectFinished_) return;
    const Action onExit = std::exchange(onClickExit_, {});
    FGUIBase::CloseSelf();
    if (onExit) onExit();
}

void LevelRewardView::RefreshTitleAndContent(bool isAfkEventReward) {
    main_->m_CtrlShowTitle->SetSelectedIndex(0);
    main_->m_CtrlShowContent->SetSelectedIndex(0);
    if (!isAfkEventReward) return;

    const auto event = AfkEventController::Instance().Data();
    if (!event) return GAME_ERROR("打完挂机关卡但是没有挂机数据");
    // The hard fight ends the event.
    const bool isHard = event->IsHard && event->Status != AfkEventData::Running;
    ShowStageText(isHard ? event->Define.HardRewardTitle : event->Define.EasyRewardTitle, event->LevelIndex,
                  *main_->m_title, *main_->m_CtrlShowTitle);
    ShowStageText(isHard ? event->Define.HardRewardText : event->Define.EasyRewardText, event->LevelIndex,
                  *main_->m_content, *main_->m_CtrlShowContent);
}

void LevelRewardView::RefreshRewards() {
    const auto fill = [](ui::BattleBalance::UI_RewardCom& cell, const RewardRow& row) {
        cell.m_TxtTitle->SetText(row.questText.value_or(""));
        cell.m_ctrlIsLevelReward->SetSelectedPage(row.questText ? "Yes" : "No");
        GeneralStuffShow::RefreshAsReward(cell.m_BtnRewardInfo, row.item);
        cell.m_show->EvaluateAt(0);
    };
    FillList<ui::BattleBalance::UI_RewardCom>(main_->m_ListLevel, TakeRewardRows(FightSettlement::Instance().Model()),
                                              fill);
}

void LevelRewardView::PlayRows() {
    for (const Ref<ui::Element>& child : main_->m_ListLevel->Children())
        if (const auto row = child->As<ui::BattleBalance::UI_RewardCom>()) row->m_show->Play();
}

} // namespace client
