/*
 * Builds the item list of one bag page from the stores that own the data. GetStuffs picks a
 * builder by page. Fodder and tokens are stored as amounts, so StuffFactory makes an item for
 * each, while gift packs and weapons are passed on as they are. All pages but the weapons go
 * through SortStuff.
 */
#include "client/features/hall/bag/KnapsackManager.h"

#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/GiftPackController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "config/GameDefEnumExtension.h"

namespace client::KnapsackManager {

using config::BagType;
using Stuffs = StuffData::Stuffs;

namespace {

// By goods type, then from the highest quality down, then by id.
Stuffs SortStuff(Stuffs stuffs) {
    std::ranges::sort(stuffs, {}, [](const Ref<StuffData>& stuff) {
        // The quality is negated because the sort is ascending: within a type, quality 4 becomes
        // -4 and comes before quality 2 at -2.
        return std::tuple(stuff->Type, -static_cast<int32_t>(stuff->Quality()), stuff->ID);
    });
    return stuffs;
}

Stuffs GetFodderStuff(BagType bagType) {
    Stuffs stuffs;
    // Entries whose amount has dropped to 0 are left out, so a used up item disappears from its
    // page.
    for (const Ref<Fodder>& fodder : FodderController::Instance().GetFodders())
        if (fodder->Num >= 1 && fodder->BagType() == bagType)
            stuffs.push_back(StuffFactory::GenerateFodder(fodder->ID, fodder->Num));
    return stuffs;
}

Stuffs ConsumablesBag() {
    const auto packs = GiftPackController::Instance().GetAllGiftPacks();
    return SortStuff({packs.begin(), packs.end()});
}

Stuffs TokenBag() {
    // This page has two sources, fodder assigned to the Token page and the tokens themselves. They
    // are sorted together at the end, once both are in.
    Stuffs stuffs = GetFodderStuff(BagType::Token);
    for (const auto& [token, count] : TokenController::Instance().GetAllTokens()) {
        const std::string_view quality = config::GameDefEnumExtension::Opt(token); // counters have none
        if (count >= 1 && !quality.empty()) stuffs.push_back(StuffFactory::GenerateToken(token, count));
    }
    return SortStuff(std::move(stuffs));
}

Stuffs WeaponBag() {
    // Left in the order of the store; the grid can sort the list afterwards.
    const auto& weapons = WeaponController::Instance().GetWeapons();
    return {weapons.begin(), weapons.end()};
}

} // namespace

Stuffs GetStuffs(BagType bagType) {
    switch (bagType) {
    case BagType::Prop: return SortStuff(GetFodderStuff(BagType::Prop));
    case BagType::Token: return TokenBag();
    case BagType::Weapon: return WeaponBag();
    case BagType::Consumables: return ConsumablesBag();
    // A page without a builder is shown as empty.
    default: return {};
    }
}

} // namespace client::KnapsackManager
