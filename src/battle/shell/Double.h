// The base class of the generated stubs in shell/Doubles.h, which implement every interface of the client.
#pragma once

#include "battle/rundata/RelicProto.h"
#include "battle/rundata/StuffProto.h"
#include "battle/shell/CallLog.h"

#include <concepts>

namespace battle {

template <class Interface>
class Double : public Interface {
public:
    explicit Double(Ref<CallLog> log) : log_(std::move(log)) {}

protected:
    template <class... Args>
    void Note(std::string_view operation, const Args&... args) {
        if (!log_->IsOn()) return;
        const void* doll = nullptr;
        if constexpr (std::derived_from<Interface, Object>) doll = static_cast<const Object*>(this);
        log_->Add({operation, doll, {Keep(args)...}});
    }

    const Ref<CallLog> log_;

private:
    template <class T>
    static Value Keep(const T& value) {
        if constexpr (std::is_pointer_v<T>)
            return Handed<std::remove_pointer_t<T>>{value};
        else if constexpr (requires { sizeof(T); })
            return value;
        else
            return Handed<const T>{&value}; // a record of an incomplete type
    }
};

} // namespace battle
