// The binary format of the tables: a record is a MessagePack array of its fields in order. Missing elements keep the
// defaults and extra elements are skipped, so older and newer archives can be read.
//
//   std::string bytes = Serialize(hero);
//   Storage storage(StorageLimit(bytes));
//   auto hero = Deserialize<base::Maybe<const HeroDefine>>(bytes, storage);
//
// Texts point into `bytes`, lists and records into `storage`, so both must outlive the result. A value of the wrong
// type throws FormatException.
#pragma once

#include "config/Description.h"
#include "config/Storage.h"

#include <string>
#include <string_view>

namespace config {

std::string Serialize(const void* value, const base::TypeInfo& type);
void Deserialize(std::string_view bytes, void* value, const base::TypeInfo& type, Storage& storage);

// Returns an upper limit for the memory that records from these bytes need.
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
