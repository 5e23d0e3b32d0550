// The binary format of records: round trips, exact bytes for compatibility with other readers, and rejection of damaged
// data.
#include "config/Formatter.h"
#include "base/Exceptions.h"
#include "base/Json.h"
#include "base/MessagePack.h"
#include "config/Tables.h"
#include "config/enums/ConditionRelation.h"
#include "config/enums/Token.h"
#include "config/records/AffixesDefine.h"
#include "config/records/EffectDefine.h"
#include "config/records/I18n.h"
#include "config/records/MetaEnumExtensionDefine.h"
#include "config/records/SkillAlterDefine.h"
#include "config/records/SoundDefine.h"
#include "config/records/ValueType.h"

#include <gtest/gtest.h>

#include <random>

namespace config {
namespace {

using namespace std::string_literals;

// Generates random valid data for a type, independently of the program's own writer.
class RandomWriter {
public:
    // The same seed gives the same sequence, so a failure can be repeated.
    explicit RandomWriter(uint32_t seed) : random_(seed) {}

    // Follows the type description down to the plain values and draws a random number for each
    // choice. Text, pointers and lists are null in about a quarter of the cases.
    void Write(const base::TypeInfo& type) {
        switch (type.kind) {
        case base::Kind::Int32:
            // Shifting by 0 to 31 bits spreads the numbers over all magnitudes. Without it nearly
            // all of them would need the longest form.
            return out_.Int(static_cast<int32_t>(random_() >> (random_() % 32)) * (random_() % 2 ? 1 : -1));
        case base::Kind::Float: return out_.Float(static_cast<float>(random_()) / 1024);
        case base::Kind::Double: return out_.Double(static_cast<double>(random_()) / 1024);
        case base::Kind::Bool: return out_.Bool(random_() % 2);
        // Up to 299 characters, so that lengths of one and of two bytes occur as well as those
        // packed into the leading byte.
        case base::Kind::Custom: return random_() % 4 ? out_.Text(std::string(random_() % 300, 'x')) : out_.Nil();
        case base::Kind::Pointer: return random_() % 4 ? Write(type.element()) : out_.Nil();
        case base::Kind::List:
            if (random_() % 4 == 0) return out_.Nil();
            {
                const size_t count = random_() % 4;
                out_.Array(count);
                for (size_t i = 0; i < count; i++) Write(type.element());
            }
            return;
        default:
            // A record is an array of its fields in the order of their declaration, without names,
            // so that order is part of the format.
            out_.Array(type.fields().size() + surplus);
            for (const base::FieldInfo& field : type.fields()) Write(field.type());
            // The surplus elements are maps that hold a text and an array, so the reader has to
            // skip nested values. They draw no random numbers, which keeps the fields equal to
            // those of a writer with the same seed and no surplus.
            for (int i = 0; i < surplus; i++) {
                out_.Map(1);
                out_.Text("key");
                out_.Array(1);
                out_.Nil();
            }
        }
    }
    std::string Take() { return out_.Take(); }

