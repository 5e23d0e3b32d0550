// A piecewise linear curve. Constant before the first key and after the last one.
#pragma once

#include "base/TypeInfo.h"

#include <vector>

namespace platform {

struct CurveKey {
    float Time = 0;
    float Value = 0;
    BASE_RECORD(CurveKey, Time, Value)
};

struct Curve {
    std::vector<CurveKey> Keys; // by ascending time
    BASE_RECORD(Curve, Keys)

    // Returns 0 if there are no keys.
    float Evaluate(float time) const {
        if (Keys.empty()) return 0;
        if (time <= Keys.front().Time) return Keys.front().Value;
        for (size_t i = 1; i < Keys.size(); i++) {
            const CurveKey& from = Keys[i - 1];
            const CurveKey& to = Keys[i];
            if (time < to.Time)
                return from.Value + (to.Value - from.Value) * (time - from.Time) / (to.Time - from.Time);
        }
        return Keys.back().Value;
    }
};

} // namespace platform
