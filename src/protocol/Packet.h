// How messages travel over TCP: each in a frame of its own, all numbers big-endian.
//
//   request   length 4 | sequence number 4 | message id 2 | body
//   reply     length 4 | sequence number 4 | message id 2 | result code 2 | microseconds the server took 4 | body
//
// The length counts what follows it. What the server sends unasked looks like a reply.
#pragma once

#include "protocol/Code.h"
#include "protocol/MessageID.h"

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

namespace protocol {

struct PacketSizes {
    static constexpr size_t PacketHeaderSize = 4; // the length itself
    static constexpr size_t PacketSeqNoSize = 4;
    static constexpr size_t PacketMsgIDSize = 2;
    static constexpr size_t PacketCodeSize = 2;
    static constexpr size_t PacketTimeCostSize = 4;
};

// Their headers are counted without the length.
struct RequestFrame {
    static constexpr size_t HeaderSize = PacketSizes::PacketSeqNoSize + PacketSizes::PacketMsgIDSize;
    uint32_t seqNo = 0;
    MessageID id{};
    std::string_view body;
};

struct ReplyFrame {
    static constexpr size_t HeaderSize =
        RequestFrame::HeaderSize + PacketSizes::PacketCodeSize + PacketSizes::PacketTimeCostSize;
    uint32_t seqNo = 0;
    MessageID id{};
    Code code{};
    uint32_t microseconds = 0;
    std::string_view body;
};

class Packet : public PacketSizes {
public:
    // The longest frame that is accepted: a peer's word must not fill the memory.
    static constexpr size_t LongestFrame = 16 << 20;

    static std::string Pack(const RequestFrame& frame);
    static std::string Pack(const ReplyFrame& frame);
    // Of a frame without its length.
    static RequestFrame UnpackRequest(std::string_view frame);
    static ReplyFrame UnpackReply(std::string_view frame);
};

// Cuts what arrives into frames.
class FrameCutter {
public:
    explicit FrameCutter(size_t headerSize) : shortest_(headerSize) {}

    void Add(std::string_view bytes);
    // The next whole frame without its length, or false when more has to arrive. It holds until the next call.
    // Throws FormatException on a length that no frame has.
    bool Next(std::string_view& frame);
    // Bytes of a frame that isn't whole yet.
    size_t Rest() const { return bytes_.size() - at_; }

private:
    size_t shortest_;
    std::string bytes_;
    size_t at_ = 0;
};

} // namespace protocol
