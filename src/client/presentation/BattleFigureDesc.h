// The request for one floating number or tip, raised with the event CreateNumeric.
#pragma once

#include "base/Object.h"
#include "client/Names.h"
#include "config/enums/Quality.h"
#include "platform/math/Vector3.h"

#include <cstdint>
#include <optional>
#include <string>

namespace client {

struct BattleFigureDesc {
    enum class Style : int32_t {
        PlayerHurt,
        MonsterHurt,
        Crit,
        Heal,
        BeatScore,
        GetItem,
        Score,
        QuickKill,
        SpecialKill
    };
    enum class SubStyle : int32_t { None, Backstab, Electric, Shield, Miss, TakeShiled, BrokenShield };

    Style style = Style::PlayerHurt;
    SubStyle subStyle = SubStyle::None;
    std::string icon = {};
    int32_t ownerID = 0;          // the id of the owner's scene object
    WeakRef<Object> carrier = {}; // the same object, if the text moves with it
    std::string text = {};
    float dir = 0;                        // the side it drifts to: +1 or -1
    platform::Vector3 followTarget = {};  // in the world
    platform::Vector3 relative = {};      // offset from followTarget
    platform::Vector3 fromPositioin = {}; // of the source
    bool linearTrace = false;
    std::optional<config::Quality> quality = {};
};

} // namespace client
