// Finds an entry of the hall by its class: a shop button, an activity. The lists are at the two sides of the hall.
//
//   if (auto* shop = GetLeftEntry<UI_BtnShopEntry>(*hall->m_entryListLeft)) shop->PlayUnlock();
#pragma once

#include "base/Logger.h"
#include "platform/ui/List.h"
#include "platform/ui/Loader.h"

#include <functional>

namespace framework {

// The first child that is a T and that the predicate accepts.
template <class T>
T* FindEntry(const platform::ui::Component& entries, const std::function<bool(const T&)>& predicate = nullptr) {
    for (const auto& child : entries.Children())
        if (T* entry = dynamic_cast<T*>(child.Get()); entry && (!predicate || predicate(*entry))) return entry;
    return nullptr;
}

// The left list has entries only.
template <class T, class EntryList>
T* GetLeftEntry(const EntryList& list, const std::function<bool(const T&)>& predicate = nullptr) {
    T* entry = FindEntry<T>(*list.m_listEntry, predicate);
    if (entry)
        GAME_LOG_T("EntryList", "{0} Pos = ({1}, {2}, 0), Name = {3}", base::TypeName(typeid(*entry)), entry->X(),
                   entry->Y(), entry->Name());
    return entry;
}

// The right list also has a main entry, which is searched first.
template <class T, class EntryList>
T* GetRightEntry(const EntryList& list, const std::function<bool(const T&)>& predicate = nullptr) {
    T* main = list.m_loaderMainEntry->template Content<T>().Get();
    return main && (!predicate || predicate(*main)) ? main : FindEntry<T>(*list.m_listEntry, predicate);
}

} // namespace framework
