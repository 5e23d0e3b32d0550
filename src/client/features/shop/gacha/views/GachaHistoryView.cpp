#include "client/features/shop/gacha/views/GachaHistoryView.h"

#include "battle/config/ConfigData.h"
#include "client/features/items/cards/CardParts.h"
#include "client/features/shop/gacha/GashaponController.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/SwitchManager.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/Global.h"
#include "config/records/GashaponCollectionDefine.h"
#include "config/records/GlobalDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeUtility.h"
#include "ui/Gacha.h"

#include <algorithm>
#include <span>

namespace client {

VIEW(GachaHistoryView)

namespace {

constexpr int MaxNumItemInPage = 10;

void ShowEntry(ui::Gacha::UI_ComHistorySlot& row, const GashaponHistory& entry) {
    const StuffData& stuff = *entry.Stuff;
    row.m_TxtType->SetText(DisplayTextOf(stuff.Type));
    row.m_TxtTime->SetText(TimeUtility::ToLocalDateTime(entry.Time).ToString("MM/dd hh:mm"));
    for (const auto& name : {row.m_TxtName, row.m_TxtNameMulti})
        UiToolkitExtension::RefreshValue(name, "name", stuff.Name());
    SelectPage(row.m_CtrlMultiNum, stuff.Num > 1);
    UiToolkitExtension::RefreshValue(row.m_TxtNameMulti, "num", stuff.Num);
    SelectPage(row.m_CtrlQuality, stuff.Quality());
    const bool hasGrades = stuff.Type == config::GoodsType::Weapon || stuff.Type == config::GoodsType::SkillStone;
    SelectPage(row.m_CtrlSTierWeapon, hasGrades && stuff.OriginQuality() > config::Quality::Rare);
}

} // namespace

void GachaHistoryView::Show(int32_t collectionType) {
    UIManager::Instance().Show<GachaHistoryView>(collectionType);
}

void GachaHistoryView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Gacha::UI_GachaHistoryWnd>();
    main_->m_BtnNext->OnClick().Set(Bind(this, [this] { TurnTo(page_ + 1); }));
    main_->m_BtnPrev->OnClick().Set(Bind(this, [this] { TurnTo(page_ - 1); }));
    main_->m_ButtonClose->OnClick().Set(Bind<&GachaHistoryView::CloseSelf>(this));
}

void GachaHistoryView::OnShow() {
    FillFilter();
    Shown().Add(SwitchManager::Instance().Add(
        main_->m_BtnHistoryType, [this](bool isOn) { SelectPage(main_->m_BtnHistoryType->m_CtrlExpand, isOn); }));
    Select(Param<int32_t>(0));
}

// All pools, then the groups from the last to the first.
void GachaHistoryView::FillFilter() {
    std::vector<const config::GashaponCollectionDefine*> groups;
    for (const config::GashaponCollectionDefine& group : battle::ConfigData().GashaponCollection)
        groups.push_back(&group);
    groups.push_back(nullptr);
    std::ranges::reverse(groups);
    FillList<ui::Gacha::UI_BtnFilterItem>(
        main_->m_BtnHistoryType->m_ListFilterItem, groups,
        [this](ui::Gacha::UI_BtnFilterItem& row, const config::GashaponCollectionDefine* group) {
            SelectPage(row.m_CtrlAll, !group);
            row.m_TxtType->SetText(group ? LocalizedStr(group->NameText) : std::string());
            row.OnClick().Set(Bind(this, [this, id = group ? group->ID : 0] { Select(id); }));
        },
        {.resize = true});
}

void GachaHistoryView::Select(int32_t collectionType) {
    collectionType_ = collectionType;
    historyList_ = GashaponController::Instance().GetAllHistoriesByType(collectionType,
                                                                        config::Global::Define()->GashaponRecordNum);
    const auto& filter = main_->m_BtnHistoryType;
    SelectPage(filter->m_CtrlType, collectionType != 0);
    if (const auto group = battle::ConfigData().GetGashaponCollectionByID(collectionType))
        filter->m_TxtType->SetText(LocalizedStr(group->NameText));
    TurnTo(0);
}

int GachaHistoryView::LastPage() const {
    return std::max(0, static_cast<int>(historyList_.size()) - 1) / MaxNumItemInPage;
}

void GachaHistoryView::TurnTo(int page) {
    page_ = std::clamp(page, 0, LastPage());
    UiToolkitExtension::Set(main_->m_TxtIndex, page_ + 1);
    SelectPage(main_->m_CtrlCanNext, page_ == LastPage());
    SelectPage(main_->m_CtrlCanPrev, page_ == 0);
    const auto first = static_cast<size_t>(page_) * MaxNumItemInPage;
    const size_t count = std::min<size_t>(MaxNumItemInPage, historyList_.size() - first);
    FillList<ui::Gacha::UI_ComHistorySlot>(main_->m_ListHistory, std::span(historyList_).subspan(first, count),
                                           &ShowEntry);
}

} // namespace client
