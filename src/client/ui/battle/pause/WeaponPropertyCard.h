// The property card of a weapon or skill in a run: its name, damage and affixes.
#pragma once

#include "ui/BattleInside.h"

namespace battle {
struct SkillProto;
}

namespace client {
enum class EquipmentPropertyAffixeStyle : int32_t { None, Enchant, Reset, HighlightTheLast };
}

namespace platform::ui::BattleInside {

class UI_EquipmentProperty_weapon : public UI_EquipmentProperty_weaponBase {
public:
    void RefreshUI(const battle::SkillProto& skillProto, client::EquipmentPropertyAffixeStyle affixeStyle);
};

} // namespace platform::ui::BattleInside
