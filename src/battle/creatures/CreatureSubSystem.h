// Creates, positions and removes all creatures of a battle.
//
//   Maybe<CreatureSubSystem> creatures = GameSystemManager::Get<CreatureSubSystem>();
//   creatures->CreateMonster(level, roleID, position, rotation, {.bornEffect = true});
//   for (BattleCreature* monster : creatures->MonsterCreatures()) ...
//   creatures->DestroyCreature(monster, false);
//
// A new creature joins its side as soon as it is visible. A dead creature stays as a corpse until the next room loads,
// unless its role specifies otherwise.
#pragma once

#include "base/math/FPQuaternion.h"
#include "battle/creatures/CreatureMap.h"
#include "battle/creatures/CreatureTypes.h"
#include "battle/shell/GameSystemBase.h"
#include "engine/containers/ListPool.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace config {
enum class SkillSlot : int32_t;
}
namespace engine {
class GridMap2D;
class Rigidbody;
} // namespace engine

namespace battle {

class FriendCreature;
class NPCCreature;
class RetinueCreature;
class ShopKeeperCreature;
enum class HeroStatus : int32_t;
struct CreateNPCParam;
struct CustomFloorProp;
struct GetTargetCreatureParams;
struct NPCProto;
struct PropertyEffect;
struct RetinueProto;

// The sides for KillTarget.
enum class SkillTargetType : int32_t { Opposite, Ownside, Everyone };
BASE_ENUM(SkillTargetType, Opposite, Ownside, Everyone)

// How a player's hero comes into the battle.
struct HeroEntry {
    HeroStatus oldStatus{};     // before; a hero who hasn't appeared yet brings its tokens
    int32_t restoreOptions = 0; // RestoreOption bits
    bool firstCreate = false;   // with a new room, not in place of another hero
    bool relay = false;
};

// How a monster comes into the battle.
struct MonsterEntry {
    bool bornEffect = false; // if false, it fights immediately
    bool allowIDReplacement = false;
    bool spawnWithPerformance = false;
    bool isStoryActor = false;
    BattleCreature* extendsOther = nullptr; // whose next form this is
};

enum class CreatureSubSystemFlag : int32_t { EmptyDoll }; // creates dolls without a body
BASE_ENUM(CreatureSubSystemFlag, EmptyDoll)

// What a new creature restores from the run's snapshot.
enum class RestoreOption : int32_t { Triggers = 1, Buffs = 2, Rage = 4, HP = 8, Power = 16, All = 31 };

enum class ActorGroup : int32_t { Oppsites, Ownsides };
BASE_ENUM(ActorGroup, Oppsites, Ownsides)

class CreatureSubSystem final : public GameSystemBase {
public:
    static constexpr SubSytemType Type = SubSytemType::Creature;

    // The players' heroes by player index; set in Initialize.
    Ref<PlayerManager> playerManager;

    CreatureSubSystem();
    ~CreatureSubSystem() override;
    void Initialize() override;
    void OnTick(FP deltaTime) override;
    void Uninitialize() override;

    const CreatureMap& OwnSideCreatures0() const { return ownSideChars0_; }
    // The side of player 1 in PvP, otherwise empty.
    const CreatureMap& OwnSideCreatures1() const { return ownSideChars1_; }
    const CreatureMap& MonsterCreatures() const { return monsters_; }
    int32_t ActiveOppsiteCount() const { return monsters_.Count(); }
    Maybe<PlayerCreature> MyOwnPlayer() const;
    Maybe<PlayerCreature> GetPlayerCreature(int32_t playerIndex) const;
    void ResetPlayerCount(int32_t playerCount);
    // Appends to the list.
    void GetAllCreatures(std::vector<BattleCreature*>& list) const;

    // Removal. Without destroyGoImmidiately the corpse stays.
    void DestroyCreature(BattleCreature* creature, bool destroyGoImmidiately);
    void ClearAllCorpses();
    void NoticeCreatureDying(BattleCreature* creature);
    void KillAllMonsters(int32_t attachAttributes = -1); // CreatureFlag bits to set before; -1 for none
    void KillTarget(SkillTargetType type);
    void DestroyDeadPlayers();

