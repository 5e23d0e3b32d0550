/*
 * Registers how items of the HeroExp kind are made.
 */
#include "client/features/items/stuff/HeroExpData.h"

#include "client/features/items/stuff/StuffKinds.h"

namespace client {

STUFF_KIND(HeroExp, .Make = &MakeStuff<HeroExpData>)

} // namespace client
