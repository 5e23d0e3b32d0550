/*
 * Fills the card of one retinue from two objects: name, texts and element come from the player's
 * own record with the same UID where there is one, while attributes, affixes and quality are read
 * from the retinue passed in. If slot buttons are wanted, the button list is rebuilt with one that
 * takes the retinue out of its slot and one that opens the selection for it. The handlers carry
 * their own Ref or index, because they run long after the refresh has returned.
 */
#include "client/features/heroes/cards/RetinuePopup.h"

#include "client/features/heroes/ascension/views/GeneralReturnView.h"
#include "client/features/heroes/cards/CardWidgets.h"
#include "client/features/heroes/retinues/RetinueController.h"
#include "client/features/heroes/retinues/RetinueEvents.h"
#include "client/features/heroes/retinues/views/RetinueListViews.h"
#include "client/features/items/cards/CardParts.h"
#include "client/features/items/popups/PopupEvents.h"
#include "client/ui/common/FillList.h"
#include "config/records/RetinueDefine.h"
#include "platform/ui/Completion.h"

namespace platform::ui::General {

using client::RetinueBase;
using client::RetinueController;

COMPONENT(UI_RetinuePopup)

void UI_RetinuePopup::Refresh(RetinueBase& given, int32_t modifyIndex, bool showButton, bool showResetButton) {
    // The passed object may not be the one in the player's collection. Looking it up here lets
    // SetNew(false) at the end reach the owned record; without a match, the given object serves
    // for both.
    const auto owned = RetinueController::Instance().GetRetinueDataByUID(given.UID);
    RetinueBase& current = owned ? *owned : given;
    m_ComRetinueData->Refresh(current, false);
    m_TxtName->SetText(current.Name());
    m_TxtDesc->SetText(current.DetailDescribe());
    client::UiToolkitExtension::RefreshValues(m_TxtType,
                                              {{"ElementType", client::DisplayTextOf(current.ElementType())},
                                               {"Type", framework::LocalizedStr(current.Define()->TagText)}});
    m_LoaderElement->SetUrl(client::ItemUtility::GetMiniIconByElementType(current.ElementType()));

    client::FillList<UI_ComRetinueAttr>(m_ListAttributes, given.BaseAttributes(),
                                        [](UI_ComRetinueAttr& row, const auto& attr) { row.Refresh(attr); });
    client::FillList<UI_ComSkillAffix>(m_ListAffixes, given.AffixesViewData(), [](UI_ComSkillAffix& row, auto affix) {
        row.Refresh(affix.Type, affix.AffixID, affix.LockState);
    });
    m_ComQuality->Refresh(given.Quality(), given.AscendLevel());

    client::SelectPage(m_CtrlShowOperation, showButton);
    // Asking for the reset button isn't enough: a retinue that the player doesn't own stays
    // without it.
    client::SelectPage(m_CtrlShowBtnReset,
                       showResetButton && RetinueController::Instance().IsPlayerOwnedRetinue(given));
    m_BtnReturnMat->OnClick().Set([given = Ref<RetinueBase>(&given)] { client::GeneralReturnView::Show(*given); });
    if (showButton) AddSlotButtons(given, modifyIndex);
    current.SetNew(false);
}

void UI_RetinuePopup::AddSlotButtons(RetinueBase& retinue, int32_t modifyIndex) {
    // A card can be refreshed many times, and without this each pass would append another pair of
    // buttons.
    m_ListBtn->RemoveChildrenToPool();
    m_ListBtn->AddItemFromPool(UI_BtnLeave::URL)->OnClick().Set([retinue = Ref<RetinueBase>(&retinue)] {
        // Both commands wait for RetinueLeave to call back, so a tap alone neither closes the
        // popup nor refreshes the main view.
        RetinueController::Instance().RetinueLeave(*retinue, [] {
            RetinueController::Instance().SendCmd(framework::UICMD::CloseRetinuePopupView);
            RetinueController::Instance().SendCmd(framework::UICMD::RefreshRetinueMainView);
        });
    });
    m_ListBtn->AddItemFromPool(UI_BtnReplace::URL)->OnClick().Set([modifyIndex] {
        client::RetinueSelectView::Show(modifyIndex, true);
    });
}

} // namespace platform::ui::General
