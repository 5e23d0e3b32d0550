/*
 * Converts values to and from MessagePack by walking their type descriptions, so record types need
 * no code of their own. Layouts turns each description into a tree of Layout nodes and keeps it;
 * Reader and Write follow the same tree and therefore agree on the order of fields. Reading copies
 * numbers into the target, puts lists and nested records into the Storage, and lets texts point at
 * their encoded form. A nil text, list or nested record leaves its target untouched, so the memory
 * must hold defaults beforehand.
 */
#include "config/Formatter.h"

#include "base/MessagePack.h"
#include "base/Text.h"
#include "config/Text.h"
#include "config/records/Fixed.h"
#include "config/records/I18n.h"
#include "config/records/ValueType.h"

#include <cstring>
#include <map>
#include <mutex>

namespace config {

namespace {

// The archive format of a type, computed once from its description.
struct Layout {
    enum class Form : uint8_t {
        Int,
        Float,
        Double,
        Bool,
        Text,
        Any,    // a value of any type, stored as its display text
        Record, // its fields; null elements in a list of a nested record read as default records
        Value,  // its fields, never null
        Nested, // a nullable pointer to a record
        List,
    };
    // The offset is in bytes from the start of the record. The place in `columns` is the place in
    // the archive's array, so reordering fields changes the format.
    struct Column {
        size_t offset;
        const Layout* layout;
    };

    Form form;
    // The size in memory, not in the archive; it is also the step from one list element to the
    // next.
    size_t size;
    size_t alignment;
    // Set for lists and nested records only.
    const Layout* element = nullptr;
    std::vector<Column> columns{};
};

using Form = Layout::Form;

class Layouts {
public:
    // Locks once for the whole tree: Find calls itself through Make, and locking there again would
    // deadlock. The reference stays valid after the lock is released, because layouts are held by
    // pointer and never removed.
    static const Layout& Of(const base::TypeInfo& type) {
        static Layouts all;
        const std::lock_guard lock(all.mutex_);
        return all.Find(type);
    }

private:
    const Layout& Find(const base::TypeInfo& type) {
        const auto found = layouts_.find(&type);
        // Make runs before the entry is inserted, so a failure leaves no empty entry behind. It
        // also means that a type must not contain itself, even through a list or pointer, or the
        // recursion would not end.
        return found != layouts_.end() ? *found->second : *(layouts_[&type] = std::make_unique<Layout>(Make(type)));
    }

    Layout Make(const base::TypeInfo& type) {
        switch (type.kind) {
        case base::Kind::Int32: return {Form::Int, 4, 4};
        case base::Kind::Float: return {Form::Float, 4, 4};
        case base::Kind::Double: return {Form::Double, 8, 8};
        case base::Kind::Bool: return {Form::Bool, 1, 1};
        // Every custom type is treated as a Text; another one would need a case of its own.
        case base::Kind::Custom: return {Form::Text, sizeof(Text), alignof(Text)};
        case base::Kind::List: return {Form::List, sizeof(void*), alignof(void*), &Find(type.element())};
        case base::Kind::Pointer: return {Form::Nested, sizeof(void*), alignof(void*), &Find(type.element())};
        case base::Kind::Record: return MakeRecord(type);
        default:
            throw base::NotSupportedException(std::string(type.name()) +
                                              " is not registered in resolver: GeneratedResolver");
        }
    }

    Layout MakeRecord(const base::TypeInfo& type) {
        const bool isI18n = &type == &base::TypeOf<I18n>();
        const bool isValue = isI18n || &type == &base::TypeOf<ValueType>() || &type == &base::TypeOf<Fixed>();
        // The alignment starts at 1 and grows to that of the strictest field: an int and a double
        // give 8.
        Layout layout{isValue ? Form::Value : Form::Record, type.size, 1};
        for (const base::FieldInfo& field : type.fields()) {
            // This field is recognised by its name and gets a fixed layout instead of one derived
            // from its type, so its elements may be texts, booleans or numbers.
            const Layout& column = isI18n && field.name == "Params" ? params_ : Find(field.type());
            layout.columns.push_back({field.offset, &column});
            layout.alignment = std::max(layout.alignment, column.alignment);
        }
        return layout;
    }

