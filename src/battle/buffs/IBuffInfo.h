// A buff, for the client.
#pragma once

#include "battle/sparks/Spark.h"

namespace battle {

struct BuffData;

class IBuffInfo : public Spark {
public:
    virtual const BuffData& BuffConfig() const = 0;
    virtual FP Duration() const = 0;
    virtual FP RemainingTime() const = 0; // CommonDef::BUFF_MAX_DURATION if it is permanent
    virtual bool Alive() const = 0;
};

} // namespace battle
