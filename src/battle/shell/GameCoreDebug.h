// Functions for developer tools: the console, debug panels, previews, and control of the action log. The normal course
// of a battle doesn't use them. Functions that take a creature need a running battle.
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

    // Floors are numbered from 1. The floors of a rift can only be entered from inside it.
    static void EnterFloor(int32_t floor);
    static void EnterFloor(const RoomTopologyLocation& location);
    static void EnterRiftFloor(int32_t floor);
    static void SetPlayerCreatureInFrontOfGate();
    // Ends the room's fight. Returns false if it is already over.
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
    static void GetAllCreature(std::vector<ICreatureInfo*>& creatures); // appends to the list
    // Adds the properties of the own side's creatures by id.
    static void GetAffectedAttributeForDebugLog(OrderedMap<int32_t, Ref<ICreaturePropertyInfo>>& properties);
    // Calls `draw` with the shape of every skill that can hit.
    static void ForeachAllElementsInGraph(const std::function<void(const std::variant<Obb2D, Circle>& shape)>& draw);

    // Creates a small map with two walls.
    static void InitNavForPreview();

    // Append to the text.
    static void GetSkillDebugString(std::string& text);
    static void GetBuffDebugString(std::string& text, const std::vector<int32_t>& filter, bool collapse);
    static void GetAllCreatureBuffDebugStr(std::string& text, int32_t typeFilter, const std::vector<int32_t>& cidFilter,
                                           bool brief);
    static void GetCreatureBuffDebugStr(std::string& text, const std::vector<int32_t>& cidFilter, bool brief);
    static void PrintPoolInfo(std::string& types, std::string& counts);
    static void GetPerformanceInfo(std::string& text);
};

} // namespace battle
