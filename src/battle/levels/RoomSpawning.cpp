/*
 * Runs the fight of one room from a plan of waves that it only points to. Init resets the counters
 * and ties the floor's goods to spawn indexes, then CheckBossSpawn may create the bosses of the
 * first wave and start their performance. Tick drives the room effects, that performance and the
 * release of waves, and the status in GameEnvironment decides which of these steps run. Monsters
 * receive their goods through listeners, once they report that they are ready for battle.
 */
#include "battle/levels/RoomSpawning.h"

#include "base/Logger.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/config/ConfigData.h"
#include "battle/config/ConfigManager.h"
#include "battle/config/RoomData.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/CreatureTypes.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/Portal.h"
#include "battle/levels/RogueEventSubSystem.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/CommonDef.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/RandomExtensions.h"
#include "battle/shell/RandomWeightPool.h"
#include "battle/shell/Shows.h"
#include "battle/shell/SubSystems.h"
#include "battle/skills/SkillSubSystem.h"
#include "battle/util/GameUtils.h"
#include "config/Config.h"
#include "config/Global.h"
#include "config/enums/Attribute.h"
#include "config/enums/MonsterRank.h"
#include "config/enums/RoomTimeline.h"
#include "config/records/GlobalDefine.h"
#include "config/records/RoleDefine.h"
#include "config/records/RoomDefine.h"
#include "engine/core/MathExtensions.h"
#include "engine/core/Transform.h"
#include "engine/shell/Settings.h"

#include <algorithm>
#include <limits>

