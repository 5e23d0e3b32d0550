// A running skill, effect, buff or display, for the client.
#pragma once

#include "battle/Names.h"
#include "engine/core/Component.h"

namespace base {
struct FPQuaternion;
}
namespace engine {
class ITransformInfo;
}

namespace battle {

struct DisplayConfig;
struct Point3DF;

class ISparkInfo : public Component {
public:
    Maybe<const DisplayConfig> display; // how it is shown

    virtual ITransformInfo* MainBodyInfo() const = 0; // its own body or its owner's
    virtual ICreatureInfo* OwnerInfo() const = 0;
    virtual int32_t GetOwnerID() const = 0;
    virtual bool IsBuff() const = 0;

    // Returns the transform of an effect that is positioned relative to its target; false for anything but skills.
    virtual bool GetEffectTransformInTargetSpace(const Point3DF& localPosition, float localAngle, FPVector3& position,
                                                 FPQuaternion& rotation) const = 0;
    // Apply the skill's alterations to the values of its visual effects.
    virtual Point3DF GetEffectOffset(const Point3DF& localPosition) const = 0;
    virtual float GetDisplayEffectDuration(float duration) const = 0;
    virtual float GetDisplayEffectScale(float scale) const = 0;
};

} // namespace battle
