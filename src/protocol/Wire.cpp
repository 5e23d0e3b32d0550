// Binary encoding: tags, varints and lengths.
#include "protocol/Schema.h"

#include "base/Utf8.h"

#include <map>

namespace protocol {

namespace {

using base::FormatException;

// The low three bits of a tag. They tell how far a value reaches, so that a reader can skip fields
// it doesn't know.
enum WireType : uint32_t { Varint = 0, Fixed64 = 1, Length = 2, Fixed32 = 5 };

// Limits for received messages, so that a few bytes can't create huge structures.
constexpr int DeepestNesting = 100;
// 262144 list elements and map entries together, counted over the whole message with its nested
// parts.
constexpr size_t MostElements = 1 << 18;

// Kinds that don't give Length here are also the ones whose lists are packed.
constexpr uint32_t WireTypeOf(Kind kind) {
    if (kind == Kind::Float) return Fixed32;
    return kind == Kind::String || kind == Kind::Message ? Length : Varint;
}

[[noreturn]] void Malformed(std::string_view what) {
    throw FormatException("a message can't be read: " + std::string(what));
}

// Replaces invalid UTF-8 with the replacement character, so that a bad name can't break a view or a file.
void SetText(std::string& text, std::string_view bytes) {
    text.clear();
    size_t copied = 0;
    for (size_t at = 0; at < bytes.size();) {
        // A size of 0 marks a byte that starts no valid letter. Valid text is copied in runs from
        // `copied`: for "a", FF, "b" the loop appends "a" and the replacement, and the last line
        // appends "b".
        if (const size_t size = base::LetterSize(bytes.substr(at))) {
            at += size;
            continue;
        }
        text.append(bytes.substr(copied, at - copied)).append("\xEF\xBF\xBD");
        copied = ++at;
    }
    text.append(bytes.substr(copied));
}

// --- writing

// A number in groups of seven bits, lowest first.
struct VarintBytes {
    // 64 bits in groups of seven need at most ten bytes.
    char bytes[10];
    size_t size = 0;

    explicit VarintBytes(uint64_t value) {
        // The high bit says that more bytes follow. 300 becomes AC 02: its low seven bits with the
        // high bit set, then 300 >> 7 = 2.
        for (; value >= 0x80; value >>= 7) bytes[size++] = static_cast<char>(value | 0x80);
        bytes[size++] = static_cast<char>(value);
    }
    // The view points into this object, so use it before the object goes away.
    operator std::string_view() const { return {bytes, size}; }
};

// Output of a writer: either the bytes or only their count. Counted() writes a length prefix.
struct ToBytes {
    std::string written;

    void Put(std::string_view bytes) { written.append(bytes); }
    // Reserves one byte for the length and inserts more if needed.
    template <class F>
    void Counted(F&& write) {
        // An index, not a pointer, because write() can make the string reallocate. With 200 bytes
        // of content, the reserved byte is replaced by C8 01 and the content moves up by one.
        // Inner calls finish first, so their longer prefixes are already part of the size.
        const size_t at = written.size();
        written.push_back(0);
        write();
        const size_t size = written.size() - at - 1;
        if (size < 0x80)
            written[at] = static_cast<char>(size);
        else
            written.replace(at, 1, std::string_view(VarintBytes(size)));
    }
};
// Runs through the same Writer code as ToBytes, so Size agrees with the length of what Encode
// returns.
struct ToCount {
    size_t written = 0;

    void Put(std::string_view bytes) { written += bytes.size(); }
    template <class F>
    void Counted(F&& write) {
        const size_t before = written;
        write();
        // The prefix comes last here: its own size depends on the content, and order doesn't
        // matter for a sum.
        Put(VarintBytes(written - before));
    }
};

// Message walks the field table and sends each value through Value, List or Map, which come back
// to Message for nested ones. The output is a base class, so both outputs share this code without
// virtual calls.
template <class Output>
class Writer : public Output {
public:
    using Output::Counted, Output::Put;

