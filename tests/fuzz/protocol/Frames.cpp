// Splits a stream in different ways: the resulting frames, or the error, must always be the same.
#include "base/Exceptions.h"
#include "protocol/Packet.h"

#include <cstdint>
#include <cstdlib>
#include <string>
#include <vector>

using namespace protocol;

// The piece must be at least 1, or the loop would not advance.
static std::vector<std::string> Cut(std::string_view stream, size_t piece) {
    std::vector<std::string> frames;
    FrameCutter cutter(ReplyFrame::HeaderSize);
    try {
        for (size_t at = 0; at < stream.size(); at += piece) {
            cutter.Add(stream.substr(at, piece));
            // One piece can complete several frames, so they are taken until none is left.
            for (std::string_view frame; cutter.Next(frame);)
                frames.push_back(Packet::Pack(Packet::UnpackReply(frame)).substr(sizeof(uint32_t)));
        }
    } catch (const base::FormatException&) {
        // Recorded as a frame, so that an error must also come after the same number of good
        // frames.
        frames.push_back("refused");
    }
    return frames;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    if (size == 0) return 0;
    const std::string_view stream(reinterpret_cast<const char*>(data) + 1, size - 1);
    // Compares one single piece with pieces of 1 to 16 bytes; a first byte of 35 gives 4. The
    // added 1 keeps the piece above zero for an empty stream.
    if (Cut(stream, stream.size() + 1) != Cut(stream, 1 + data[0] % 16)) std::abort();
    return 0;
}
