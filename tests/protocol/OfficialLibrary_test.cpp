// Compares the codec with the official library: random messages of every type must be encoded to identical bytes.
#include "protocol/Reflection.h"

#include <google/protobuf/compiler/importer.h>
#include <google/protobuf/dynamic_message.h>
#include <google/protobuf/util/json_util.h>
#include <google/protobuf/util/message_differencer.h>
#include <gtest/gtest.h>

#include <random>
#include <set>

namespace {

namespace pb = google::protobuf;

// Turns each problem in a schema file into a test failure. The importer counts lines from 0, hence
// the + 1.
class Errors : public pb::compiler::MultiFileErrorCollector {
    void AddError(const std::string& file, int line, int, const std::string& message) override {
        ADD_FAILURE() << file << ":" << line + 1 << ": " << message;
    }
};

// Fills a message with random data that its schema allows.
class Filler {
public:
    // Sets a single field three times out of four, so absent fields are tested as well, and gives
    // a list up to three elements. The set of keys starts empty for each field, as keys must
    // differ only within one map. Depth counts the messages around this one.
    void Fill(pb::Message& message, int depth) {
        const pb::Reflection& access = *message.GetReflection();
        for (int i = 0; i < message.GetDescriptor()->field_count(); i++) {
            const pb::FieldDescriptor* field = message.GetDescriptor()->field(i);
            if (field->is_repeated()) {
                std::set<int> keys;
                for (uint32_t n = Draw(4); n > 0; n--) Add(message, access, field, depth, keys);
            } else if (Draw(4) > 0) {
                Set(message, access, field, depth);
            }
        }
    }

private:
    uint32_t Draw(uint32_t bound) { return static_cast<uint32_t>(random_() % bound); }
    // One number in four uses all 64 bits and may be negative; the rest are below 400 and take one
    // or two bytes when encoded. Callers cut it to the width of their field.
    int64_t Number() {
        const int64_t bits = static_cast<int64_t>(random_());
        return Draw(4) == 0 ? bits : static_cast<int64_t>(Draw(400));
    }
    // Mixes letters of one to four bytes with characters that JSON must escape. Every third text
    // may have up to 89 letters, so that some lengths need two bytes.
    std::string Text() {
        static constexpr const char* letters[] = {"a", "\"", "\n", "é", "中", "😀", "0"};
        std::string text;
        for (uint32_t n = Draw(3) == 0 ? Draw(90) : Draw(5); n > 0; n--) text += letters[Draw(std::size(letters))];
        return text;
    }
    // Lies between about -142.85 and 142.72 and is never 0, since no multiple of 1/7 cancels the
    // 0.01. Such fractions come back from JSON only if enough digits are written.
    float Real() { return static_cast<float>(static_cast<int>(Draw(2000)) - 1000) / 7.0f + 0.01f; }

