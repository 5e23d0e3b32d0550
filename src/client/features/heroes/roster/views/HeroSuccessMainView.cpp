/*
 * Shows what a level-up has changed, from values that the caller took before and after it. Show
 * packs them as window parameters, OnBind wires the button once the pane exists, and OnShow reads
 * the parameters and fills levels and attribute rows. The new level comes from the hero's current
 * data, but the previous one has to be passed in. Closing also tells the rest of the UI to refresh
 * the upgrade red dot.
 */
#include "client/features/heroes/roster/views/HeroSuccessMainView.h"

#include "base/EngineLog.h"
#include "client/features/heroes/attributes/AttributeUtility.h"
#include "client/features/heroes/equipment/views/AttributeItem.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/items/cells/CellParts.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/DataTableManager.h"
#include "config/records/AttributeDefaultValueDefine.h"
#include "config/records/HeroGrowDefine.h"
#include "framework/mvc/BaseController.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(HeroSuccessMainView)

void HeroSuccessMainView::Show(SuccessType type, int32_t heroID, Properties before, Properties after,
                               int32_t previousLevel) {
    // OnShow reads these by position: 0 type, 1 hero, 2 before, 3 after, 4 previous level. A
    // change in order or type here must be made there too.
    UIManager::Instance().Show<HeroSuccessMainView>(type, heroID, std::move(before), std::move(after), previousLevel);
}

void HeroSuccessMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Hero::UI_SuccessMain>();
    main_->m_BtnOK->OnClick().Set(Bind<&HeroSuccessMainView::CloseSelf>(this));
}

void HeroSuccessMainView::OnShow() {
    const auto heroID = Param<int32_t>(1);
    const Maybe<HeroData> hero = HeroController::Instance().GetHeroData(heroID);
    // Without hero data there is no current level to show or to look up growth by, so nothing is
    // filled.
    if (!hero) return EngineLog::Error(Format("打开英雄突破界面传入的英雄id{0}的数据为空", heroID));
    SelectPage(main_->m_CtrlSuccessType, Param<SuccessType>(0));
    SelectPage(main_->m_CtrlHasReward, 0);
    UiToolkitExtension::RefreshValue(main_->m_TxtCurrentLv, "lv", hero->Level);
    UiToolkitExtension::RefreshValue(main_->m_TxtPreviousLv, "lv", Param<int32_t>(4));
    RefreshAttributeListByUpgrade(hero->Level, Param<Properties>(2), Param<Properties>(3));
}

void HeroSuccessMainView::RefreshAttributeListByUpgrade(int32_t level, const Properties& before,
                                                        const Properties& after) {
    using Row = ui::Forge::UI_AttributeItem;
    const auto tables = config::DataTableManager::Instance().ConfigData();
    const auto grow = tables->GetHeroGrowByLevel(level);
    std::vector<std::pair<PlayerPropertyData, PlayerPropertyData>> changes;
    // The growth row of the new level decides which attributes are candidates and in which order
    // they appear. The before and after lists only supply the values.
    for (const auto& [attribute, value] : HeroController::GetPropertyAttributeFromDef(grow.Get())) {
        const auto row = tables->GetAttributeDefaultValueByType(attribute);
        const auto was = AttributeUtility::GetValueByAttribute(attribute, before);
        const auto is = AttributeUtility::GetValueByAttribute(attribute, after);
        // An attribute needs a sort other than None and a value on at least one side. If one side
        // is missing, the other stands in for it: with nothing before and 50 after, the pair is 50
        // and 50. This also keeps both dereferences valid.
        if (row && row->Sort != config::AttributeSort::None && (was || is))
            changes.emplace_back(was ? *was : *is, is ? *is : *was);
    }
    FillList<Row>(main_->m_ListAttribute, changes,
                  [](Row& row, const auto& change) {
                      row.RefreshBasicAttr(ui::Forge::AddState::All, true, change.first, change.second);
                  },
                  {.url = Row::URL, .resize = true});
}

void HeroSuccessMainView::CloseSelf() {
    FGUIBase::CloseSelf();
    // Sent from the override, so that the OK button, which is bound to CloseSelf, sends it as
    // well.
    SendViewCmd(UICMD::RefreshHeroUpgradeRedDot);
}

} // namespace client
