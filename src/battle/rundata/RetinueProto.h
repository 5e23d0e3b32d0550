// A retinue that a player brings into a run.
#pragma once

#include "base/Object.h"
#include "base/TypeInfo.h"
#include "battle/Names.h"

namespace battle {

struct RetinueProto final : CopyableObject {
    static constexpr int64_t FULL_HP = -1;

    int32_t RetinueID = 0;
    int32_t AscendLv = 0;
    bool IsFight = false;          // fights beside the player
    int64_t Fixed_CurHP = FULL_HP; // raw FP value
    BASE_RECORD(RetinueProto, RetinueID, AscendLv, IsFight, Fixed_CurHP)
};

} // namespace battle
