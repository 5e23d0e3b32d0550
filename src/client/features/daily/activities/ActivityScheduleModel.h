// The activities that the server has scheduled, and the player's choice to skip their draw animations.
#pragma once

#include "base/OrderedMap.h"
#include "client/archive/Archive.h"
#include "client/features/daily/activities/ScheduleActivityData.h"
#include "framework/mvc/BaseModel.h"

namespace client {

class ActivityScheduleModel final : public BaseModel, public IExposable {
public:
    OrderedMap<int32_t, Ref<ScheduleActivityData>> AllScheduleActivityData; // by schedule id
    OrderedMap<int32_t, int64_t> IsSkipAnim; // schedule id to the time until which the choice holds; archived

    void Reset() override {
        AllScheduleActivityData.Clear();
        IsSkipAnim.Clear();
    }
    void ArchiveFields(ArchiveWalk& walk) override {
        walk.Object(IsSkipAnim, "IsSkipAnim", "ScheduleDrawActivity", ArchiveType::Player);
    }
};

} // namespace client
