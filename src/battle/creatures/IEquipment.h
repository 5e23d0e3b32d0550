// The common interface of equipment that gives a hero affixes and properties.
#pragma once

#include "base/Enum.h"
#include "base/Object.h"
#include "battle/Names.h"

#include <vector>

namespace config {
// The underlying type makes the enum usable by value here, and it must match the full definition.
enum class SkillSlot : int32_t;
}

namespace battle {

class AffixeTable;
struct PropertyEffect;

enum class EquipmentType : int32_t { None, Weapon, Magic, SuperMagic, Boot, Relic };
// Repeats the enumerators, so a new kind has to be added to both lines.
BASE_ENUM(EquipmentType, None, Weapon, Magic, SuperMagic, Boot, Relic)

class IEquipment : public Object {
public:
    virtual EquipmentType Type() const = 0;
    virtual void AttachAffixes(AffixeTable& table, bool triggerPropertyChanged) = 0;
    virtual void DetachAffixes(AffixeTable& table) = 0;
    // Receives the caller's list by reference, so an implementation edits it in place.
    virtual void ApplyPropertyEffect(std::vector<PropertyEffect>& effects) = 0;
    virtual void AnnulPropertyEffect(std::vector<PropertyEffect>& effects) = 0;
};

// Stateless conversions between the two enums, one for each direction.
struct EquipmentUtility {
    static EquipmentType GetEquipmentType(SkillSlot slot);
    static SkillSlot GetSkillSlotType(EquipmentType type);
};

} // namespace battle