    // Behaviour trees.
    void EnableAllBehaviors(bool enabled);
    void EnableMonsterBehaviors(bool enabled);
    void RebindAllAnimEvents();

    void EnableFlag(CreatureSubSystemFlag flag, bool enabled);
    bool IsFlagEnabled(CreatureSubSystemFlag flag) const { return (flags_ >> static_cast<int32_t>(flag) & 1) != 0; }

    // Players (PlayerCreation.cpp, HeroSwitch.cpp).
    Maybe<PlayerCreature> CreateMyOwnCharacter(const Ref<RGPlayer>& client, const FPVector3& position,
                                               const FPQuaternion& rotation, const HeroEntry& entry);
    void SpawnPlayerAt(const Ref<RGPlayer>& client, const FPVector3& worldPos, const FPQuaternion& rotation,
                       HeroStatus heroOldStatus);
    void ResetPlayerPosition(const GridMap2D& map, RGPlayer* client, const FPVector3& worldPos);
    void SpawnFriends();
    Maybe<PlayerCreature> CreatePreiviewPlayer(const RoleDefine* extCfg, int32_t publicID, const FPVector3& position,
                                               const FPQuaternion& rotation);
    bool SwitchHero(int32_t playerIndex, int32_t heroID); // returns false if the run doesn't allow it
    void SwitchPlayerSuccess(PlayerCreature* player);
    void SwitchToGhost(int32_t playerIndex);

    // Other creatures (MonsterCreation.cpp). Return null if the role, its character or the client's doll is missing.
    Maybe<MonsterCreature> CreateMonster(int32_t level, int32_t externalCfgID, const FPVector3& position,
                                         const FPQuaternion& rotation, const MonsterEntry& entry = {});
    Maybe<MonsterCreature> CreateMonsterToken(BattleCreature* sommoner, SpawnReason reason, int32_t externalCfgID,
                                              const FPVector3& position, const FPQuaternion& rotation, bool bornEffect,
                                              bool allowIDReplacement, bool notExtendProp);
    Maybe<FriendCreature> CreateFriend(int32_t level, int32_t externalCfgID, const FPVector3& position,
                                       const FPQuaternion& rotation, bool bornEffect,
                                       const Delegate<void(BattleCreature*)>& callback, bool isStoryActor);
    Maybe<FriendCreature> CreateFriendToken(BattleCreature* sommoner, NPCProto* npcProto, SpawnReason reason,
                                            int32_t externalCfgID, const FPVector3& position,
                                            const FPQuaternion& rotation, bool bornEffect, bool notExtendProp);
    Maybe<RetinueCreature> CreateRetinue(int32_t externalCfgID, PlayerCreature* sommoner, RetinueProto* retinueProto,
                                         const FPVector3& position, const FPQuaternion& rotation);
    Maybe<ShopKeeperCreature> CreateShopKeeper(int32_t externalCfgID, const FPVector3& position, bool bornEffect);
    void OverrideBoss(BattleCreature* oldBoss, BattleCreature* newBoss);
    static SkillSlot GetSlotByReason(SpawnReason reason); // None: not based on a skill
    // Sets the property changes that an endless run adds to its monsters; null keeps the current ones.
    void SetMonsterPropertyAddtions(const std::vector<PropertyEffect>* effects);

    // Story actors by nickname (StoryActors.cpp). "Monster" stands for all monsters.
    Maybe<BattleCreature> CreateActor(const std::string& actorNickName, int32_t roleID, int32_t weaponID,
                                      int32_t roleLevel, const FPVector3& position, const FPQuaternion& rotation,
                                      ActorGroup group);
    std::vector<BattleCreature*> GetActors(std::string_view actorNickName) const;
    Maybe<BattleCreature> GetActorFirstlyMatched(std::string_view actorNickName) const;
    void DestroyActors();
    void ShowAllCreaturesThoseArentActor(bool show);

