/*
 * Fills the cells of the retinue screens from a retinue and the index of a line-up slot, and sets
 * what a tap on them does. Taps lead to the retinue's popup, to the choice for an empty slot or to
 * the sources of retinues. Both selector cards share ShowOnCard for their common part. Only
 * UI_ComRetinueSelector keeps its retinue and index, which its buttons need for the request to the
 * controller.
 */
#include "client/features/heroes/retinues/views/RetinueCells.h"

#include "client/features/heroes/cards/CardPopups.h"
#include "client/features/heroes/cards/CardWidgets.h"
#include "client/features/heroes/retinues/RetinueController.h"
#include "client/features/heroes/retinues/RetinueEvents.h"
#include "client/features/heroes/retinues/views/RetinueListViews.h"
#include "client/features/heroes/retinues/views/RetinueMainView.h"
#include "client/features/items/cards/CardParts.h"
#include "client/ui/common/FillList.h"
#include "platform/ui/Completion.h"

namespace platform::ui::Retinue {

using client::RetinueBase;
using client::RetinueController;
using client::SelectPage;

COMPONENT(UI_ComRetinueAttr)
COMPONENT(UI_ComRetinueSlot)
COMPONENT(UI_ComRetinueSlotDetail)
COMPONENT(UI_ComRetinueSelector)
COMPONENT(UI_ComMainRetinueSelector)

namespace {

// Portrait, name and attributes, which both selector cards have.
template <class AttributeRow, class Card>
void ShowOnCard(Card& card, RetinueBase& retinue, int32_t modifyIndex) {
    // `template` is required here, because the type of the card depends on a template parameter.
    card.m_ComCultivate->template As<General::UI_ComRetinue>()->Refresh(retinue, false);
    // The handler runs long after this call, so it holds a Ref of its own instead of the reference
    // parameter.
    card.m_ComCultivate->OnClick().Set([shown = Ref<RetinueBase>(&retinue), modifyIndex] {
        client::GeneralRetinuePopup::Show(*shown, modifyIndex, false, true);
    });
    card.m_TxtName->SetText(retinue.Name());
    client::FillList<AttributeRow>(
        card.m_ListAttr, retinue.BaseAttributes(),
        [](AttributeRow& row, const client::RetinueAttr& attr) { client::ShowRetinueAttribute(row, attr); },
        {.resize = true});
}

} // namespace

void UI_ComRetinueAttr::Refresh(const client::RetinueAttr& attr) {
    client::ShowRetinueAttribute(*this, attr);
}

void UI_ComRetinueSlot::Refresh(RetinueBase* retinue, int32_t modifyIndex, bool showBtnReset) {
    // The page is chosen by "filled", against the controller's name: true means that there is a
    // retinue.
    SelectPage(m_CtrlEmpty, retinue != nullptr);
    // Also runs with null, so that the icon of an emptied slot is refreshed before the early
    // return below.
    m_ComCultivate->As<General::UI_IconAscendCom>()->Refresh(retinue);
    if (!retinue) {
        // Candidates are looked up at the tap, not at the refresh, so retinues gained in between
        // count.
        OnClick().Set([modifyIndex] {
            if (client::RetinueController::Instance().HasCandidateForLineUp())
                client::RetinueSelectView::Show(modifyIndex, false);
            else
                client::RetinueMainView::ShowSources();
        });
        return;
    }
    // Page 2 is for the fighting retinue, 1 for a support, 0 for one outside the line-up.
    SelectPage(m_CtrlState, retinue->IsFightRetinue() ? 2 : int{retinue->IsSupportRetinue()});
    OnClick().Set([shown = Ref<RetinueBase>(retinue), modifyIndex, showBtnReset] {
        client::GeneralRetinuePopup::Show(*shown, modifyIndex, true, showBtnReset);
    });
}

void UI_ComRetinueSlotDetail::Refresh(int32_t affixesID, std::string_view iconUrl, bool isFight) {
    // Page 0 is for the fighting retinue, 1 for a support.
    SelectPage(m_CtrlType, !isFight);
    const std::string text = client::AffixText(affixesID);
    // Both fields get the same text, so it doesn't depend on the page chosen above.
    m_TxtAffixes1->SetText(text);
    m_TxtAffixes2->SetText(text);
    m_LoaderIcon->SetUrl(iconUrl);
}

void UI_ComRetinueSelector::Refresh(RetinueBase& retinue, int32_t modifyIndex, State state) {
    // RequestFight takes no arguments and reads these two, so they must be set before the buttons
    // can be tapped.
    data_ = &retinue;
    modifyIndex_ = modifyIndex;
    ShowOnCard<UI_ComRetinueAttr>(*this, retinue, modifyIndex);
    m_BtnRetinueFight->OnClick().Set(Bind<&UI_ComRetinueSelector::RequestFight>(this));
    // Filling and replacing are the same request: the retinue goes to the position `modifyIndex_`.
    // The two buttons differ only in their look.
    m_BtnRetinueReplace->OnClick().Set(Bind<&UI_ComRetinueSelector::RequestFight>(this));
    SelectPage(m_CtrlState, state);
}

void UI_ComRetinueSelector::RequestFight() {
    RetinueController::Instance().RequestRetinueFight(
        modifyIndex_, *data_, [] { RetinueController::Instance().SendCmd(framework::UICMD::CloseRetinueSelectView); });
}

void UI_ComMainRetinueSelector::Refresh(RetinueBase& retinue, int32_t modifyIndex) {
    ShowOnCard<UI_ComRetinueSelectedAttr>(*this, retinue, modifyIndex);
}

} // namespace platform::ui::Retinue
