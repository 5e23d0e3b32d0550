// Copies, merges and compares messages, using their schema.
#include "protocol/Schema.h"

#include "base/Text.h"

namespace protocol {

namespace {

// Kinds of the same width share a branch, because only their bits are copied. Messages are not
// handled here: CopyValue and Merge treat them before calling this.
void CopyScalar(Kind kind, void* to, const void* from) {
    switch (kind) {
    case Kind::Int32:
    case Kind::UInt32:
    case Kind::Enum:
    case Kind::Float: Store(to, Load<uint32_t>(from)); break;
    case Kind::Int64:
    case Kind::UInt64: Store(to, Load<uint64_t>(from)); break;
    case Kind::Bool: Store(to, Load<bool>(from)); break;
    case Kind::String: *static_cast<std::string*>(to) = *static_cast<const std::string*>(from); break;
    case Kind::Message: break;
    }
}

// The target must already be a constructed value, because a message is merged into it and a string
// is assigned to it.
void CopyValue(const Field& field, void* to, const void* from) {
    if (field.kind == Kind::Message)
        Merge(*field.message, to, from);
    else
        CopyScalar(field.kind, to, from);
}

// Floating-point numbers are compared by their bits.
bool AreValuesEqual(const Field& field, const void* a, const void* b) {
    // By bits, a NaN equals the same NaN, so a message that contains one still equals its copy,
    // while 0.0 and -0.0 differ.
    switch (field.kind) {
    case Kind::Int32:
    case Kind::UInt32:
    case Kind::Enum:
    case Kind::Float: return Load<uint32_t>(a) == Load<uint32_t>(b);
    case Kind::Int64:
    case Kind::UInt64: return Load<uint64_t>(a) == Load<uint64_t>(b);
    case Kind::Bool: return Load<bool>(a) == Load<bool>(b);
    case Kind::String: return *static_cast<const std::string*>(a) == *static_cast<const std::string*>(b);
    case Kind::Message: return AreEqual(*field.message, a, b);
    }
    return false;
}

bool AreListsEqual(const Field& field, const void* a, const void* b) {
    const size_t count = field.list->count(a);
    // Lists of different lengths stop here, so one index is valid for both below.
    if (count != field.list->count(b)) return false;
    auto* left = static_cast<const std::byte*>(field.list->first(a));
    auto* right = static_cast<const std::byte*>(field.list->first(b));
    for (size_t i = 0; i < count; i++, left += field.list->stride, right += field.list->stride)
        if (!AreValuesEqual(field, left, right)) return false;
    return true;
}

// With equal counts and unique keys, finding each key of a in b with an equal value is enough; b
// can't have further keys.
bool AreMapsEqual(const Field& field, const void* a, const void* b) {
    if (field.map->count(a) != field.map->count(b)) return false;
    bool areEqual = true;
    EachPair(*field.map, a, [&](const void* key, const void* value) {
        // EachPair visits the remaining pairs even after a mismatch, so the flag spares their
        // lookups and keeps the result false.
        const void* other = areEqual ? field.map->find(b, key) : nullptr;
        areEqual = other && AreValuesEqual(field, value, other);
    });
    return areEqual;
}

// Distributes a number's entropy over all bits.
uint64_t Mix(uint64_t value) {
    // The shifts bind tighter than the XOR. Each step can be undone, so different inputs never
    // collide here. Zero stays zero, which the callers must allow for.
    value = (value ^ value >> 30) * 0xBF58476D1CE4E5B9;
    value = (value ^ value >> 27) * 0x94D049BB133111EB;
    return value ^ value >> 31;
}

uint64_t HashValue(Kind kind, const MessageType* type, const void* value) {
    switch (kind) {
    case Kind::Int32:
    case Kind::UInt32:
    case Kind::Enum:
    case Kind::Float: return Mix(Load<uint32_t>(value));
    case Kind::Int64:
    case Kind::UInt64: return Mix(Load<uint64_t>(value));
    case Kind::Bool: return Mix(Load<bool>(value));
    case Kind::String: return std::hash<std::string>()(*static_cast<const std::string*>(value));
    case Kind::Message: return Hash(*type, value);
    }
    return 0;
}

uint64_t HashList(const Field& field, const void* list) {
    uint64_t hash = 0;
    auto* element = static_cast<const std::byte*>(field.list->first(list));
    for (size_t i = field.list->count(list); i > 0; i--, element += field.list->stride)
        hash = Mix(hash + 1) + HashValue(field.kind, field.message, element);
    return hash;
}

// Independent of the order of the keys.
uint64_t HashMap(const Field& field, const void* map) {
    uint64_t hash = 0;
    EachPair(*field.map, map, [&](const void* key, const void* value) {
        // A sum doesn't depend on the order of the pairs. Mixing the value's hash once more tells
        // key from value, so {1: 2} and {2: 1} differ. Keys are hashed without a message type, so
        // a key must not be a message.
        hash += Mix(HashValue(field.keyKind, nullptr, key) + Mix(HashValue(field.kind, field.message, value)));
    });
    return hash;
}

bool ArePartsEqual(const MessageType& type, const void* a, const void* b) {
    // An absent part equals only another absent part, not a present part that is empty.
    return a && b ? AreEqual(type, a, b) : a == b;
}

} // namespace

void* Create(const MessageType& type) {
    return type.create();
}
void Destroy(const MessageType& type, void* message) {
    type.destroy(message);
}
std::string_view NameOf(const MessageType& type) {
    return type.name;
}

std::string MessageType::FullName() const {
    return base::Format("{0}.{1}", FileDescriptor::Package, name);
}

bool HasPart(const MessageType& type, const void* message, std::string_view name) {
    // The name has to belong to a single message field, because PartIn treats the field as an
    // optional part. An unknown name gives false.
    for (const Field& field : type.fields)
        if (field.name == name) return PartIn(field.In(message)) != nullptr;
    return false;
}

// Merging into a new message makes a deep copy, including unknown fields. The caller owns the copy
// and must release it with Destroy, as Optional does.
void* Clone(const MessageType& type, const void* message) {
    void* copy = type.create();
    Merge(type, copy, message);
    return copy;
}

bool IsDefault(Kind kind, const void* value) {
    switch (kind) {
    case Kind::Int32:
    case Kind::UInt32:
    case Kind::Enum: return Load<uint32_t>(value) == 0;
    case Kind::Int64:
    case Kind::UInt64: return Load<uint64_t>(value) == 0;
    case Kind::Bool: return !Load<bool>(value);
    // Also true for -0.0, unlike a comparison by bits.
    case Kind::Float: return Load<float>(value) == 0;
    case Kind::String: return static_cast<const std::string*>(value)->empty();
    // A message is never a default value; callers test a part's presence with PartIn instead.
    case Kind::Message: break;
    }
    return false;
}

void Merge(const MessageType& type, void* into, const void* from) {
    for (const Field& field : type.fields) {
        void* to = field.In(into);
        const void* value = field.In(from);
        if (field.list) {
            // The count is taken once, but first is called again after each append. If both
            // messages are the same, appending may move the elements, and a stored pointer would
            // dangle.
            const size_t count = field.list->count(value);
            for (size_t i = 0; i < count; i++) {
                void* added = field.list->append(to);
                CopyValue(field, added,
                          static_cast<const std::byte*>(field.list->first(value)) + i * field.list->stride);
            }
        } else if (field.map) {
            EachPair(*field.map, value,
                     [&](const void* key, const void* one) { CopyValue(field, field.map->put(to, key), one); });
        } else if (field.kind == Kind::Message) {
            // An absent part leaves the target as it is, while a present but empty one creates the
            // part there.
            if (const void* part = PartIn(value)) Merge(*field.message, MakePart(*field.message, to), part);
        } else if (!IsDefault(field.kind, value) || IsDefault(field.kind, to)) { // keeps the sign of a zero
            // A default value can't reset one that is set: merging 0 into 10 leaves 10, and
            // merging 3 gives 3.
            CopyScalar(field.kind, to, value);
        }
    }
    type.Unknown(into).Add(type.Unknown(from).Bytes());
}

bool AreEqual(const MessageType& type, const void* a, const void* b) {
    if (a == b) return true;
    for (const Field& field : type.fields) {
        const void* left = field.In(a);
        const void* right = field.In(b);
        // The list and map tests come first, because for those fields the kind describes the
        // elements: a list of messages also has Kind::Message.
        const bool isSame = field.list                    ? AreListsEqual(field, left, right)
                            : field.map                   ? AreMapsEqual(field, left, right)
                            : field.kind == Kind::Message ? ArePartsEqual(*field.message, PartIn(left), PartIn(right))
                                                          : AreValuesEqual(field, left, right);
        if (!isSame) return false;
    }
    return type.Unknown(a).Sorted() == type.Unknown(b).Sorted();
}

// Must agree with AreEqual: messages that are equal need the same hash. A change to what one of
// them ignores has to be made in the other too.
size_t Hash(const MessageType& type, const void* message) {
    uint64_t hash = 1;
    for (const Field& field : type.fields) {
        const void* value = field.In(message);
        // Moves from the optional to the part itself, or to null if it is absent. Lists and maps
        // keep the address of their container.
        if (field.kind == Kind::Message && !field.list && !field.map) value = PartIn(value);
        uint64_t own = 0;
        if (field.list)
            own = HashList(field, value);
        else if (field.map)
            own = HashMap(field, value);
        else if (value && !IsDefault(field.kind, value))
            own = HashValue(field.kind, field.message, value);
        else
            continue;
        // The field number goes in before mixing. Otherwise two fields with the same value would
        // cancel each other out in the XOR.
        hash ^= Mix(own + field.number);
    }
    // Sorted as in AreEqual, so unknown fields that arrived in another order give the same hash.
    const std::string unknown = type.Unknown(message).Sorted();
    return unknown.empty() ? hash : hash ^ std::hash<std::string>()(unknown);
}

void UnknownFields::Add(std::string_view bytes) {
    // Allocates nothing for empty input, so a message without unknown fields costs only a null
    // pointer.
    if (bytes.empty()) return;
    if (bytes_)
        bytes_->append(bytes);
    else
        bytes_ = new std::string(bytes);
}

void UnknownFields::Free() {
    // Leaves bytes_ dangling, so it is fit only for the destructor, which calls it last.
    delete bytes_;
}

} // namespace protocol
