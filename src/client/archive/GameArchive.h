// The client's own records of a run, beside the battle core's: quest progress and small states. They are stored as
// JSON.
#pragma once

#include "base/TypeInfo.h"
#include "battle/levels/RoomTopologyLocation.h"
#include "client/archive/SaveData.h"
#include "config/enums/LifeChangeType.h"
#include "config/enums/QuestDamageType.h"
#include "config/enums/RoomCollection.h"

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace client {

struct GamePlayProto {};

struct PlayerData : SaveData {
    int64_t Time = 0;
    int64_t CollectTime = 0;
    GamePlayProto Data;
};

struct QuestProto {
    int32_t ID = 0;
    int32_t Process = 0;
    bool IsFail = false;
    // Part of the record, so a change that wasn't sent yet is still marked after the run is
    // resumed.
    bool dirty = false; // changed since it was last sent to the server
    int32_t DpProgressCount = 0;
    // Empty rather than 0 when unknown, because 0 is also a possible start.
    std::optional<int32_t> StartProcess; // when the run began; older archives have none
    BASE_RECORD(QuestProto, ID, Process, IsFail, dirty, DpProgressCount, StartProcess)
};

struct RoomDamage {
    int32_t index = 0;
    int32_t damageCount = 0;
    // The braces give the enum the value 0 instead of leaving it undefined.
    config::RoomCollection roomType{};
    BASE_RECORD(RoomDamage, index, damageCount, roomType)
};

// One entry of what would be a map from location to damage. JSON objects take only text as keys,
// so the pair is stored as a list element; the list itself doesn't keep a location from appearing
// twice.
struct RoomDamageProto {
    battle::RoomTopologyLocation Location;
    RoomDamage DamageInfo;
    BASE_RECORD(RoomDamageProto, Location, DamageInfo)
};

struct KilledMonsterIDProto {
    int32_t RoleID = 0;
    // A vector despite its name: the type neither sorts the ids nor removes duplicates.
    std::vector<int32_t> BuffIDSet;
    BASE_RECORD(KilledMonsterIDProto, RoleID, BuffIDSet)
};

struct DesignedSourceDamageProto {
    config::QuestDamageType SourceTypeInfo{};
    std::vector<int32_t> IDList;
    BASE_RECORD(DesignedSourceDamageProto, SourceTypeInfo, IDList)
};

struct CollectInfo {
    int32_t id = 0;
    // Holds one of the enum's values, not a yes or no as the name suggests.
    config::LifeChangeType hasLifeChanged{};
    battle::RoomTopologyLocation location;
    BASE_RECORD(CollectInfo, id, hasLifeChanged, location)
};

// Groups collect entries by damage type. As with the rooms, the list of these doesn't itself keep
// a type from having two groups.
struct PlayerCollectedProto {
    config::QuestDamageType DamageType{};
    std::vector<CollectInfo> CollectInfos;
    BASE_RECORD(PlayerCollectedProto, DamageType, CollectInfos)
};

struct MonsterAttackedPlayer {
    int32_t RoleID = 0;
    std::vector<int32_t> BuffIDList;
    BASE_RECORD(MonsterAttackedPlayer, RoleID, BuffIDList)
};

// The quests of a run that will be resumed.
struct DPTaskArchive {
    int32_t LevelID = 0;
    std::vector<QuestProto> AllQuestData;
    std::vector<RoomDamageProto> RoomDamageDic;
    std::vector<KilledMonsterIDProto> KilledMonsterID;
    std::vector<DesignedSourceDamageProto> DesignedSourceDamage;
    std::vector<PlayerCollectedProto> PlayerCollected;
    // The type is written with its namespace because the member has the same name; without it the
    // name would change its meaning inside the struct, which C++ doesn't allow.
    std::vector<client::MonsterAttackedPlayer> MonsterAttackedPlayer;
    std::vector<int32_t> MonsterUsedSkill;
    int32_t RelicChangedCount = 0;
    std::vector<int32_t> RelicChangedTimes;
    int32_t EnhancedSkillTime = 0;
    int32_t HeroChangedTime = 0;
    int32_t HeroHandOffTime = 0;
    BASE_RECORD(DPTaskArchive, LevelID, AllQuestData, RoomDamageDic, KilledMonsterID, DesignedSourceDamage,
                PlayerCollected, MonsterAttackedPlayer, MonsterUsedSkill, RelicChangedCount, RelicChangedTimes,
                EnhancedSkillTime, HeroChangedTime, HeroHandOffTime)
};

// The level last fought in each element region.
struct ElementRegionArchive {
    // Keyed by region, with one level each: a later fight in region 2 replaces its entry, and a
    // region without a fight has none.
    std::map<int32_t, int32_t> LastFightLevel;
    BASE_RECORD(ElementRegionArchive, LastFightLevel)
};

struct WeaponProto {
    std::string UniqueID;
    int32_t CfgID = 0;
    int32_t Level = 0;
    int32_t ShopLevel = 0;
    int32_t EnchantTimes = 0;
    int32_t ResetTimes = 0;
    std::vector<int32_t> Affixs;
    BASE_RECORD(WeaponProto, UniqueID, CfgID, Level, ShopLevel, EnchantTimes, ResetTimes, Affixs)
};

struct RelicProto {
    std::string UniqueID;
    int32_t CfgID = 0;
    int32_t Level = 0;
    int32_t AttType = 0;
    int32_t AttValue = 0;
    BASE_RECORD(RelicProto, UniqueID, CfgID, Level, AttType, AttValue)
};

struct NpcProto {
    int32_t NpcID = 0;
    int32_t RemainsRoomCount = 0;
    // The raw integer comes back exactly as it was. Restore it as a raw value: taken as a plain
    // number it would be off by the fixed-point scale.
    int64_t fixed_CurHP = 0; // raw fixed-point numbers
    int64_t fixed_Countdown = 0;
    int32_t SpawnReason = 0;
    BASE_RECORD(NpcProto, NpcID, RemainsRoomCount, fixed_CurHP, fixed_Countdown, SpawnReason)
};

struct CountedAffixeProto {
    int32_t AffixeID = 0;
    int32_t RemainsRoomCount = 0;
    BASE_RECORD(CountedAffixeProto, AffixeID, RemainsRoomCount)
};

} // namespace client