    void Set(pb::Message& message, const pb::Reflection& access, const pb::FieldDescriptor* field, int depth) {
        switch (field->cpp_type()) {
        case pb::FieldDescriptor::CPPTYPE_INT32:
            access.SetInt32(&message, field, static_cast<int32_t>(Number()));
            break;
        case pb::FieldDescriptor::CPPTYPE_INT64: access.SetInt64(&message, field, Number()); break;
        case pb::FieldDescriptor::CPPTYPE_UINT32:
            access.SetUInt32(&message, field, static_cast<uint32_t>(Number()));
            break;
        case pb::FieldDescriptor::CPPTYPE_UINT64:
            access.SetUInt64(&message, field, static_cast<uint64_t>(Number()));
            break;
        case pb::FieldDescriptor::CPPTYPE_BOOL: access.SetBool(&message, field, Draw(2) == 1); break;
        case pb::FieldDescriptor::CPPTYPE_FLOAT: access.SetFloat(&message, field, Real()); break;
        case pb::FieldDescriptor::CPPTYPE_STRING: access.SetString(&message, field, Text()); break;
        // Some of the numbers from 0 to 8 may have no name in the enum; both libraries must keep
        // them.
        case pb::FieldDescriptor::CPPTYPE_ENUM: access.SetEnumValue(&message, field, static_cast<int>(Draw(9))); break;
        case pb::FieldDescriptor::CPPTYPE_MESSAGE:
            // Types can contain themselves, so filling stops here. From depth 4 on the field stays
            // absent.
            if (depth < 4) Fill(*access.MutableMessage(&message, field), depth + 1);
            break;
        // A kind of field without a case must fail loudly; otherwise it would never be tested.
        default: FAIL() << field->full_name();
        }
    }
    void Add(pb::Message& message, const pb::Reflection& access, const pb::FieldDescriptor* field, int depth,
             std::set<int>& keys) {
        switch (field->cpp_type()) {
        case pb::FieldDescriptor::CPPTYPE_INT32:
            access.AddInt32(&message, field, static_cast<int32_t>(Number()));
            break;
        case pb::FieldDescriptor::CPPTYPE_INT64: access.AddInt64(&message, field, Number()); break;
        case pb::FieldDescriptor::CPPTYPE_STRING: access.AddString(&message, field, Text()); break;
        case pb::FieldDescriptor::CPPTYPE_MESSAGE:
            // UnmakeMaps has removed the mark of map entries, so only the end of the type name
            // still tells them apart.
            if (field->message_type()->name().ends_with("Entry"))
                AddEntry(*access.AddMessage(&message, field), depth, keys);
            else if (depth < 4)
                Fill(*access.AddMessage(&message, field), depth + 1);
            break;
        default: FAIL() << field->full_name();
        }
    }
    // Adds unique keys in random order. A value that is a message is always present.
    void AddEntry(pb::Message& entry, int depth, std::set<int>& keys) {
        const pb::Reflection& access = *entry.GetReflection();
        // In a map entry the key is declared first and the value second.
        const pb::FieldDescriptor* key = entry.GetDescriptor()->field(0);
        // Takes the next free number: if 3 and 4 are used, a drawn 3 becomes 5.
        int number = static_cast<int>(Draw(6));
        while (!keys.insert(number).second) number++;
        if (key->cpp_type() == pb::FieldDescriptor::CPPTYPE_INT32)
            access.SetInt32(&entry, key, number);
        else if (key->cpp_type() == pb::FieldDescriptor::CPPTYPE_INT64)
            access.SetInt64(&entry, key, number);
        else
            access.SetString(&entry, key, std::to_string(number));
        // Goes around Set, which would leave out a message at depth 4. The list form would then
        // write no value at all, while our codec writes an empty one for it, and the bytes would
        // differ.
        const pb::FieldDescriptor* value = entry.GetDescriptor()->field(1);
        if (value->cpp_type() == pb::FieldDescriptor::CPPTYPE_MESSAGE)
            Fill(*access.MutableMessage(&entry, value), depth + 1);
        else
            Set(entry, access, value, depth);
    }

    // One fixed sequence for the whole run, so the data of a type also depends on the types filled
    // before it.
    std::mt19937_64 random_{7};
};

// Converts maps to lists of entries, which have the same encoding but keep the order of the keys.
void UnmakeMaps(pb::DescriptorProto& message) {
    message.mutable_options()->clear_map_entry();
    // The entry type of a map is nested in the message that has the map, so this reaches all of
    // them.
    for (pb::DescriptorProto& nested : *message.mutable_nested_type()) UnmakeMaps(nested);
}

struct Schema {
    // The path is relative, so the test has to run in the directory that contains data/protocol.
    Schema() { files.MapPath("", "data/protocol"); }