    void Varint(uint64_t value) { Put(VarintBytes(value)); }
    // Field 2 with wire type Length gives 2 << 3 | 2 = 18.
    void Tag(uint32_t number, uint32_t wireType) { Varint(number << 3 | wireType); }

    void Scalar(Kind kind, const void* value) {
        switch (kind) {
        case Kind::Int32:
        // Negative numbers are extended to 64 bits, so -1 takes ten bytes. Reader::Scalar cuts
        // them back to 32 bits.
        case Kind::Enum: Varint(static_cast<uint64_t>(int64_t{Load<int32_t>(value)})); break;
        case Kind::UInt32: Varint(Load<uint32_t>(value)); break;
        case Kind::Int64:
        case Kind::UInt64: Varint(Load<uint64_t>(value)); break;
        case Kind::Bool: Varint(Load<bool>(value)); break;
        case Kind::Float: {
            const uint32_t bits = Load<uint32_t>(value);
            // Shifts put the lowest byte first whatever the byte order of the machine.
            const char bytes[] = {static_cast<char>(bits), static_cast<char>(bits >> 8), static_cast<char>(bits >> 16),
                                  static_cast<char>(bits >> 24)};
            Put({bytes, sizeof bytes});
            break;
        }
        case Kind::String: {
            const auto& text = *static_cast<const std::string*>(value);
            Varint(text.size());
            Put(text);
            break;
        }
        case Kind::Message: break;
        }
    }

    // Writes defaults too; callers decide whether to leave them out.
    void Value(uint32_t number, Kind kind, const MessageType* type, const void* value) {
        Tag(number, WireTypeOf(kind));
        if (kind == Kind::Message)
            Counted([&] { Message(*type, value); });
        else
            Scalar(kind, value);
    }

    void Message(const MessageType& type, const void* message) {
        for (const Field& field : type.fields) {
            const void* value = field.In(message);
            if (field.list)
                List(field, value);
            else if (field.map)
                Map(field, value);
            else if (field.kind == Kind::Message) {
                // A part that exists but is empty is still written, with length 0, so that the
                // receiver can tell it from a missing one.
                if (const void* part = PartIn(value)) Value(field.number, field.kind, field.message, part);
            } else if (!IsDefault(field.kind, value)) {
                Value(field.number, field.kind, nullptr, value);
            }
        }
        // These bytes still have their tags, so they can follow the known fields as they are.
        Put(type.Unknown(message).Bytes());
    }

private:
    void List(const Field& field, const void* list) {
        const size_t count = field.list->count(list);
        if (count == 0) return;
        auto* element = static_cast<const std::byte*>(field.list->first(list));
        // Numbers share one tag and one length: 1, 2, 3 in field 4 become 22 03 01 02 03. Strings
        // and messages need a length each, so they repeat the tag.
        const bool isPacked = WireTypeOf(field.kind) != Length;
        if (isPacked) {
            Tag(field.number, Length);
            Counted([&] {
                for (size_t i = 0; i < count; i++, element += field.list->stride) Scalar(field.kind, element);
            });
            return;
        }
        for (size_t i = 0; i < count; i++, element += field.list->stride)
            Value(field.number, field.kind, field.message, element);
    }

    void Map(const Field& field, const void* map) {
        // An entry is encoded like a small message with the key as field 1 and the value as field
        // 2. Defaults can be left out because Entry starts from a zero or empty key and a new
        // value.
        auto writeEntry = [&](const void* key, const void* value) {
            Tag(field.number, Length);
            Counted([&] {
                if (!IsDefault(field.keyKind, key)) Value(1, field.keyKind, nullptr, key);
                if (field.kind == Kind::Message || !IsDefault(field.kind, value))
                    Value(2, field.kind, field.message, value);
            });
        };
        EachPair(*field.map, map, writeEntry);
    }
};

// --- reading

class Reader {
public:
    // Nested readers get the same counter, so splitting elements among many parts doesn't get
    // round the limit.
    Reader(std::string_view bytes, size_t& elements)
        : at_(bytes.data()), end_(at_ + bytes.size()), elements_(elements) {}