    // Target selection and counts (CreatureQueries.cpp). A maxDistance of 0 in `param` is set to 999.
    std::vector<BattleCreature*> GetTargetCreatures(const BattleCreature* creature, Target targetType) const;
    Maybe<BattleCreature> GetTargetCreature(GetTargetCreatureParams& param, int32_t& bodyIndex) const;
    Maybe<BattleCreature> GetNearestCreature(const std::vector<BattleCreature*>& chrs,
                                             const GetTargetCreatureParams& param, FP& distance,
                                             int32_t& bodyIndex) const;
    Maybe<BattleCreature> GetFarestCreature(const std::vector<BattleCreature*>& chrs,
                                            const GetTargetCreatureParams& param, FP& distance,
                                            int32_t& bodyIndex) const;
    Maybe<BattleCreature> GetRandomCharacter(const std::vector<BattleCreature*>& chrs,
                                             const GetTargetCreatureParams& param, int32_t& bodyIndex) const;
    FP GetNearestTargetDistance(BattleCreature* creature, Target targetType) const; // FP::MaxValue if there is none
    static bool IsRoleIDMatched(const BattleCreature* creature, int32_t roleID);
    int32_t GetOppsitesCount(int32_t creatureAttributes, FlagsRelation attributesRelation, bool live) const;
    bool HasBoss() const;
    Maybe<BattleCreature> GetRandomOppsiteCharacter() const; // returns the first one that fights
    bool IsPlayerStandOnTopSideOfMap(int32_t rowCount) const;
    void SetMonsterAsTarget(MonsterCreature* monster, int32_t bodyIndex);
    void DisableTargetRings();

private:
    using Creatures = std::vector<Ref<BattleCreature>>;

    // Creates any class derived from NPCCreature (CreateNPC.cpp).
    template <class T>
    Maybe<T> CreateNPC(int32_t& loadingCount, Creatures& spawning, CreatureMap& active, CreateNPCParam param);

    void OnPlayerDieEvent(PlayerCreature* player);
    void OnUnloadRoom();
    void OnStoryBegin();
    void UpdateSpawning(Creatures& spawning, FP deltaTime);
    void JoinOwnSide(BattleCreature* creature);
    static bool IsPVP();
    CreatureMap& GetOwnSideDic(const BattleCreature* parentCreature); // the map for its creatures
    const CreatureMap& SideOf(const BattleCreature* creature, bool own) const;
    void AddTargets(const BattleCreature* creature, Target targetType, std::vector<BattleCreature*>& targets) const;

    void EnterPlay(PlayerCreature* player, bool showBornEffect);
    // Return false if the client or the tables don't have the creature.
    bool Relay(const Ref<RGPlayer>& client, const Ref<PlayerCreature>& leaving, bool wasGhost, bool afterDeath,
               HeroStatus oldStatus);
    bool Revive(const Ref<RGPlayer>& client, const Ref<PlayerCreature>& leaving, bool wasGhost, HeroStatus oldStatus);
    void ClearBodiesOf(int32_t heroID);

    void RestrainExistsAmount(int32_t externalCfgID, const Creatures& spawning, const CreatureMap& active);
    void RegisterBoss(MonsterCreature* boss, BattleCreature* extendsOther);
    static int32_t ReplacedMonsterID(int32_t externalCfgID, bool allowIDReplacement);
    static void JoinSubGroup(BattleCreature* creature, const BattleCreature* summoner);

    CreatureMap ownSideChars0_;
    CreatureMap ownSideChars1_;
    CreatureMap monsters_;
    Creatures actors_;           // created by stories
    Creatures deadChars_;        // corpses
    Creatures boss_;             // of this room, including dead ones
    Creatures spawningMonsters_; // still appearing
    Creatures spawningFriends_;
    int32_t loadingMonsterCount_ = 0; // waiting for their dolls
    int32_t loadingFriendCount_ = 0;
    uint32_t flags_ = 0; // CreatureSubSystemFlag
    std::unique_ptr<CustomFloorProp> customFloorProp_;
    mutable ListPool<BattleCreature*> lists_; // reused by searches, which run in every frame
};

} // namespace battle
