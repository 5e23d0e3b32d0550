// What the server tells of a run, as the battle takes it.
#pragma once

#include "base/Object.h"
#include "battle/Names.h"

#include <cstdint>
#include <vector>

namespace battle {
struct HeroProto;
struct StoneProto;
} // namespace battle
namespace protocol {
struct FloorDrops;
struct RGData;
struct RGHero;
struct RGStone;
} // namespace protocol

namespace client {

class MsgTranslator {
public:
    // Fills the run. Seats that the server names nobody for stay as they are.
    static void RGDataTranslate(const protocol::RGData& netRGData, battle::RGData& rgdata);
    static base::Ref<battle::HeroProto> TranslateHero(const protocol::RGHero& rgHero);
    // Appends the stone, and answers its id.
    static int32_t TranslateStone(const protocol::RGStone& rgStone, std::vector<battle::StoneProto>& stoneList);
    // The first room of each floor. A floor without rooms counts as 0.
    static std::vector<int32_t> GetRoomTypes(const battle::Mode& mode);
    // Into the rooms of the layout. Rooms that the server names nothing for keep what they have.
    static void TranslateDrops(const std::vector<protocol::FloorDrops>& dropList, battle::Mode& mode);
};

} // namespace client
