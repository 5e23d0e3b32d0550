// Converts the server's description of a run into the battle core's run data.
#pragma once

#include "base/Object.h"
#include "battle/Names.h"
#include "client/features/items/stuff/StuffData.h"

#include <cstdint>
#include <string>
#include <vector>

namespace battle {
struct HeroProto;
struct StoneProto;
} // namespace battle
namespace protocol {
struct RGData;
struct RGHero;
struct RGStone;
} // namespace protocol

namespace client {

// What a quest that was completed by a run gives.
struct LevelReward {
    int32_t PriorityType = 0; // higher ones are shown first
    int32_t QuestID = 0;
    std::vector<base::Ref<StuffData>> RewardList;

    std::string Desc() const;
};

class MsgTranslator {
public:
    // Seats beyond the server's players are left as they are.
    static void RGDataTranslate(const protocol::RGData& netRGData, battle::RGData& rgdata);
    static base::Ref<battle::HeroProto> TranslateHero(const protocol::RGHero& rgHero);
    // Appends the stone and returns its id.
    static int32_t TranslateStone(const protocol::RGStone& rgStone, std::vector<battle::StoneProto>& stoneList);
    // The type of each floor's first room; 0 for a floor without rooms.
    static std::vector<int32_t> GetRoomTypes(const battle::Mode& mode);
    // In reverse order. Unknown quests are left out.
    static std::vector<LevelReward> ToLevelRewards(const std::vector<int32_t>& questIdList);
};

} // namespace client
