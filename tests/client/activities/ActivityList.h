// The list of running activities in the hall.
#pragma once

#include "client/support/TestGame.h"
#include "platform/ui/Component.h"
#include "platform/ui/TextField.h"

#include <gtest/gtest.h>

namespace client {

// The name must equal the row's text exactly. A missing name fails the test, but FAIL only leaves
// this function, so the caller goes on.
inline void OpenActivityFromHall(TestGame& game, std::string_view name) {
    game.Tap("BtnThemeActivityEntry/BtnActivity");
    const Ref<ui::Element> list(game.Find("HallEntryExpandView/BtnThemeActivityEntry/ListEntry"));
    for (const auto& row : list->AsComponent()->Children())
        if (row->AsComponent()->GetChild("TxtName")->Text() == name) return game.Tap(*row);
    FAIL() << name << " isn't in the list";
}

} // namespace client
