// Records as the archives hold them: every record is a MessagePack array of its fields in order. A record that is too
// short leaves the rest at the defaults, and surplus elements are skipped, so older and newer archives can be read.
//
//   std::string bytes = Serialize(hero);
//   Storage storage(StorageLimit(bytes));
//   auto hero = Deserialize<base::Maybe<const HeroDefine>>(bytes, storage);
//
// Texts stay in `bytes`, lists and records go into `storage`: both must outlive what was read. What isn't of a field's
// kind throws FormatException.
#pragma once

#include "config/Description.h"
#include "config/Storage.h"

#include <string>
#include <string_view>

namespace config {

std::string Serialize(const void* value, const base::TypeInfo& type);
void Deserialize(std::string_view bytes, void* value, const base::TypeInfo& type, Storage& storage);

// More memory than the records of so many bytes can need.
size_t StorageLimit(std::string_view bytes);

template <class T>
std::string Serialize(const T& value) {
    return Serialize(&value, base::TypeOf<T>());
}
template <class T>
T Deserialize(std::string_view bytes, Storage& storage) {
    T value{};
    Deserialize(bytes, &value, base::TypeOf<T>(), storage);
    return value;
}

} // namespace config
