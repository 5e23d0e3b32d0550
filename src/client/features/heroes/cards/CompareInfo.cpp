/*
 * Keeps one info helper for the shown item: RefreshNotInBagType draws the state and attributes
 * once, and the two tab buttons then redraw just the part that depends on the form.
 */
#include "client/features/heroes/cards/CompareInfo.h"

#include "client/features/heroes/cards/CultivateCard.h"
#include "platform/ui/Completion.h"

namespace platform::ui::General {

COMPONENT(UI_CompareInfo)

void UI_CompareInfo::OnConstruct() {
    UI_CompareInfoBase::OnConstruct();
    m_TxtDesc->m_BtnTabQuality->OnClick().Set(Bind(this, [this] { ShowForm(false); }));
    m_TxtDesc->m_BtnTabMorph->OnClick().Set(Bind(this, [this] { ShowForm(true); }));
}

void UI_CompareInfo::RefreshNotInBagType(client::StuffData* stuff) {
    infoHelper_ = stuff ? client::ICultivatePopupInfoHelper::Of(*stuff) : nullptr;
    // The null is already stored at this point, so the tabs do nothing while the old texts stay on
    // screen.
    if (!infoHelper_) return;
    client::SelectPage(m_CtrlShowOperation, 0);
    client::SelectPage(m_CtrlShowResetBtn, 0);
    client::CultivateCard::ShowState(*this, *infoHelper_);
    client::CultivateCard::ShowProperties<UI_ComWeaponAttributeItem_old>(m_TxtDesc->m_ListAttributes, *infoHelper_);
    ShowForm(false);
}

void UI_CompareInfo::ShowForm(bool isMorph) {
    if (infoHelper_) client::CultivateCard::ShowForm(*this, *m_TxtDesc, *infoHelper_, isMorph);
}

} // namespace platform::ui::General
