/*
 * Shows the help entries of the topic passed to Show, picked from the whole table in table order
 * each time the window opens.
 */
#include "client/features/hall/help/views/HelpView.h"

#include "client/features/hall/help/views/HelpItem.h"
#include "client/ui/common/FillList.h"
#include "config/DataTableManager.h"
#include "config/records/HelpDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(HelpView)

void HelpView::Show(config::HelpType helpType) {
    UIManager::Instance().Show<HelpView>(helpType);
}

void HelpView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Help::UI_HelpMain>();
    main_->m_ButtonClose->OnClick().Set(Bind<&HelpView::CloseSelf>(this));
}

void HelpView::OnShow() {
    const auto helpType = Param<config::HelpType>(0);
    // The enum value is used directly as the page index, so the controller's pages must follow the
    // order of HelpType.
    main_->m_ctrlType->SetSelectedIndex(static_cast<int>(helpType));

    std::vector<const config::HelpDefine*> entries;
    for (const config::HelpDefine& entry : config::DataTableManager::Instance().ConfigData()->Help)
        if (entry.Type == helpType) entries.push_back(&entry);
    using ui::Help::UI_HelpItem;
    // The list holds pointers into the configuration table, not copies of its records.
    FillVirtualList<UI_HelpItem>(main_->m_list, std::move(entries),
                                 [](UI_HelpItem& row, const config::HelpDefine* entry) { row.Refresh(*entry); });
    // Starts a topic at its first entry, even if the list was scrolled down before.
    main_->m_list->ScrollPane()->ScrollTop();
}

} // namespace client
