/*
 * Checks how ByteArray grows, writes and reads. Numbers go in with the highest byte first, and a
 * write at an offset sets a new end. Reading moves a position of its own, which later writes don't
 * disturb.
 */
#include "protocol/ByteArray.h"

#include "base/Exceptions.h"

#include <gtest/gtest.h>

namespace protocol {

namespace {

using namespace std::string_literals;

TEST(ByteArray, GrowsByPowersOfTwo) {
    for (const auto& [size, capacity] : {std::pair(0, 0), {1, 2}, {2, 2}, {3, 4}, {10, 16}, {16, 16}, {17, 32}})
        EXPECT_EQ(ByteArray(static_cast<size_t>(size)).Capacity(), static_cast<size_t>(capacity)) << size;
}

TEST(ByteArray, WritesNumbersAtTheEndOrElsewhere) {
    ByteArray out(4);
    out.PutUint32(0x01020304);
    out.PutInt16(-2);
    EXPECT_EQ(out.GetData(), "\1\2\3\4\xFF\xFE");
    out.PutUint16(0x0A0B, 1); // the written data now ends there
    EXPECT_EQ(out.GetData(), "\1\x0A\x0B");
    // An offset before the start is ignored, so the length stays 3.
    out.WriteAt("x", -1);
    out.WriteAt("", 0);
    EXPECT_EQ(out.Length(), 3u);
    out.PutInt64(-3);
    EXPECT_EQ(ByteArray::Int64(std::string_view(out.GetBuffer()).substr(3)), -3);
    EXPECT_THROW(ByteArray::Uint32("abc"), base::ArgumentException);
}

TEST(ByteArray, ReadsWhatIsThere) {
    ByteArray in("abcdef"s);
    // Leaves the reading position alone: ReadFull below still begins with "ab".
    EXPECT_EQ(in.ReadAt(1, 2), "bc");
    EXPECT_EQ(in.ReadAt(5, 2), std::nullopt);
    EXPECT_EQ(in.ReadAt(7, 1), std::nullopt);
    char first[2];
    EXPECT_TRUE(in.ReadFull(first, 2));
    EXPECT_EQ(std::string_view(first, 2), "ab");
    // Asks for up to 4 bytes and gets the two that are left.
    EXPECT_EQ(in.ReadAll(4), "ef");
    EXPECT_EQ(in.ReadAll(), std::nullopt);
    EXPECT_FALSE(in.ReadFull(first, 1));
    in.Write("gh");
    EXPECT_EQ(in.ReadAll(), "gh");
    // Puts the length in front in two bytes; \10 is octal for 8. So 65536 bytes are one too many.
    EXPECT_EQ(in.Pack(), "\0\10abcdefgh"s);
    in.Reset();
    EXPECT_EQ(in.Pack(), "\0\0"s);
    EXPECT_THROW(ByteArray(std::string(65536, 'x')).Pack(), base::ArgumentException);
}

} // namespace

} // namespace protocol
