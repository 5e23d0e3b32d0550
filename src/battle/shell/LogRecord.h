// One line of the battle's action log, unformatted: 64 bytes or so, however much happens.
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

// The steps of a room event that the log tells apart.
enum class RogueEventStep : int32_t { Init, CreateNpc, TriggerShop, Selected, SetParam, Finish };
BASE_ENUM(RogueEventStep, Init, CreateNpc, TriggerShop, Selected, SetParam, Finish)

struct LogRecord {
    int32_t frameCount = 0;
    int32_t playerIndex = -1; // -1: of no player
    LogRecordType type{};
    FPVector3 arg0;
    FPVector3 arg1;

    // A short text in place of the numbers: up to 48 characters of ASCII, others become question marks.
    static void ConvertText(std::string_view text, FPVector3& first, FPVector3& second);
    void SetStr(std::string_view text) { ConvertText(text, arg0, arg1); }
    std::string GetStr() const;
};
// The line as the log's file has it; empty for a record that has none.
std::string ToText(const LogRecord& record);

} // namespace battle
