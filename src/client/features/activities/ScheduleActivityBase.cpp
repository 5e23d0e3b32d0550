/*
 * Supplies the name, icon, end time and click action of a scheduled activity. All of them are read
 * from ScheduleData on each call and nothing is cached here. A click is routed by the UIType in
 * the schedule's define.
 */
#include "client/features/activities/ScheduleActivityBase.h"

#include "base/NotBuilt.h"
#include "client/features/activities/theme/FestivalActivityMain.h"
#include "client/features/activities/views/FodderCollectionView.h"
#include "client/features/unlocks/LockGate.h"
#include "client/ui/common/UiFormatExtension.h"
#include "config/records/ActivityScheduleDefine.h"
#include "config/records/LevelDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/time/TimeUtility.h"

namespace client {

namespace {

void OpenBeatActivity([[maybe_unused]] int32_t scheduleID) {
    // The level of the first beat region, if the activity exists and its IsEntryUnlock is false.
    const config::LevelDefine* lockedLevel = NotBuilt("BeatActivityController.GetBeatActivityByScheduleID");
    if (lockedLevel) return LockGate::Of(*lockedLevel).ShowLockedText();
    NotBuilt("BeatActivityMainView.Show"); // scheduleID
}

} // namespace

std::string ScheduleActivityBase::Name() const {
    return LocalizedStr(ScheduleData->ScheduleDefine.NameText);
}

std::string ScheduleActivityBase::IconUrl() const {
    return UiFormatExtension::IconUrl(ScheduleData->ScheduleDefine.Icon);
}

std::string ScheduleActivityBase::EndTimeText() const {
    // An empty text stands for an activity without an end.
    if (Eternal()) return {};
    const Maybe<ActivityModuleBase> first = ScheduleData->GetActivityModule<ActivityModuleBase>();
    // The first module's end time is shown while it lies ahead, and after that the schedule's own.
    // With a module end of 1000, time 999 gives the module's text and time 1000 the schedule's. A
    // schedule without modules also falls back to its own text.
    return first && TimeUtility::GetGameTime() < first->EndTimestamp() ? first->EndTimeText()
                                                                       : ScheduleData->EndTimeText();
}

void ScheduleActivityBase::OnClickEntry() {
    switch (ScheduleData->ScheduleDefine.UIType) {
    // General gets only the schedule's id, while FodderCollection below is handed this object
    // itself.
    case config::ActivityUIType::General: return FestivalActivityMain::Show(ScheduleData->ScheduleID);
    case config::ActivityUIType::FodderCollection: return FodderCollectionView::Show(*this);
    case config::ActivityUIType::CatchMonster: NotBuilt("CatchMonsterMainWnd.Show"); break;
    case config::ActivityUIType::BeatActivity: OpenBeatActivity(ScheduleData->ScheduleID); break;
    case config::ActivityUIType::None: break;
    }
}

} // namespace client
