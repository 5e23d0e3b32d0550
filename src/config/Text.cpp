/*
 * Decodes texts that lie as MessagePack bytes in memory, and builds texts, list elements and
 * records that no table contains. A list variable is handled as one pointer to its first element,
 * with the element count in the 32 bits before it. Whatever is created here comes from one storage
 * that the whole program shares.
 */
#include "config/Text.h"

#include "base/MessagePack.h"
#include "config/Description.h"
#include "config/Storage.h"

#include <cstring>
#include <mutex>

namespace config {

namespace {

// Storage for records that the program creates itself, outside tables.
void* TakeKept(size_t size, size_t alignment, size_t listCount = 0) {
    // The lock covers only the taking of memory. Threads that change the same list must still
    // exclude each other.
    static std::mutex mutex;
    static Storage kept(SIZE_MAX);
    const std::lock_guard lock(mutex);
    return listCount > 0 ? kept.TakeList(listCount, size, alignment) : kept.Take(size, alignment);
}

const std::byte* Elements(const void* list) {
    const std::byte* elements;
    std::memcpy(&elements, list, sizeof elements);
    return elements;
}

} // namespace

Text Text::Keep(std::string_view text) {
    // The writer puts the MessagePack header before the characters, so the copy is decoded exactly
    // like a text in a table.
    base::MessagePackWriter writer;
    writer.Text(text);
    const std::string& bytes = writer.Bytes();
    return Text(static_cast<const char*>(std::memcpy(TakeKept(bytes.size(), 1), bytes.data(), bytes.size())));
}

std::string_view Text::Long() const {
    const auto* at = reinterpret_cast<const uint8_t*>(encoded_);
    const int lengthBytes = 1 << (at[0] - 0xD9); // 0xD9, 0xDA and 0xDB have a length of 1, 2 and 4 bytes
    size_t length = 0;
    // The length is big-endian: the bytes DA 01 2C give 1 << 8 | 0x2C = 300.
    for (int i = 1; i <= lengthBytes; i++) length = length << 8 | at[i];
    return {encoded_ + 1 + lengthBytes, length};
}

namespace detail {

size_t CountElements(const void* list) {
    const std::byte* elements = Elements(list);
    return elements ? *(reinterpret_cast<const uint32_t*>(elements) - 1) : 0;
}

void ClearList(void* list) {
    const void* empty = NoElements();
    std::memcpy(list, &empty, sizeof empty);
}

void* AppendElement(void* list, size_t size, size_t alignment) {
    const size_t count = CountElements(list);
    // Each append moves the list to new memory, so pointers to earlier elements keep showing the
    // old array. The elements are copied as raw bytes and must allow that. With 3 elements of 8
    // bytes, 24 bytes are copied and the result points to offset 24, where the caller writes the
    // new element.
    auto* longer = static_cast<std::byte*>(TakeKept(size, alignment, count + 1));
    if (count > 0) std::memcpy(longer, Elements(list), count * size);
    std::memcpy(list, &longer, sizeof longer);
    return longer + count * size;
}

void* KeepRecord(size_t size) {
    // The record's type isn't known here, so it gets the strictest standard alignment.
    return TakeKept(size, alignof(std::max_align_t));
}

} // namespace detail

} // namespace config

base::TypeInfo base::TypeDescription<config::Text>::Get() {
    // Static, because the returned TypeInfo keeps a pointer to it.
    static const TypeInfo::Text custom = {
        [](const void* text) { return std::string(*static_cast<const config::Text*>(text)); },
        [](void* text, std::string_view value) {
            *static_cast<config::Text*>(text) = config::Text::Keep(value);
            return true;
        },
    };
    TypeInfo info = detail::Plain<config::Text>(Kind::Custom);
    info.custom = &custom;
    return info;
}
