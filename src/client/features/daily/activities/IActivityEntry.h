// An entry of the hall's activity list.
#pragma once

#include "base/Object.h"

#include <string>

namespace client {

class IActivityEntry : public base::Object {
public:
    virtual std::string Name() const = 0;
    virtual std::string EndTimeText() const = 0;
    virtual bool Eternal() const = 0;
    virtual bool RedPointState() const = 0;
    virtual std::string IconUrl() const = 0;
    // Shown with a lock; a tap says what opens it.
    virtual bool IsLocked() const { return false; }
    virtual void OnClickEntry() = 0;
    // Claims the days that wait in a calendar, so that the player needn't look for them there. False if none does.
    virtual bool TryClaim() { return false; }
};

} // namespace client
