// What developer tools do to a battle, and read of it: the console, panels, previews, and the control of the action
// log. Nothing of a battle's normal course calls these. Those that name a creature need a battle.
#pragma once

#include "base/Object.h"
#include "base/OrderedMap.h"
#include "base/math/FPQuaternion.h"
#include "battle/Names.h"
#include "engine/physics/Shapes.h"

#include <cstdint>
#include <functional>
#include <string>
#include <variant>
#include <vector>

namespace engine {
enum class GameMode : int32_t;
}

namespace battle {

enum class SkillGroupType : int32_t;
struct RoomTopologyLocation;

class GameCoreDebug {
public:
    enum class GlobalBuffSide : int32_t { Player, Enemy };

    static void AddGlobalBuff(int32_t buffCfgID, GlobalBuffSide side);
    static void RemoveGlobalBuff(int32_t buffCfgID, GlobalBuffSide side);
    static void CreateBuff(ICreatureInfo* chr, ICreatureInfo* user, int32_t buffID, FP duration);
    static bool UseSkill(int32_t skillID, SkillGroupType groupType, ICreatureInfo* owner,
                         ICreatureInfo* targetCreature);

    static void ReloadAllBehaviors();
    static void RebindAllAnimEvents();
    static void RebindCreatureAnim(ICreatureInfo* creature);

    static void SetGameMode(GameMode mode);
    // The action log (GameCoreProcessRecorder).
    static void InitInputLogger(const std::string& prefix, const std::string& fightID);
    static void SaveLog();

    // Floors count from 1. A rift's floors are reached from inside it.
    static void EnterFloor(int32_t floor);
    static void EnterFloor(const RoomTopologyLocation& location);
    static void EnterRiftFloor(int32_t floor);
    static void SetPlayerCreatureInFrontOfGate();
    // Ends the room's fight; false when it is over already.
    static bool AutoExterminate();
    static void PlayerDie(int32_t playerIndex);
    static void KillPlayerAllAttendant();

    static Maybe<IPlayerCreatureInfo> CreatePreviewPlayer(int32_t roleID, const FPVector3& lookAtPos);
    static Maybe<ICreatureInfo> CreateMonster(const std::string& name, int32_t roleID, const FPVector3& position,
                                              const FPQuaternion& rotation);
    static void SetCreaturePosition(ICreatureInfo* creature, const FPVector3& position);
    static void SetCreatureLookAtTarget(ICreatureInfo* creature, const FPVector3& lookAtTarget);
    static void HealCreature(ICreatureInfo* creature);
    static void DestroyCreature(ICreatureInfo* creature);
    static void GetAllCreature(std::vector<ICreatureInfo*>& creatures); // appends them
    // Adds those of the own side's creatures by their numbers.
    static void GetAffectedAttributeForDebugLog(OrderedMap<int32_t, Ref<ICreaturePropertyInfo>>& properties);
    // Calls with the shape of every skill that can hit.
    static void ForeachAllElementsInGraph(const std::function<void(const std::variant<Obb2D, Circle>& shape)>& draw);

    // A small map with two pieces of wall.
    static void InitNavForPreview();

    // These append to the text.
    static void GetSkillDebugString(std::string& text);
    static void GetBuffDebugString(std::string& text, const std::vector<int32_t>& filter, bool collapse);
    static void GetAllCreatureBuffDebugStr(std::string& text, int32_t typeFilter, const std::vector<int32_t>& cidFilter,
                                           bool brief);
    static void GetCreatureBuffDebugStr(std::string& text, const std::vector<int32_t>& cidFilter, bool brief);
    static void PrintPoolInfo(std::string& types, std::string& counts);
    static void GetPerformanceInfo(std::string& text);
};

} // namespace battle
