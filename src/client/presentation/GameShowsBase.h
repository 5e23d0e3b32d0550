// The base of every show: one long-lived part of a battle's presentation.
#pragma once

#include "base/OwnerScope.h"
#include "base/math/FP.h"
#include "client/Names.h"

namespace client {

class GameShowsBase : public Object {
public:
    // The run data and the mode are known here; the core's actors don't exist yet.
    virtual void OnInit() {}
    virtual void OnUpdate([[maybe_unused]] FP deltaTime) {}
    virtual void OnUninit() {}

protected:
    OwnerScope scope_; // the root ends it before OnUninit

private:
    friend class GameShows;
};

} // namespace client
