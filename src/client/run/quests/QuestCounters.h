// What a run counts for its quests.
#pragma once

#include "base/OrderedMap.h"
#include "client/Names.h"
#include "client/archive/GameArchive.h"
#include "config/enums/SkillSlot.h"

#include <algorithm>
#include <map>
#include <vector>

namespace client {

// Sets of ids by key: the buffs that each kind of monster carried, or the sources of each QuestDamageType. A set is a
// list without repeats, so that conditions can read it in place.
using IdSets = OrderedMap<int32_t, std::vector<int32_t>>;
using RoomDamages = OrderedMap<battle::RoomTopologyLocation, RoomDamage>; // in the order of RoomDamage::index
using HitRecords = OrderedMap<config::QuestDamageType, std::vector<CollectInfo>>;
using SkillUses = std::map<config::SkillSlot, int32_t>;

inline void AddToSet(std::vector<int32_t>& set, int32_t id) {
    if (std::ranges::find(set, id) == set.end()) set.push_back(id);
}

// Counted in each room, and added to those of the whole fight when the room closes.
struct EncounterSets {
    IdSets killedMonsters; // role id -> buffs at its death
    IdSets damageSources;  // QuestDamageType -> source ids
    IdSets attackers;      // role id -> buffs when it hit the player
};

} // namespace client
