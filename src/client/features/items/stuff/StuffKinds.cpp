/*
 * Holds the table from goods type to hooks, which registrations fill at start-up and lookups read
 * afterwards.
 */
#include "client/features/items/stuff/StuffKinds.h"

#include <map>
#include <stdexcept>

namespace client {

using config::GoodsType;

namespace {

// Filled during static initialisation.
std::map<GoodsType, StuffKind>& KindTable() {
    // Being a local static, the table is built on first use, so registrations in other source
    // files don't depend on the order of static initialisation.
    static std::map<GoodsType, StuffKind> kinds;
    return kinds;
}

} // namespace

const StuffKind& StuffKinds::Of(GoodsType type) {
    static constexpr StuffKind none;
    // Uses find rather than the index operator, so asking for an unknown type adds no entry.
    const auto found = KindTable().find(type);
    return found == KindTable().end() ? none : found->second;
}

bool StuffKinds::IsMergeable(GoodsType type) {
    return type == GoodsType::Token || type == GoodsType::Fodder || type == GoodsType::HeroExp ||
           type == GoodsType::Hero || type == GoodsType::GiftPack;
}

bool StuffKinds::Add(GoodsType type, const StuffKind& hooks) {
    StuffKind& kind = KindTable()[type];
    const auto fill = [&](auto hook) {
        if (!(hooks.*hook)) return;
        if (kind.*hook) throw std::logic_error("A hook of goods type " + EnumName(type) + " is registered twice.");
        kind.*hook = hooks.*hook;
    };
    // Each hook of StuffKind needs its line here; one without it would be dropped silently.
    fill(&StuffKind::Make);
    fill(&StuffKind::FromMessage);
    fill(&StuffKind::Copy);
    fill(&StuffKind::Store);
    fill(&StuffKind::IsInChannel);
    fill(&StuffKind::Count);
    fill(&StuffKind::IsEnough);
    fill(&StuffKind::Spend);
    fill(&StuffKind::Holds);
    fill(&StuffKind::IsBagFull);
    return true;
}

} // namespace client