    int surplus = 0;

private:
    std::mt19937 random_;
    base::MessagePackWriter out_;
};

TEST(Formatter, EveryRecordReadsBackAsItWasWritten) {
    for (const TableInfo& table : AllTables()) {
        const base::TypeInfo& type = table.record();
        const auto read = [&](const std::string& bytes, Storage& storage) {
            // The record lies in the same storage that is handed to the reader, so the result may
            // not be used after that storage is gone.
            void* record = storage.Take(type.size, 8);
            Deserialize(bytes, record, type, storage);
            return record;
        };
        for (uint32_t seed = 0; seed < 3; seed++) {
            // Both writers get one seed and thus produce the same fields, with the surplus
            // elements as the only difference.
            RandomWriter plain(seed), longer(seed);
            longer.surplus = 3;
            plain.Write(type);
            longer.Write(type);
            const std::string bytes = plain.Take();
            const std::string more = longer.Take();

            // One storage serves all reads of a seed, the failing ones included, since memory for
            // the record is taken before the bytes are read.
            Storage storage(1 << 24);
            EXPECT_EQ(Serialize(read(bytes, storage), type), bytes) << table.name;
            // Writing drops the surplus, so the result equals the plain bytes and not the longer
            // ones that were read.
            EXPECT_EQ(Serialize(read(more, storage), type), bytes) << table.name << " with surplus elements";
            // Tries at most 50 lengths: 1000 bytes give steps of 21 and thus 48 cuts, while below
            // 50 bytes every length is tried. No proper beginning of a record may pass for a whole
            // one.
            for (size_t length = 0; length < bytes.size(); length += 1 + bytes.size() / 50)
                EXPECT_THROW(read(bytes.substr(0, length), storage), base::FormatException)
                    << table.name << " cut at " << length;
        }
    }
}

TEST(Formatter, NumbersHaveTheirShortestForm) {
    // The values sit on both sides of the points where the form changes. Positive numbers use the
    // unsigned forms, so 255 still fits into one byte after the marker, while -33 is the first
    // negative one that needs a marker.
    const std::pair<int32_t, std::string> cases[] = {
        {127, "\x7f"},
        {128, "\xcc\x80"},
        {255, "\xcc\xff"},
        {256, "\xcd\x01\x00"s},
        {65536, "\xce\x00\x01\x00\x00"s},
        {INT32_MAX, "\xce\x7f\xff\xff\xff"},
        {-1, "\xff"},
        {-32, "\xe0"},
        {-33, "\xd0\xdf"},
        {-128, "\xd0\x80"},
        {-129, "\xd1\xff\x7f"},
        {-32769, "\xd2\xff\xff\x7f\xff"},
    };
    // \x92 opens the array of two fields and \xc0 is the null list of parameters.
    for (const auto& [value, bytes] : cases) EXPECT_EQ(Serialize(I18n{value, {}}), "\x92" + bytes + "\xc0") << value;
}

TEST(Formatter, ReadsEveryFormThatFits) {
    Storage storage(1 << 20);
    const auto idOf = [&](const std::string& id) { return Deserialize<I18n>("\x92" + id + "\xc0", storage).ID; };
    // The reader accepts any width as long as the value fits, here 5 in eight bytes, although the
    // writer would use a single one.
    EXPECT_EQ(idOf("\xd3\x00\x00\x00\x00\x00\x00\x00\x05"s), 5);
    EXPECT_EQ(idOf("\xcd\x00\x05"s), 5);
    // This is 2147483648, one more than an int32_t can hold.
    EXPECT_THROW(idOf("\xce\x80\x00\x00\x00"s), base::FormatException) << "too large";
    // The value is 0.0, but a float is refused for a whole number even when nothing would be lost.
    // The other direction works, as the next line shows.
    EXPECT_THROW(idOf("\xca\x00\x00\x00\x00"s), base::FormatException) << "no whole number";
    EXPECT_EQ(Deserialize<float>("\x05", storage), 5.0f);
    EXPECT_EQ(Deserialize<float>("\xcb\x3f\xb9\x99\x99\x99\x99\x99\x9a", storage), 0.1f);
    // A bool has to be a real true or false, so the number 1 does not count.
    EXPECT_THROW(Deserialize<bool>("\x01", storage), base::FormatException);
    // Format arguments are stored as their display text.
    const auto text =
        Deserialize<I18n>("\x92\x01\x95\xa1x\x07\xca\x3d\xcc\xcc\xcd\xcb\x3f\xb9\x99\x99\x99\x99\x99\x9a\xc0", storage);
    // The float and the double both give the short text 0.1, and null becomes an empty text, so
    // the number of arguments stays the same.
    EXPECT_EQ(base::ToJson(text.Params), R"(["x","7","0.1","0.1",""])");
    EXPECT_EQ(static_cast<int32_t>(Deserialize<ConditionRelation>("\x63", storage)), 99) << "no member, and kept";
}

TEST(Formatter, NoneIsNotEmpty) {
    Storage storage(1 << 20);
    // A short record: id, text, no icon, a null list and an empty list.
    const std::string bytes = "\x95\x01\x91\x07\xc0\xc0\x90";
    // Fields missing at the end of the array take their defaults, so Attribute is null here just
    // like the fields given as null.
    const auto affix = Deserialize<base::Maybe<const AffixesDefine>>(bytes, storage);
    EXPECT_EQ(affix->ID, 1);
    EXPECT_EQ(affix->DecText.ID, 7);
    // Null and empty lists must stay apart, or a record would not be written back as it was read.
    EXPECT_TRUE(affix->Icon.IsNull() && affix->BindSkillAttribute.IsNull() && affix->Attribute.IsNull());
    EXPECT_TRUE(affix->BindSkillTrigger.empty() && !affix->BindSkillTrigger.IsNull());
    // Null is a valid answer where the type allows for none, but a plain record can not be null.
    EXPECT_FALSE(Deserialize<base::Maybe<const AffixesDefine>>("\xc0", storage));
    EXPECT_THROW(Deserialize<I18n>("\xc0", storage), base::FormatException);
}

TEST(Formatter, OnlyRowsMayNotBeNone) {
    Storage storage(1 << 20);
    const std::string alter = "\x92\x01\x91\xc0"; // its only parameter is null
    // The null parameter stays in the list and is counted. Only a null in place of a whole row is
    // refused, as in the last case.
    EXPECT_EQ(Deserialize<base::Maybe<const SkillAlterDefine>>(alter, storage)->Params.Count(), 1);
    EXPECT_EQ(Deserialize<List<SkillAlterDefine>>("\x91" + alter, storage)[0].Params.Count(), 1);
    EXPECT_THROW(Deserialize<List<SkillAlterDefine>>("\x92" + alter + "\xc0", storage), base::FormatException);
}

TEST(Formatter, AWholeConfigurationIsOneValue) {
    Storage storage(1 << 20);
    // The first table is a list with the row Quality and 3, the second is null, and the third is a
    // single record whose first field is Icon.
    std::string bytes = "\x93\x91\x92\xa7Quality\x03\xc0\x91\xa4Icon"; // only three of its tables
    const auto some = Deserialize<Tables>(bytes, storage);
    ASSERT_EQ(some.EnumExtension.Count(), 1);
    EXPECT_EQ(some.EnumExtension[0].Type, "Quality");
    EXPECT_EQ(some.Effect->Angry, "Icon");
    EXPECT_FALSE(some.DailySign || some.Sound);
    // A list table missing from the bytes becomes an empty list, unlike a missing list inside a
    // record, which stays null.
    EXPECT_TRUE(some.Hero.empty() && !some.Hero.IsNull());

    const std::string whole = Serialize(some);
    // \xdc announces a count of two bytes, and 0x00af is 175. The tables that were never read are
    // written too, which keeps each at its position.
    EXPECT_EQ(whole.substr(0, 3), "\xdc\x00\xaf"s) << "an array of all 175 tables";
    EXPECT_EQ(Deserialize<Tables>(whole, storage).EnumExtension[0].Value, 3);
}

TEST(Formatter, HugeCountsAreRefused) {
    // A million one-byte records would need a gigabyte.
    std::string bytes = "\xdd\x00\x10\x00\x00"s;
    // Each \x90 is a valid empty record, and there are exactly as many as announced, 1048576. Only
    // the limit on storage can refuse them.
    bytes.resize(bytes.size() + (1 << 20), '\x90');
    // The limit is derived from the input, so a short text can not lead to unlimited memory.
    Storage storage(StorageLimit(bytes));
    EXPECT_THROW(Deserialize<List<AffixesDefine>>(bytes, storage), base::FormatException);
    // Here the count itself is impossible: 4294967295 elements are announced and one byte follows.
    EXPECT_THROW(Deserialize<List<int32_t>>("\xdd\xff\xff\xff\xff\x01", storage), base::FormatException);
}

TEST(ValueType, IsReadAsWhatItsFieldNeeds) {
    // The fraction is cut off toward zero in both directions, with no rounding.
    EXPECT_EQ((ValueType{{}, 2.9}).GetIntValue(), 2);
    EXPECT_EQ((ValueType{{}, -2.9}).GetIntValue(), -2);
    EXPECT_EQ((ValueType{{}, 0.1}).GetFloatValue(), 0.1f);

    const auto relation = [](const char* type, double value) {
        return ValueType{Text::Keep(type), value}.GetEnumValue<ConditionRelation>();
    };
    const auto failure = [&](const char* type, double value) -> std::string {
        try {
            relation(type, value);
        } catch (const base::ArgumentException& exception) {
            return exception.what();
        }
        // An empty text means that nothing was thrown.
        return "";
    };
    EXPECT_EQ(relation("ConditionRelation", 2), ConditionRelation::Or);
    // Unlike the reader, which keeps unknown numbers, this conversion refuses a value without a
    // member.
    EXPECT_EQ(failure("ConditionRelation", 3), "invalid enum value 3 of ConditionRelation");
    // The type stored with the value has to be the enum asked for. The message names the stored
    // one.
    EXPECT_EQ(failure("Token", 1), "value is not enum type: GameDef.Token");
}

} // namespace
} // namespace config
