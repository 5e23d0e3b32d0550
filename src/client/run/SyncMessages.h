// The messages of the record format's own lock-step protocol. The client neither sends nor receives them: shared runs
// use the messages of protocol/ (MultiFightController). Each is framed as an id, the length of the body, and the body.
//
//   Stream stream;
//   MetaInfo::Serialize(JoinGameS2C{.ID = 1, .Seed = 2}, stream);
//   const std::unique_ptr<ISyncSerializable> message = MetaInfo::Deserialize(stream);
#pragma once

#include "client/run/Record.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace client::SyncProtocol {

enum class MsgID : uint16_t {
    START_GAME = 2,
    CLIENT_READY,
    SERVER_READY,
    DISPACHER,
    CLIENT_INPUT,
    KICK_FROM_GAME,
    CLIENT_YIELD,
    SERVER_YIELD,
    JOIN_GAME_C2S,
    JOIN_GAME_S2C,
};

class ISyncSerializable {
public:
    virtual ~ISyncSerializable() = default;
    virtual MsgID GetMsgID() const = 0;
    virtual void OnSerialize(Stream&) const {}
    // The stream holds exactly the body.
    virtual void OnDeserialize(Stream&) {}
};

template <MsgID Id>
struct Message : ISyncSerializable {
    static constexpr MsgID MessageID = Id;
    MsgID GetMsgID() const final { return Id; }
};

struct StartGameMsg final : Message<MsgID::START_GAME> {};
struct ClientReadyMsg final : Message<MsgID::CLIENT_READY> {};
struct ServerReadyMsg final : Message<MsgID::SERVER_READY> {};
struct KickFromGameMsg final : Message<MsgID::KICK_FROM_GAME> {};
struct ClientYieldMsg final : Message<MsgID::CLIENT_YIELD> {};
struct ServerYieldMsg final : Message<MsgID::SERVER_YIELD> {};
struct JoinGameC2S final : Message<MsgID::JOIN_GAME_C2S> {};

struct JoinGameS2C final : Message<MsgID::JOIN_GAME_S2C> {
    int32_t ID = 0;
    int64_t Seed = 0;
    void OnSerialize(Stream& stream) const override;
    void OnDeserialize(Stream& stream) override;
};
struct ClientInputMsg final : Message<MsgID::CLIENT_INPUT> {
    Instruction instruction;
    void OnSerialize(Stream& stream) const override { instruction.OnSerialize(stream); }
    void OnDeserialize(Stream& stream) override { instruction.OnDeserialize(stream); }
};
struct DispacherMsg final : Message<MsgID::DISPACHER> {
    uint64_t frame = 0;
    std::vector<Instruction> instructions; // at most 255
    void OnSerialize(Stream& stream) const override;
    void OnDeserialize(Stream& stream) override;
};

struct MetaInfo {
    static void Serialize(const ISyncSerializable& message, Stream& stream);
    // Throws FormatException for an unknown id, or an incomplete body.
    static std::unique_ptr<ISyncSerializable> Deserialize(Stream& stream);
};

} // namespace client::SyncProtocol
