// Parts of the profile windows: a portrait, and the cell of a weapon or skill stone.
#pragma once

#include "client/Names.h"
#include "ui/PlayerInfo.h"

namespace client {
class SkillStone;
class Weapon;
} // namespace client
namespace config {
enum class SkillStoneType : int32_t;
}

namespace platform::ui::PlayerInfo {

class UI_PlayerIcon : public UI_PlayerIconBase {
public:
    int32_t HeadID = 0;
    void Refresh(int32_t headID);
};

// Null shows the empty slot.
class UI_IconWeaponCom : public UI_IconWeaponComBase {
public:
    void RefreshAsWeapon(const client::Weapon* weapon);
    // An empty slot takes no taps.
    void RefreshAsSkillStone(const client::SkillStone* stone, config::SkillStoneType type);

private:
    void Refresh(const std::string& icon, int32_t ascendLevel, int32_t level, bool showS, int32_t quality);
};

} // namespace platform::ui::PlayerInfo
