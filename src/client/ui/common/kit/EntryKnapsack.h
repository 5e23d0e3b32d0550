// The bag's entry at the side of the hall.
#pragma once

#include "ui/General.h"

namespace client {
enum class HallSideEntryType : int32_t;
}

namespace platform::ui::General {

class UI_EntryKnapsack : public UI_EntryKnapsackBase {
public:
    client::HallSideEntryType EntryType{};
    void Init();
};

} // namespace platform::ui::General
