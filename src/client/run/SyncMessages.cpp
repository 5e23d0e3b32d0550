#include "client/run/SyncMessages.h"

#include "base/Text.h"

namespace client::SyncProtocol {

void JoinGameS2C::OnSerialize(Stream& stream) const {
    Write(stream, ID);
    Write(stream, Seed);
}
void JoinGameS2C::OnDeserialize(Stream& stream) {
    ID = Read<int32_t>(stream);
    Seed = Read<int64_t>(stream);
}

void DispacherMsg::OnSerialize(Stream& stream) const {
    if (instructions.size() > UINT8_MAX) throw base::ArgumentException("A frame holds 255 instructions at most.");
    Write(stream, frame);
    Write(stream, static_cast<uint8_t>(instructions.size()));
    for (const Instruction& instruction : instructions) instruction.OnSerialize(stream);
}
void DispacherMsg::OnDeserialize(Stream& stream) {
    frame = Read<uint64_t>(stream);
    instructions.resize(Read<uint8_t>(stream));
    for (Instruction& instruction : instructions) instruction.OnDeserialize(stream);
}

namespace {

template <class... Messages>
std::unique_ptr<ISyncSerializable> Make(uint16_t id) {
    std::unique_ptr<ISyncSerializable> made;
    ((static_cast<uint16_t>(Messages::MessageID) == id && (made = std::make_unique<Messages>())), ...);
    return made;
}

} // namespace

void MetaInfo::Serialize(const ISyncSerializable& message, Stream& stream) {
    Stream body;
    message.OnSerialize(body);
    Write(stream, static_cast<uint16_t>(message.GetMsgID()));
    Write(stream, static_cast<uint16_t>(body.bytes.size()));
    stream.bytes += body.bytes;
}

std::unique_ptr<ISyncSerializable> MetaInfo::Deserialize(Stream& stream) {
    const auto id = Read<uint16_t>(stream);
    const auto length = Read<uint16_t>(stream);
    auto message = Make<StartGameMsg, ClientReadyMsg, ServerReadyMsg, DispacherMsg, ClientInputMsg, KickFromGameMsg,
                        ClientYieldMsg, ServerYieldMsg, JoinGameC2S, JoinGameS2C>(id);
    if (!message) throw base::FormatException(base::Format("Deserializing msgID:{0} failed.", id));
    Stream body{std::string(stream.ReadBlock(length))};
    if (length > 0) message->OnDeserialize(body);
    return message;
}

} // namespace client::SyncProtocol
