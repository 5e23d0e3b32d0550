// Named values, used by view commands, events and room challenges.
//
//   Ref<Table> args = Make<Table>();
//   args->Set("Speaker", creature).Set("StayTime", 2.5f);
//   float seconds = args->GetFloat("StayTime");          0 if it is missing
//   if (Ref<Creature> speaker; args->TryGet("Speaker", speaker)) ...
//
// Values aren't converted: a value must be read as the type that was stored, except that an enumeration and its integer
// type are interchangeable. Any other type throws InvalidCastException. Iteration is in insertion order.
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
    // Returns a null value if the key is missing.
    const base::Value& operator[](const std::string& key) const;

    // If the key is missing, returns false and sets `value` to its default.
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

    // Collection interface: a table belongs to one thread, so nothing locks this shared mutex.
    static std::mutex& SyncRoot();
    static constexpr bool IsSynchronized() { return false; }
    // Throws NotSupportedException: a table isn't a list.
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
