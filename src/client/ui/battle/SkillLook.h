// How the windows of a run show a hero's skill. Weapons share attacks, so an attack looks like the weapon.
#pragma once

#include "base/Object.h"
#include "client/Names.h"

#include <string>

namespace battle {
struct SkillProto;
}

namespace client {

class Weapon;

// The weapon of the player's hero; null without one.
Ref<Weapon> CarriedWeapon();

struct SkillLook {
    std::string name;
    std::string icon; // an address

    // Of a skill of the player's hero.
    static SkillLook Of(const battle::SkillProto& skill);
};

} // namespace client
