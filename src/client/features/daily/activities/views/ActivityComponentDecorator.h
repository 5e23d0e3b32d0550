// A decorator of an activity window that its owner can redraw.
#pragma once

#include "client/ui/common/ComponentDecorator.h"

namespace client {

class ActivityComponentDecorator : public ComponentDecorator {
public:
    virtual void Refresh() = 0;
};

} // namespace client
