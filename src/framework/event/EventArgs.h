// The base of event arguments whose class name is also the event's name.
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
    // Returns the default if the parameter is missing; a wrong type is also logged.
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
