// Recordings are files from untrusted sources.
#include "battle/Recording.h"

#include <gtest/gtest.h>

namespace battle {
namespace {

// Records 5 seconds, replays them before and after packing, then spoils the bytes in many places
// and expects a FormatException each time.
TEST(Recording, IsCheckedWhenItIsRead) {
    UseBattleSample();
    const Recording recorded = Record(151, {}, 5);
    EXPECT_EQ(Replay(recorded), "");
    const std::string sound = PackRecording(recorded);
    EXPECT_EQ(PackRecording(UnpackRecording(sound)), sound);
    EXPECT_EQ(Replay(UnpackRecording(sound)), "");

    EXPECT_THROW(UnpackRecording("[]"), FormatException);
    for (size_t at = 0; at < sound.size(); at += 7) {
        std::string damaged = sound;
        // Flips the lowest bit. Within the compressed data, zlib's checksum finds damage that
        // still unpacks.
        damaged[at] ^= 1;
        EXPECT_THROW(UnpackRecording(damaged), FormatException) << at;
        EXPECT_THROW(UnpackRecording(sound.substr(0, at)), FormatException) << at;
    }
}

} // namespace
} // namespace battle
