/*
 * Keeps one map per kind of entry (views, models and controllers), filled by the Add overloads and
 * read through Find, which gives null for an unknown name.
 */
#include "framework/mvc/Registry.h"

#include <map>

namespace framework {

namespace {

// Created on first use, so registrations in other .cpp files may run in any order. The keys don't
// own their text; the macros pass literals.
template <class Entry>
std::map<std::string_view, Entry>& Known() {
    // Filled during static initialisation; never freed.
    static auto* const known = new std::map<std::string_view, Entry>();
    return *known;
}

template <class Entry>
const Entry* Find(std::string_view name) {
    const auto found = Known<Entry>().find(name);
    return found == Known<Entry>().end() ? nullptr : &found->second;
}

} // namespace

bool Registry::Add(std::string_view name, ViewClass view) {
    // Returns false when it replaces an entry. The other two overloads keep the first entry
    // instead.
    return Known<ViewClass>().insert_or_assign(name, std::move(view)).second;
}
bool Registry::Add(std::string_view name, MakeModel make) {
    return Known<MakeModel>().emplace(name, make).second;
}
bool Registry::Add(std::string_view name, GetController get) {
    return Known<GetController>().emplace(name, get).second;
}

const ViewClass* Registry::FindView(std::string_view name) {
    return Find<ViewClass>(name);
}
Registry::MakeModel Registry::FindModel(std::string_view name) {
    const MakeModel* make = Find<MakeModel>(name);
    return make ? *make : nullptr;
}
Registry::GetController Registry::FindController(std::string_view name) {
    const GetController* get = Find<GetController>(name);
    return get ? *get : nullptr;
}

} // namespace framework
