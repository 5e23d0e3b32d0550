// What the hall's side lists ask of the buttons in them.
#pragma once

#include "config/enums/HallSideEntryType.h"

namespace client {

class IEntry {
public:
    virtual ~IEntry() = default;

    config::HallSideEntryType EntryType{};

    // Runs at every rebuild of the list, so it must replace its handlers and subscriptions, not add to them.
    virtual void Init() = 0;
};

// An entry that stands for one triggered gift.
class ITriggerGiftEntry {
public:
    virtual ~ITriggerGiftEntry() = default;

    // Timed gifts move into the gift-bag group when there are many.
    virtual bool HasTriggerDuration() const = 0;
    // The gift's own unlock show is still to come. Only for the kinds that have one entry for each gift.
    virtual bool IsFirstTimeUnlock() const { return false; }
};

} // namespace client
