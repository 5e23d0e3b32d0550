// A registry of the implementations of an interface. Each registers in its .cpp file, and callers get one new object of
// each:
//
//   IMPLEMENTATION(IStuffHandler, WeaponHandler)
//   for (const Ref<IStuffHandler>& handler : Implementations<IStuffHandler>::Create()) ...
#pragma once

#include "base/Object.h"

#include <vector>

namespace client {

template <class Interface>
class Implementations {
public:
    using Make = base::Ref<Interface> (*)();

    static bool Add(Make make) {
        Known().push_back(make);
        return true;
    }
    static std::vector<base::Ref<Interface>> Create() {
        std::vector<base::Ref<Interface>> made;
        for (const Make make : Known()) made.push_back(make());
        return made;
    }

private:
    static std::vector<Make>& Known() {
        static auto* const known = new std::vector<Make>(); // filled before main; never freed
        return *known;
    }
};

} // namespace client

#define IMPLEMENTATION(interface, type) \
    [[maybe_unused]] static const bool type##_is_known = \
        client::Implementations<interface>::Add([]() -> base::Ref<interface> { return base::Make<type>(); });
