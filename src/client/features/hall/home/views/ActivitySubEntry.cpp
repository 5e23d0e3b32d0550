/*
 * Fills one activity row and keeps its time text current. Init may run again for another activity,
 * so it replaces the click handler, resets the claim state and keeps a running timer, which reads
 * whatever entryData_ holds at that moment.
 */
#include "client/features/hall/home/views/ActivitySubEntry.h"

#include "framework/time/TimeEventController.h"
#include "platform/ui/Completion.h"

#include <utility>

namespace platform::ui::Hall {

COMPONENT(UI_ComActivitySubEntry)

void UI_ComActivitySubEntry::Init(Ref<client::IActivityEntry> entry, bool isLocked) {
    entryData_ = std::move(entry);
    m_Icon->SetUrl(entryData_->IconUrl());
    m_TxtName->SetText(entryData_->Name());
    m_CtrlEternal->SetSelectedIndex(entryData_->Eternal());
    m_CtrlLocked->SetSelectedIndex(isLocked);
    m_ctrlRedPoint->SetSelectedIndex(entryData_->RedPointState());
    UpdateTime();
    hasTriedToClaim_ = false;
    // The first tap tries to claim and opens the entry only if TryClaim returns false; later taps
    // open it directly. The local reference keeps the activity alive and the same if claiming
    // initialises this row again.
    OnClick().Set(Bind(this, [this] {
        const Ref<client::IActivityEntry> clicked = entryData_;
        if (std::exchange(hasTriedToClaim_, true) || !clicked->TryClaim()) clicked->OnClickEntry();
    }));
    if (!tick_) tick_ = framework::TimeEventController::Every(1, base::Bind<&UI_ComActivitySubEntry::UpdateTime>(this));
}

void UI_ComActivitySubEntry::UpdateTime() {
    m_TxtTime->SetText(entryData_->EndTimeText());
}

void UI_ComActivitySubEntry::Dispose() {
    // The timer calls into this row, so it stops before the base class tears it down.
    UnRegisterTimeEvent();
    UI_ComActivitySubEntryBase::Dispose();
}

} // namespace platform::ui::Hall
