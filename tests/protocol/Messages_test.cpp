/*
 * Tests the message codec through its public functions: raw bytes or JSON go in, and the result is
 * written again or compared. Schemas drive the generic calls on untyped messages, while templates
 * do the same for known types. The cases cover what is accepted from other encoders, what is
 * rejected with a FormatException, and how copying, merging, equality and hashing treat defaults,
 * maps and unknown fields. The last tests cover masked log text, JSON input and the lookup of
 * messages by id.
 */
#include "protocol/Entry.h"
#include "protocol/Fight.h"
#include "protocol/MsgRegister.h"
#include "protocol/Push.h"
#include "protocol/Request.h"
#include "protocol/Schema.h"

#include "base/Text.h"

#include <gtest/gtest.h>

#include <cmath>
#include <set>

using namespace protocol;

namespace {

// Reads two digits at a time: i++ steps over the first and the loop over the second. Spaces
// between the pairs are skipped.
std::string Bytes(std::string_view hex) {
    std::string bytes;
    for (size_t i = 0; i < hex.size(); i++)
        if (hex[i] != ' ') bytes += static_cast<char>(std::stoi(std::string(hex.substr(i++, 2)), nullptr, 16));
    return bytes;
}
std::string Hex(std::string_view bytes) {
    std::string hex;
    // The cast to uint8_t keeps bytes from 80 up from being formatted as negative numbers.
    for (const char c : bytes) hex += base::Format(hex.empty() ? "{0:X2}" : " {0:X2}", static_cast<uint8_t>(c));
    return hex;
}

// A null in written means that decoding must throw; otherwise it holds the bytes expected after
// decoding and encoding again.
struct WireCase {
    const char* name;
    const MessageType& type;
    const char* received;
    const char* written; // null: rejected
};

// Unusual data that peers with other versions or other encoders may send.
TEST(Messages, ReadWhatIsOddAndWriteItPlainly) {
    const MessageType& fight = StartFightC2S::Schema;
    // The first byte of a field is its number times 8 plus its kind: 18 is field 3 as a single
    // number, 1A is field 3 as a packed list. Thus "18 01 18 04" and "1A 02 01 04" hold the same
    // list. Writing always packs lists, drops defaults and puts unknown fields after the known
    // ones, as "20 05 10 01" becoming "10 01 20 05" shows.
    const WireCase cases[] = {
        {"nothing", fight, "", ""},
        {"packed list", fight, "08 02 10 AC 02 1A 02 01 04", "08 02 10 AC 02 1A 02 01 04"},
        {"unpacked list in another order", fight, "18 01 10 AC 02 18 04 08 02", "08 02 10 AC 02 1A 02 01 04"},
        {"list partly packed", fight, "18 01 1A 02 02 03 18 04", "1A 04 01 02 03 04"},
        {"the last value counts", fight, "08 02 08 07", "08 07"},
        {"defaults that were sent", fight, "08 00 1A 00", ""},
        {"unknown field", HeartbeatS2C::Schema, "20 05 10 01", "10 01 20 05"},
        {"another kind than ours", fight, "0A 01 07 10 01", "10 01 0A 01 07"},
        {"negative number", BanInfo::Schema, "10 FF FF FF FF FF FF FF FF FF 01", "10 FF FF FF FF FF FF FF FF FF 01"},
        {"empty part is there", EntryRsp::Schema, "0A 00", "0A 00"},
        {"parts merge", EntryRsp::Schema, "0A 03 0A 01 61 0A 02 10 05", "0A 05 0A 01 61 10 05"},
        {"number without a name", EntryRsp::Schema, "28 B8 17", "28 B8 17"},
        {"map entry without key and value", RGStone::Schema, "22 00", "22 00"},
        {"later map entry replaces, in place", RGStone::Schema, "22 04 08 02 10 05 22 04 08 01 10 06 22 04 10 07 08 02",
         "22 04 08 02 10 07 22 04 08 01 10 06"},
        {"map entry replaces a whole part", RGPlayer::Schema, "8A 01 06 08 04 12 02 08 09 8A 01 06 08 04 12 02 10 02",
         "8A 01 06 08 04 12 02 10 02"},
        {"empty map value is there", RGPlayer::Schema, "8A 01 02 08 04", "8A 01 04 08 04 12 00"},
        {"bad text is repaired", PushPlayerNameS2C::Schema, "0A 04 61 FF C3 A9", "0A 06 61 EF BF BD C3 A9"},
        {"field number 0", fight, "00 01", nullptr},
        {"kind of field that doesn't exist", fight, "0E 01", nullptr},
        {"cut number", fight, "08 82", nullptr},
        {"cut tag", fight, "88", nullptr},
        {"number of eleven bytes", fight, "08 FF FF FF FF FF FF FF FF FF FF 01", nullptr},
        {"length beyond the end", PushPlayerNameS2C::Schema, "0A 05 61", nullptr},
        {"huge length", PushPlayerNameS2C::Schema, "0A FF FF FF FF FF FF FF FF FF 01", nullptr},
        {"cut float", RGPropertyEffect::Schema, "1D 00 00", nullptr},
        {"cut number in a list", fight, "1A 01 82", nullptr},
    };
    for (const WireCase& one : cases) {
        SCOPED_TRACE(one.name);
        // The message is untyped, so the pointer needs the destroy function of its type. It also
        // frees a message whose decoding throws halfway.
        const std::unique_ptr<void, void (*)(void*)> message(Create(one.type), one.type.destroy);
        if (!one.written) {
            EXPECT_THROW(Decode(one.type, message.get(), Bytes(one.received)), base::FormatException);
            continue;
        }
        Decode(one.type, message.get(), Bytes(one.received));
        EXPECT_EQ(Hex(Encode(one.type, message.get())), one.written);
    }
}

TEST(Messages, BoundWhatFewBytesCanMake) {
    // Wraps an empty Stuff depth times, so the result has that many parts within each other.
    const auto chain = [](int depth) {
        Stuff stuff;
        for (int i = 0; i < depth; i++) {
            Stuff outer;
            outer.Origin = std::move(stuff);
            stuff = std::move(outer);
        }
        return Encode(stuff);
    };
    // 100 levels are the most that is read, which keeps a short message from using up the stack.
    EXPECT_NO_THROW(Decode<Stuff>(chain(100)));
    EXPECT_THROW(Decode<Stuff>(chain(101)), base::FormatException);

    // 600,000 bytes that ask for 300,000 parts, each far bigger in memory than the two bytes that
    // order it.
    std::string manyItems;
    for (int i = 0; i < 300'000; i++) manyItems += Bytes("0A 00");
    EXPECT_THROW(Decode<PushMailS2C>(manyItems), base::FormatException);

    // Repairing invalid text takes linear time; moving the rest of the text for each repair would take minutes.
    const std::string badName = Bytes("0A 80 80 80 02") + std::string(1 << 22, '\xFF');
    // The length 80 80 80 02 is 2 * 2^21 = 2^22, the number of bad bytes that follow.
    const auto repaired = Decode<PushPlayerNameS2C>(badName);
    // Each bad byte becomes a replacement character of 3 bytes. The 5 is one byte for the tag and
    // four for the length, which is now 12,582,912.
    EXPECT_EQ(Size(repaired), 5u + 3 * (1 << 22));
}

TEST(Messages, FloatsKeepTheirBits) {
    RGPropertyEffect effect{.FormulaParam = std::nanf("7")};
    // Equality goes by bits here, as a NaN is otherwise unequal even to itself.
    EXPECT_EQ(Decode<RGPropertyEffect>(Encode(effect)), effect);
    // Minus zero counts as a default when written and when merged over the 2, but it isn't equal
    // to plain zero, and merging into an empty message carries it over.
    effect.FormulaParam = -0.0f;
    EXPECT_EQ(Encode(effect), "");
    EXPECT_FALSE(effect == RGPropertyEffect{});
    RGPropertyEffect copy, other{.FormulaParam = 2};
    Merge(copy, effect);
    Merge(other, effect);
    EXPECT_EQ(copy, effect);
    EXPECT_EQ(other.FormulaParam, 2);
}

TEST(Messages, CopyMergeAndCompare) {
    EntryRsp reply{.Version = VersionInfo{.AppUrl = "a", .ResVersion = 3}};
    reply.Unknown.Add(Bytes("38 01"));
    EntryRsp copy = reply;
    EXPECT_EQ(copy, reply);
    // Parts are copied in depth, so the original must not see this change.
    copy.Version->ResUrl = "elsewhere";
    EXPECT_EQ(reply.Version->ResUrl, "");
    EXPECT_FALSE(copy == reply);

    // Parts merge field by field: AppUrl isn't set in the newer one and stays "a", while
    // ResVersion goes from 3 to 4. A part that is empty but present arrives as present.
    Merge(reply, EntryRsp{.Maintain = MaintainInfo{}, .Version = VersionInfo{.ResVersion = 4}});
    EXPECT_TRUE(reply.Maintain);
    EXPECT_EQ(reply.Version->AppUrl, "a");
    EXPECT_EQ(reply.Version->ResVersion, 4);

    RGStone stone{.Affixes = {{1, 11}, {2, 12}}};
    const RGStone reversed{.Affixes = {{2, 12}, {1, 11}}};
    // The order of map entries doesn't count for equality, so the hashes must agree too. It is
    // kept when writing, which is why the bytes differ.
    EXPECT_EQ(stone, reversed);
    EXPECT_EQ(std::hash<RGStone>()(stone), std::hash<RGStone>()(reversed));
    EXPECT_NE(Encode(stone), Encode(reversed));
    Merge(stone, RGStone{.Affixes = {{1, 13}}});
    EXPECT_EQ(stone.Affixes.At(1), 13);

    // The order of unknown fields only matters within the same number.
    const auto newer = [](std::string_view hex) { return Decode<HeartbeatS2C>(Bytes(hex)); };
    EXPECT_EQ(newer("38 01 40 02 38 03"), newer("40 02 38 01 38 03"));
    EXPECT_EQ(std::hash<HeartbeatS2C>()(newer("38 01 40 02")), std::hash<HeartbeatS2C>()(newer("40 02 38 01")));
    EXPECT_FALSE(newer("38 01 38 03") == newer("38 03 38 01"));

    // Reading through a part that isn't there throws, while OrEmpty gives a part with defaults
    // instead.
    EXPECT_THROW(static_cast<void>(EntryRsp{}.Legal->Title), base::NullReferenceException);
    EXPECT_EQ(EntryRsp{}.Legal.OrEmpty().Title, "");
}

TEST(Messages, HashesTellApart) {
    StartFightC2S unknown;
    unknown.Unknown.Add(Bytes("38 01"));
    // Pairs that a weak hash would mix up: the same value in another field, a list in another
    // order, a list with just a 0 against no list, and an unknown field against nothing.
    const std::vector<StartFightC2S> fights = {{},
                                               {.ModeId = 1},
                                               {.LevelId = 1},
                                               {.ModeId = 1, .LevelId = 1},
                                               {.RoomTypes = {1, 2}},
                                               {.RoomTypes = {2, 1}},
                                               {.RoomTypes = {0}},
                                               unknown};
    std::set<size_t> hashes;
    for (const StartFightC2S& fight : fights) hashes.insert(std::hash<StartFightC2S>()(fight));
    EXPECT_EQ(hashes.size(), fights.size());
}

TEST(Messages, SecretsStayOutOfLogs) {
    LoginC2S login{.UserParam = LoginUserParam{.AccessToken = "token7", .UserId = "me", .AuthCode = "code7"}};
    // Only text meant for reading is masked. ToJson must keep the real values, or the way back
    // below would lose them.
    EXPECT_EQ(base::Format("sent {0}", login),
              R"(sent {"userParam":{"accessToken":"***","userId":"***","authCode":"***"}})");
    EXPECT_EQ(FromJson<LoginC2S>(ToJson(login)), login);
    const StartFightS2C fight{.SecretKey = "0123456789abcdef"};
    EXPECT_EQ(ToText(fight).find("0123"), std::string::npos);
}

TEST(Messages, ReadableTextIsChecked) {
    // Accepts the field name with underscores and a number in quotes, and skips a name it doesn't
    // know.
    EXPECT_EQ(FromJson<HeartbeatC2S>(R"({"game_time_milliseconds": "5", "tag": 1, "newer": [1]})"),
              (HeartbeatC2S{.GameTimeMilliseconds = 5, .Tag = 1}));
    EXPECT_EQ(FromJson<EntryRsp>(R"({"code": "Maintain", "envType": 9})").Code, Code::Maintain);
    // 4294967296 is 2^32, one more than a 32-bit number can hold.
    for (const char* text :
         {"", "[]", R"({"tag": "x"})", R"({"tag": 4294967296})", R"({"tag": 1.5})", R"({"count": {}})"})
        EXPECT_THROW(FromJson<HeartbeatC2S>(text), base::FormatException) << text;
}

TEST(Messages, AreFoundById) {
    EXPECT_EQ(MsgRegister::FindParser(MessageID::Heartbeat), &HeartbeatS2C::Schema);
    // Two ids can share a reply type: the preview is answered with the same message as the
    // recycling itself.
    EXPECT_EQ(MsgRegister::GetFactory(MessageID::RetinueRecyclePreview), &RetinueRecycleS2C::Schema);
    EXPECT_EQ(MsgRegister::FindParser(MessageID::Connect), nullptr);
    EXPECT_EQ(MsgRegister::FindParser(MessageID{8999}), nullptr);
    // Compares addresses, so Find must return the entry of the table itself. Two entries with the
    // same id would fail here.
    for (const ExchangeInfo& one : MsgRegister::All()) EXPECT_EQ(MsgRegister::Find(one.id), &one);
    // The range goes from 9000 to 9100, both included.
    for (const auto& [id, isPush] : {std::pair(8999, false), {9000, true}, {9077, true}, {9100, true}, {9101, false}})
        EXPECT_EQ(MsgRegister::IsPushMsg(MessageID{id}), isPush) << id;
}

} // namespace
