// The framing of messages over TCP. Each message has its own frame; all numbers are big-endian.
//
//   request   length 4 | sequence number 4 | message id 2 | body
//   reply     length 4 | sequence number 4 | message id 2 | result code 2 | server time in microseconds 4 | body
//
// The length doesn't include itself. Pushes have the same format as replies.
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

// Header sizes don't include the length.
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
    // The longest accepted frame, so that a peer can't make us allocate unlimited memory.
    static constexpr size_t LongestFrame = 16 << 20;

    static std::string Pack(const RequestFrame& frame);
    static std::string Pack(const ReplyFrame& frame);
    // `frame` doesn't include the length.
    static RequestFrame UnpackRequest(std::string_view frame);
    static ReplyFrame UnpackReply(std::string_view frame);
};

// Splits a received byte stream into frames.
class FrameCutter {
public:
    explicit FrameCutter(size_t headerSize) : shortest_(headerSize) {}

    void Add(std::string_view bytes);
    // Returns the next complete frame without its length, or false if more data is needed. The frame is valid until the
    // next call. Throws FormatException if the length is invalid.
    bool Next(std::string_view& frame);
    // Number of bytes in the incomplete frame.
    size_t Rest() const { return bytes_.size() - at_; }

private:
    size_t shortest_;
    std::string bytes_;
    size_t at_ = 0;
};

} // namespace protocol
