/*
 * Puts messages into frames that start with their length, and cuts a received stream back into
 * such frames. Both Pack overloads begin with Start, and UnpackReply builds on UnpackRequest. The
 * unpackers take a frame without its length, which is what FrameCutter::Next hands out; a receiver
 * calls Add, then Next until it returns false.
 */
#include "protocol/Packet.h"

#include "base/Exceptions.h"
#include "base/Text.h"
#include "protocol/ByteArray.h"

namespace protocol {

namespace {

// `size` counts what follows the length: a request with a body of 5 bytes passes 6 + 5 = 11 and
// takes 15 bytes in all.
ByteArray Start(size_t size, uint32_t seqNo, MessageID id) {
    ByteArray out(Packet::PacketHeaderSize + size);
    out.PutUint32(static_cast<uint32_t>(size));
    out.PutUint32(seqNo);
    out.PutUint16(static_cast<uint16_t>(id));
    return out;
}

} // namespace

std::string Packet::Pack(const RequestFrame& frame) {
    ByteArray out = Start(RequestFrame::HeaderSize + frame.body.size(), frame.seqNo, frame.id);
    out.Write(frame.body);
    return out.GetData();
}

std::string Packet::Pack(const ReplyFrame& frame) {
    ByteArray out = Start(ReplyFrame::HeaderSize + frame.body.size(), frame.seqNo, frame.id);
    out.PutUint16(static_cast<uint16_t>(frame.code));
    out.PutUint32(frame.microseconds);
    out.Write(frame.body);
    return out.GetData();
}

RequestFrame Packet::UnpackRequest(std::string_view frame) {
    return {.seqNo = ByteArray::Uint32(frame),
            .id = MessageID{ByteArray::Uint16(frame.substr(PacketSeqNoSize))},
            .body = frame.substr(RequestFrame::HeaderSize)};
}

ReplyFrame Packet::UnpackReply(std::string_view frame) {
    const RequestFrame start = UnpackRequest(frame);
    // To UnpackRequest, the result code and the time are the first 6 bytes of the body.
    return {.seqNo = start.seqNo,
            .id = start.id,
            .code = Code{ByteArray::Uint16(start.body)},
            .microseconds = ByteArray::Uint32(start.body.substr(PacketCodeSize)),
            .body = frame.substr(ReplyFrame::HeaderSize)};
}

void FrameCutter::Add(std::string_view bytes) {
    bytes_.erase(0, at_);
    at_ = 0;
    bytes_.append(bytes);
}

bool FrameCutter::Next(std::string_view& frame) {
    std::string_view rest = std::string_view(bytes_).substr(at_);
    if (rest.size() < Packet::PacketHeaderSize) return false;
    const uint32_t length = ByteArray::Uint32(rest);
    rest.remove_prefix(Packet::PacketHeaderSize);
    // Checked before waiting for the rest, or a huge length would let bytes_ grow without end. at_
    // hasn't moved yet, so a further call throws again.
    if (length < shortest_ || length > Packet::LongestFrame)
        throw base::FormatException(base::Format("a frame can't be {0} bytes long", length));
    if (rest.size() < length) return false;
    frame = rest.substr(0, length);
    at_ += Packet::PacketHeaderSize + length;
    return true;
}

} // namespace protocol
