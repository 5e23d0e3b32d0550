// A template component that lists the children whose visuals an effect resource must not change.
//
//   { "Type": "EffectDetails", "WhiteList": ["Ground"] }
#pragma once

#include "base/TypeInfo.h"
#include "platform/scene/SceneObject.h"

#include <algorithm>

namespace framework {

class EffectDetails final : public platform::Behaviour {
public:
    struct Settings {
        std::vector<std::string> WhiteList; // names of objects
        BASE_RECORD(Settings, WhiteList)
    } settings;

    bool IsInWhiteList(const platform::SceneObject& object) const {
        return std::ranges::count(settings.WhiteList, object.Name()) > 0;
    }
};

} // namespace framework
