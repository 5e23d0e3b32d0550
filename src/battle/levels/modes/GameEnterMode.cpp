/*
 * Gives extras to a room at intervals: OnRoomLoaded works out which rules apply on the floor,
 * counts matching rooms and, after a random check, prepares monsters, effects, challenges and
 * relics. The monsters wait by wave until OnRoomWaveCreated places them; in a room without
 * monsters of its own, OnTick places them after a delay. Effects run from OnTick, and challenges
 * are kept until they are extracted. Cleaning the room drops the waiting monsters and the effects.
 */
#include "battle/levels/modes/GameEnterMode.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/levels/ExtraMonster.h"
#include "battle/levels/ItemGenerator.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/TableLimit.h"
#include "battle/levels/modes/ModeUtility.h"
#include "battle/rundata/RelicProto.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/RandomExtensions.h"
#include "battle/shell/Shows.h"
#include "battle/util/GameUtils.h"
#include "config/enums/MonsterRank.h"
#include "config/enums/RoomCollection.h"
#include "config/enums/RoomSize.h"
#include "config/records/Collider.h"
#include "config/records/GameplayEnterDefine.h"
#include "config/records/RoleDefine.h"
#include "config/records/RoomDefine.h"
#include "config/records/RoomEffectDefine.h"
#include "config/records/RoomTypeDefine.h"
#include "engine/core/MathExtensions.h"
#include "engine/navigation/NavigationGraph.h"