    void Message(const MessageType& type, void* message, int depth) {
        size_t next = 0; // fields are usually in order
        while (at_ != end_) {
            const char* start = at_;
            const auto [number, wireType] = Tag();
            const Field* field = Find(type, number, next);
            // Known returns false before it reads anything, so Skip still starts right after the
            // tag. The field is then kept from `start`, including its tag.
            if (!field || !Known(*field, wireType, field->In(message), depth)) {
                Skip(wireType);
                type.Unknown(message).Add({start, static_cast<size_t>(at_ - start)});
            }
        }
    }

    std::map<uint32_t, std::string> FieldsByNumber() {
        std::map<uint32_t, std::string> fields;
        while (at_ != end_) {
            const char* start = at_;
            const auto [number, wireType] = Tag();
            Skip(wireType);
            // Repeated fields with one number stay in the order in which they came.
            fields[number].append(start, at_);
        }
        return fields;
    }

private:
    struct TagParts {
        uint32_t number;
        uint32_t wireType;
    };

    uint64_t Varint() {
        uint64_t value = 0;
        // Allows ten bytes. Bits of the tenth that don't fit into 64 are shifted out; if it still
        // announces another byte, the number is refused.
        for (int shift = 0; shift < 70; shift += 7) {
            if (at_ == end_) Malformed("it ends within a number");
            const auto byte = static_cast<uint8_t>(*at_++);
            value |= static_cast<uint64_t>(byte & 0x7F) << shift;
            if (byte < 0x80) return value;
        }
        Malformed("a number is too long");
    }
    TagParts Tag() {
        const uint64_t tag = Varint();
        if (tag >> 3 == 0 || tag > UINT32_MAX) Malformed("a field has no valid number");
        return {static_cast<uint32_t>(tag >> 3), static_cast<uint32_t>(tag & 7)};
    }
    std::string_view Bytes(size_t size) {
        // Compares with what is left instead of advancing at_ first, since a huge size would take
        // the pointer out of the buffer.
        if (size > static_cast<size_t>(end_ - at_)) Malformed("it ends within a field");
        const std::string_view bytes(at_, size);
        at_ += size;
        return bytes;
    }
    std::string_view Counted() { return Bytes(Varint()); }
    void Skip(uint32_t wireType) {
        switch (wireType) {
        case WireType::Varint: Varint(); break;
        case Fixed64: Bytes(8); break;
        case Length: Counted(); break;
        case Fixed32: Bytes(4); break;
        // Without a known wire type there is no telling where the field ends, so the whole message
        // fails.
        default: Malformed("a field is of no valid kind");
        }
    }

    static const Field* Find(const MessageType& type, uint32_t number, size_t& next) {
        const auto fields = type.fields;
        // Tries the expected field first; a wrong guess only costs a scan of the table.
        if (next < fields.size() && fields[next].number == number) return &fields[next++];
        for (size_t i = 0; i < fields.size(); i++) {
            if (fields[i].number != number) continue;
            // After a scan, a list or map stays the next guess, as its field may well repeat.
            next = i + (fields[i].list || fields[i].map ? 0 : 1);
            return &fields[i];
        }
        return nullptr;
    }

    // Returns false if the field has an unexpected wire type; it is then kept as unknown.
    bool Known(const Field& field, uint32_t wireType, void* value, int depth) {
        if (field.map) {
            if (wireType != Length) return false;
            Entry(field, Counted(), value, depth + 1);
            return true;
        }
        if (field.list && wireType == Length && WireTypeOf(field.kind) != Length) {
            // A reader of its own keeps the elements within the counted bytes. Lists of numbers
            // that come one by one, each with a tag, are read further down.
            Reader packed(Counted(), elements_);
            while (packed.at_ != packed.end_) packed.Scalar(field.kind, Append(*field.list, value));
            return true;
        }
        // Must come before Append and MakePart, or a field that is kept as unknown would also
        // leave an empty element or part.
        if (wireType != WireTypeOf(field.kind)) return false;
        // A single message that comes twice is merged, because MakePart returns the existing part.
        if (field.list)
            value = Append(*field.list, value);
        else if (field.kind == Kind::Message)
            value = MakePart(*field.message, value);
        Value(field.kind, field.message, value, depth);
        return true;
    }

