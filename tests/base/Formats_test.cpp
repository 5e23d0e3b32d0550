// JSON, MessagePack and files: round trips and invalid input.
#include "base/Exceptions.h"
#include "base/Files.h"
#include "base/Json.h"
#include "base/MessagePack.h"
#include "base/OrderedMap.h"

#include <gtest/gtest.h>

#include <cmath>

namespace base {
namespace {

// Written as a number, but read from a number or a name.
enum class Colour : int32_t { Red, Green };
BASE_ENUM(Colour, Red, Green)

struct Item {
    // A default other than 0 shows whether a missing field was left alone.
    int32_t Id = 7;
    std::string Name;
    BASE_RECORD(Item, Id, Name)
    bool operator==(const Item&) const = default;
};
struct Bag {
    int64_t Owner = 0;
    uint64_t Mask = 0;
    float Weight = 1.5f;
    bool IsOpen = false;
    Colour Paint = Colour::Red;
    std::vector<Item> Items;
    // Keeps the order of insertion, so 5 is written before -1.
    OrderedMap<int32_t, std::string> Notes;
    std::optional<Item> Best;
    BASE_RECORD(Bag, Owner, Mask, Weight, IsOpen, Paint, Items, Notes, Best)
    bool operator==(const Bag&) const = default;
};
// Lists its fields by hand to mark Token as secret; Dump then shows "***" in place of its value.
struct Login {
    std::string User;
    std::string Token;
    static std::span<const FieldInfo> DescribeFields() {
        using Self = Login;
        // Static, because the returned span only points into it.
        static const std::vector<FieldInfo> fields = {BASE_FIELD(User) BASE_SECRET_FIELD(Token)};
        return fields;
    }
};

TEST(Json, WritesRecordsAndReadsThemBack) {
    Bag bag;
    // One beyond 2^53 in size, which a double can't hold exactly: whole numbers must not pass
    // through one. The mask likewise lies beyond the range of int64_t.
    bag.Owner = -9007199254740993;
    bag.Mask = UINT64_MAX;
    bag.Weight = 0.1f;
    bag.Paint = Colour::Green;
    bag.Items = {{1, "a \"b\"\n\x01"}, {2, "中"}};
    bag.Notes[5] = "five";
    bag.Notes[-1] = "";
    const std::string text = ToJson(bag);
    EXPECT_EQ(text, R"({"Owner":-9007199254740993,"Mask":18446744073709551615,"Weight":0.1,"IsOpen":false,"Paint":1,)"
                    R"("Items":[{"Id":1,"Name":"a \"b\"\n\u0001"},{"Id":2,"Name":"中"}],"Notes":{"5":"five","-1":""},)"
                    R"("Best":null})");
    EXPECT_EQ(FromJson<Bag>(text), bag);
}

TEST(Json, KeepsDefaultsForWhatIsMissingAndForgivesOtherKinds) {
    // A number given as text and an enum given by name are both accepted, and unknown fields are
    // skipped. The empty item keeps Id 7.
    const auto bag = FromJson<Bag>(R"({"Paint":"Green","Unknown":[1],"Items":[{}],"Best":{"Name":null},"Owner":"12"})");
    EXPECT_EQ(bag.Weight, 1.5f);
    EXPECT_EQ(bag.Paint, Colour::Green);
    EXPECT_EQ(bag.Owner, 12);
    ASSERT_EQ(bag.Items.size(), 1u);
    EXPECT_EQ(bag.Items[0].Id, 7);
    EXPECT_EQ(bag.Best->Id, 7);
    // A key that can't be read doesn't take the place of another one.
    EXPECT_EQ((FromJson<OrderedMap<int32_t, int32_t>>(R"({"0":1,"3":3,"x":7,"4":4})")),
              (OrderedMap<int32_t, int32_t>{{0, 1}, {3, 3}, {4, 4}}));
    EXPECT_EQ(Dump(Login{"me", "secret"}), R"({"User":"me","Token":"***"})");
}

// Contains references to its own type, so the fields are only declared here and described below,
// once Pet is complete.
struct Pet : CopyableObject {
    int32_t Age = 0;
    std::vector<Ref<Pet>> Young;
    static std::span<const FieldInfo> DescribeFields();
};
BASE_RECORD_FIELDS(Pet, Age, Young)

TEST(Json, CarriesRecordsThatAreObjects) {
    const Ref<Pet> pet = Make<Pet>();
    pet->Young = {Make<Pet>(), nullptr};
    pet->Young[0]->Age = 1;
    const std::string text = WriteJson(pet.Get(), TypeOf<Pet>()).Write();
    EXPECT_EQ(text, R"({"Age":0,"Young":[{"Age":1,"Young":[]},null]})");

    const auto read = FromJson<Ref<Pet>>(text);
    ASSERT_EQ(read->Young.size(), 2u);
    EXPECT_EQ(read->Young[0]->Age, 1);
    EXPECT_EQ(read->Young[1], nullptr);

    // The copy gets a reference count of its own, starting at 1, but shares the young: its list
    // refers to the same objects.
    const Ref<Pet> copy = Make<Pet>(*pet);
    copy->Age = 9;
    EXPECT_EQ(pet->Age, 0);
    EXPECT_EQ(copy->ReferenceCount(), 1u);
    EXPECT_EQ(copy->Young[0], pet->Young[0]);
}