    pb::compiler::DiskSourceTree files;
    Errors errors;
    // Holds pointers to the two members above and therefore has to be declared after them.
    pb::compiler::Importer importer{&files, &errors};
};

TEST(OfficialLibrary, AgreesOnWhatIsWhere) {
    Schema schema;
    using namespace protocol;
    for (const FileDescriptor* ours :
         {&CodeReflection::Descriptor, &IdReflection::Descriptor, &TypesReflection::Descriptor,
          &FightReflection::Descriptor, &EntryReflection::Descriptor, &PushReflection::Descriptor,
          &RequestReflection::Descriptor}) {
        const pb::FileDescriptor* file = schema.importer.Import(std::string(ours->name));
        ASSERT_TRUE(file) << ours->name;
        EXPECT_EQ(file->package(), FileDescriptor::Package);
        // The counts are an ASSERT because the loops below use the same index on both sides.
        ASSERT_EQ(static_cast<size_t>(file->dependency_count()), ours->imports.size());
        for (int i = 0; i < file->dependency_count(); i++)
            EXPECT_EQ(file->dependency(i)->name(), ours->imports[static_cast<size_t>(i)]->name);
        ASSERT_EQ(static_cast<size_t>(file->message_type_count()), ours->messages.size());
        for (int i = 0; i < file->message_type_count(); i++)
            EXPECT_EQ(file->message_type(i)->full_name(), ours->messages[static_cast<size_t>(i)]->FullName());
        for (const EnumType& one : ours->enums) {
            const pb::EnumDescriptor* theirs =
                file->pool()->FindEnumTypeByName(std::string(FileDescriptor::Package) + "." + std::string(one.name));
            // The name alone isn't enough: the enum also has to come from this file.
            ASSERT_TRUE(theirs && theirs->file() == file) << one.name;
            EXPECT_EQ(static_cast<size_t>(theirs->value_count()), one.values().size()) << one.name;
        }
    }
    // Relies on the loop above, because the pool knows only files that were imported.
    for (const MessageType* ours : AllMessages()) {
        const pb::Descriptor* theirs = schema.importer.pool()->FindMessageTypeByName(ours->FullName());
        ASSERT_TRUE(theirs) << ours->name;
        EXPECT_EQ(theirs->file()->name(), ours->file.name) << ours->name;
        // The position among the messages of the same file or, for a nested one, of the same
        // parent.
        EXPECT_EQ(static_cast<uint32_t>(theirs->index()), ours->index) << ours->name;
        EXPECT_EQ(theirs->containing_type() ? theirs->containing_type()->full_name() : "",
                  ours->parent ? ours->parent->FullName() : "");
        for (const Field& field : ours->fields)
            EXPECT_EQ(theirs->FindFieldByNumber(static_cast<int>(field.number))->json_name(), field.jsonName);
    }
}

TEST(OfficialLibrary, AgreesOnEveryMessage) {
    Schema schema;
    pb::DescriptorPool listPool;
    // In the order of their imports: BuildFile fails if a file needs one that isn't in the pool
    // yet.
    for (const char* name : {"code", "id", "types", "fight", "entry", "push", "request"}) {
        const pb::FileDescriptor* file = schema.importer.Import(std::string(name) + ".proto");
        ASSERT_TRUE(file);
        pb::FileDescriptorProto copy;
        file->CopyTo(&copy);
        for (pb::DescriptorProto& message : *copy.mutable_message_type()) UnmakeMaps(message);
        ASSERT_TRUE(listPool.BuildFile(copy));
    }
    // Declared after both pools and so destroyed before them, as its messages use their
    // descriptors.
    pb::DynamicMessageFactory factory;
    Filler filler;
    // Without this the loop below would also pass on a list that is empty or cut short.
    EXPECT_GE(protocol::AllMessages().size(), 480u);

    for (const protocol::MessageType* type : protocol::AllMessages()) {
        const std::string name = type->FullName();
        // Each type is needed in two forms. The list form writes entries in the random order they
        // were added; the map form is needed for JSON, where a map is an object and not a list.
        const pb::Descriptor* listed = listPool.FindMessageTypeByName(name);
        const pb::Descriptor* mapped = schema.importer.pool()->FindMessageTypeByName(name);
        ASSERT_TRUE(listed && mapped) << name;
        for (int round = 0; round < 20; round++) {
            const std::unique_ptr<pb::Message> theirs(factory.GetPrototype(listed)->New());
            filler.Fill(*theirs, 0);
            const std::string bytes = theirs->SerializeAsString();
            const std::unique_ptr<void, void (*)(void*)> ours(type->create(), type->destroy);
            protocol::Decode(*type, ours.get(), bytes);
            // The codec must keep the order of map entries as read, or the bytes would already
            // differ here.
            ASSERT_EQ(protocol::Encode(*type, ours.get()), bytes) << name << theirs->DebugString();
            EXPECT_EQ(protocol::Size(*type, ours.get()), bytes.size()) << name;

            const std::unique_ptr<void, void (*)(void*)> copy(protocol::Clone(*type, ours.get()), type->destroy);
            EXPECT_TRUE(protocol::AreEqual(*type, copy.get(), ours.get())) << name;
            EXPECT_EQ(protocol::Hash(*type, copy.get()), protocol::Hash(*type, ours.get())) << name;

            // Each library reads the JSON that the other one writes.
            const std::unique_ptr<pb::Message> original(factory.GetPrototype(mapped)->New());
            const std::unique_ptr<pb::Message> read(factory.GetPrototype(mapped)->New());
            // The same bytes fit both forms, so this moves the random data over to the one with
            // maps.
            ASSERT_TRUE(original->ParseFromString(bytes));
            const std::string text = protocol::ToJson(*type, ours.get());
            ASSERT_TRUE(pb::util::JsonStringToMessage(text, read.get()).ok()) << name << text;
            // Compares maps by key, so the order of their entries in the JSON doesn't matter.
            EXPECT_TRUE(pb::util::MessageDifferencer::Equals(*read, *original)) << name << text;
            std::string theirText;
            ASSERT_TRUE(pb::util::MessageToJsonString(*original, &theirText).ok());
            const std::unique_ptr<void, void (*)(void*)> back(type->create(), type->destroy);
            protocol::FromJson(*type, back.get(), theirText);
            // The other library may write map entries in another order, which AreEqual has to
            // ignore.
            EXPECT_TRUE(protocol::AreEqual(*type, back.get(), ours.get())) << name << theirText;
        }
    }
}

} // namespace
