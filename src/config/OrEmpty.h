// An empty row in place of one that the tables lack:
//
//   const BattlePassDefine& pass = OrEmpty(tables.GetBattlePassByID(id));      no levels, no texts, all numbers 0
#pragma once

#include <type_traits>

namespace config {

// `row` is a pointer, or what a look-up returns.
template <class Pointer>
const auto& OrEmpty(Pointer row) {
    static const std::remove_cvref_t<decltype(*row)> empty{};
    return row ? *row : empty;
}

} // namespace config