namespace battle {

void GameEnterMode::OnRoomLoaded(Room* room, bool hasDoneWaves) {
    if (!define_) return;
    // Comes before the check of hasDoneWaves, so define_ fits the floor even in a finished room.
    // Once the rules have run out, define_ stays null and the check above ends each later call.
    RefreshMode(*room);
    if (hasDoneWaves || !define_) return;
    // The position of the room's size in this list also selects the number of monsters below.
    const int32_t size = define_->RoomSize.IndexOf(room->extRoomDef->RoomSize);
    if (size < 0 || !define_->RoomCollection.Contains(room->roomTypeDef->RoomCollection)) return;

    counter++;
    GAME_LOG("[Extra] counter:{0}", counter);
    // With an EnterEventGap of 3, two matching rooms pass and the third makes the attempt. The
    // counter is reset before the draw, so a failed attempt also costs the whole gap.
    if (counter < define_->EnterEventGap) return;
    counter = 0;
    if (!RandomExtensions::NormalizedRandom(define_->AppearOdds, {-1, RandomSourceType::GameEnter})) {
        GAME_LOG("[Extra] failed.");
        return;
    }
    updateNoneWavedMonsterSpawningTimer_ = 0;
    if (!define_->MonsterAppearNum.empty()) AddMonsters(*room, define_->MonsterAppearNum.Get(size));
    if (!define_->RoomEffectID.empty()) {
        effects_.clear();
        for (const int32_t id : define_->RoomEffectID)
            if (const auto effect = ConfigData().GetRoomEffectByID(id)) effects_.emplace_back(*effect);
    }
    if (!define_->RoomChallengeID.empty()) {
        roomChallenges_.clear();
        for (const int32_t id : define_->RoomChallengeID)
            if (const auto challenge = ConfigData().GetRoomChallengeByID(id))
                roomChallenges_.push_back(challenge.Get());
    }
    if (!define_->RelicID.empty()) GiveRelics();
}

// Always starts from the first floor with the run's seed, so that each floor gets the same rules.
void GameEnterMode::RefreshMode(const Room& room) {
    const int64_t seed = ModeUtility::Level().Mode->Seed;
    // A local generator with the same seed repeats the same draws in each call; a shared one would
    // make the rules of a floor depend on what was drawn before.
    Random random(static_cast<int32_t>(seed));
    define_ = initDefine_;
    int32_t position = 1;
    for (int32_t floor = 0; define_ && floor <= room.location.mainPathFloorIndex; floor++) {
        // With a RoomDuration of 2, position is 1 on floor 0, 2 on floor 1 and 3 on floor 2, which
        // switches to a successor. An empty list of successors ends the rules.
        if (define_->RoomDuration < position) {
            const config::List<int32_t>& next = define_->GameplayEnterID;
            define_ = next.empty() ? nullptr : ConfigData().GetGameplayEnterByID(next[random.Next(next.Count())]).Get();
            position = 1;
        }
        position++;
    }
    GAME_LOG("[Extra] set GameplayEnter to id:{0} in location:{1} with seed:{2}", define_ ? define_->ID : 0,
             room.location, seed);
}

void GameEnterMode::AddMonsters(const Room& room, int32_t count) {
    extraMonsters_.Clear();
    GAME_LOG("[Extra] num:{0} collection:{1} size:{2}", count, room.roomTypeDef->RoomCollection,
             room.extRoomDef->RoomSize);
    if (define_->MonsterID.empty()) return;
    Random& random = RandomExtensions::EventRnd();
    // At least one wave is assumed, so in a room with an empty list of waves all monsters wait
    // under key 0.
    const int32_t waves = room.IsCurrentBossRoom() ? 1 : std::max(1, static_cast<int32_t>(room.spawn->waves.size()));
    for (int32_t i = 0; i < Limited(count, MostInARoom); i++) {
        const int32_t wave = random.Next(0, waves);
        const int32_t monster = define_->MonsterID[random.Next(0, define_->MonsterID.Count())];
        const auto role = ConfigData().GetRoleByID(monster);
        // A locked boss isn't replaced by another draw, so fewer than count monsters may be added.
        if (role && role->Rank == MonsterRank::Boss && !ModeUtility::Level().IsBossUnlocked(monster)) continue;
        extraMonsters_[wave].push_back(monster);
        GAME_LOG("[Extra] Appended a extra monster:{0} in wave of {1}", monster, wave);
    }
}

void GameEnterMode::GiveRelics() {
    std::vector<Ref<RelicProto>> relics;
    for (int32_t i = 0; i < define_->RelicID.Count(); i++) {
        // RelicLv runs parallel to RelicID: the same index gives the level.
        const int32_t id = define_->RelicID[i], level = define_->RelicLv.Get(i);
        const Ref<RelicProto> relic = ItemGenerator::GenerateRelic(id, level, RandomExtensions::EventRnd());
        if (!relic) {
            GAME_ERROR("create relic failed with relicID:{0} level:{1}", id, level);
            continue;
        }
        for (const Ref<PlayerCreature>& player : ModeUtility::Creatures().playerManager->players)
            if (player) GameCoreFacade::AttachRelic(player.Get(), relic);
        relics.push_back(relic);
    }
    if (!relics.empty()) Shows::GameShows()->ComplexShows()->ShowRelicTips(relics);
}

void GameEnterMode::OnRoomWaveCreated(Room* room, int32_t waveIndex) {
    std::vector<int32_t>* waiting = define_ ? extraMonsters_.Find(waveIndex) : nullptr;
    FPVector2 born;
    if (!waiting || !room->spawn->GetRandomBornPointInWave(waveIndex, born)) return;
    const bool isBossRoom = room->IsCurrentBossRoom();
    // The list is taken out first, so nothing that runs during a creation can change what this
    // loop walks through.
    for (const int32_t monster : std::exchange(*waiting, {})) {
        const auto role = ConfigData().GetRoleByID(monster);
        // In a boss room the monster is moved aside by four times its own radius on both axes:
        // with an R of 1.5 and a born point of (10, 0), it appears at (4, 6). Elsewhere the radius
        // is 0 and the point stays.
        const FP radius = isBossRoom && role && !role->Collider.empty() ? FP(role->Collider[0].R) : FP(0);
        CreateMonster(monster, born + FPVector2(-4 * radius, 4 * radius));
    }
    extraMonsters_.Remove(waveIndex);
}

// Needs a define_ that isn't null, which OnTick and OnRoomWaveCreated check beforehand.
void GameEnterMode::CreateMonster(int32_t monsterID, FPVector2 position) {
    const auto monster = CreateExtraMonster(monsterID, ToVector3XZ(position), define_->IsKeyMonster);
    if (monster) monster->doll->StopPerformance();
}

void GameEnterMode::OnTick(FP deltaTime) {
    if (!define_ || GameEnvironment::Status() != GameStatus::Battle) return;
    if (!effects_.empty() && ModeUtility::Creatures().playerManager->IsPlayerNotDead(false))
        for (RoomEffect& effect : effects_) effect.Run(deltaTime);
    UpdateNoneWavedMonsterSpawning(deltaTime);
}

// For rooms without monsters, which have no waves.
void GameEnterMode::UpdateNoneWavedMonsterSpawning(FP deltaTime) {
    const Room& room = *ModeUtility::Level().room;
    if (extraMonsters_.empty() || !room.spawn || room.spawn->MonsterCount() > 0) return;
    updateNoneWavedMonsterSpawningTimer_ += deltaTime;
    if (updateNoneWavedMonsterSpawningTimer_ < 10) return;
    FPVector2 place = XZToVector2(room.GetGatePosition() + FPVector3(0, 0, -6));
    // Emptying the map makes this happen once per room.
    for (const auto& [wave, monsters] : std::exchange(extraMonsters_, {})) {
        for (const int32_t monster : monsters) {
            FPVector2 free;
            // Each point found becomes the start of the next search; after a failed search the
            // last place is used again.
            if (GameUtils::FindMoveablePoint(NavigationGraph::Instance().Map(), place, false,
                                             GameUtils::GetNavLayerMask(CrossType::Ground), free))
                place = free;
            CreateMonster(monster, place);
        }
    }
}

void GameEnterMode::OnRoomCleaned(Room*, bool) {
    extraMonsters_.Clear();
    effects_.clear();
}

// Adds to what the list already holds and then forgets the challenges, so they are handed over
// once.
void GameEnterMode::ExtractRoomChallenges(std::vector<const RoomChallengeDefine*>& list) {
    list.insert(list.end(), roomChallenges_.begin(), roomChallenges_.end());
    roomChallenges_.clear();
}

} // namespace battle
