/*
 * Opens small windows that each show one item: equipment, a skill stone, a retinue or a relic. A
 * static Show method hands its arguments to the UIManager, and OnShow reads them back by position
 * with Param, so the order and types in both places must match. The window then passes the item to
 * the card component inside it. Only the equipment preview and the relic window do more than that,
 * by looking up configuration rows themselves.
 */
#include "client/features/heroes/cards/CardPopups.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/cards/EquipmentCards.h"
#include "client/features/heroes/cards/RetinuePopup.h"
#include "client/features/heroes/equipment/FixedEquipData.h"
#include "client/features/heroes/retinues/RetinueEvents.h"
#include "client/features/items/cards/RelicCard.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/popups/PopupEvents.h"
#include "config/records/EquipBaseDefine.h"
#include "config/records/EquipSuitDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

// The retinue popup is the only one to list commands, the same two that its OnCmd tests for.
VIEW(GeneralEquipmentPopupView)
VIEW(GeneralSkillStonePopupView)
VIEW(GeneralRetinuePopup, UICMD::CloseRetinuePopupView, UICMD::OnRetinueBagChange)
VIEW(RelicPopupInfoView)

void GeneralEquipmentPopupView::Show(StuffData* stuff) {
    // Null or unconfigured items are logged and no window opens. The pointer is wrapped in a Ref,
    // so the window's parameter keeps a reference of its own.
    if (stuff && stuff->IsConfigured())
        UIManager::Instance().Show<GeneralEquipmentPopupView>(Ref<StuffData>(stuff));
    else
        GAME_ERROR("打开通用装备弹窗的装备为空！");
}

void GeneralEquipmentPopupView::OnShow() {
    const auto main = ContentPanel()->As<ui::General::UI_GeneralEquipmentPopup>();
    const auto stuff = Param<Ref<StuffData>>(0);
    // Page 1 is the normal card; ShowUnrolled switches to page 0. An item that is neither an owned
    // nor a fixed piece is taken as a preview.
    SelectPage(main->m_CtrlShowType, 1);
    if (auto* piece = dynamic_cast<EquipData*>(stuff.Get()))
        main->m_NormalPopup->Refresh(*piece, false, false);
    else if (auto* fixed = dynamic_cast<FixedEquipData*>(stuff.Get()))
        main->m_NormalPopup->Refresh(*fixed);
    else if (stuff)
        ShowUnrolled(*main, *stuff);
}

void GeneralEquipmentPopupView::ShowUnrolled(ui::General::UI_GeneralEquipmentPopup& main, StuffData& stuff) {
    SelectPage(main.m_CtrlShowType, 0);
    main.m_BtnStuff->Refresh(&stuff, CultivateType::BaseComInfo, false);
    const auto row = battle::ConfigData().GetEquipBaseByID(stuff.ID);
    // Without a base row only the item button is filled.
    if (!row) return;
    SelectPage(main.m_CtrlShowTips, row->RandEquipType.size() > 1);
    main.m_TxtName->SetText(LocalizedStr(row->PreviewName));
    // The suit page is 0 for no possible suit and 2 for several, when none can be named. Exactly
    // one possible suit goes on to the lines below.
    if (row->RandEquipSuitID.size() != 1) return SelectPage(main.m_CtrlHasSuit, row->RandEquipSuitID.empty() ? 0 : 2);
    const auto suit = battle::ConfigData().GetEquipSuitByID(row->RandEquipSuitID[0]);
    // FillSuitAffixes also fills the list as it is tested, and is reached only for a suit with a
    // name. The page then is 1 if it succeeds, otherwise 0.
    const bool hasSuit = suit && suit->SuitNameID.ID != 0 && FillSuitAffixes(main.m_ListSuiAffix, suit->ID, 0);
    SelectPage(main.m_CtrlHasSuit, hasSuit);
    if (hasSuit) main.m_TxtSuitName->SetText(LocalizedStr(suit->SuitNameID));
}

void GeneralSkillStonePopupView::Show(StuffData* stuff, std::optional<ButtonTypes> buttons, bool isAnother) {
    // The optional travels as two parameters, a flag and a value. OnShow reads the value only if
    // the flag is set, so default buttons differ from none given.
    if (stuff)
        UIManager::Instance().Show<GeneralSkillStonePopupView>(Ref<StuffData>(stuff), buttons.has_value(),
                                                               buttons.value_or(ButtonTypes()), isAnother);
    else
        GAME_ERROR("GeneralSkillStonePopupView通用弹窗显示技能石传参错误");
}

void GeneralSkillStonePopupView::OnShow() {
    const auto buttons = Param<bool>(1) ? std::optional(Param<ButtonTypes>(2)) : std::nullopt;
    const auto main = ContentPanel()->As<ui::General::UI_GeneralSkillStonePopup>();
    main->m_PopupItem->RefreshNotInBagType(Param<Ref<StuffData>>(0).Get(), buttons, Param<bool>(3));
}

void GeneralRetinuePopup::Show(RetinueBase& retinue, int32_t modifyIndex, bool showButton, bool showResetButton) {
    UIManager::Instance().Show<GeneralRetinuePopup>(Ref<RetinueBase>(&retinue), modifyIndex, showButton,
                                                    showResetButton);
}

void GeneralRetinuePopup::OnShow() {
    Refresh();
}

void GeneralRetinuePopup::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::CloseRetinuePopupView) CloseSelf();
    if (cmd.Cmd == UICMD::OnRetinueBagChange) Refresh();
}

// Reads the parameters again on each call, so a change in the retinue bag redraws the same retinue
// with the options the window was opened with. A null retinue leaves the card as it is.
void GeneralRetinuePopup::Refresh() {
    const auto main = ContentPanel()->As<ui::General::UI_GeneralRetinuePopup>();
    if (const auto retinue = Param<Ref<RetinueBase>>(0))
        main->m_PopupItem->Refresh(*retinue, Param<int32_t>(1), Param<bool>(2), Param<bool>(3));
}

void RelicPopupInfoView::ShowRelicInfo(int32_t relicID) {
    UIManager::Instance().Show<RelicPopupInfoView>(relicID);
}

void RelicPopupInfoView::OnShow() {
    const auto main = ContentPanel()->As<ui::General::UI_RelicPopupInfo>();
    // Set before the relic is looked up, so the window can be closed even if the ID has no row.
    main->m_CloseTips->OnClick().Set(Bind<&RelicPopupInfoView::CloseSelf>(this));
    if (const auto relic = battle::ConfigData().GetRelicByID(Param<int32_t>(0))) main->m_RelicInfo->RefreshUI(*relic);
}

} // namespace client
