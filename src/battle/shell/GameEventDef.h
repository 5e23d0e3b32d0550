// All messages between the parts of a battle.
//
//   GameSystemManager::SendMessage(GameEventDef::CreateBuff, chr, user, nullptr, buffID, duration);
#pragma once

#include "base/math/FP.h"
#include "battle/Names.h"
#include "battle/shell/Message.h"

#include <vector>

namespace base {
// Declarations are enough here, because the messages name these types only in function signatures,
// by pointer, by reference or as enums. The enums must repeat the underlying type of their
// definitions.
struct FPVector3;
}
namespace config {
enum class RoomClearEvent : int32_t;
enum class RoomTimeline : int32_t;
enum class Token : int32_t;
struct RoomChallengeDefine;
} // namespace config

namespace battle {

enum class PurchaseCatchMonsterItemType : int32_t;
enum class ReviveCostType : int32_t;
enum class ReviveType : int32_t;
enum class SkillGroupType : int32_t;
enum class SpawnReason : int32_t;
struct InputArguments;
struct UsingBuff;

// The signature in the Message type fixes what a sender must pass. Parameter names are there for
// the reader, since they aren't part of the type; #name turns the identifier into the message's
// text.
#define MESSAGE(id, name, ...) static constexpr Message<void(__VA_ARGS__)> name = {id, #name}

// An id must be unique and below Count. The ids are written out instead of being counted, so
// removing a message leaves a gap and the others keep their numbers.
struct GameEventDef {
    // Carries the whole input record, because the meaning of its integers and vectors depends on
    // the PurchaseAction in integer0. It is a reference, so a receiver that needs it later must
    // copy it.
    MESSAGE(0, Purchase, const InputArguments&);
    // Filled from a player's input: integer0 becomes the ReviveType, integer1 the heroID and
    // integer2 the ReviveCostType.
    MESSAGE(1, Revive, int32_t playerIndex, ReviveType, int32_t heroID, ReviveCostType);
    MESSAGE(2, PlayerSpawnedEvent, PlayerCreature*);
    MESSAGE(3, ClientPlayerInitializedEvent, PlayerCreature*, bool firstCreate, bool triggerEnterNewRoom);
    MESSAGE(4, PlayerRoleSwitch, PlayerCreature*);
    MESSAGE(5, TokenBeginToSpawnEvent, int32_t tokenID, BattleCreature* summoner, SpawnReason);
    MESSAGE(6, TokenSpawnedEvent, BattleCreature* token, SpawnReason);
    MESSAGE(7, MonsterSpawnedEvent, MonsterCreature*);
    MESSAGE(10, PlayerDieEvent, PlayerCreature*);
    MESSAGE(11, ShowGate);
    MESSAGE(12, ClearAllCorpses);
    MESSAGE(14, UseSkill, int32_t skillID, SkillGroupType, BattleCreature* user, SkillArgument*);
    MESSAGE(16, AnimFrameHit, int32_t skillID, int32_t frameIndex, int32_t triggerIndex, BattleCreature*);
    MESSAGE(17, UpdateSkillInGraph, Skill*);
    MESSAGE(22, RoomLoading, Room*, bool hasDoneWaves, bool continueWithBP);
    MESSAGE(23, RoomLoaded, Room*, bool hasDoneWaves, bool continueWithBP);
    MESSAGE(24, UnloadRoom);
    MESSAGE(25, RoomWaveCreated, Room*, int32_t waveIndex);
    MESSAGE(26, RoomWaveCleaned, Room*, int32_t waveIndex, int32_t totalWave);
    // Sent when SetStatus switches to StartEvent, but not when StoryBackToStartEvent resumes the
    // event.
    MESSAGE(27, RoomStartEvent);
    MESSAGE(28, OnStoryBegin);
    // Sent when the status leaves Story and the story's time is AfterEnterRoom; stories at other
    // times end without it.
    MESSAGE(29, EnterRoomStoryEnd);
    MESSAGE(30, CheckShowingGate, bool skipCondition);
    // Follows the switch to Battle and, if requested, the triggers for entering a new room.
    MESSAGE(31, OnEnterBattleState);
    MESSAGE(32, RoomCleaned, Room*, bool passed, RoomClearEvent, int32_t eventID);
    MESSAGE(33, RoomChallengeEventStart, const std::vector<const RoomChallengeDefine*>&);
    MESSAGE(34, RoomChallengeEventEnd);
    MESSAGE(35, StoryEvent, RoomTimeline, int32_t waveIndex);
    // The index is the integer0 of the input as it came; the input handler doesn't check its
    // range.
    MESSAGE(36, StoryChoice, int32_t choiceIndex);
    MESSAGE(37, DialogSentenceEnd);
    MESSAGE(38, LastKeyMonsterDying);
    MESSAGE(39, NarrationEnd);
    MESSAGE(40, OnPlayerResurgence, PlayerCreature*);
    // Sent when the recorder's log is already disabled, so the key data of the run has been
    // written by then.
    MESSAGE(41, OnGameEnd);
    MESSAGE(43, EnemyDying, BattleCreature*, int32_t liveEnemyCount);
    MESSAGE(44, EnemyDyingBeforeVoice, BattleCreature*);
    MESSAGE(45, EnemyDestroyed, BattleCreature* killedChr, int32_t remainingCount);
    MESSAGE(46, OnPerformanceFinished);
    MESSAGE(47, OwnSideCreatureDestroyed, BattleCreature*);
    // sourceSkill may be null. A rescue, for example, passes the rescuer as chr, the fallen
    // teammate as user and no skill.
    MESSAGE(48, CreateBuff, BattleCreature* chr, BattleCreature* user, Skill* sourceSkill, int32_t buffID, FP duration);
    MESSAGE(49, DestroyBuff, Buff*);
    MESSAGE(50, PurchaseCatchMonsterItem, PurchaseCatchMonsterItemType);
    MESSAGE(51, CreateDisplay, BattleCreature* owner, int32_t displayID, FP duration);
    MESSAGE(52, CreateAListOfBuff, BattleCreature* chr, BattleCreature* user, Skill* sourceSkill,
            const std::vector<UsingBuff>& buffs, const std::vector<FPVector3>& dirs);
    MESSAGE(53, RemoveBuff, BattleCreature* chr, int32_t buffDataID, int32_t count, bool onlyMaxDuration);
    MESSAGE(54, RemoveDisplay, BattleCreature* owner, int32_t displayID);
    MESSAGE(55, RageChangeEvent, FP rage, FP maxRage, bool isInRage);
    MESSAGE(57, PowerChangeEvent, FP power, FP maxPower, int32_t useCount);
    MESSAGE(59, OnAdventureTokenChanged, RGPlayer*, Token, int32_t addition, int32_t total);
    MESSAGE(60, SkillCreated, Skill*);
    MESSAGE(61, SkillDestroyed, Skill*);
    MESSAGE(62, OnBuffDestroyed, Buff*);
    MESSAGE(63, PlayerBeCollected);
    MESSAGE(64, StoryEnd, RoomTimeline);
    MESSAGE(65, BeforeMainStoryBegin);
    MESSAGE(66, BeforeMainStoryEnd);

    // One more than the highest id, 66, and not the number of messages. It must grow with a new
    // highest id.
    static constexpr size_t Count = 67; // missing numbers are unused
};

#undef MESSAGE

} // namespace battle
