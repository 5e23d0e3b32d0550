/*
 * Sorts the influences of challenge records by type into two maps, one for the run and one for the
 * current rift, and applies them as game events arrive. Room loading fills the maps; the room,
 * player and monster events then read them through GetInfluences to attach affixes and hand out
 * relics. Cost factors, monster replacements and play modes are computed from the same maps when
 * they are asked for. The maps hold pointers into the configuration records, so those records have
 * to outlive them.
 */
#include "battle/levels/ChallengeSubSystem.h"

#include "base/Logger.h"
#include "battle/combat/AffixeTable.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/creatures/TriggerSourceType.h"
#include "battle/levels/DrawDistinct.h"
#include "battle/levels/ItemGenerator.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/RacingSubSystem.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/RandomExtensions.h"
#include "config/enums/InfluenceType.h"
#include "config/enums/MonsterRank.h"
#include "config/records/ChallengeInfluence.h"
#include "config/records/LevelChallengeDefine.h"
#include "config/records/RiftDefine.h"
#include "config/records/RoleDefine.h"

namespace battle {

namespace {

using Influences = std::vector<const ChallengeInfluence*>;

// Affixes for players and monsters both go through here, so they carry the same source type.
void Attach(BattleCreature& creature, int32_t affixeID) {
    creature.affixeTable->AttachAffixe(TriggerSourceType::LevelChallenge, 0, affixeID, true);
}

// Draws separately for each influence. Two influences that list the same affix can therefore both
// give it to the player.
void ApplyPlayerAffixe(PlayerCreature& player, const Influences& influences) {
    for (const ChallengeInfluence* influence : influences) {
        // With three ids in ParamArr and a DrawNum of 5, DrawDistinct lowers the count to 3 and
        // all three are attached.
        for (const int32_t affixe :
             DrawDistinct(RandomExtensions::EventRnd(), influence->ParamArr, influence->DrawNum)) {
            Attach(player, affixe);
            GAME_LOG("[challenge] player add affixe id:{0}", affixe);
        }
    }
}

template <class Call>
void ForEachPlayer(Call call) {
    // A copy of the list, so the loop stays valid even if a call changes the manager's players.
    const std::vector<Ref<PlayerCreature>> players =
        GameSystemManager::Get<CreatureSubSystem>()->playerManager->players;
    for (const Ref<PlayerCreature>& player : players)
        if (player) call(*player);
}

// The draw happens inside the loop over the players, so each of them gets a selection of their
// own.
void ApplyPlayerAffixe(const Influences& influences) {
    if (influences.empty()) return;
    ForEachPlayer([&](PlayerCreature& player) { ApplyPlayerAffixe(player, influences); });
}

// Generates one relic per influence and passes the same object for each player, so its random
// attribute is rolled once and not per player.
void ApplyPlayerRelic(const Influences& influences) {
    for (const ChallengeInfluence* influence : influences) {
        const auto relicID = static_cast<int32_t>(influence->Param1);
        const auto level = static_cast<int32_t>(influence->Param2);
        const Ref<RelicProto> relic = ItemGenerator::GenerateRelic(relicID, level, RandomExtensions::EventRnd());
        if (relic)
            ForEachPlayer([&](PlayerCreature& player) { GameCoreFacade::AttachRelic(&player, relic); });
        else
            GAME_ERROR("create relic failed with relicID:{0} level:{1}", relicID, level);
    }
}

// Uses its own random generator, started from the run's seed, to leave the battle's random sequence unchanged.
void AppendGameModes(const Influences& influences, std::vector<GameplayIDPair>& list) {
    // Starting again from the seed makes the draw repeatable: the same influences in the same
    // order give the same modes on each call.
    Random random(static_cast<int32_t>(GameSystemManager::Get<LevelSubSystem>()->Mode->Seed));
    // The influences share one generator, so inserting or moving one can change what the later
    // ones draw.
    for (const ChallengeInfluence* influence : influences) {
        const auto gameplay = static_cast<Gameplay>(static_cast<int32_t>(influence->Param1));
        for (const int32_t id : DrawDistinct(random, influence->ParamArr, influence->DrawNum)) {
            list.push_back({gameplay, id});
            GAME_LOG("[challenge] apply gameplay:{0} id:{1}", gameplay, id);
        }
    }
}

} // namespace

void ChallengeSubSystem::Initialize() {
    Register<&ChallengeSubSystem::OnRoomLoading>(GameEventDef::RoomLoading);
    Register<&ChallengeSubSystem::OnRoomLoaded>(GameEventDef::RoomLoaded);
    Register<&ChallengeSubSystem::OnPlayerClientInitialized>(GameEventDef::ClientPlayerInitializedEvent);
    Register<&ChallengeSubSystem::OnPlayerRoleSwitch>(GameEventDef::PlayerRoleSwitch);
    Register<&ChallengeSubSystem::OnMonsterSpawned>(GameEventDef::MonsterSpawnedEvent);
}

// Loading.

void ChallengeSubSystem::OnRoomLoading(Room* room, bool, bool continueWithBP) {
    // The run's challenges are read with the first room. Reading them again for later rooms would
    // count each influence twice.
    if (!initialized_) {
        initialized_ = true;
        // With false, the play modes only go into the map, where GetGameModes finds them.
        AddChallenges(challenges_, RGDataManager::Instance().RGData->Challenges, false);
    }
    // The stored id starts at 0, so a run that begins outside a rift loads nothing here. Further
    // rooms of the same rift keep its influences, and going back to id 0 only clears them.
    if (extraChallengesRiftID_ != room->location.riftID) LoadRiftChallenges(room->location.riftID, continueWithBP);
}

// Drops the old influences and stores the id before any check, so a rift without usable challenges
// ends up with none and isn't looked up again for its next room.
void ChallengeSubSystem::LoadRiftChallenges(int32_t riftID, bool continueWithBP) {
    extraChallenges_.clear();
    extraChallengesRiftID_ = riftID;
    if (riftID == 0) return;
    const auto rift = ConfigData().GetRiftByID(riftID);
    // The two lists are read in parallel: ids {3, 7} with levels {1, 2} give challenge 3 at level
    // 1 and 7 at level 2. If their sizes differ, the rift counts as having no challenges.
    if (!rift || rift->RoomChallengeID.empty() || rift->RoomChallengeID.size() != rift->RoomChallengeLevel.size())
        return;
    std::vector<ChallengeProto> challenges;
    for (int32_t i = 0; i < rift->RoomChallengeID.Count(); i++)
        challenges.push_back({rift->RoomChallengeID[i], rift->RoomChallengeLevel[i]});
    AddChallenges(extraChallenges_, challenges, false);
    waitingForApplyNewChallenges_ = !continueWithBP;
}

// Unlike the challenges found while loading, these have their play modes drawn at once and passed
// to the racing subsystem.
void ChallengeSubSystem::AddChallenges(const std::vector<ChallengeProto>& challenges) {
    AddChallenges(challenges_, challenges, true);
}

// Appends to the target without clearing it, so a challenge that is listed twice also counts
// twice. Unknown types or levels are skipped silently.
void ChallengeSubSystem::AddChallenges(InfluencesByType& target, const std::vector<ChallengeProto>& challenges,
                                       bool applyGameplayImmediately) {
    Influences gameplays;
    for (const ChallengeProto& challenge : challenges) {
        const auto define = ConfigData().GetLevelChallenge1(challenge.Type, challenge.Level);
        if (!define) continue;
        for (const ChallengeInfluence& influence : define->Influence) {
            target[influence.Type].push_back(&influence);
            if (influence.Type == InfluenceType::PlayerAffixe) playerAffixeNew_.push_back(&influence);
            if (influence.Type == InfluenceType::ApplyGameMode) gameplays.push_back(&influence);
        }
    }
    // Only modes from this call are drawn, not those already in the target.
    if (!applyGameplayImmediately || gameplays.empty()) return;
    std::vector<GameplayIDPair> list;
    AppendGameModes(gameplays, list);
    // Without a racing subsystem the drawn list is dropped, but the influences stay in the target
    // for GetGameModes.
    if (const auto racing = GameSystemManager::Get<RacingSubSystem>()) racing->SetAdditionGameplay(std::move(list));
}

// Effects on players.

void ChallengeSubSystem::OnRoomLoaded(Room* room, bool hasDoneWaves, bool continueWithBP) {
    if (std::exchange(waitingForApplyNewChallenges_, false))
        ApplyPlayerAffixe(GetInfluences(Group::Extra, InfluenceType::PlayerAffixe));
    // Without this condition, reloading a room whose waves are done, or continuing a run, would
    // hand out the relics again.
    if (!hasDoneWaves && !continueWithBP) {
        if (room->location.IsFirstFloor()) ApplyPlayerRelic(GetInfluences(Group::Init, InfluenceType::PlayerRelic));
        // With rift id 0 the rift's group is empty, so nothing is given then, whatever the floor
        // index is.
        if (room->location.riftFloorIndex == 0)
            ApplyPlayerRelic(GetInfluences(Group::Extra, InfluenceType::PlayerRelic));
    }
    ApplyPlayerAffixe(std::exchange(playerAffixeNew_, {}));
}

void ChallengeSubSystem::OnPlayerClientInitialized(PlayerCreature* player, bool firstCreate, bool) {
    if (firstCreate) OnPlayerRoleSwitch(player);
}

// Draws anew from the run's and the rift's influences, so a player's affixes after a switch can
// differ from those before it.
void ChallengeSubSystem::OnPlayerRoleSwitch(PlayerCreature* player) {
    const Influences influences = GetInfluences(Group::All, InfluenceType::PlayerAffixe);
    if (influences.empty()) return;
    ApplyPlayerAffixe(*player, influences);
    // The player has just received the pending influences along with the others. Left in the list,
    // they would be attached to this player again when the room is loaded.
    playerAffixeNew_.clear();
}

// Effects on monsters and rooms.

void ChallengeSubSystem::OnMonsterSpawned(MonsterCreature* monster) {
    const Influences influences = GetInfluences(Group::All, InfluenceType::MonsterAffixe);
    // Summoned monsters are left out only if they are tokens as well; other summoned ones get
    // affixes like the rest.
    if (influences.empty() || (monster->summoner && monster->IsTokenProperty())) return;
    const MonsterRank rank = monster->externalCfg->Rank;
    for (const ChallengeInfluence* influence : influences) {
        if (influence->MonsterRank != rank) continue;
        // An empty ParamArr2 admits every monster of the rank, otherwise it lists the admitted
        // monster ids. ParamArr holds the affixes to draw from.
        if (!influence->ParamArr2.empty() && !influence->ParamArr2.Contains(monster->externalCfg->ID)) continue;
        for (const int32_t affixe :
             DrawDistinct(RandomExtensions::EventRnd(), influence->ParamArr, influence->DrawNum)) {
            Attach(*monster, affixe);
            GAME_LOG("[challenge] monster add affixe id:{0} rank:{1}", affixe, rank);
        }
    }
}

FP ChallengeSubSystem::GetRoomTotalCostMultiple() const {
    return GetValue(InfluenceType::SumCost, 1);
}

FP ChallengeSubSystem::GetRoomStartCostMultiple() const {
    return GetValue(InfluenceType::StartCost, 1);
}

// Adds the values up and doesn't multiply them: influences of 1.5 and 1.25 give 2.75. The fallback
// is returned only if there is no influence, and is never part of the sum.
FP ChallengeSubSystem::GetValue(InfluenceType type, FP none) const {
    const Influences influences = GetInfluences(Group::All, type);
    if (influences.empty()) return none;
    FP sum;
    for (const ChallengeInfluence* influence : influences) sum += influence->Param1;
    GAME_LOG("[challenge] {0}:{1}", type, sum);
    return sum;
}

// The first match wins, so the run's replacements take precedence over the rift's. The result
// isn't looked up again: with 10 to 20 and 20 to 30, monster 10 becomes 20.
int32_t ChallengeSubSystem::LookUpMonsterIDReplacement(int32_t monsterID) const {
    for (const ChallengeInfluence* influence : GetInfluences(Group::All, InfluenceType::ChangeSpawnID)) {
        if (static_cast<int32_t>(influence->Param1) != monsterID) continue;
        const auto replacement = static_cast<int32_t>(influence->Param2);
        GAME_LOG("[challenge] replace monster id:{0} by id:{1}", monsterID, replacement);
        return replacement;
    }
    return monsterID;
}

bool ChallengeSubSystem::GetGameModes(Group group, std::vector<GameplayIDPair>& list) const {
    const Influences influences = GetInfluences(group, InfluenceType::ApplyGameMode);
    AppendGameModes(influences, list);
    // Tells whether the group has such influences, not whether ids were appended; one with an
    // empty ParamArr still gives true.
    return !influences.empty();
}

ChallengeSubSystem::Influences ChallengeSubSystem::GetInfluences(Group group, InfluenceType type) const {
    Influences list;
    const auto append = [&](const InfluencesByType& influences) {
        const auto found = influences.find(type);
        if (found != influences.end()) list.insert(list.end(), found->second.begin(), found->second.end());
    };
    // All passes both tests, Init only this one and Extra only the next.
    if (group != Group::Extra) append(challenges_);
    if (group != Group::Init) append(extraChallenges_);
    return list;
}

} // namespace battle
