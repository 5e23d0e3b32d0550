// A feature's client-side state. Views that declare the model are notified of its changes.
//
//   class HeroModel : public BaseModel { void Reset() override; ... };
//   MODEL(HeroModel)                                    in its .cpp: creates it at start-up
//   hero->SendEvent(ModelEvent::OnHeroChanged);         reaches OnModelChangedEvent of the open views
#pragma once

#include "base/Object.h"
#include "framework/mvc/Registry.h"

#include <string_view>

namespace framework {

class BaseModel : public base::Object {
public:
    // Clears the state for a new session.
    virtual void Reset() = 0;
    void SendEvent(std::string_view eventID);
};

struct ModelEventArgs {
    std::string_view EventID;
    BaseModel* Model;
};

} // namespace framework
