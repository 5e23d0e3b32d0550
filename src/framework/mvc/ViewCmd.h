// A command that a controller sends to the views that declared it.
//
//   void OnCmd(const ViewCmd& cmd) override {
//       if (cmd.Cmd == UICMD::RefreshShop) Refresh(cmd.Arg<int32_t>(0));
//   }
#pragma once

#include "engine/core/Table.h"

#include <string>

namespace framework {

struct ViewCmd {
    std::string Cmd;
    base::Ref<engine::Table> Args; // null without arguments

    // Returns false and sets the default if there are fewer arguments. Throws if the argument has another type, or if
    // its key is missing and the type can't be null.
    template <class T>
    bool TryGetArg(int32_t index, T& value, T def = T()) const {
        if (!Args || index < 0 || index >= Args->Count()) {
            value = std::move(def);
            return false;
        }
        if (!Args->TryGet(std::to_string(index), value) && !engine::Table::CanBeNull<T>)
            base::ThrowNullReference(base::TypeName<T>());
        return true;
    }
    template <class T>
    T Arg(int32_t index, T def = T()) const {
        T value;
        TryGetArg(index, value, std::move(def));
        return value;
    }
};

} // namespace framework
