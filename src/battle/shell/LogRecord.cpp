/*
 * Turns log records into readable lines and packs short texts into the six numbers of a record.
 * ToText gets a format from LineOf and has Fill replace each place in braces with the player
 * index, the packed text or one of the numbers. ConvertText and GetStr are the two directions of
 * the packing, so they must agree on the order of numbers and bytes and on the zero byte that ends
 * a text.
 */
#include "battle/shell/LogRecord.h"

#include "battle/config/ConfigData.h"
#include "battle/config/PropertyEffect.h"
#include "battle/creatures/CreatureTypes.h"
#include "battle/creatures/TriggerSourceType.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameInput.h"
#include "battle/shell/RandomExtensions.h"
#include "config/records/LevelDefine.h"

#include <array>

namespace battle {

namespace {

// The log line formats by LogRecordType. {x0} to {z1} are the record's numbers, formatted as integers unless specified
// otherwise: `fixed` with decimals, `raw` as 64 bits, or as a named enumeration.
constexpr std::string_view Lines[] = {
    "GameStart LevelID:{x0} ModeID:{y0} PlayMode:{mode} InfiniteModeID:{z0} FloorIndex:{x1} Drop:{y1} HasDoneWave:{z1}",
    "GameEnd {x0} {y0} {z0}",
    "EnterFloor {x0} {y0} {z0}",
    "RecoverBuffState Index:{x0} BuffID:{y0} LastSeconds:{z0}",
    "LoadBehaviorTree {text}",
    "EnableBehaviorTree playerIndex:{player} RoleID:{x0} Enabled:{y0}",
    "WaitTask timer:{x0:fixed} dt:{y0:fixed} time:{z0:fixed}",
    "BehaviorTreeExecute {text} {moment}",
    "RogueEvent.{x0:RogueEventStep} eventID:{y0} eventIndex:{z0}",
    "GenRelicProto UniqueID:{x0} CfgID:{y0} Level:{z0}",
    "GenRelic playerIndex:{player} UniqueID:{x0} CfgID:{y0} Level:{z0}",
    "DesRelic playerIndex:{player} UniqueID:{x0} CfgID:{y0} Level:{z0}",
    "GenBuff CfgID:{x0} Duration:{y0:fixed} SourceSkillID:{x1} UserRoleID:{y1} OwnerRoleID:{z1}",
    "DesBuff CfgID:{x0} Duration:{y0:fixed} LiveTime:{z0:fixed}  SourceSkillID:{x1} UserRoleID:{y1} OwnerRoleID:{z1}",
    "GenSkill playerIndex:{player} CfgID:{x0} OwnerRoleID:{y0}",
    "DesSkill playerIndex:{player} CfgID:{x0} OwnerRoleID:{y0}",
    "GenTrigger playerIndex:{player} source:{x0:TriggerSourceType} CfgID:{y0} OwnerRoleID:{z0}",
    "DesTrigger playerIndex:{player} source:{x0:TriggerSourceType} CfgID:{y0} OwnerRoleID:{z0}",
    "GenAffixe playerIndex:{player} CfgID:{x0} SourceType:{y0:TriggerSourceType} OwnerRoleID:{z0}",
    "DesAffixe playerIndex:{player} CfgID:{x0} SourceType:{y0:TriggerSourceType} OwnerRoleID:{z0}",
    "GenCreature playerIndex:{player} CfgID:{x0}",
    "DesCreature playerIndex:{player} CfgID:{x0}",
    "GetDamage playerIndex:{player} RoleID:{x0} Damage:{y0:fixed} RemainsHP:{z0:fixed} Reson:{x1:HurtingReasonType} "
    "EntityDataID:{y1} EntityLiveTime:{z1:fixed}",
    "Set{z0:Attribute} OldValue:{x0:fixed} NewValue:{y0:fixed} OldRawValue:{x0:raw} NewRawValue:{y0:raw}",
    "Set{z0:ExtraAttribute} OldValue:{x0:fixed} NewValue:{y0:fixed} OldRawValue:{x0:raw} NewRawValue:{y0:raw}",
    "ComputeProperties Pos:{x0:BuffPropertyFormulaPos} Type:{y0:Attribute} OldRawValue:{z0:fixed}",
    "CreatureDie playerIndex:{player} CfgID:{x0} killedBy:{y0:HurtingReasonType}",
    "PlayerDieProcess playerIndex:{player} step:{x0}",
    "PlayerPos playerIndex:{player} inputType:{x0:GameInputType} inputX:{y0:fixed} inputY:{z0:fixed} "
    "playerPos:[{x1:fixed} {y1:fixed}]",
    "InitialtiveDie playerIndex:{player}",
    "KeyData CurHP:{x0:fixed} CurSilver:{y0:fixed} CurFloorIndex:{z0:fixed} SkillCount:{x1:fixed} BuffCount:{y1:fixed} "
    "GetDamageCount:{z1:fixed}",
    "RandomLog Seq:{x0} Souce:{y0:RandomSourceType} SourceID:{y1} Func:{z0:RandomFunc} Param:{x1:fixed}",
    "SelectEventFindRelic UniqueID:{x0} CfgID:{y0}",
    "SelectEventFindRelicFailed UniqueID:{x0}",
    "RiseEnterFloor {x0} {y0} {z0}",
    "RiseRoomLoaded {x0} {y0} {z0}",
    "SetStatus {x0:GameStatus}",
    "ShowGate {x0} {y0} {z0}",
};
// Lines is indexed by type, so its entries must follow the order of the enumeration. This check
// notices a missing or surplus entry, but not two that are swapped.
static_assert(std::size(Lines) == static_cast<size_t>(LogRecordType::ShowGate) + 1);

// The formats for room events, by step.
constexpr std::string_view RogueEventLines[] = {
    {},
    "RogueEvent.{x0:RogueEventStep} eventID:{y0} eventIndex:{z0} npcID:{x1}",
    "RogueEvent.{x0:RogueEventStep} playerIndex:{player} eventID:{y0} eventIndex:{z0}",
    "RogueEvent.{x0:RogueEventStep} playerIndex:{player} eventID:{y0} eventIndex:{z0} index:{x1}",
    "RogueEvent.{x0:RogueEventStep} playerIndex:{player} eventID:{y0} eventIndex:{z0} "
    "paramType:{x1:RogueEventInputParamType}",
    {},
};

struct NamedEnumeration {
    std::string_view name;
    EnumValues values;
};
// The type's name is the key that the formats use after the colon, so renaming an enumeration
// means changing its formats too.
template <class E>
NamedEnumeration Named() {
    return {TypeName<E>(), ValuesOf<E>()};
}

// An enumeration that isn't in this table is printed as a plain number, so a new one used in a
// format must also be added here.
std::string NameOf(std::string_view enumeration, int32_t value) {
    static const NamedEnumeration all[] = {
        Named<RogueEventStep>(),
        Named<RogueEventInputParamType>(),
        Named<TriggerSourceType>(),
        Named<HurtingReasonType>(),
        Named<Attribute>(),
        Named<ExtraAttribute>(),
        Named<BuffPropertyFormulaPos>(),
        Named<GameInputType>(),
        Named<RandomSourceType>(),
        Named<RandomFunc>(),
        Named<GameStatus>(),
    };
    for (const NamedEnumeration& one : all)
        if (one.name == enumeration) return EnumName(one.values, value);
    return std::to_string(value);
}

// Expects a GameStart record, whose arg0.x is the level ID. An unknown level is shown as
// Adventure.
std::string PlayModeOf(const LogRecord& record) {
    const auto level = ConfigData().GetLevelByID(record.arg0.x.ToInt());
    return EnumName(level ? level->PlayMode : PlayMode::Adventure);
}

// The letter selects the component and the digit the vector: "y1" is arg1.y. Any letter but x and
// y reads z, and any digit but 0 reads arg1, so a misspelt place gives a wrong number instead of
// an error.
FP NumberOf(const LogRecord& record, std::string_view name) {
    const FPVector3& vector = name[1] == '0' ? record.arg0 : record.arg1;
    return name[0] == 'x' ? vector.x : name[0] == 'y' ? vector.y : vector.z;
}

std::string Fill(const LogRecord& record, std::string_view place) {
    // The whole words must be tested first, because NumberOf would take them for the name of a
    // number.
    if (place == "player") return std::to_string(record.playerIndex);
    if (place == "text") return record.GetStr();
    // Such records use the player index as a flag: 1 for entering, anything else for leaving.
    if (place == "moment") return record.playerIndex == 1 ? "Enter" : "Exit";
    if (place == "mode") return PlayModeOf(record);

    const FP number = NumberOf(record, place);
    if (place.size() == 2) return std::to_string(number.ToInt());
    // Skips the name and the colon: "x0:fixed" leaves "fixed".
    const std::string_view form = place.substr(3);
    if (form == "fixed") return ToText(number);
    if (form == "raw") return std::to_string(number.raw);
    return NameOf(form, number.ToInt());
}

std::string LineOf(const LogRecord& record) {
    const auto type = static_cast<size_t>(record.type);
    // A type beyond the table still gives a line, consisting of its name alone.
    if (type >= std::size(Lines)) return EnumName(record.type);
    if (record.type != LogRecordType::RogueEvent) return std::string(Lines[type]);
    const auto step = static_cast<size_t>(record.arg0.x.ToInt());
    // A negative step becomes a huge unsigned number, so this test catches it as well. The empty
    // format makes ToText return an empty text.
    if (step >= std::size(RogueEventLines)) return {};
    // Steps without a format of their own use the general line for room events.
    return std::string(RogueEventLines[step].empty() ? Lines[type] : RogueEventLines[step]);
}

// Six numbers of 8 bytes each; ConvertText drops what doesn't fit.
constexpr size_t TextSize = 48;

} // namespace

void LogRecord::ConvertText(std::string_view text, FPVector3& first, FPVector3& second) {
    FP* const numbers[] = {&first.x, &first.y, &first.z, &second.x, &second.y, &second.z};
    // The loop only sets bits, so the numbers must start at zero. The bytes left at zero also mark
    // the end of the text.
    first = second = FPVector3();
    size_t at = 0;
    for (size_t i = 0; i < text.size() && at < TextSize; i++) {
        const auto byte = static_cast<uint8_t>(text[i]);
        if ((byte & 0xC0) == 0x80) continue; // continuation bytes of a character that was already replaced
        // A character outside ASCII becomes a single question mark: its first byte is replaced
        // here and the others are skipped above.
        const uint64_t letter = byte < 0x80 ? byte : '?';
        // The lowest byte is filled first: letter 10 goes to the second number, first.y, shifted
        // by 16 bits.
        numbers[at / 8]->raw |= static_cast<int64_t>(letter << at % 8 * 8);
        at++;
    }
}

std::string LogRecord::GetStr() const {
    std::string text;
    for (const FP number : {arg0.x, arg0.y, arg0.z, arg1.x, arg1.y, arg1.z}) {
        for (int shift = 0; shift < 64; shift += 8) {
            const char letter = static_cast<char>(number.raw >> shift);
            // A text that fills all 48 bytes has no zero byte and ends with the loops instead.
            if (!letter) return text;
            text += letter;
        }
    }
    return text;
}

std::string ToText(const LogRecord& record) {
    const std::string line = LineOf(record);
    if (line.empty()) return {};
    std::string text = "[" + std::to_string(record.frameCount) + "]";
    for (size_t at = 0; at < line.size();) {
        const size_t open = line.find('{', at);
        // Without another brace, `open` is npos and the length is huge; append then stops at the
        // end of the line, which copies the rest.
        text.append(line, at, open - at);
        if (open == std::string::npos) break;
        // Each opening brace in a format needs a closing one, since the result isn't checked.
        const size_t close = line.find('}', open);
        text += Fill(record, std::string_view(line).substr(open + 1, close - open - 1));
        at = close + 1;
    }
    return text;
}

} // namespace battle
