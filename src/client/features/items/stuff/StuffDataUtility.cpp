/*
 * Answers questions about an item by finding its concrete class or interface with dynamic_cast, so
 * callers can pass any StuffData. The casts from pointers turn null into null, which is why a null
 * item needs no test of its own. MultiplyTo builds new items through the factory and leaves the
 * given ones unchanged.
 */
#include "client/features/items/stuff/StuffDataUtility.h"

#include "client/features/heroes/retinues/RetinueData.h"
#include "client/features/heroes/stones/SkillStoneHelper.h"
#include "client/features/heroes/weapons/Weapon.h"
#include "client/features/items/stuff/GiftPack.h"
#include "client/features/items/stuff/ItemChange.h"
#include "client/features/items/stuff/StuffFactory.h"

namespace client {

bool StuffDataUtility::IsChoiceGiftPack(const StuffData* stuff) {
    const auto* pack = dynamic_cast<const GiftPack*>(stuff);
    return pack && !pack->ChoiceStuff().empty();
}

Maybe<HeroData> StuffDataUtility::GetEquippedHero(const StuffData* stuff) {
    if (const auto* weapon = dynamic_cast<const Weapon*>(stuff)) return weapon->EquippedHero();
    // An item that is neither a weapon nor a skill stone reaches Owner as a null pointer.
    return SkillStoneHelper::Owner(dynamic_cast<const SkillStone*>(stuff));
}

bool StuffDataUtility::CanMorph(const StuffData* stuff) {
    const auto* morphable = dynamic_cast<const IMorphable*>(stuff);
    return morphable && morphable->CanMorph();
}

int32_t StuffDataUtility::GetFactoryID(const StuffData& stuff) {
    const auto* retinue = dynamic_cast<const RetinuePreviewData*>(&stuff);
    return retinue ? retinue->RetinueBaseID : stuff.ID;
}

// Unique ids aren't compared, so two separately owned items of the same id and count are the same
// here. Unlike IsSimilar, the count matters.
bool StuffDataUtility::IsSameAs(const StuffData& stuff, const StuffData& other) {
    return stuff.Type == other.Type && stuff.ID == other.ID && stuff.Num == other.Num;
}

// Only type, factory id and count carry over; UID, JackpotID and IsSelected don't. Items that the
// factory can't make are left out, so the result may be shorter than the input and its positions
// may not match. The list must not hold null entries.
StuffData::Stuffs ListUtility::MultiplyTo(const StuffData::Stuffs& stuffs, int32_t num) {
    StuffData::Stuffs multiplied;
    for (const Ref<StuffData>& stuff : stuffs)
        if (const Ref<StuffData> made = StuffFactory::Generate(stuff->Type, StuffDataUtility::GetFactoryID(*stuff),
                                                               ClampItemCount(int64_t{stuff->Num} * num)))
            multiplied.push_back(made);
    return multiplied;
}

} // namespace client