    std::mutex mutex_;
    std::map<const base::TypeInfo*, std::unique_ptr<Layout>> layouts_;
    const Layout param_{Form::Any, sizeof(Text), alignof(Text)};
    const Layout params_{Form::List, sizeof(void*), alignof(void*), &param_};
};

// `in_` decodes the bytes in order, while `bytes_` views the same ones so that a text can keep the
// address of its encoded form.
class Reader {
public:
    Reader(std::string_view bytes, Storage& storage) : in_(bytes), bytes_(bytes), storage_(storage) {}

    void Read(void* value, const Layout& layout) {
        switch (layout.form) {
        case Form::Int: Put(value, in_.Int<int32_t>()); break;
        case Form::Float: Put(value, in_.Float()); break;
        case Form::Double: Put(value, in_.Double()); break;
        case Form::Bool: Put(value, in_.Bool()); break;
        case Form::Text: ReadText(value); break;
        case Form::Any: ReadAny(value); break;
        // With no record open, a nil stands for a whole row and is an error. Inside a record, it
        // is a list element that keeps its defaults.
        case Form::Record:
            if (!in_.Nil())
                ReadFields(value, layout);
            else if (openRecords_ == 0)
                in_.Fail("a row is none");
            break;
        case Form::Value:
            if (in_.Nil()) in_.Fail("typecode is null, struct not supported");
            ReadFields(value, layout);
            break;
        case Form::Nested:
            if (in_.Nil()) break;
            // The pointer is stored before the record is filled, so after an exception the target
            // may hold a partly read record and must be discarded.
            Put(value, storage_.Take(layout.element->size, layout.element->alignment));
            ReadFields(Get<void*>(value), *layout.element);
            break;
        case Form::List: ReadList(value, *layout.element); break;
        }
    }

private:
    // Writes exactly sizeof(T) bytes into untyped memory, so T must have the size of the field.
    template <class T>
    static void Put(void* to, T value) {
        std::memcpy(to, &value, sizeof value);
    }
    template <class T>
    static T Get(const void* from) {
        T value;
        std::memcpy(&value, from, sizeof value);
        return value;
    }

    void ReadFields(void* record, const Layout& layout) {
        const size_t count = in_.Array();
        // With five columns, an array of three fills the first three, and an array of seven fills
        // all five and skips two. Without that skipping, the next value would be read from the
        // middle of this record.
        const size_t known = std::min(count, layout.columns.size());
        openRecords_++;
        for (size_t i = 0; i < known; i++) {
            const Layout::Column& column = layout.columns[i];
            Read(static_cast<std::byte*>(record) + column.offset, *column.layout);
        }
        // Not restored when a read throws, which is harmless because a Reader serves a single
        // Deserialize call.
        openRecords_--;
        for (size_t i = known; i < count; i++) in_.Skip();
    }

    void ReadList(void* value, const Layout& element) {
        if (in_.Nil()) return;
        const size_t count = in_.Array();
        // Keeps an empty list distinct from a null one, so Write can return each in its own form.
        if (count == 0) return Put<const void*>(value, NoElements());
        // Lists need TakeList rather than Take, because Write expects the element count directly
        // in front of the first element.
        auto* at = static_cast<std::byte*>(storage_.TakeList(count, element.size, element.alignment));
        Put<const void*>(value, at);
        for (size_t i = 0; i < count; i++, at += element.size) Read(at, element);
    }

    void ReadText(void* value) {
        if (in_.Nil()) return;
        // Must be taken before in_.Text() moves on. The Text starts at the MessagePack header,
        // which carries the length.
        const char* start = bytes_.data() + in_.Position();
        in_.Text();
        Put(value, Text(start));
    }