// The last input opens 100000 arrays, which a parser has to refuse before the nesting exhausts the
// stack.
TEST(Json, RefusesWhatIsNoJson) {
    for (const std::string& text : {std::string("{"), std::string("[1,]"), std::string(""), std::string("\"\xff\""),
                                    std::string("[1] x"), std::string(100000, '[')})
        EXPECT_THROW(Json::Parse(text), FormatException) << text.substr(0, 20);
}

TEST(MessagePack, ReadsWhatItWroteInTheShortestForm) {
    // The numbers lie on both sides of each border between encodings: 127 fits into one byte, 128
    // takes a type byte and one more, 256 a type byte and two.
    const int64_t numbers[] = {0,  127, 128, 255,  256,  65535,  65536,  4294967295, 4294967296, INT64_MAX,
                               -1, -32, -33, -128, -129, -32768, -32769, INT32_MIN,  INT64_MIN};
    const size_t sizes[] = {1, 1, 2, 2, 3, 3, 5, 5, 9, 9, 1, 1, 2, 2, 3, 3, 5, 5, 9};
    for (size_t i = 0; i < std::size(numbers); i++) {
        MessagePackWriter writer;
        writer.Int(numbers[i]);
        EXPECT_EQ(writer.Bytes().size(), sizes[i]) << numbers[i];
        EXPECT_EQ(MessagePackReader(writer.Bytes()).Int<int64_t>(), numbers[i]);
    }
    MessagePackWriter writer;
    writer.Map(1);
    writer.Text(std::string(300, 'x'));
    writer.Array(20);
    for (int i = 0; i < 20; i++) writer.Float(0.5f);
    writer.Nil();
    writer.Double(2.25);
    MessagePackReader reader(writer.Bytes());
    EXPECT_EQ(reader.Map(), 1u);
    EXPECT_EQ(reader.Text().size(), 300u);
    // Skips the whole array with its 20 numbers in one call.
    reader.Skip();
    EXPECT_TRUE(reader.Nil());
    EXPECT_EQ(reader.Double(), 2.25);
    EXPECT_TRUE(reader.IsAtEnd());

    // Data that is cut off at any point throws, without other effects.
    for (size_t length = 0; length + 1 < writer.Bytes().size(); length++) {
        // The data holds three values at the top level: the map, nil and a double. Three calls of
        // Skip would read them all, so one of them has to meet the cut.
        MessagePackReader cut(std::string_view(writer.Bytes()).substr(0, length));
        EXPECT_THROW((cut.Skip(), cut.Skip(), cut.Skip()), FormatException) << length;
    }
}

// A count may claim more than the data holds, and a number may not fit the type that was asked
// for. Both have to throw instead of reading on or cutting the value short. The last input nests
// 1000 arrays.
TEST(MessagePack, RefusesCountsAndNumbersThatCannotBe) {
    EXPECT_THROW(MessagePackReader("\xDD\xFF\xFF\xFF\xFF").Array(), FormatException);
    EXPECT_THROW(MessagePackReader("\xDB\x7F\xFF\xFF\xFF x").Text(), FormatException);
    EXPECT_THROW(MessagePackReader("\xCD\x01\x00").Int<uint8_t>(), FormatException);
    EXPECT_THROW(MessagePackReader("\xFF").Int<uint32_t>(), FormatException);
    EXPECT_THROW(MessagePackReader(std::string(1000, '\x91')).Skip(), FormatException);
}

TEST(Folder, LetsNothingOut) {
    const std::filesystem::path root =
        std::filesystem::temp_directory_path() / ("folder_test_" + std::to_string(getpid()));
    const Folder folder(root / "inside");
    folder.Write("a/b.txt", "one");
    folder.Write("a/b.txt", "two");
    EXPECT_EQ(folder.Read("a/b.txt"), "two");
    // A name may contain ".." as long as it stays inside the folder.
    EXPECT_EQ(folder.Read("a/../a/b.txt"), "two");
    EXPECT_EQ(folder.Read("missing"), std::nullopt);

    WriteFile(root / "secret", "x");
    // The link lies inside but leads back to root, so "link/secret" contains no ".." and still
    // points outside. Checking the text of the name alone wouldn't notice.
    std::filesystem::create_directory_symlink(root, root / "inside" / "link");
    for (const std::string_view name : {"../secret", "a/../../secret", "link/secret", "/etc/hostname", "", ".."}) {
        EXPECT_EQ(folder.Read(name), std::nullopt) << name;
        EXPECT_THROW(folder.Write(name, "y"), IOException) << name;
    }
    // Confirms that none of the refused writes reached the file.
    EXPECT_EQ(ReadFile(root / "secret"), "x");
    std::filesystem::remove_all(root);
}

} // namespace
} // namespace base
