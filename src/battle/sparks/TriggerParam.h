// The parameters of frame triggers: a record for each type, read from the trigger's JSON text.
#pragma once

#include "base/TypeInfo.h"
#include "battle/Names.h"

#include <optional>
#include <string>

namespace battle::TriggerParam {

struct BeginMovingCls {
    float angle = 0; // degrees
    float distance = 0;
    bool avoid = false;
    bool penetrate = false;
    bool lockTarget = false;
    bool bounce = false;

    // Whether movements that follow one another can be one.
    bool CanMerge() const { return !lockTarget && !bounce; }
    bool CanMergeWith(const BeginMovingCls& other) const {
        return CanMerge() && other.CanMerge() && angle == other.angle;
    }

    BASE_RECORD(BeginMovingCls, angle, distance, avoid, penetrate, lockTarget, bounce)
};

// Fills a record: members by their names, also in other letter case; missing ones keep their defaults. False for no
// text, and for one that can't be read, which is logged.
bool Read(void* record, const TypeInfo& type, const std::string& json);

template <class T>
std::optional<T> TryUnpack(const std::string& json) {
    T record;
    return Read(&record, TypeOf<T>(), json) ? std::optional(std::move(record)) : std::nullopt;
}

} // namespace battle::TriggerParam
