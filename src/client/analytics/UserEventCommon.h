// The sixteen properties of every analytics event, read from the client's live state.
#pragma once

#include "client/analytics/EventRecord.h"

namespace client {

class UserEventCommon final : public IEventCommon {
public:
    void AddTo(EventProperties& properties) const override;
    // A summary for developers.
    static std::string ToString();
};

} // namespace client
