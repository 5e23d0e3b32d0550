// The bag's entry at the side of the hall.
#pragma once

#include "base/Subscription.h"
#include "client/features/hall/home/IEntry.h"
#include "ui/General.h"

namespace platform::ui::General {

class UI_EntryKnapsack : public UI_EntryKnapsackBase, public client::IEntry {
public:
    void Init() override;

private:
    base::Subscription dot_;
};

} // namespace platform::ui::General
