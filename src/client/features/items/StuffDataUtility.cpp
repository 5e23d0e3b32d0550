/*
 * Answers questions about single items and makes multiplied copies of item lists. The questions
 * that take a pointer accept null and treat it like an item of an unrelated type.
 */
#include "client/features/items/StuffDataUtility.h"

#include "base/NotBuilt.h"
#include "client/features/items/GiftPack.h"
#include "client/features/items/ItemChange.h"
#include "client/features/items/StuffFactory.h"

namespace client {

using config::GoodsType;

bool StuffDataUtility::IsChoiceGiftPack(const StuffData* stuff) {
    // The cast gives null for a null item as well as for other types. A pack without choices
    // doesn't count.
    const auto* pack = dynamic_cast<const GiftPack*>(stuff);
    return pack && !pack->ChoiceStuff().empty();
}

Maybe<HeroData> StuffDataUtility::GetEquippedHero(const StuffData* stuff) {
    if (stuff && stuff->Type == GoodsType::Weapon) return NotBuilt("Weapon.EquippedHero");
    if (stuff && stuff->Type == GoodsType::SkillStone) return NotBuilt("SkillStone.OwnerHero");
    return nullptr;
}

bool StuffDataUtility::CanMorph(const StuffData* stuff) {
    if (stuff && stuff->Type == GoodsType::Weapon) return NotBuilt("Weapon.CanMorph");
    if (stuff && stuff->Type == GoodsType::SkillStone) return NotBuilt("SkillStone.CanMorph");
    return false;
}

bool StuffDataUtility::IsSameAs(const StuffData& stuff, const StuffData& other) {
    return stuff.Type == other.Type && stuff.ID == other.ID && stuff.Num == other.Num;
}

// The given items stay unchanged. The product is formed in 64 bits before clamping, since 3,000 *
// 1,000,000 wouldn't fit into int32_t. Items that the factory can't make are left out, so the
// result may be shorter.
StuffData::Stuffs ListUtility::MultiplyTo(const StuffData::Stuffs& stuffs, int32_t num) {
    StuffData::Stuffs multiplied;
    for (const Ref<StuffData>& stuff : stuffs)
        if (const Ref<StuffData> made =
                StuffFactory::Generate(stuff->Type, stuff->ID, ClampItemCount(int64_t{stuff->Num} * num)))
            multiplied.push_back(made);
    return multiplied;
}

} // namespace client
