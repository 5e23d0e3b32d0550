// Records the calls from the battle core to the client, for tests:
//
//   log->Start();
//   ...
//   EXPECT_EQ(log->Count("PlaySound"), 2);
//   EXPECT_EQ(log->Last("PlaySound")->Get<std::string>(0), "hit");
//   EXPECT_EQ(log->Last("EnableOutline")->doll, creature->doll);
//   log->Text()                                  "PlaySound(hit, False, -1, 0)", one line per call
#pragma once

#include "base/Object.h"
#include "base/Value.h"
#include "battle/Names.h"

#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace battle {

// An object or record passed as an argument. It isn't kept alive.
template <class T>
struct Handed {
    T* object;
    bool operator==(const Handed&) const = default;
};
template <class T>
std::string ToText(const Handed<T>& handed) {
    return handed.object ? std::string(TypeName<T>()) : "none";
}

struct Call {
    std::string_view operation;
    const void* doll; // the doll whose method was called, or null
    std::vector<Value> arguments;

    // Returns an argument by its declared type: Get<int32_t>(0), Get<ICreatureInfo*>(1). Texts are std::string.
    template <class T>
    T Get(size_t index) const {
        if constexpr (std::is_pointer_v<T>)
            return arguments.at(index).Unbox<Handed<std::remove_pointer_t<T>>>().object;
        else
            return arguments.at(index).Unbox<T>();
    }
};

class CallLog final : public Object {
public:
    void Start() { isOn_ = true; }
    void Stop() { isOn_ = false; }
    void Clear() { calls_.clear(); }
    bool IsOn() const { return isOn_; }

    const std::vector<Call>& Calls() const { return calls_; }
    int32_t Count(std::string_view operation) const;
    Maybe<const Call> Last(std::string_view operation) const;
    std::string Text() const;

    void Add(Call call) { calls_.push_back(std::move(call)); }

private:
    std::vector<Call> calls_;
    bool isOn_ = false;
};

} // namespace battle
