/*
 * Fills a row from a help record, whose title and description are localization keys; both texts
 * are overwritten, so a row can be reused.
 */
#include "client/features/hall/help/views/HelpItem.h"

#include "config/records/HelpDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/ui/Completion.h"

namespace platform::ui::Help {

COMPONENT(UI_HelpItem)

void UI_HelpItem::Refresh(const config::HelpDefine& entry) {
    m_title->SetText(framework::LocalizedStr(entry.Title));
    m_desc->SetText(framework::LocalizedStr(entry.Desc));
}

} // namespace platform::ui::Help