    void Value(Kind kind, const MessageType* type, void* value, int depth) {
        if (kind != Kind::Message) return Scalar(kind, value);
        // The outermost message has depth 0, so parts can go 100 levels below it. A map entry
        // takes a level of its own, and a message in it another.
        if (depth >= DeepestNesting) Malformed("it is nested too deeply");
        Reader(Counted(), elements_).Message(*type, value, depth + 1);
    }

    // The key may come after the value, so find it first.
    void Entry(const Field& field, std::string_view entry, void* map, int depth) {
        if (depth > DeepestNesting) Malformed("it is nested too deeply");
        CountElement();
        std::string text;
        // Zeroed for entries without a key, and large and aligned enough for the numeric kinds.
        alignas(8) std::byte number[8] = {};
        void* key = field.keyKind == Kind::String ? static_cast<void*>(&text) : number;
        Reader(entry, elements_).Fields(1, field.keyKind, [&](Reader& in) { in.Scalar(field.keyKind, key); });
        // If a key comes twice, the later entry replaces the earlier value instead of merging with
        // it.
        void* value = field.map->put(map, key);
        Reader(entry, elements_).Fields(2, field.kind, [&](Reader& in) {
            in.Value(field.kind, field.message, value, depth);
        });
    }
    template <class F>
    void Fields(uint32_t wanted, Kind kind, F&& read) {
        while (at_ != end_) {
            const auto [number, wireType] = Tag();
            // Other fields in an entry are dropped, not kept as unknown like those of a message.
            if (number == wanted && wireType == WireTypeOf(kind))
                read(*this);
            else
                Skip(wireType);
        }
    }

    void Scalar(Kind kind, void* value) {
        switch (kind) {
        case Kind::Int32:
        case Kind::UInt32:
        case Kind::Enum: Store(value, static_cast<uint32_t>(Varint())); break;
        case Kind::Int64:
        case Kind::UInt64: Store(value, Varint()); break;
        // Compared with 0 first, so that the stored byte is a valid bool whatever number came.
        case Kind::Bool: Store(value, Varint() != 0); break;
        case Kind::Float: {
            uint32_t bits = 0;
            const std::string_view bytes = Bytes(4);
            // Goes from the last byte to the first, as the lowest comes first on the wire.
            for (int i = 3; i >= 0; i--) bits = bits << 8 | static_cast<uint8_t>(bytes[static_cast<size_t>(i)]);
            Store(value, bits);
            break;
        }
        case Kind::String: SetText(*static_cast<std::string*>(value), Counted()); break;
        case Kind::Message: break;
        }
    }

    void* Append(const ListAccess& list, void* value) {
        CountElement();
        return list.append(value);
    }
    void CountElement() {
        // Element 262144 is still accepted; the next one fails.
        if (++elements_ > MostElements) Malformed("it has too many elements");
    }

    const char* at_;
    const char* end_;
    size_t& elements_; // count for the whole message
};

} // namespace

std::string Encode(const MessageType& type, const void* message) {
    Writer<ToBytes> writer;
    writer.Message(type, message);
    return std::move(writer.written);
}

size_t Size(const MessageType& type, const void* message) {
    Writer<ToCount> writer;
    writer.Message(type, message);
    return writer.written;
}

// Adds to what `into` already holds: single numbers and strings are overwritten, list elements
// appended. If it throws, what was read until then stays in `into`.
void Decode(const MessageType& type, void* into, std::string_view bytes) {
    size_t elements = 0;
    Reader(bytes, elements).Message(type, into, 0);
}

std::string UnknownFields::Sorted() const {
    // Needed for the constructor only; FieldsByNumber doesn't count elements.
    size_t elements = 0;
    std::string sorted;
    for (const auto& [number, bytes] : Reader(Bytes(), elements).FieldsByNumber()) sorted += bytes;
    return sorted;
}

} // namespace protocol
