// A command that was sent to the views, with its arguments.
//
//   void OnCmd(const ViewCmd& cmd) override {
//       if (cmd.Cmd == UICMD::ScrollToRegion)
//           ScrollTo(cmd.Arg(UICMD::ScrollToRegion), cmd.Arg<1>(UICMD::ScrollToRegion));
//   }
#pragma once

#include "base/Value.h"
#include "framework/event/Event.h"

#include <string>
#include <tuple>
#include <vector>

namespace framework {

struct ViewCmd {
    std::string Cmd;
    std::vector<base::Value> Args;

    // One of the command's arguments, or the default of its type if the sender left it out.
    template <size_t Index = 0, class... Types>
    auto Arg(const Command<Types...>&) const {
        std::tuple_element_t<Index, std::tuple<Types...>> value{};
        if (Index < Args.size()) Args[Index].TryGet(value);
        return value;
    }
};

} // namespace framework
