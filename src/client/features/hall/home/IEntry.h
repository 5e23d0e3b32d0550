// What the hall's side lists ask of the buttons in them.
#pragma once

#include "client/features/shop/offers/TriggerGift.h"
#include "config/enums/HallSideEntryType.h"

namespace client {

class IEntry {
public:
    virtual ~IEntry() = default;

    config::HallSideEntryType EntryType{};

    // Runs at every rebuild of the list, so it must replace its handlers and subscriptions, not add to them.
    virtual void Init() = 0;
};

// An entry that stands for one triggered gift. Timed gifts move into the gift-bag group when there are many.
class ITriggerGiftEntry {
public:
    virtual ~ITriggerGiftEntry() = default;

    // Set before Init.
    Ref<TriggerGift> Gift;
};

} // namespace client
