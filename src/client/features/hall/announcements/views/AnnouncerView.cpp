/*
 * Shows a list of entries that OnShow copies from one of two controllers. The copy holds
 * references to the same entries, so a row marked as read is marked in its source too. Measuring
 * and drawing share RenderItem, which picks the row method that fits.
 */
#include "client/features/hall/announcements/views/AnnouncerView.h"

#include "client/features/hall/announcements/AnnounceController.h"
#include "client/features/hall/announcements/NewPlayerController.h"
#include "client/features/hall/announcements/views/AnnouncerItem.h"
#include "client/ui/common/ApplicationUtil.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(AnnouncerView)

void AnnouncerView::Show(bool isOutside) {
    UIManager::Instance().Show<AnnouncerView>(isOutside);
}

void AnnouncerView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Announcer::UI_AnnouncerMain>();
    main_->m_ButtonClose->OnClick().Set(Bind<&AnnouncerView::CloseSelf>(this));
    main_->m_list->SetVirtual();
    main_->m_list->SetItemMeasurer([this](int index, ui::Element* item) { RenderItem(index, item, true); });
    main_->m_list->SetItemRenderer([this](int index, ui::Element* item) { RenderItem(index, item, false); });
}

void AnnouncerView::OnShow() {
    isOutside_ = Param<bool>(0);
    const NewPlayerController& welcome = NewPlayerController::Instance();
    main_->m_list->SetNumItems(0); // so that every row is measured again
    // The welcome notice is used only on the login screen and only while it may still open by
    // itself; otherwise the due announcements are shown.
    announceData_ = isOutside_ && welcome.CanNewPlayerAnnouncerPopup()
                        ? welcome.GetNewPlayerNewAnnounceDataList()
                        : AnnounceController::Instance().GetAnnounceDataList();
    // The size is checked because resizing an empty list to 1 would add a null entry, which
    // RenderItem would dereference. The list is sorted, so the one kept is the leading entry.
    if (isOutside_ && announceData_.size() > 1) announceData_.resize(1);
    main_->m_list->SetNumItems(static_cast<int>(announceData_.size()));
    main_->m_list->ScrollToView(0);
}

void AnnouncerView::RenderItem(int index, ui::Element* element, bool isMeasuring) {
    const auto item = element->As<ui::Announcer::UI_AnnouncerItem>();
    const Ref<AnnounceData> data = announceData_.at(static_cast<size_t>(index));
    if (isOutside_)
        item->OutsideRefresh(*data);
    else if (isMeasuring)
        item->VirtualRefresh(*data);
    else
        item->Refresh(*data);
    // A virtual list reuses its rows, so this runs many times for the same element. Set replaces
    // the handler, where adding one would open a link several times.
    item->m_desc->OnClickLink().Set([](ui::EventContext& context) {
        if (const auto* address = context.data.As<std::string>()) ApplicationUtil::OpenURL(*address);
    });
}

} // namespace client
