/*
 * Registers the HeroExp item kind, with MakeStuff<HeroExpData> as its maker.
 */
#include "client/features/items/HeroExpData.h"

#include "client/features/items/StuffKinds.h"

namespace client {

STUFF_KIND(HeroExp, .Make = &MakeStuff<HeroExpData>)

} // namespace client
