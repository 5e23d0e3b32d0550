// What an event carries that is named after its own class.
//
//   struct LoginStageEventArgs : EventArgsWithParam { ... Params = {stage, accountId}; };
//   args.GetParam<int32_t>(0)
#pragma once

#include "base/TypeName.h"
#include "base/Value.h"

#include <cstdint>
#include <string_view>
#include <vector>

namespace framework {

class EventArgs {
public:
    virtual ~EventArgs() = default;
};

class EventArgsWithParam : public EventArgs {
public:
    // The default when there is no such parameter; one of another type is logged too.
    template <class T>
    T GetParam(int32_t idx) const {
        T value{};
        if (idx >= 0 && static_cast<size_t>(idx) < Params.size() && !Params[static_cast<size_t>(idx)].TryGet(value))
            LogWrongType(idx, base::FullTypeName<T>());
        return value;
    }

protected:
    std::vector<base::Value> Params;

private:
    static void LogWrongType(int32_t idx, std::string_view type);
};

} // namespace framework
