// A challenge of a level, with its difficulty level.
#pragma once

#include "base/TypeInfo.h"
#include "battle/Names.h"

namespace battle {

struct ChallengeProto {
    int32_t Type = 0;
    int32_t Level = 0;
    bool operator==(const ChallengeProto&) const = default;
    BASE_RECORD(ChallengeProto, Type, Level)
};

} // namespace battle
