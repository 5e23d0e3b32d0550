// The properties of the selected offer, with a pointer to it. A weapon can stand beside the one that the hero carries.
#pragma once

#include "base/Subscription.h"
#include "client/Names.h"
#include "ui/BattleRoom.h"

namespace battle {
struct RelicProto;
struct SkillProto;
} // namespace battle
namespace client {
enum class EquipmentPropertyAffixeStyle : int32_t;
}

namespace platform::ui::BattleRoom {

class UI_ComparisionWnd : public UI_ComparisionWndBase {
public:
    void RefreshUI(const Ref<battle::RelicProto>& relic);
    void RefreshUI(const Ref<battle::SkillProto>& weapon, client::EquipmentPropertyAffixeStyle affixeStyle,
                   bool single);
    void PointAt(const Element& offer, bool glides);

private:
    base::Subscription glide_;
};

} // namespace platform::ui::BattleRoom
