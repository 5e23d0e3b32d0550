// A bag of values by name, as view commands, events and room challenges carry it.
//
//   Ref<Table> args = Make<Table>();
//   args->Set("Speaker", creature).Set("StayTime", 2.5f);
//   float seconds = args->GetFloat("StayTime");          0 when it is missing
//   if (Ref<Creature> speaker; args->TryGet("Speaker", speaker)) ...
//
// Reading converts nothing: a value is read as the type that was stored, except that an enumeration and its integer
// read as one another. Any other type throws InvalidCastException. Walking gives the pairs in the order of their first
// Set.
#pragma once

#include "base/Object.h"
#include "base/OrderedMap.h"
#include "base/Value.h"

#include <concepts>
#include <cstdint>
#include <mutex>
#include <span>
#include <string>

namespace engine {

class Table : public base::Object {
public:
    template <class T>
    static constexpr bool CanBeNull =
        std::constructible_from<T, std::nullptr_t> || std::same_as<T, std::string> || base::detail::Optional<T>;

    Table& Set(const std::string& key, base::Value value) {
        values_[key] = std::move(value);
        return *this;
    }
    // Null when the key is missing.
    const base::Value& operator[](const std::string& key) const;

    // False, and the type's default, when the key is missing.
    template <class T>
    bool TryGet(const std::string& key, T& value) const {
        const base::Value* found = values_.Find(key);
        if (!found || (found->IsNull() && CanBeNull<T>))
            value = T();
        else
            value = found->Unbox<T>();
        return found != nullptr;
    }
    int32_t GetInt32(const std::string& key) const { return Get<int32_t>(key); }
    float GetFloat(const std::string& key) const { return Get<float>(key); }
    bool GetBool(const std::string& key) const { return Get<bool>(key); }

    int32_t Count() const { return values_.Count(); }
    void Clear() { values_.Clear(); }
    auto begin() const { return values_.begin(); }
    auto end() const { return values_.end(); }

    // What a collection has to say of threads: a table belongs to one, so nobody locks the mutex that all tables share.
    static std::mutex& SyncRoot();
    static constexpr bool IsSynchronized() { return false; }
    // Throws NotSupportedException: a table is no list.
    [[noreturn]] void CopyTo(std::span<base::Value> array, int32_t index) const;

private:
    template <class T>
    T Get(const std::string& key) const {
        T value;
        TryGet(key, value);
        return value;
    }

    base::OrderedMap<std::string, base::Value> values_;
};

} // namespace engine
