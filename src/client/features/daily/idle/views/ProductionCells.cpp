/*
 * Fills the rows for outputs, projects and costs from the data handed to them. An output row keeps
 * its group and rate, draws itself, and then plays the transition its group's type asks for; a
 * label in that transition starts the following row, so a list unfolds as a chain of `next` calls.
 * Project and cost rows also own an effect, which lasts until it is cleared on hiding or
 * unloading.
 */
#include "client/features/daily/idle/views/ProductionCells.h"

#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "platform/ui/Completion.h"
#include "platform/ui/Transition.h"

namespace platform::ui::AfkSystem {

COMPONENT(UI_MainProductionItem)
COMPONENT(UI_ProductionItem)
COMPONENT(UI_TreasureItem)
COMPONENT(UI_ConsumeItem)

using namespace client::UiToolkitExtension;

// --- outputs

void UI_MainProductionItem::Refresh(const client::ProductionGroupData& groupData, double totalAddRate) {
    m_icon->SetUrl(groupData.IconURL);
    const std::string bonus = groupData.BonusText(totalAddRate);
    // An empty bonus text means there is no bonus, and the page chosen here decides which of the
    // two text fields is filled.
    m_CtrlAdditional->SetSelectedIndex(!bonus.empty());
    if (bonus.empty())
        RefreshValue(m_TxtReward1, "count", groupData.DailyRewardText());
    else
        RefreshValues(m_TxtReward2, {{"count", groupData.DailyRewardText()}, {"addition", "+" + bonus}});
}

void UI_ProductionItem::Refresh(const Ref<client::ProductionGroupData>& productionGroupData, double totalAddRate,
                                base::Action next) {
    using enum client::ProductionGroupData::RefreshType;
    // Stored before RefreshImp, which takes no arguments and may run again later from the
    // "ChangeNum" hook.
    group_ = productionGroupData;
    totalAddRate_ = totalAddRate;
    RefreshImp();
    const auto enter = [&next](Transition& transition, std::string_view label) {
        // The row can be refreshed again with another group; a hook left from before would call
        // the earlier `next`.
        transition.ClearHooks();
        transition.SetHook(label, next);
    };
    // Direct calls `next` inside this call, so the following row may be set up before Refresh
    // returns. The other types wait for a label, which can come before the transition is over.
    switch (group_->Type) {
    case Direct: return next();
    case Remove: enter(*m_Anim_Disappear, "NextItem"); return m_Anim_Disappear->Play();
    case Update:
        enter(*m_Anim_Upgrade, "NextItem");
        // Has to follow enter(), whose ClearHooks would remove it.
        m_Anim_Upgrade->SetHook("ChangeNum", base::Bind<&UI_ProductionItem::RefreshImp>(this));
        return m_Anim_Upgrade->Play();
    case New: enter(*m_Anim_New, "NextNewItem"); return m_Anim_New->Play();
    }
}

void UI_ProductionItem::RefreshImp() {
    const client::ProductionGroupData& group = *group_;
    const bool isEquip = group.IsEquip();
    m_CtrlIsEquip->SetSelectedIndex(isEquip);
    if (isEquip) {
        RefreshValue(m_TxtReward2, "count", group.DailyRewardText());
        const auto fill = [&group](UI_ProductionDetailItem& row, const client::ProductionData& product) {
            // The check keeps a group without output from dividing by zero. A product with 30 of a
            // group's 120 shows as 25 percent.
            const double share = group.DailyReward == 0 ? 0 : product.DailyReward / group.DailyReward;
            RefreshValues(row.m_TxtDesc, {{"name", product.RewardText}, {"rate", group.Text(share * 100) + "%"}});
        };
        client::FillList<UI_ProductionDetailItem>(m_ListDetail, group.ProductionDataList, fill, {.resize = true});
    } else {
        RefreshValues(m_TxtReward1, {{"name", group.Key}, {"count", group.DailyRewardText()}});
    }
    m_icon->SetUrl(group.IconURL);
    const std::string bonus = group.BonusText(totalAddRate_);
    m_CtrlAdditional->SetSelectedIndex(!bonus.empty());
    if (bonus.empty()) return;
    // The sign is added here unless the text already has a minus: "5" becomes "+5", while "-5"
    // stays. Other groups show the text as it comes.
    if (isEquip)
        RefreshValue(m_TxtAdditionalValue2, "count", bonus.starts_with('-') ? bonus : "+" + bonus);
    else
        Set(m_TxtAdditionalValue1, bonus);
}

// --- projects

void UI_TreasureItem::Refresh(const Ref<client::AfkProject>& afkProject) {
    project_ = afkProject;
    // Undoes what the transition may have left on the cell, before the new project is drawn.
    m_ComLight->m_VFX->RecoverStateFromRestoreTargetState();
    const bool isUnlocked = project_->IsUnlock();
    m_CtrlLockState->SetSelectedIndex(!isUnlocked);
    // A refresh drops the selection, so SetSelected(true) has to come after it.
    m_CtrlSelected->SetSelectedIndex(0);
    m_CtrlNotice->SetSelectedIndex(project_->CanUpgrade());
    m_LoaderIcon->SetUrl(project_->Icon());
    RefreshValue(m_TxtLv, "Lv", project_->Level);
    m_CtrlIsMax->SetSelectedIndex(isUnlocked && project_->IsMax());
}

void UI_TreasureItem::SetSelected(bool isSelected) {
    m_CtrlSelected->SetSelectedIndex(isSelected);
}

void UI_TreasureItem::PlayEffect() {
    effect_.Play(m_fx_upgrande_teasure, "UEF_AfkUpgrade_02", 0.9f, {}, {.delay = 0.3f});
}

// From here until the next Refresh, AfkProject() returns null.
void UI_TreasureItem::OnHide() {
    SetSelected(false);
    effect_.Clear();
    project_ = nullptr;
}

// --- costs

void UI_ConsumeItem::Refresh(const Ref<client::StuffData>& stuffData) {
    // The URL goes first, because the component filled next is the one the loader creates from it.
    m_Loader->SetUrl(client::GeneralStuffShow::GetComponentURL(*stuffData));
    client::GeneralStuffShow::RefreshAsGeneral(m_Loader->Component(), stuffData.Get(),
                                               {.defaultClick = true, .showEnoughState = true, .changeableType = true});
}

void UI_ConsumeItem::PlayEffect() {
    effect_.Play(m_fx_upgrande_consume, "UEF_AfkUpgrade_00", 0.5f);
}

} // namespace platform::ui::AfkSystem
