/*
 * Turns the server's nested drop list into records for the battle core and item values for the
 * presentation, joined by a running number. InitDropList fills the map under that number and also
 * writes it into each value's UID. That lets ToDropSet save a plain list and InitWithDropSet
 * rebuild the map from it. Both ways of filling discard what was there before.
 */
#include "client/features/items/stuff/DropController.h"

#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/stuff/StuffKinds.h"
#include "client/run/RunRecords.h"
#include "client/services/NamedSteps.h"
#include "protocol/Types.h"

namespace client {

using config::GoodsType;

NAMED_STEP(DropController, Release) {
    DropController::Release();
}

namespace {

// Equipment drops as the very piece that the server rolled, everything else as a preview.
Ref<StuffData> MakeDrop(const protocol::Stuff& stuff) {
    const auto type = static_cast<GoodsType>(stuff.Type);
    Ref<StuffData> drop;
    // Generate gets only type, id and count, so the details of a rolled piece of equipment have to
    // come from the whole message.
    if (type != GoodsType::Equip)
        drop = StuffFactory::Generate(type, stuff.Id, stuff.Num);
    else if (const auto fromMessage = StuffKinds::Of(type).FromMessage)
        drop = fromMessage(stuff);
    // An item that can't be made or has no table row becomes null, so later code never reads a
    // missing row.
    if (!drop || !drop->IsConfigured()) return nullptr;
    drop->Num = stuff.Num;
    return drop;
}

// Only the listed kinds pass on their own quality. Other kinds, and drops without an item value,
// are recorded as Poor.
battle::StuffProto CreateSutffProto(int64_t id, const protocol::Stuff& stuff, const StuffData* drop) {
    const auto type = static_cast<GoodsType>(stuff.Type);
    const bool hasQuality = type == GoodsType::Token || type == GoodsType::Weapon || type == GoodsType::SkillStone ||
                            type == GoodsType::Equip || type == GoodsType::Fodder;
    return {id, type, stuff.Id, stuff.Num, drop && hasQuality ? drop->Quality() : config::Quality::Poor};
}

} // namespace

std::vector<DropController::FloorDrops> DropController::InitDropList(
    const std::vector<protocol::FloorDrops>& dropList) {
    stuffs_.clear();
    std::vector<FloorDrops> floors;
    int64_t number = 0;
    for (const protocol::FloorDrops& floor : dropList) {
        // Empty floors and rooms get an entry too, so positions in the result match those in the
        // message.
        FloorDrops& rooms = floors.emplace_back();
        for (const protocol::RoomDrops& room : floor.RoomDrops) {
            RoomDrops& records = rooms.emplace_back();
            for (const protocol::Stuff& stuff : room.Stuffs) {
                const Ref<StuffData> drop = MakeDrop(stuff);
                // The number rises before the null check, so an unknown drop uses one up. If the
                // second of three items is unknown, the records are 1, 2 and 3 but the map holds
                // only 1 and 3.
                records.push_back(CreateSutffProto(++number, stuff, drop));
                if (!drop) continue;
                drop->UID = number;
                stuffs_.emplace(number, drop);
            }
        }
    }
    return floors;
}

DropSet DropController::ToDropSet() const {
    DropSet dropSet;
    // The map is sorted by number, so the set lists the drops in the order in which they were
    // rolled.
    for (const auto& [number, drop] : stuffs_) dropSet.stuffs.push_back(drop);
    return dropSet;
}

void DropController::InitWithDropSet(const DropSet& dropSet) {
    stuffs_.clear();
    // The key comes from each value's UID, so the set must hold values that were numbered before.
    // Null entries are skipped, and of two with the same UID the later one stays.
    for (const Ref<StuffData>& drop : dropSet.stuffs)
        if (drop) stuffs_[drop->UID] = drop;
}

Maybe<StuffData> DropController::GetStuffData(int64_t uid) const {
    const auto found = stuffs_.find(uid);
    return found == stuffs_.end() ? nullptr : found->second.Get();
}

StuffData::Stuffs DropController::GetStuffDataList(const std::vector<battle::StuffProto>& stuffProtoList) const {
    StuffData::Stuffs stuffs;
    // Unknown records add a null instead of being left out, so result i still belongs to record i.
    for (const battle::StuffProto& record : stuffProtoList) stuffs.push_back(GetStuffData(record.UID).Get());
    return stuffs;
}

} // namespace client
