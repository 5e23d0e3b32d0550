// Experience for one hero. The id is the hero's.
#pragma once

#include "client/features/items/stuff/IconStuff.h"

namespace client {

class HeroExpData final : public EnumStuff {
public:
    explicit HeroExpData(int32_t id) : EnumStuff(config::GoodsType::HeroExp, id, config::GoodsType::HeroExp) {}
};

} // namespace client
