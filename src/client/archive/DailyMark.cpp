/*
 * Tells whether a time lies on the current logic day, and keeps such times in the player's
 * archive. The checks all end in LogicDay::IsToday, which compares logic times, so a Unix time of
 * the server is converted first.
 */
#include "client/archive/DailyMark.h"

#include "client/archive/Archive.h"
#include "framework/time/TimeUtility.h"

namespace client {

int64_t LogicDay::Now() {
    return TimeUtility::GetLogicGameTime();
}

bool LogicDay::IsToday(int64_t logicTime) {
    return TimeUtility::IsSameDay(logicTime, Now());
}

bool LogicDay::IsTodayGameTime(int64_t gameTime) {
    return IsToday(TimeUtility::ToLogicTime(gameTime));
}

bool DailyMark::IsMarkedToday() const {
    return LogicDay::IsToday(Archive::LoadValue<int64_t>(Table, Label, ArchiveType::Player));
}

void DailyMark::Mark() const {
    Archive::SaveValue(LogicDay::Now(), Table, Label, ArchiveType::Player, true); // reads only see what was written
}

bool DailyMark::TryMark() const {
    if (IsMarkedToday()) return false;
    Mark();
    return true;
}

} // namespace client
