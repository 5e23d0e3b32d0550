// Interfaces to a creature's properties, for code that only reads them or changes its life.
#pragma once

#include "base/Object.h"
#include "base/math/FP.h"
#include "battle/Names.h"

#include <cstdint>

namespace config {
enum class Attribute : int32_t;
}

namespace battle {

enum class ExtraAttribute : int32_t;

class ICreaturePropertyInfo : public Object {
public:
    virtual bool IsLifeFullCharged() const = 0;
    virtual FP LifeRate() const = 0; // 0 to 1
    virtual FP Get(Attribute attr) const = 0;
    virtual FP GetExtra(ExtraAttribute exAttr) const = 0;
};

class ICreatureProperty : public ICreaturePropertyInfo {
public:
    virtual int32_t Level() const = 0;
    virtual void SetLevel(int32_t level) = 0;
    virtual FP CurHP() const = 0;
    virtual void SetCurHP(FP curHP) = 0;
    virtual FP RealMaxHP() const = 0;
    virtual void SetRealMaxHP(FP realMaxHP) = 0;
    virtual void Set(Attribute attr, FP value) = 0;
};

} // namespace battle
