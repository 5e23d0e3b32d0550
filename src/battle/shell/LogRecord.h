// An unformatted entry of the action log, about 64 bytes.
#pragma once

#include "base/Enum.h"
#include "base/math/FPVector3.h"
#include "battle/Names.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace battle {

enum class LogRecordType : int32_t {
    GameStart,
    GameEnd,
    EnterFloor,
    RecoverBuffState,
    LoadBehaviorTree,
    EnableBehaviorTree,
    WaitTask,
    BehaviorTreeExecute,
    RogueEvent,
    GenRelicProto,
    GenRelic,
    DesRelic,
    GenBuff,
    DesBuff,
    GenSkill,
    DesSkill,
    GenTrigger,
    DesTrigger,
    GenAffixe,
    DesAffixe,
    GenCreature,
    DesCreature,
    GetDamage,
    SetAttribute,
    SetExtraAttribute,
    ComputeProperties,
    CreatureDie,
    PlayerDieProcess,
    PlayerPos,
    InitialtiveDie,
    KeyData,
    RandomLog,
    SelectEventFindRelic,
    SelectEventFindRelicFailed,
    RiseEnterFloor,
    RiseRoomLoaded,
    SetStatus,
    ShowGate,
};
BASE_ENUM(LogRecordType, GameStart, GameEnd, EnterFloor, RecoverBuffState, LoadBehaviorTree, EnableBehaviorTree,
          WaitTask, BehaviorTreeExecute, RogueEvent, GenRelicProto, GenRelic, DesRelic, GenBuff, DesBuff, GenSkill,
          DesSkill, GenTrigger, DesTrigger, GenAffixe, DesAffixe, GenCreature, DesCreature, GetDamage, SetAttribute,
          SetExtraAttribute, ComputeProperties, CreatureDie, PlayerDieProcess, PlayerPos, InitialtiveDie, KeyData,
          RandomLog, SelectEventFindRelic, SelectEventFindRelicFailed, RiseEnterFloor, RiseRoomLoaded, SetStatus,
          ShowGate)

// The steps of a room event in the log.
enum class RogueEventStep : int32_t { Init, CreateNpc, TriggerShop, Selected, SetParam, Finish };
BASE_ENUM(RogueEventStep, Init, CreateNpc, TriggerShop, Selected, SetParam, Finish)

struct LogRecord {
    int32_t frameCount = 0;
    int32_t playerIndex = -1; // -1: no player
    LogRecordType type{};
    FPVector3 arg0;
    FPVector3 arg1;

    // Stores a short text in place of the numbers: up to 48 ASCII characters; others become question marks.
    static void ConvertText(std::string_view text, FPVector3& first, FPVector3& second);
    void SetStr(std::string_view text) { ConvertText(text, arg0, arg1); }
    std::string GetStr() const;
};
// Formats the line for the log file; empty if the type has none.
std::string ToText(const LogRecord& record);

} // namespace battle