    void ReadAny(void* value) {
        using Type = base::MessagePackReader::Type;
        switch (in_.Peek()) {
        case Type::Text: return ReadText(value);
        case Type::Bool: return PutText(value, in_.Bool() ? "True" : "False");
        // Read as 64 bits, so 3000000000 is accepted here although it would not fit an Int field.
        case Type::Integer: return PutText(value, std::to_string(in_.Int<int64_t>()));
        case Type::Float: {
            // The type byte must be examined before the number is consumed. Widened to double, a
            // float 0.1 could show as 0.10000000149011612.
            const bool isSingle = bytes_[in_.Position()] == '\xCA'; // a float has fewer digits than a double
            return PutText(value, isSingle ? base::TextOf(in_.Float()) : base::TextOf(in_.Double()));
        }
        // Nil, arrays and maps are passed over and leave the text as it was.
        default: return in_.Skip();
        }
    }

    // Encodes the text again because a Text needs its header: "True" becomes one header byte and
    // four letters. The copy goes to the storage, as the writer's buffer ends with this call.
    void PutText(void* value, std::string_view text) {
        base::MessagePackWriter writer;
        writer.Text(text);
        auto* copy = static_cast<char*>(storage_.Take(writer.Bytes().size(), 1));
        std::memcpy(copy, writer.Bytes().data(), writer.Bytes().size());
        Put(value, Text(copy));
    }

    base::MessagePackReader in_;
    std::string_view bytes_;
    Storage& storage_;
    int openRecords_ = 0;
};

// Writes every column, even those that were missing when read. The result can differ from the
// bytes once read: a parameter 5 comes back as the text "5", and a nil record in a list as an
// array of defaults.
void Write(base::MessagePackWriter& out, const void* value, const Layout& layout) {
    const auto writeFields = [&](const void* record, const Layout& fields) {
        out.Array(fields.columns.size());
        for (const Layout::Column& column : fields.columns)
            Write(out, static_cast<const std::byte*>(record) + column.offset, *column.layout);
    };
    switch (layout.form) {
    case Form::Int: out.Int(*static_cast<const int32_t*>(value)); break;
    case Form::Float: out.Float(*static_cast<const float*>(value)); break;
    case Form::Double: out.Double(*static_cast<const double*>(value)); break;
    case Form::Bool: out.Bool(*static_cast<const bool*>(value)); break;
    case Form::Text:
    case Form::Any:
        if (const Text text = *static_cast<const Text*>(value); text.IsNull())
            out.Nil();
        else
            out.Text(text);
        break;
    case Form::Record:
    case Form::Value: writeFields(value, layout); break;
    case Form::Nested:
        if (const void* record = *static_cast<const void* const*>(value))
            writeFields(record, *layout.element);
        else
            out.Nil();
        break;
    case Form::List: {
        const auto* elements = *static_cast<const std::byte* const*>(value);
        if (!elements) return out.Nil();
        // The count lies in the four bytes before the first element; the list itself is only a
        // pointer to that element.
        const size_t count = *(reinterpret_cast<const uint32_t*>(elements) - 1);
        out.Array(count);
        for (size_t i = 0; i < count; i++) Write(out, elements + i * layout.element->size, *layout.element);
        break;
    }
    }
}

} // namespace

std::string Serialize(const void* value, const base::TypeInfo& type) {
    base::MessagePackWriter out;
    Write(out, value, Layouts::Of(type));
    return out.Take();
}

void Deserialize(std::string_view bytes, void* value, const base::TypeInfo& type, Storage& storage) {
    Reader(bytes, storage).Read(value, Layouts::Of(type));
}

// For 1000 bytes this gives 4194304 + 16000 = 4210304.
size_t StorageLimit(std::string_view bytes) {
    // A one-byte field takes at most eight bytes in memory; the constant covers short records.
    return 4 * 1024 * 1024 + bytes.size() * 16;
}

} // namespace config
