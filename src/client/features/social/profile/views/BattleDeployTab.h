// What a player last raced with in the points race: relics, groups and the three heroes.
#pragma once

#include "client/Names.h"
#include "ui/PlayerInfo.h"

namespace protocol {
struct DeployHeroData;
struct GetPlayerInfoS2C;
struct RaceDeployInfo;
} // namespace protocol

namespace platform::ui::PlayerInfo {

class UI_ComFightSlot : public UI_ComFightSlotBase {
public:
    // Null shows an empty slot.
    void Refresh(const protocol::DeployHeroData* deployed);
};

} // namespace platform::ui::PlayerInfo

namespace client {

// Both records must belong to the same player.
void RefreshBattleDeployTab(ui::PlayerInfo::UI_ComDeployInfo& tab, const protocol::GetPlayerInfoS2C& player,
                            const protocol::RaceDeployInfo& deploy);

} // namespace client
