// A buff as the client sees it.
#pragma once

#include "battle/sparks/Spark.h"

namespace battle {

struct BuffData;

class IBuffInfo : public Spark {
public:
    virtual const BuffData& BuffConfig() const = 0;
    virtual FP Duration() const = 0;
    virtual FP RemainingTime() const = 0; // CommonDef::BUFF_MAX_DURATION for one that stays
    virtual bool Alive() const = 0;
};

} // namespace battle
