// The record file of a run: its starting state, every input with its logic frame, and key figures for listings.
//
//   Record record;
//   Stream stream{bytes};
//   record.OnDeserialize(stream);              throws FormatException for anything else
//
// While a run is played its file grows at the end; only the key data, at KeyDataOffset, is rewritten.
#pragma once

#include "battle/shell/GameInput.h"
#include "client/run/SyncProtocol.h"

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

namespace protocol {
struct BattleInput;
}

namespace client {

using SyncProtocol::Stream;

// One battle input, 44 bytes when serialised.
struct Instruction {
    int32_t inputType = 0; // battle::GameInputType
    int32_t playerID = 0;  // the player's index
    int32_t integer0 = 0;
    int32_t integer1 = 0;
    int32_t integer2 = 0;
    float float0 = 0; // two vectors; they may hold the bits of integers, so never round or convert them
    float float1 = 0;
    float float2 = 0;
    float float3 = 0;
    float float4 = 0;
    float float5 = 0;

    void OnSerialize(Stream& stream) const;
    void OnDeserialize(Stream& stream);
    bool operator==(const Instruction&) const = default;
};

struct FrameData {
    static constexpr size_t Size = 52;
    static constexpr uint64_t NoFrame = UINT64_MAX; // reserved: never written, skipped by readers

    uint64_t frame = 0; // the logic frame that the input was applied in
    Instruction instruction;

    void OnSerialize(Stream& stream) const;
    void OnDeserialize(Stream& stream);
    bool operator==(const FrameData&) const = default;
};

struct RecordInfo {
    static constexpr size_t Size = 44;

    int32_t gamecoreVersion = 0;
    uint64_t resVersionLow = 0; // the hash of the configuration
    uint64_t resVersionHigh = 0;
    int64_t playerID = 0;
    int64_t startTimestamp = 0;
    int32_t levelID = 0;
    int32_t modeID = 0;

    void OnSerialize(Stream& stream) const;
    void OnDeserialize(Stream& stream);
};

struct RecordKeyData {
    static constexpr size_t Size = 60;

    int32_t curHP = 0;
    int32_t curSilver = 0;
    int32_t curFloorIndex = 0;
    int32_t curScore = 0;
    int32_t skillCount = 0;
    int32_t buffCount = 0;
    int32_t getDamageCount = 0;
    float curPower = 0;
    float curAnger = 0;
    int64_t battleTime = 0; // seconds
    int32_t presentedHero0 = 0;
    int32_t presentedHero1 = 0;
    int32_t presentedHero2 = 0;
    int32_t presentedHero3 = 0;

    void OnSerialize(Stream& stream) const;
    void OnDeserialize(Stream& stream);
};

struct Record {
    static constexpr size_t KeyDataOffset = RecordInfo::Size;

    RecordInfo info;
    RecordKeyData keyData;
    std::string fightID;
    std::string playerData; // a RecordBP as JSON
    std::vector<FrameData> frames;

    void OnSerialize(Stream& stream) const;
    // Reads to the end of the stream. An incomplete last frame is ignored.
    void OnDeserialize(Stream& stream);
};

namespace Util {

Instruction GetInstruction(battle::GameInputType inputType, const battle::InputArguments& arguments);
Instruction ToInstruction(const protocol::BattleInput& input); // as the battle server sends it
std::pair<battle::GameInputType, battle::InputArguments> GetInput(const Instruction& instruction);

} // namespace Util

} // namespace client
