/*
 * Turns the record structs into bytes and back, and converts battle inputs to and from
 * Instruction. An Each overload lists the fields of a struct once, and both WriteAll and ReadAll
 * walk that list, so the two directions can't differ in order. A Record chains the parts: info,
 * key data, two strings, then frames up to the end of the stream.
 */
#include "client/run/Record.h"

#include "protocol/Request.h"

namespace client {

namespace {

// The fields of each record in the order of their bytes.
void Each(auto& r,
          auto visit) requires std::same_as<std::remove_const_t<std::remove_reference_t<decltype(r)>>, Instruction> {
    visit(r.inputType, r.playerID, r.integer0, r.integer1, r.integer2, r.float0, r.float1, r.float2, r.float3, r.float4,
          r.float5);
}
// The constraint ignores const, so one list serves both writing from a const record and reading
// into a mutable one. The fields take 4 + 4 * 8 + 2 * 4 = 44 bytes, which RecordInfo::Size must
// match.
void Each(auto& r,
          auto visit) requires std::same_as<std::remove_const_t<std::remove_reference_t<decltype(r)>>, RecordInfo> {
    visit(r.gamecoreVersion, r.resVersionLow, r.resVersionHigh, r.playerID, r.startTimestamp, r.levelID, r.modeID);
}
// Nine fields of 4 bytes, one of 8 and four of 4 make 60, which RecordKeyData::Size must match.
void Each(auto& r,
          auto visit) requires std::same_as<std::remove_const_t<std::remove_reference_t<decltype(r)>>, RecordKeyData> {
    visit(r.curHP, r.curSilver, r.curFloorIndex, r.curScore, r.skillCount, r.buffCount, r.getDamageCount, r.curPower,
          r.curAnger, r.battleTime, r.presentedHero0, r.presentedHero1, r.presentedHero2, r.presentedHero3);
}

void WriteAll(Stream& stream, const auto& record) {
    Each(record, [&](const auto&... fields) { (SyncProtocol::Write(stream, fields), ...); });
}
// The type of each field decides what is read for it, so changing a member's type changes the file
// format. The comma fold runs from left to right, in the order of Each.
void ReadAll(Stream& stream, auto& record) {
    Each(record, [&](auto&... fields) {
        ((fields = SyncProtocol::Read<std::remove_reference_t<decltype(fields)>>(stream)), ...);
    });
}

} // namespace

void Instruction::OnSerialize(Stream& stream) const {
    WriteAll(stream, *this);
}
void Instruction::OnDeserialize(Stream& stream) {
    ReadAll(stream, *this);
}
void RecordInfo::OnSerialize(Stream& stream) const {
    WriteAll(stream, *this);
}
void RecordInfo::OnDeserialize(Stream& stream) {
    ReadAll(stream, *this);
}
void RecordKeyData::OnSerialize(Stream& stream) const {
    WriteAll(stream, *this);
}
void RecordKeyData::OnDeserialize(Stream& stream) {
    ReadAll(stream, *this);
}

// 8 bytes of frame number and 44 of input make FrameData::Size, by which Record::OnDeserialize
// divides.
void FrameData::OnSerialize(Stream& stream) const {
    SyncProtocol::Write(stream, frame);
    instruction.OnSerialize(stream);
}
void FrameData::OnDeserialize(Stream& stream) {
    frame = SyncProtocol::Read<uint64_t>(stream);
    instruction.OnDeserialize(stream);
}

void Record::OnSerialize(Stream& stream) const {
    // The info has a fixed size and comes first, which puts the key data at KeyDataOffset. The
    // strings vary in length and so must stay behind both.
    info.OnSerialize(stream);
    keyData.OnSerialize(stream);
    SyncProtocol::WriteString(stream, fightID);
    SyncProtocol::WriteString(stream, playerData);
    // No count is written, so a file can grow by appending frames.
    for (const FrameData& frame : frames) frame.OnSerialize(stream);
}
void Record::OnDeserialize(Stream& stream) {
    info.OnDeserialize(stream);
    keyData.OnDeserialize(stream);
    fightID = SyncProtocol::ReadString(stream);
    playerData = SyncProtocol::ReadString(stream);
    // The division drops an incomplete frame: 130 bytes left give 2 frames, and the last 26 bytes
    // are ignored. This works only while the frames are the last part.
    frames.resize(stream.Left() / FrameData::Size);
    for (FrameData& frame : frames) frame.OnDeserialize(stream);
}

// Filled by position, so the order here must follow the members of Instruction: vector0 goes to
// float0 to float2, vector1 to float3 to float5.
Instruction Util::GetInstruction(battle::GameInputType inputType, const battle::InputArguments& a) {
    return {static_cast<int32_t>(inputType),
            a.playerIndex,
            a.integer0,
            a.integer1,
            a.integer2,
            a.vector0.x,
            a.vector0.y,
            a.vector0.z,
            a.vector1.x,
            a.vector1.y,
            a.vector1.z};
}
Instruction Util::ToInstruction(const protocol::BattleInput& input) {
    return {input.Type,     input.PlayerIndex, input.Integer0, input.Integer1, input.Integer2, input.Vector0X,
            input.Vector0Y, input.Vector0Z,    input.Vector1X, input.Vector1Y, input.Vector1Z};
}
// Undoes GetInstruction, and also serves inputs that came through ToInstruction, as both fill the
// fields alike.
std::pair<battle::GameInputType, battle::InputArguments> Util::GetInput(const Instruction& i) {
    return {static_cast<battle::GameInputType>(i.inputType),
            {.playerIndex = i.playerID,
             .integer0 = i.integer0,
             .integer1 = i.integer1,
             .integer2 = i.integer2,
             .vector0 = {i.float0, i.float1, i.float2},
             .vector1 = {i.float3, i.float4, i.float5}}};
}

} // namespace client
