// One activity in the list of the hall's activity group.
#pragma once

#include "client/features/daily/activities/IActivityEntry.h"
#include "ui/Hall.h"

namespace platform::ui::Hall {

class UI_ComActivitySubEntry : public UI_ComActivitySubEntryBase {
public:
    // Only a beat activity's entry can be locked. A pooled row may be initialised again.
    void Init(Ref<client::IActivityEntry> entry, bool isLocked = false);
    Maybe<client::IActivityEntry> EntryData() const { return entryData_.Get(); }
    // Stops the updates of the time text.
    void UnRegisterTimeEvent() { tick_.Cancel(); }
    void Dispose() override;

private:
    void UpdateTime();

    Ref<client::IActivityEntry> entryData_;
    bool hasTriedToClaim_ = false; // the server may have refused, and the next tap opens the calendar
    base::Subscription tick_;
};

} // namespace platform::ui::Hall
