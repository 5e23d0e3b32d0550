// A summary of a skill collection for the hero views.
#pragma once

#include "base/Object.h"
#include "config/List.h"

#include <cstdint>

namespace config {
struct SkillCollectionDefine;
}

namespace client {

struct SkillData {
    explicit SkillData(int32_t skillCollectionID);

    int32_t UniqueID;
    base::Maybe<const config::SkillCollectionDefine> SkillCfg;
    // Empty or 0 without a row.
    config::List<int32_t> Attack;
    int32_t Smash = 0;
    int32_t Special = 0;
    int32_t Dodge = 0;
};

} // namespace client
