/*
 * Answers the hall's list from the config row and the modules of ScheduleData, and routes a tap by
 * the row's UIType to a window that gets just the schedule id.
 */
#include "client/features/daily/activities/ScheduleActivityBase.h"

#include "client/features/daily/activities/theme/FestivalActivityMain.h"
#include "client/features/daily/activities/views/FodderCollectionView.h"
#include "client/ui/common/UiFormatExtension.h"
#include "config/records/ActivityScheduleDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/time/TimeUtility.h"

namespace client {

std::string ScheduleActivityBase::Name() const {
    return LocalizedStr(ScheduleData->ScheduleDefine.NameText);
}

std::string ScheduleActivityBase::IconUrl() const {
    return UiFormatExtension::IconUrl(ScheduleData->ScheduleDefine.Icon);
}

std::string ScheduleActivityBase::EndTimeText() const {
    if (Eternal()) return {};
    // Asking for the base class matches the first module whatever its kind. If it ends at 100 and
    // the activity at 200, its text shows up to 99 and the activity's from 100.
    const Maybe<ActivityModuleBase> first = ScheduleData->GetActivityModule<ActivityModuleBase>();
    return first && TimeUtility::GetGameTime() < first->EndTimestamp() ? first->EndTimeText()
                                                                       : ScheduleData->EndTimeText();
}

void ScheduleActivityBase::OnClickEntry() {
    switch (ScheduleData->ScheduleDefine.UIType) {
    case config::ActivityUIType::General: return FestivalActivityMain::Show(ScheduleData->ScheduleID);
    case config::ActivityUIType::FodderCollection: return FodderCollectionView::Show(ScheduleData->ScheduleID);
    // Other kinds open nothing here; a derived entry overrides OnClickEntry, as the hunt's does.
    default: break;
    }
}

} // namespace client
