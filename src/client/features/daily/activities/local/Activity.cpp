/*
 * Holds what the types of local activity have in common: the server's record of round and times,
 * the questions whether it runs, shows or has ended, and the list of modules. The constructor and
 * later updates both go through Init, and the answers are computed from those fields and the
 * current game time when asked. Subclasses can override most of the questions.
 */
#include "client/features/daily/activities/local/Activity.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/ui/common/UiFormatExtension.h"
#include "client/utility/TimeFormulateHelper.h"
#include "config/enums/RefreshType.h"
#include "config/records/ActivityCollectionDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/time/TimeUtility.h"
#include "protocol/Types.h"

#include <algorithm>

namespace client {

Activity::Activity(const config::ActivityCollectionDefine& define, const protocol::ActivityData& data)
    : ID(define.ID), Define(define), ActivityID(define.ActivityID) {
    Init(data);
}

void Activity::Init(const protocol::ActivityData& data) {
    // Only the server's part is overwritten; the ids, the table row and the modules stay as they
    // were built.
    Round = data.Round;
    BeginTimestamp = data.BeginTimestamp;
    EndTimestamp = data.EndTimestamp;
    Closed = data.IsClose;
}

config::ActivityType Activity::Type() const {
    return Define.ActivityType;
}

std::string Activity::Name() const {
    return LocalizedStr(Define.NameText);
}

std::string Activity::IconUrl() const {
    return UiFormatExtension::IconUrl(Define.Icon);
}

std::string Activity::EndTimeText() const {
    // Asks the virtual EndTime, so a subclass with another end changes the text too. The clamp
    // keeps a finished activity at 0.
    return Eternal() ? std::string() : TimeFormulateHelper::TimeFormulate1(std::max<int64_t>(0, EndTime()));
}

bool Activity::IsActive() const {
    const int64_t now = TimeUtility::GetGameTime();
    // Closed wins even over an activity without an end. The end itself is excluded: from 100 to
    // 200 it is active at 100 and 199, but not at 200.
    return !Closed && (EndTimestamp == 0 || (BeginTimestamp <= now && now < EndTimestamp));
}

bool Activity::IsShow() const {
    return IsActive() && LockGate::Of(Define).IsOpen() &&
           LockGate{Define.ShowUnlockCondition, Define.ShowUnlockConditionOperation}.IsOpen();
}

bool Activity::IsClosed() const {
    return !Eternal() && EndTimestamp < TimeUtility::GetGameTime();
}

int64_t Activity::EndTime() const {
    return EndTimestamp - TimeUtility::GetGameTime();
}

int64_t Activity::RefreshTime() const {
    return Define.RefreshType == config::RefreshType::None
               ? 0
               : TimeUtility::GetNextRefreshTimeByRefreshType(Define.RefreshType);
}

void Activity::AddModule(Part<ActivityBaseModule> module) {
    const ActivityBaseModule& added = *module;
    const auto isSameClass = [&](const auto& other) {
        // Bound to references so that typeid yields the class of the object and not that of the
        // pointer.
        const ActivityBaseModule& known = *other;
        return typeid(known) == typeid(added);
    };
    if (std::ranges::any_of(modules_, isSameClass))
        return EngineLog::Error("重复添加活动模块: " + std::string(TypeName(typeid(added))));
    modules_.push_back(std::move(module));
}

void Activity::ReportMissingModule(std::string_view name) {
    EngineLog::Error("获取不到活动模块: " + std::string(name));
}

} // namespace client
