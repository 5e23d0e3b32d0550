#include "framework/mvc/Registry.h"

#include <map>

namespace framework {

namespace {

template <class Key, class Make>
std::map<Key, Make>& Known() {
    static auto* const known = new std::map<Key, Make>(); // filled during static initialisation; never freed
    return *known;
}

template <class Key, class Make>
Make Find(Key key) {
    const auto found = Known<Key, Make>().find(key);
    return found == Known<Key, Make>().end() ? nullptr : found->second;
}

} // namespace

bool Registry::Add(int32_t viewID, MakeView make) {
    return Known<int32_t, MakeView>().insert_or_assign(viewID, make).second;
}
bool Registry::Add(std::string_view name, MakeModel make) {
    return Known<std::string_view, MakeModel>().emplace(name, make).second;
}
bool Registry::Add(std::string_view name, GetController get) {
    return Known<std::string_view, GetController>().emplace(name, get).second;
}

Registry::MakeView Registry::FindView(int32_t viewID) {
    return Find<int32_t, MakeView>(viewID);
}
Registry::MakeModel Registry::FindModel(std::string_view name) {
    return Find<std::string_view, MakeModel>(name);
}
Registry::GetController Registry::FindController(std::string_view name) {
    return Find<std::string_view, GetController>(name);
}

} // namespace framework
