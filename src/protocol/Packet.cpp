#include "protocol/Packet.h"

#include "base/Exceptions.h"
#include "base/Text.h"

namespace protocol {

namespace {

template <class T>
void Put(std::string& out, T value) {
    for (int shift = static_cast<int>(sizeof value) * 8 - 8; shift >= 0; shift -= 8)
        out.push_back(static_cast<char>(static_cast<uint64_t>(value) >> shift));
}

template <class T>
T Take(std::string_view& bytes) {
    uint64_t value = 0;
    for (size_t i = 0; i < sizeof(T); i++) value = value << 8 | static_cast<uint8_t>(bytes[i]);
    bytes.remove_prefix(sizeof(T));
    return static_cast<T>(value);
}

std::string Start(size_t size, uint32_t seqNo, MessageID id) {
    std::string out;
    out.reserve(sizeof(uint32_t) + size);
    Put(out, static_cast<uint32_t>(size));
    Put(out, seqNo);
    Put(out, static_cast<uint16_t>(id));
    return out;
}

} // namespace

std::string Packet::Pack(const RequestFrame& frame) {
    std::string out = Start(RequestFrame::HeaderSize + frame.body.size(), frame.seqNo, frame.id);
    return out.append(frame.body);
}

std::string Packet::Pack(const ReplyFrame& frame) {
    std::string out = Start(ReplyFrame::HeaderSize + frame.body.size(), frame.seqNo, frame.id);
    Put(out, static_cast<uint16_t>(frame.code));
    Put(out, frame.microseconds);
    return out.append(frame.body);
}

RequestFrame Packet::UnpackRequest(std::string_view frame) {
    RequestFrame request;
    request.seqNo = Take<uint32_t>(frame);
    request.id = MessageID{Take<uint16_t>(frame)};
    request.body = frame;
    return request;
}

ReplyFrame Packet::UnpackReply(std::string_view frame) {
    ReplyFrame reply;
    reply.seqNo = Take<uint32_t>(frame);
    reply.id = MessageID{Take<uint16_t>(frame)};
    reply.code = Code{Take<uint16_t>(frame)};
    reply.microseconds = Take<uint32_t>(frame);
    reply.body = frame;
    return reply;
}

void FrameCutter::Add(std::string_view bytes) {
    bytes_.erase(0, at_);
    at_ = 0;
    bytes_.append(bytes);
}

bool FrameCutter::Next(std::string_view& frame) {
    std::string_view rest = std::string_view(bytes_).substr(at_);
    if (rest.size() < sizeof(uint32_t)) return false;
    const auto length = Take<uint32_t>(rest);
    if (length < shortest_ || length > Packet::LongestFrame)
        throw base::FormatException(base::Format("a frame can't be {0} bytes long", length));
    if (rest.size() < length) return false;
    frame = rest.substr(0, length);
    at_ += sizeof(uint32_t) + length;
    return true;
}

} // namespace protocol