namespace battle {

namespace {

// GiveDrops passes this number with the goods, while BossExtend passes a real cost. For floats,
// lowest() is the most negative finite value; min() would be a tiny positive one.
constexpr float KeepsOwnCostValue = std::numeric_limits<float>::lowest();

FPQuaternion TurnedAround() {
    return FPQuaternion::Euler(0, 180, 0);
}
bool IsPVP() {
    return RGDataManager::Instance().IsPVP();
}

} // namespace

RoomSpawning::RoomSpawning(Room* room) : room_(room) {}
RoomSpawning::~RoomSpawning() = default;

// The plan must not be null, as InitDrop walks its waves, and it must outlive its use here because
// only the pointer is kept. The boss flags and the wave gap timer aren't reset here but in Clear.
void RoomSpawning::Init(const RoomSpawn* plan, bool hasDone, int32_t backFromRiftID) {
    hasDoneWaves = hasDone;
    spawn_ = plan;
    const auto playerCount = static_cast<size_t>(RGDataManager::Instance().PlayerCount());
    // The silver counters get one entry per player, and DropSilver pays nothing for an index
    // outside them.
    monsterCountDroppingSilver_.assign(playerCount, 0);
    totalGainedSilver_.assign(playerCount, 0);
    spawnFirstMonstersDelay_ = Settings::Instance().SpawnFirstMonstersDelay;
    delayToEnableAI_ = hasEffectSpawningFinished_ = hasBossPerformance = false;
    effectSpawnTimer_ = 0;
    effectSpawnFlags_.clear();
    waveMonsterClearCount_.Clear();
    roomEffects_ = MergeEffects();
    CheckIfWaveGapTimeEnable();
    InitDrop();

    // WavesDone lies beyond the waves of a normal plan, so RunWaves releases nothing in a room
    // whose fight is over.
    waveIndex = hasDoneWaves ? WavesDone : 0;
    const GridMap2D& map = *room_->map;
    const auto worldOf = [&](Point2DF cell) {
        return ToVector3XZ(map.CellToWorldSpacePos(static_cast<int32_t>(cell.x), static_cast<int32_t>(cell.y)));
    };
    bornPos_ = worldOf(room_->inrRoomDef->PlayerCell);
    // Only a single player who enters a finished room starts at the entrance or a portal. Everyone
    // else starts at the room's player cell.
    if (!hasDoneWaves || playerCount != 1) return;
    const auto& portals = room_->Portals();
    if (backFromRiftID == 0 || portals.empty()) {
        bornPos_ = worldOf(room_->GetEntrancePos());
        return;
    }
    // Returning from a rift: start next to its portal, towards the middle of the room.
    const bool isFirst = portals.front()->riftID == backFromRiftID || portals.size() == 1;
    const FPVector3 portal = portals[isFirst ? 0 : 1]->transform->Position();
    // On a map 20 wide, a portal at x = 4 is left of the middle (10) and gives x = 5.5, and one at
    // x = 16 gives 14.5.
    bornPos_ = portal + FPVector3(portal.x < map.TotalLength() * FP(0.5) ? FP(1.5) : FP(-1.5), 0, 0);
}

// Needed between two rooms: while bossAllCreated_ is still true, CheckBossSpawn returns at once
// and would create no bosses for the next plan.
void RoomSpawning::Clear() {
    spawn_ = nullptr;
    waveGapTimer_ = bossPerformanceTime_ = 0;
    hasBoss_ = bossAllCreated_ = false;
}

void RoomSpawning::CheckIfWaveGapTimeEnable() {
    const auto& gaps = room_->extRoomDef->WaveGapTime;
    // A single -1 in the list turns the time limit off for the whole room, not just for one wave.
    enableWaveGapTime_ = !gaps.empty() && !gaps.Contains(-1);
}

// With one layout, the room's own data already holds the effects. With several, they are joined in
// the order of the layouts, and layouts without data are skipped.
std::vector<RoomEffectData> RoomSpawning::MergeEffects() const {
    const auto& layouts = room_->extRoomDef->LayoutID;
    if (layouts.Count() == 1) return room_->inrRoomDef->Effects;
    std::vector<RoomEffectData> effects;
    for (const int32_t layout : layouts)
        if (const auto data = ConfigManager::Instance().GetRoomConfig(layout))
            effects.insert(effects.end(), data->Effects.begin(), data->Effects.end());
    return effects;
}

// Assigns the room's drops to monsters by spawn index. Monsters with a higher cost are more likely to get them.
void RoomSpawning::InitDrop() {
    totalMonsterCountGainingSilver_ = bornEnemyCount_ = 0;
    totalCostWeight_ = 0;
    dropFlags_.Clear();
    RandomWeightPool<int32_t> pool(RandomExtensions::Rnd());
    int32_t spawnIndex = 0;
    for (const Wave& wave : spawn_->waves) {
        for (const SpawnPoint& point : wave.spawns) {
            const auto role = ConfigData().GetRoleByID(point.roleID);
            const FP costValue = role ? FP(role->CostValue) : FP(0);
            // Monsters without a cost, or with an unknown role, don't count for the silver. They
            // still use up a spawn index below, so the indexes match positions in the plan.
            if (costValue != 0) {
                totalCostWeight_ += costValue;
                totalMonsterCountGainingSilver_++;
            }
            // The pool takes whole numbers, so the factor 100 keeps two decimals of the cost: 0.25
            // becomes a weight of 25 instead of 0.
            pool.Add((costValue * 100).ToInt(), spawnIndex++);
        }
    }
    GAME_LOG("房间掉落 拥有银币怪物总数:{0} 总权重:{1}", totalMonsterCountGainingSilver_, totalCostWeight_);

    const std::vector<StuffProto>& goods = room_->floor->RoomList.front()->Goods;
    for (const StuffProto& good : goods) {
        int32_t carrier = 0;
        // If the pool can't select a monster, the remaining goods are not assigned to anyone.
        if (!pool.SelectOne(carrier)) break;
        dropFlags_[carrier].push_back(good);
    }
    if (!Logger::Inst || goods.empty()) return;
    GAME_LOG("房间掉落 怪物总数:{0} 物品总数:{1}", spawnIndex, goods.size());
    for (const auto& [carrier, carried] : dropFlags_)
        GAME_LOG("房间掉落 怪物索引:{0} 物品列表:{1}", carrier, GoodsListToString(carried));
}

// PvP uses fixed start positions from the global config, with the second player turned around. In
// other modes the players are placed around bornPos_, so Init must have run.
void RoomSpawning::SpawnPlayers(bool riseRoomCleanedEvent, HeroStatus heroOldStatus) {
    CreatureSubSystem& creatures = Creatures();
    const RGData& run = *RGDataManager::Instance().RGData;
    for (const Ref<RGPlayer>& player : run.Players) {
        if (!player) continue;
        FPVector3 position;
        FPQuaternion rotation = FPQuaternion::Identity;
        if (run.LevelConstData.FightType == FightType::Pvp) {
            const auto global = Global::Define();
            const auto& start = player->PlayerIndex == 0 ? global->TempPVP1PStartPos : global->TempPVP2PStartPos;
            position = {start[0], 0, start[1]};
            if (player->PlayerIndex != 0) rotation = TurnedAround();
        } else {
            position = GameUtils::GetBornPos(bornPos_, player->PlayerIndex, run.PlayerCount());
        }
        FPVector2 free;
        // If no walkable point is found, the player keeps the position computed above.
        if (GameUtils::FindMoveablePoint(room_->map, XZToVector2(position), false,
                                         GameUtils::GetNavLayerMask(CrossType::Ground), free))
            position = ToVector3XZ(free);
        creatures.SpawnPlayerAt(player, position, rotation, heroOldStatus);
    }
    creatures.SpawnFriends();
    // A room that is already cleared has no last kill to report it, so the event is raised here if
    // the caller wants it.
    if (riseRoomCleanedEvent && GameEnvironment::Status() == GameStatus::Cleared) Level().OnRoomCleaned(false);
}

void RoomSpawning::ResetOwnsideCreaturesAtEntrance() {
    CreatureSubSystem& creatures = Creatures();
    for (const Ref<RGPlayer>& player : RGDataManager::Instance().RGData->Players)
        if (player) creatures.ResetPlayerPosition(*room_->map, player, bornPos_);
    creatures.SpawnFriends();
}

void RoomSpawning::SetAtEntrancePos(Transform* transform) const {
    transform->SetPosition(bornPos_);
    transform->SetRotation(FPQuaternion::Identity);
}

// Gives the players a moment before the first monsters act.
void RoomSpawning::CheckIfDelayToEnableAI() {
    const auto events = GameSystemManager::Get<RogueEventSubSystem>();
    if (hasBoss_ || hasDoneWaves || (events && events->hasStartEventThisRoom)) return;
    delayToEnableAI_ = true;
    Creatures().EnableMonsterBehaviors(false);
}

void RoomSpawning::Tick(FP deltaTime) {
    SpawnRoomEffects(deltaTime);
    if (!IsPVP()) SpawnMonsters(deltaTime);
}

void RoomSpawning::SpawnRoomEffects(FP deltaTime) {
    // The timer stands still during a performance, so the effects resume afterwards where they
    // stopped.
    if (GameEnvironment::Status() == GameStatus::Performance || roomEffects_.empty() || hasEffectSpawningFinished_)
        return;
    effectSpawnTimer_ += deltaTime;
    if (const auto skills = GameSystemManager::Get<SkillSubSystem>())
        hasEffectSpawningFinished_ = !skills->UseSkillsByRoleID(Global::Define()->RoomEffectRoleID, roomEffects_,
                                                                effectSpawnFlags_, effectSpawnTimer_);
}

// During a boss performance nothing below the first line runs. Once it ends, the same tick goes on
// with the fight, as the status is then Battle.
void RoomSpawning::SpawnMonsters(FP deltaTime) {
    if (GameEnvironment::Status() == GameStatus::Performance && !UpdateBossPerformance(deltaTime)) return;
    if (GameEnvironment::Status() == GameStatus::Battle) room_->CheckRoomClear(CreatureFlagMask::KeyCreature);
    if (delayToEnableAI_) {
        // The check comes before the subtraction, so the monsters start one tick after the delay
        // is used up. With 0.5 and ticks of 0.25, the first two ticks count down to 0 and the
        // third enables them.
        if (spawnFirstMonstersDelay_ > 0) {
            spawnFirstMonstersDelay_ -= deltaTime;
        } else {
            Creatures().EnableMonsterBehaviors(true);
            delayToEnableAI_ = false;
        }
    }
    RunWaves(deltaTime);
}

// Ends the performance once its time plus a fixed delay has passed. The events that ReleaseWave
// raises for normal waves are raised here for the bosses, so listeners hear of the first wave only
// when the fight starts.
bool RoomSpawning::UpdateBossPerformance(FP deltaTime) {
    if (!bossAllCreated_) return false;
    bornShowsTimer_ += deltaTime;
    if (bornShowsTimer_ <= bossPerformanceTime_ + CommonDef::BOSS_PERFORMANCE_DELAY) return false;
    Creatures().EnableAllBehaviors(true);
    for (const auto& [index, boss] : bosses) boss->doll->StopPerformance();
    RiseWaveCreatedEvent(0);
    GameRisingEvent::RiseFirstMonsterCreated(room_);
    GameSystemManager::SendMessage(GameEventDef::OnPerformanceFinished);
    // The status must change before the return: RunWaves, called later in the same tick, requires
    // Battle.
    GameEnvironment::SetStatus(GameStatus::Battle);
    GameRisingEvent::RiseBattleStageBegin();
    return true;
}

void RoomSpawning::RunWaves(FP deltaTime) {
    // The order matters: IsWaveDue advances the gap timer, so it may only be called while a wave
    // is left and the battle is running.
    if (!spawn_ || waveIndex < 0 || waveIndex >= static_cast<int32_t>(spawn_->waves.size()) ||
        GameEnvironment::Status() != GameStatus::Battle || !IsWaveDue(deltaTime))
        return;
    ReleaseWave(spawn_->waves[static_cast<size_t>(waveIndex)]);
    // Raised only after the release, because ReleaseWave uses waveIndex as the number of the wave
    // it creates.
    waveIndex++;
    waveGapTimer_ = 0;
}

// A wave starts when the previous one is dead; in some rooms also after a time limit.
bool RoomSpawning::IsWaveDue(FP deltaTime) {
    CreatureSubSystem& creatures = Creatures();
    if (enableWaveGapTime_ && waveIndex >= 1) {
        waveGapTimer_ += deltaTime;
        const FP gap = room_->extRoomDef->WaveGapTime.ForStep(waveIndex);
        if (waveGapTimer_ >= gap) {
            GameRisingEvent::RiseWaveCountdownUpdate(0);
            return true;
        }
        GameRisingEvent::RiseWaveCountdownUpdate((gap - waveGapTimer_).ToInt());
    } else if (enableWaveGapTime_ && !creatures.IsPlayerStandOnTopSideOfMap(room_->mapData.GetRowCount())) {
        return false;
    }
    return !ContainsAnyEnemys(CreatureFlagMask::RoomLayoutSpawning, FlagsRelation::Or, false);
}

// Marks the monster with the flag RoomLayoutSpawning, by which IsWaveDue recognizes the enemies
// that hold back the next wave. Callers must handle a null result.
Maybe<MonsterCreature> RoomSpawning::Create(int32_t roleID, FPVector2 at, int32_t wave, bool withPerformance) {
    const auto monster = Creatures().CreateMonster(
        Level().MonsterLv, roleID, ToVector3XZ(at), TurnedAround(),
        {.bornEffect = true, .allowIDReplacement = true, .spawnWithPerformance = withPerformance});
    if (!monster) return nullptr;
    monster->AddAttribute(CreatureFlag::KeyCreature);
    monster->AddAttribute(CreatureFlag::RoomLayoutSpawning);
    monster->bornWaveIndex = wave;
    return monster;
}

void RoomSpawning::GiveDrops(BattleCreature* creature, int32_t spawnIndex) {
    if (const auto* goods = dropFlags_.Find(spawnIndex)) creature->SetDrops(*goods, KeepsOwnCostValue);
}

// Creates the monsters at once but postpones their goods and creation events until each reports
// that it is ready. The spawn index is captured by value, since bornEnemyCount_ has moved on by
// then.
void RoomSpawning::ReleaseWave(const Wave& wave) {
    const int32_t index = waveIndex;
    GameSystemManager::SendMessage(GameEventDef::StoryEvent, RoomTimeline::BeforeWaveSpawn, index);
    for (const SpawnPoint& point : wave.spawns) {
        // Counted before the creation, so a monster that can't be created doesn't shift the
        // indexes of the later ones.
        const int32_t spawnIndex = bornEnemyCount_++;
        const auto monster = Create(point.roleID, point.worldPos, index, false);
        if (!monster) continue;
        monster->AddOnBattleReadyListener(Bind(this, [this, spawnIndex](BattleCreature* creature) {
            GiveDrops(creature, spawnIndex);
            if (spawnIndex == 0) GameRisingEvent::RiseFirstMonsterCreated(room_);
            OnMonsterCreated(dynamic_cast<MonsterCreature*>(creature));
        }));
    }
    RiseWaveCreatedEvent(index);
    waveMonsterClearCount_[index] = {0, static_cast<int32_t>(wave.spawns.size())};
}

void RoomSpawning::RiseWaveCreatedEvent(int32_t index) {
    GameSystemManager::SendMessage(GameEventDef::RoomWaveCreated, room_, index);
    GameSystemManager::SendMessage(GameEventDef::StoryEvent, RoomTimeline::AfterWaveSpawn, index);
    if (!enableWaveGapTime_) return;
    const auto count = static_cast<int32_t>(spawn_->waves.size());
    // With three waves, index 0 reports that another wave follows, then 1 and 3; index 2 reports
    // that none follows, then 3 and 3.
    GameRisingEvent::RiseWaveGapTimeEnable(index + 1 < count, index + 1, count);
}

bool RoomSpawning::AddWaveKilledMonsterCount(int32_t index) {
    MonsterCount* wave = waveMonsterClearCount_.Find(index);
    // True exactly once per wave: with a total of 3, the third kill returns true and a fourth
    // would return false. A wave that was never registered gives false.
    return wave && ++wave->count == wave->totalCount;
}

bool RoomSpawning::HasDoneAllWave() const {
    return spawn_ && waveIndex == static_cast<int32_t>(spawn_->waves.size());
}

bool RoomSpawning::ContainsAnyEnemys(int32_t creatureAttributes, FlagsRelation relation, bool asFastMode) const {
    const LevelSubSystem& level = Level();
    // After the last wave of a passable floor, the restriction to living enemies is lifted even in
    // fast mode.
    const bool passed = spawn_ && waveIndex >= static_cast<int32_t>(spawn_->waves.size()) &&
                        level.Mode->IsPassableFloor(room_->location, level.InfiniteModeDef);
    const bool livingOnly = (room_->IsFastMode() || asFastMode) && !passed;
    return Creatures().GetOppsitesCount(creatureAttributes, relation, livingOnly) > 0;
}

// RiseBattleStageBegin is raised here only without a boss performance. Otherwise
// UpdateBossPerformance raises it at the end, so listeners hear it after the show.
void RoomSpawning::CheckBossSpawn() {
    if (bossAllCreated_ || hasDoneWaves) return;
    hasBossPerformance = BossBorn();
    if (!hasBossPerformance) GameRisingEvent::RiseBattleStageBegin();
}

// Spawns the bosses of the first wave together, while all other creatures are disabled.
bool RoomSpawning::BossBorn() {
    if (!spawn_ || spawn_->waves.empty()) return false;
    bosses.clear();
    hasBoss_ = bossAllCreated_ = false;
    FPVector3 center;
    int32_t bossCount = 0;
    for (const SpawnPoint& point : spawn_->waves.front().spawns) {
        const auto role = ConfigData().GetRoleByID(point.roleID);
        if (!role || role->Rank != MonsterRank::Boss) continue;
        const int32_t index = bossCount++;
        if (index == 0) {
            hasBoss_ = true;
            GameSystemManager::SendMessage(GameEventDef::StoryEvent, RoomTimeline::BeforeWaveSpawn, 0);
            // The first boss alone sets the length of the performance, which is 0 if the settings
            // skip it.
            bossPerformanceTime_ = Settings::Instance().SkipBossAnim ? FP(0) : FP(role->SpawnTime);
        }
        center += ToVector3XZ(point.worldPos);
        bornEnemyCount_++;
        const auto boss = Create(point.roleID, point.worldPos, 0, true);
        if (!boss) continue;
        liveBossCount++;
        bosses[index] = Ref<MonsterCreature>(boss.Get());
        // Only the first boss performs; the others are stopped right after their creation.
        if (index != 0) boss->doll->StopPerformance();
        boss->AddOnBattleReadyListener(Bind(this, [this, index](BattleCreature* creature) {
            GiveDrops(creature, index);
            creature->onDieEvent.Add(Bind<&RoomSpawning::OnBossDying>(this));
            OnMonsterCreated(dynamic_cast<MonsterCreature*>(creature));
        }));
    }
    if (bosses.empty()) return false;
    // Other monsters of this wave aren't spawned, so the performance doesn't wait for them.
    bossAllCreated_ = true;
    waveMonsterClearCount_[0] = {0, static_cast<int32_t>(bosses.size())};
    // The bosses are the first wave, so RunWaves must continue with the second.
    waveIndex++;
    Creatures().EnableAllBehaviors(false);
    // This status makes SpawnMonsters wait for UpdateBossPerformance, which measures the time with
    // the timer reset below.
    GameEnvironment::SetStatus(GameStatus::Performance);
    bornShowsTimer_ = 0;
    const auto shows = Shows::GameShows()->ComplexShows();
    shows->StopDarkEffect();
    shows->PlayBossComeEffect(room_->inrRoomDef->BossComeStyle, center / liveBossCount);
    return true;
}

// Whether all bosses are dead is decided by the creatures themselves, not by liveBossCount. The
// flag is set through the returned reference.
void RoomSpawning::OnBossDying(BattleCreature*) {
    liveBossCount--;
    if (!Creatures().HasBoss()) GameEnvironment::IsAllBossDead() = true;
}

// The event comes before the kill, so listeners learn of the monster before it dies.
void RoomSpawning::OnMonsterCreated(MonsterCreature* monster) {
    GameRisingEvent::RiseMonsterCreated(monster);
    if (monster && GameEnvironment::Exterminating()) monster->Kill();
}

// Replaces a boss with its next form at the same place, keeping its level, HP and drops. The new
// form is created and entered in bosses before the old one is killed, so OnBossDying runs when the
// successor already exists.
void RoomSpawning::BossExtend(MonsterCreature* boss, int32_t childRoleID,
                              const Delegate<void(BattleCreature*)>& callback) {
    const Ref<MonsterCreature> parent(boss);
    liveBossCount++;
    // Read before the old form is killed, so that the new one continues with the remaining HP.
    const FP curHP = boss->BaseProperty()->CurHP();
    const int32_t level = boss->BaseProperty()->Level();
    boss->AddAttribute(CreatureFlag::ForbidDrop);
    std::vector<StuffProto> drops;
    float costValue = 0;
    boss->TransferDrops(drops, costValue);

    const auto child =
        Creatures().CreateMonster(level, childRoleID, boss->transform->Position(), boss->transform->Rotation(),
                                  {.bornEffect = true, .allowIDReplacement = true, .extendsOther = boss});
    if (child) {
        child->AddAttribute(CreatureFlag::KeyCreature);
        child->AddAttribute(CreatureFlag::RoomLayoutSpawning);
        const auto found = std::ranges::find_if(bosses, [&](const auto& one) { return one.second == boss; });
        if (found == bosses.end()) {
            GAME_ERROR("完了，Boss找不到了");
            return;
        }
        child->onDieEvent.Add(Bind<&RoomSpawning::OnBossDying>(this));
        // Overwrites the entry under the same key, so the map doesn't grow with each new form.
        found->second = Ref<MonsterCreature>(child.Get());
        if (callback) callback(child);
        // HP and drops are set after the callback, so what the old form had replaces any HP or
        // drops the callback gave.
        child->SetCurHP(curHP, false);
        child->SetDrops(std::move(drops), costValue);
        GameRisingEvent::RiseMonsterCreated(child);
    }
    boss->Kill();
}

// Distributes the room's silver in proportion to the monsters' costs; the last monster drops the rest.
int32_t RoomSpawning::DropSilver(int32_t playerIndex, FP costValue) {
    const auto index = static_cast<size_t>(playerIndex);
    if (index >= monsterCountDroppingSilver_.size()) return 0;
    int32_t& paid = monsterCountDroppingSilver_[index];
    // Also covers a room whose monsters all cost nothing: 0 >= 0 returns before the division by a
    // total weight of 0.
    if (paid >= totalMonsterCountGainingSilver_) return 0;
    const auto player = Creatures().GetPlayerCreature(playerIndex);
    // Read anew for each drop. If it changes during the fight, the last monster settles the
    // difference.
    const FP rate = player ? player->AffectedProperty().Get(Attribute::GainSilverRate) : FP(1);
    const FP roomSilver = FP(room_->GetSumSilver()) * rate;
    const bool isLast = paid + 1 == totalMonsterCountGainingSilver_;
    const FP amount = isLast ? roomSilver - totalGainedSilver_[index] : costValue / totalCostWeight_ * roomSilver;
    // If the rate has fallen, the rest for the last monster can be negative; it then drops 0.
    const int32_t silver = std::max(0, amount.ToInt());
    totalGainedSilver_[index] += silver;
    paid++;
    return silver;
}

} // namespace battle
