// What the daily player claims, and what it is spent on. All requests go through the client's controllers, or their
// replies are settled as the controllers do it.
#include "year/DailyPlayer.h"

#include "battle/config/ConfigData.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/daily/battlepass/BattlePassController.h"
#include "client/features/daily/idle/AfkController.h"
#include "client/features/heroes/equipment/EquipData.h"
#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/features/heroes/equipment/EquipmentController.h"
#include "client/features/heroes/equipment/EquipmentStrengthenController.h"
#include "client/features/heroes/morph/MorphController.h"
#include "client/features/heroes/retinues/RetinueController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/features/heroes/roster/HeroDataHelper.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/stones/SkillStoneHelper.h"
#include "client/features/heroes/talents/PublicTalentController.h"
#include "client/features/heroes/talents/TalentController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/shop/store/Commodity.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/social/mail/MailController.h"
#include "client/support/Growth.h"
#include "config/Global.h"
#include "config/GoodsList.h"
#include "config/enums/BagType.h"
#include "config/enums/RewardDrawType.h"
#include "config/enums/ShopType.h"
#include "config/records/ExchangeActivityDefine.h"
#include "config/records/FodderDefine.h"
#include "config/records/GashaponDefine.h"
#include "config/records/GiftPackBasicsDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/HeroAwakenDefine.h"
#include "config/records/HeroDefine.h"
#include "config/records/PersonalActivitiesDrawDefine.h"
#include "config/records/RewardDrawDefine.h"
#include "config/records/ShopCommodityDefine.h"
#include "config/records/ShopDefine.h"
#include "config/records/ShopDrawDefine.h"
#include "network/NetManager.h"
#include "protocol/Exchanges.h"

#include <algorithm>

namespace client {

using config::GoodsType;
using config::ItemChangeReason;
using protocol::MessageID;

namespace {

// Spend runs its growth loop twice, and each run may take this many steps. GrowOnce returns true
// for a request it has sent, even if the server refuses it, so without a limit a refused step
// could repeat forever.
constexpr int MostSteps = 500; // of growth in an evening

int32_t Count(int32_t fodder) {
    return FodderController::Instance().GetCount(fodder);
}
int32_t Held(config::Token token) {
    return TokenController::Instance().GetToken(token);
}

// Dream pieces are good for nothing else.
bool IsForAwakening(int32_t fodder) {
    // Looks at the first entry of each row's price alone; fodder that stands further back in a
    // price doesn't count.
    return std::ranges::any_of(battle::ConfigData().HeroAwaken, [=](const config::HeroAwakenDefine& row) {
        return row.NeedGoodsType.Get(0) == GoodsType::Fodder && row.NeedGoodsID.Get(0) == fodder;
    });
}

// What heroes grow with isn't given away. What they awaken with is saved while they need it (SavedGoods).
bool IsLeftOver(const config::Goods& price) {
    constexpr int Plenty = 10;
    constexpr int MostPieces = 4; // that an ascension takes at once
    const auto fodder = price.Type == GoodsType::Fodder ? battle::ConfigData().GetFodderByID(price.ID) : nullptr;
    // A price of 1 asks for 5 in the bag, so that 4 stay for an ascension after paying. A price of
    // 3 asks for 30.
    const int32_t enough = price.Num == 1 ? MostPieces + 1 : Plenty * price.Num;
    // What isn't fodder or has no row in the table passes at once, and this test has to come first
    // because the next one reads the row. Props for awakening pass whatever their number;
    // SpendOnEvents holds them back through the saved goods instead.
    return !fodder || fodder->BagType != config::BagType::Prop || IsForAwakening(price.ID) || Count(price.ID) >= enough;
}

// The materials of an ascension: spare pieces of its kind first, then what stands in for them.
struct Materials {
    std::vector<int64_t> pieces;
    std::vector<Ref<Fodder>> fodders;
    // Has to be checked before the lists are sent: they are filled as far as possible even when
    // the materials don't suffice.
    bool isEnough = false;
};
// Works for weapons and skill stones alike. The caller passes the lock test because the two types
// name that field differently.
template <class Items, class IsLocked>
Materials MaterialsFor(const AscensionNeeds& needs, const AscensionKey& target, const Items& items,
                       const std::vector<int64_t>& worn, IsLocked isLocked) {
    Materials materials;
    // Takes pieces in the order of the list until needs.Num is reached. The piece that ascends,
    // locked ones and those in worn are passed over, or the ascension would eat what a hero uses.
    for (const auto& one : items)
        if (std::ssize(materials.pieces) < needs.Num && one->UID != target.UID && !isLocked(*one) &&
            std::ranges::count(worn, one->UID) == 0 && needs.Accepts(target, one->Key()))
            materials.pieces.push_back(one->UID);
    const int32_t missing = needs.Num - static_cast<int32_t>(materials.pieces.size());
    if (missing > 0) materials.fodders.push_back(StuffFactory::GenerateFodder(needs.FodderID, missing));
    // A FodderID of 0 means that nothing stands in for pieces, so a gap then can't be closed.
    materials.isEnough = missing <= 0 || (needs.FodderID != 0 && Count(needs.FodderID) >= missing);
    return materials;
}

// Whether a hero's next awakening only lacks buttons, which are saved then.
bool IsSavingToAwaken() {
    // One such hero among the best is enough. GrowOnce then stops all other growth, so that
    // nothing else takes the tokens.
    return std::ranges::any_of(AdventureController::BestHeroes(), [](const Ref<HeroData>& hero) {
        // The number of awakenings done is also the index of the next: after 2 of them the entry
        // at index 2 is due. Past the end of the list there is no row, and the hero has nothing to
        // save for.
        const auto next = static_cast<int32_t>(hero->AwakenedList.size());
        const auto row = next < hero->HeroCfg()->AwakenID.Count()
                             ? battle::ConfigData().GetHeroAwakenByID(hero->HeroCfg()->AwakenID[next])
                             : nullptr;
        if (!row || !HeroController::Instance().IsUnlockAwakenID(hero->ID, next)) return false;
        bool lacksButtons = false;
        for (const config::Goods& one : config::GoodsOf(row->NeedGoodsType, row->NeedGoodsID, row->NeedGoodsNum)) {
            // Missing fodder ends it with false, even if a token was found short before: saving
            // tokens wouldn't bring this awakening any nearer.
            if (one.Type == GoodsType::Fodder && Count(one.ID) < one.Num) return false;
            lacksButtons |= one.Type == GoodsType::Token && Held(config::Token{one.ID}) < one.Num;
        }
        return lacksButtons;
    });
}

// This week's pack for moon drops that brings what the player saves and has least of.
Ref<Commodity> WantedPack(const std::set<Ledger::Good>& saved) {
    constexpr int Most = 80; // for the last awakening
    Ref<Commodity> wanted;
    // Counts only once a pack is wanted; until then the first one that qualifies is taken whatever
    // the stock.
    int32_t fewest = 0;
    for (const config::ShopDefine& row : battle::ConfigData().Shop) {
        const auto shop = ShopController::Instance().GetShop(row.ID);
        if (!shop || row.Type != config::ShopType::WeekGiftBag) continue;
        for (const Ref<Commodity>& one : shop->Commodities) {
            const auto pack = battle::ConfigData().GetGiftPackBasicsByID(one->StuffID());
            // Leaves out what isn't a gift pack, costs real money or can't be bought now. The null
            // test comes first, as most of the loop below reads the pack's row.
            if (!pack || one->StuffType() != GoodsType::GiftPack || one->IsMoneyPrice(0) || !one->IsPurchasable(0))
                continue;
            for (const config::Goods& held : config::GoodsOf(pack->GoodsType, pack->GoodsId, pack->GoodsNum)) {
                // A pack competes with each saved good in it. With 12 held of the first, another
                // with 12 changes nothing, since a tie keeps the earlier pack, but one with 7
                // replaces it. Goods with 80 or more held no longer count, and if nothing is left
                // the result is null.
                if (!saved.contains({held.Type, held.ID}) || Count(held.ID) >= Most ||
                    (wanted && Count(held.ID) >= fewest))
                    continue;
                wanted = one;
                fewest = Count(held.ID);
            }
        }
    }
    return wanted;
}

// Offers each talent that can be activated now as a step and leaves it to add what price the step
// gets. Nothing is requested until the step is taken.
void AddTalentSteps(TalentSetData* talents, protocol::TalentType type, int32_t hero,
                    const std::function<void(std::function<void()>)>& add) {
    if (!talents) return;
    // The nodes are asked right after this, so their state has to be brought up to date first.
    talents->RefreshAllState();
    // The step runs after this function has returned. It therefore holds its own Ref to the set
    // and the node's ID, not the pointer to the node.
    for (const TalentNodeData* node : talents->NodeDataList())
        if (node->CanActivateNow())
            add([=, set = Ref<TalentSetData>(talents), id = node->ID] {
                TalentController::Instance().RequestActivateTalent(set.Get(), id, type, hero);
            });
}

} // namespace

// --- claims

void DailyPlayer::Claim() {
    MailController& mails = MailController::Instance();
    mails.RequestActionMail(mails.GetActiveMailList(false), protocol::MailActionType::Reward);
    AfkController::Instance().ReqAfkReward([](const StuffData::Stuffs&) {});
    if (BattlePassController::Instance().ActiveBattlePassData()) BattlePassController::Instance().RequestRewardAll();
    // The replies to the claims above have to be in before the quests are looked at.
    game_.Settle();
    ClaimQuests(game_);
    // Free goods are those with a token price of 0, and each is taken once per call. The loop runs
    // over a copy of the list, so a purchase that changes the shop's own list can't upset it.
    for (const config::ShopDefine& row : battle::ConfigData().Shop)
        if (const auto shop = ShopController::Instance().GetShop(row.ID))
            for (const Ref<Commodity>& one : std::vector(shop->Commodities))
                if (one->Config.PriceCostGoodsType.Get(0) == GoodsType::Token && one->Config.Price.Get(0) == 0 &&
                    one->IsPurchasable(0)) {
                    ShopController::Instance().Purchase(*one, 0);
                    game_.Settle();
                }
    game_.ReturnToHall();
}

// --- growth

void DailyPlayer::Spend() {
    (void)WeaponController::Instance().RequestQuickAscendWeapon();
    // Each slot type is settled before the next, so that a request sees the bag as the one before
    // it has left it.
    for (const config::SkillStoneType type : HeroData::StoneSlots) {
        (void)SkillStoneController::Instance().RequestQuickAscend(type);
        game_.Settle();
    }
    RetinueController::Instance().RequestRetinueQuickAscend();
    game_.Settle();
    AscendCompanions();
    // Comes before growth, so what the capsules bring is already there when GrowOnce looks for
    // materials.
    TurnCapsules();
    game_.ReturnToHall();
    // Settling between steps matters: GrowOnce chooses from the current state, and without the
    // last reply it would choose the same step again.
    for (int step = 0; step < MostSteps && GrowOnce(); step++) game_.Settle();
    // With what growth has left over.
    BuyMaterials();
    SpendOnEvents();
    RedrawAffixes();
    // Once more, because the purchases and events above may have brought materials for further
    // steps.
    for (int step = 0; step < MostSteps && GrowOnce(); step++) game_.Settle();
    game_.ReturnToHall();
}

// Takes one step at most and tells whether a request was sent, not whether it succeeded. Awakening
// comes first, then the ascension of weapons and stones, and then the cheapest of all collected
// steps. Changing and strengthening gear happens on the way and doesn't count as a step, so it may
// be done even when the result is false.
bool DailyPlayer::GrowOnce() {
    HeroController& roster = HeroController::Instance();
    for (const Ref<HeroData>& hero : AdventureController::BestHeroes())
        if (roster.CanAwaken(*hero, static_cast<int32_t>(hero->AwakenedList.size()))) {
            roster.RequestAwakenHero(hero->ID);
            return true;
        }
    // Ends growth for the evening before gear, levels or talents can cost anything.
    if (IsSavingToAwaken()) return false;
    std::vector<Step> steps;
    for (const Ref<HeroData>& hero : AdventureController::BestHeroes()) {
        WearBest(game_, *hero);
        // Runs after WearBest, so that materials go into the pieces the hero keeps on.
        StrengthenGear(*hero);
        const Ref<Weapon> weapon = hero->CurEquippedWeapon();
        // A weapon that could ascend but lacks materials doesn't end the search; the stones and
        // the other steps still get their turn.
        if (weapon && weapon->UID > 0 && weapon->CanAscend() && AscendWeapon(*weapon)) return true;
        for (const Ref<SkillStone>& stone : hero->GetSkillStones())
            if (stone && stone->CanAscend(true) && AscendStone(*stone)) return true;
        AddStepsOf(*hero, steps);
        // Heroes are visited in the order of BestHeroes. If the first has no step, the second is
        // asked, and so on; public talents and idle projects compete with the steps of the one
        // hero found.
        if (!steps.empty()) break; // the others wait until this one can't grow
    }
    if (LockGate::Of(Feature::PublicTalent).IsOpen())
        AddTalentSteps(PublicTalentController::Instance().TalentSetData().Get(), protocol::TalentType::PublicTalent, 0,
                       [&](std::function<void()> take) {
                           steps.push_back({0, std::move(take)});
                       });
    for (const Ref<AfkProject>& project : AfkController::Instance().GetAfkProjects())
        if (project->CanUpgrade())
            steps.push_back({project->GetUpgradeCosts()[0]->Num,
                             [id = project->ID] { AfkController::Instance().ReqAfkUpgrade(id, [] {}); }});
    // Of equal prices the first in the list wins. With 800, 0 and 0 the second entry is taken, so
    // free steps precede paid ones, and a hero's talents precede their morphs and the public
    // talents.
    const auto cheapest = std::ranges::min_element(steps, {}, &Step::gold);
    if (cheapest == steps.end()) return false;
    cheapest->take();
    return true;
}

// Only collects; the steps run later or not at all. They keep IDs or a Ref, never the reference to
// the hero, while the controller may be held by reference because it is a singleton.
void DailyPlayer::AddStepsOf(HeroData& hero, std::vector<Step>& steps) {
    HeroController& roster = HeroController::Instance();
    const int32_t id = hero.ID;
    const int32_t fodder = HeroDataHelper::GetHeroExpCostFodderID(&hero);
    const int32_t needed = HeroDataHelper::GetNextLvNeedFodderNum(&hero);
    const int32_t gold = HeroDataHelper::GetNextLvNeedGoldNum(&hero);
    // Zero or negative when the bag has enough.
    const int32_t missing = needed - Count(fodder);
    if (roster.CanUpgrade(id)) {
        // The level costs gold as well, and that is the price by which GrowOnce compares it.
        steps.push_back({gold, [=, &roster] { (void)roster.RequestUpgradeHero(id, fodder, needed); }});
    } else if (!hero.IsCurrentMaxLevel() && !hero.IsTotalMaxLevel() && missing > 0) {
        // The page sells what is missing.
        const auto price = static_cast<int64_t>(config::Global::Define()->BuyHeroExp_Con_GoldCoe * missing) + gold;
        // The price holds both the missing fodder and the gold of the level itself, so the fodder
        // isn't bought without the means to use it. If the fodder costs 300 and the level 500,
        // more than 800 gold is needed; exactly 800 isn't enough. Buying is one step, and
        // levelling follows in a later one.
        if (price < Held(config::Token::Gold))
            steps.push_back({price, [=, &roster] { roster.RequestBuyHeroExpFodder(id, fodder, missing); }});
    }
    AddTalentSteps(hero.TalentSetData.Get(), protocol::TalentType::HeroTalent, id, [&](std::function<void()> take) {
        steps.push_back({0, std::move(take)});
    });

    const bool canMorph = MorphController::Instance().IsUnlock();
    // Shared by weapons and stones. The Ref keeps the item alive until the step is taken, after
    // the local one here has gone.
    const auto addMorph = [&](auto& item) {
        if (canMorph && item.CanMorph())
            steps.push_back({0, [kept = Ref(&item)] { (void)MorphController::Instance().RequestMorph(*kept); }});
    };
    // Without a positive UID there is no piece of the player's own to name in a request, so such a
    // weapon is left alone.
    if (const Ref<Weapon> weapon = hero.CurEquippedWeapon(); weapon && weapon->UID > 0) {
        addMorph(*weapon);
        if (weapon->CanStrengthen())
            steps.push_back({weapon->StrengthenCostGold(), [uid = weapon->UID] {
                                 WeaponController::Instance().RequestStrengthenWeapon(uid, false);
                             }});
    }
    for (const Ref<SkillStone>& stone : hero.GetSkillStones()) {
        if (!stone) continue;
        addMorph(*stone);
        if (SkillStoneHelper::CanEnhance(stone.Get()))
            steps.push_back({stone->GrowCostGoldNum(), [uid = stone->UID] {
                                 SkillStoneController::Instance().RequestEnhanceSkillStone(uid, false);
                             }});
    }
}

void DailyPlayer::StrengthenGear(const HeroData& hero) {
    if (!LockGate::Of(Feature::HeroEquipTab).IsOpen()) return;
    // Asks the controller afresh each time, because the piece in a slot can be another object
    // after a reply.
    const auto worn = [&](config::EquipType type) {
        return Ref<EquipData>(EquipmentController::Instance().GetWearEquip(hero.ID, type).Get());
    };
    EquipmentStrengthenController& strengthening = EquipmentStrengthenController::Instance();
    for (const config::EquipType type : HeroData::GearSlots) {
        for (Ref<EquipData> piece = worn(type); piece && piece->CanStrengthen(); piece = worn(type)) {
            // The controller holds one selection for everyone. It is emptied first, then gets the
            // piece, and only then can QuickPut choose materials for it.
            strengthening.Clear();
            strengthening.CurrentStrengthenEquip = piece;
            // Without materials there is nothing to send, and the loop goes on to the next slot.
            if (!strengthening.QuickPut(config::Quality::Epic) || strengthening.StrengthenMats.empty()) break;
            strengthening.RequestStrengthen(*piece, {});
            game_.Settle();
            // Success shows in a new object in the slot. If the old one is still there, going on
            // would send the same request forever.
            if (worn(type) == piece) break; // refused
        }
        // Leaves no choice of materials behind in the shared controller, whichever way the loop
        // ended.
        strengthening.Clear();
    }
}

// True means that the request is on its way and GrowOnce has had its step. False means that
// nothing was sent.
bool DailyPlayer::AscendWeapon(const Weapon& weapon) {
    WeaponController& weapons = WeaponController::Instance();
    const Materials materials = MaterialsFor(weapon.Needs(), weapon.Key(), weapons.GetWeapons(), weapons.WornUIDs(),
                                             [](const Weapon& one) { return one.IsLocked; });
    if (!materials.isEnough) return false;
    weapons.RequestAscendWeapon(weapon.UID, materials.pieces, materials.fodders);
    return true;
}

// Follows the same rule as AscendWeapon, with the stones' own list, worn pieces and lock.
bool DailyPlayer::AscendStone(const SkillStone& stone) {
    SkillStoneController& stones = SkillStoneController::Instance();
    const Materials materials = MaterialsFor(stone.Needs(), stone.Key(), stones.GetAllSkillStones(), stones.WornUIDs(),
                                             [](const SkillStone& one) { return one.IsLock; });
    if (!materials.isEnough) return false;
    stones.RequestAscendSkillStone(stone.UID, materials.pieces, materials.fodders);
    return true;
}

void DailyPlayer::AscendCompanions() {
    RetinueController& companions = RetinueController::Instance();
    const auto& slots = companions.ActiveRetinue();
    for (size_t slot = 0; slot < slots.size(); slot++) {
        // Looked up again for each slot, since a companion placed in the slot before may no longer
        // fit the line-up.
        const auto free = companions.GetAllRetinueData([&](const auto& one) { return companions.FitsLineUp(one); });
        if (slots[slot] || free.empty()) continue;
        companions.RequestRetinueFight(static_cast<int32_t>(slot), *free[0]);
        game_.Settle();
    }
    // Each companion ascends as far as the fodder reaches. It is looked up by UID every round, so
    // one that has gone ends its loop instead of being used on.
    for (const Ref<RetinueData>& one : companions.GetAllRetinueData())
        for (auto owned = companions.GetRetinueDataByUID(one->UID); owned && !owned->IsMaxAscendID();
             owned = companions.GetRetinueDataByUID(one->UID)) {
            const AscensionNeeds needs = owned->Needs();
            const int32_t step = owned->AscendID();
            if (needs.FodderID == 0 || Count(needs.FodderID) < needs.Num) break;
            companions.RequestAscendRetinueData(one->UID, {}, {StuffFactory::GenerateFodder(needs.FodderID, needs.Num)},
                                                {}, true);
            game_.Settle();
            // Reads the object looked up before the request, so it counts on the reply changing
            // that object in place. StrengthenGear expects the opposite, a new object.
            if (owned->AscendID() == step) break; // refused
        }
}

// Of stones that can't ascend any further. The player keeps the old affix each time.
void DailyPlayer::RedrawAffixes() {
    constexpr int Reserve = 10;
    SkillStoneController& stones = SkillStoneController::Instance();
    for (const Ref<HeroData>& hero : AdventureController::BestHeroes())
        for (const config::SkillStoneType slot : HeroData::StoneSlots)
            for (const base::EnumValue& type : base::ValuesOf<config::AffixesType>()) {
                // Fetched anew for each affix type, as the redraw before may have changed what the
                // slot holds.
                const Ref<SkillStone> stone = hero->GetEquippedSkillStoneByType(slot).Get();
                // Depends on the stone and not on the affix, so it ends the whole slot, while the
                // tests below skip a single type.
                if (!stone || stone->CanAscend(true) || !SkillStoneHelper::CanEnterAffixesResetView(stone.Get())) break;
                const auto affix = stone->GetAffixByType(config::AffixesType(type.value));
                if (!affix || !affix->HasInitialID() || !affix->CanReset()) continue;
                const int32_t fodder = affix->ResetNeedFodderID();
                const int32_t num = affix->ResetNeedNum();
                // At least 10 have to remain after paying: a redraw that costs 3 needs 13 in the
                // bag.
                if (fodder == 0 || Count(fodder) < num + Reserve) continue;
                stones.RequestResetSkillStoneAffix(stone->UID, affix->AffixType, {},
                                                   {StuffFactory::GenerateFodder(fodder, num)});
                game_.Settle();
                // The choice refers to the new affix, so the redraw has to be settled before it is
                // sent, and the choice before the next redraw.
                stones.RequestChooseResetSkillStoneAffix(stone->UID, false);
                game_.Settle();
            }
}

// --- purchases

// What helps to grow, as long as the player hasn't a stock of it, and what is saved.
void DailyPlayer::BuyMaterials() {
    constexpr int Stock = 12;
    const std::set<Ledger::Good> saved = SavedGoods();
    for (const config::ShopDefine& row : battle::ConfigData().Shop) {
        const auto shop = ShopController::Instance().GetShop(row.ID);
        if (!shop || (row.Type != config::ShopType::Shop && row.Type != config::ShopType::Canteen)) continue;
        if (row.Type == config::ShopType::Canteen && !ShopController::IsCateenUnlock()) continue;
        for (const Ref<Commodity>& one : std::vector(shop->Commodities)) {
            const bool isForGems = one->Config.PriceCostGoodsID.Get(0) == static_cast<int32_t>(config::Token::Gem);
            if (one->StuffType() != GoodsType::Fodder || isForGems) continue; // those are for the capsule machine
            const bool isSaved = saved.contains({GoodsType::Fodder, one->StuffID()});
            // Saved goods are bought as long as the shop and the purse allow. Others stop at 12,
            // though a lot may go beyond: with 10 held and lots of 5, one purchase brings 15 and
            // ends it.
            while ((isSaved || Count(one->StuffID()) < Stock) && one->IsPurchasable(0) &&
                   ShopController::IsAffordable(*one, 0)) {
                const int32_t before = Count(one->StuffID());
                ShopController::Instance().Purchase(*one, 0);
                game_.Settle();
                // A count that hasn't moved means that the purchase failed; without this the loop
                // would never end.
                if (Count(one->StuffID()) == before) break;
            }
        }
    }
}

// Sends a request that has no controller of its own here and books price and rewards once the
// reply is in. The parameter times multiplies the price only, so the request has to carry the same
// number itself. Callers loop until it returns false.
template <MessageID Id, class Request>
bool DailyPlayer::Swap(const Request& request, const std::vector<config::Goods>& price, int times) {
    SettlementController& settlement = SettlementController::Instance();
    StuffData::Stuffs cost;
    // Entries of 0 are dropped, so a caller may pass a part of the price that happens not to be
    // needed.
    for (const config::Goods& one : price)
        if (one.Num > 0) cost.push_back(StuffFactory::Generate(one.Type, one.ID, one.Num * times));
    // A price without any cost is refused too. That also ends the callers' loops, which would
    // otherwise find a free draw affordable forever.
    if (cost.empty() || !settlement.IsEnough(cost)) return false;
    bool isDone = false;
    // The callback writes to locals by reference, so the Settle below has to deliver the reply
    // before Swap returns. An empty reply leaves isDone false and the bag untouched.
    network::NetManager::Call<Id>(request, [&](const auto& reply) {
        if (!reply) return;
        isDone = true;
        settlement.CostStuffs(cost, ItemChangeReason::ActivityScheduleConsume);
        const auto take = [&](const std::vector<protocol::Stuff>& rewards) {
            settlement.AddStuffs(StuffTranslator::ToGamePlay(rewards), ItemChangeReason::ActivityScheduleReward);
        };
        // Replies carry their rewards in one of three shapes: a list of entries with a Reward
        // each, a single Reward, or Rewards. The compiler picks the branch by the fields that the
        // reply type has.
        if constexpr (requires { reply->List; })
            for (const auto& one : reply->List) take(one.Reward);
        else if constexpr (requires { reply->Reward; })
            take(reply->Reward);
        else
            take(reply->Rewards);
    });
    game_.Settle();
    return isDone;
}

// At the first machine, with coins and then with the gems that this week's pack has left.
void DailyPlayer::TurnCapsules() {
    int32_t reserve = 100;
    if (const Ref<Commodity> pack = WantedPack(SavedGoods())) {
        if (ShopController::IsAffordable(*pack, 0)) {
            ShopController::Instance().Purchase(*pack, 0);
            game_.Settle();
        } else {
            // A pack that is still too dear raises what is kept: at a price of 300, 400 gems stay
            // and only those above go into the machine.
            reserve += pack->Prices()[0];
        }
    }
    constexpr int MostTurns = 60;
    const auto machine = battle::ConfigData().GetGashaponByID(1);
    if (!machine || !LockGate::Of(Feature::Gashapon).IsOpen()) return;
    const int32_t coin = machine->CostGoodsId[0];
    // Entry 0 of the cost is the coin and entry 1 the gems for a turn. It is used as a divisor
    // below, so it mustn't be 0.
    const int32_t price = machine->CostGoodsNum.Get(1);
    for (int turns = 0; turns < MostTurns;) {
        // With 3 coins, 1000 gems, a reserve of 100 and a price of 150, it is 3 + 900 / 150 = 9
        // turns. If a draw of several takes 10, single turns follow. Gems below the reserve count
        // as 0 and don't lessen the coins.
        const int32_t affordable = Count(coin) + std::max(0, Held(config::Token::Gem) - reserve) / price;
        const int32_t times = affordable >= machine->DrawNum ? machine->DrawNum : 1;
        // Coins go first and gems fill the gap: for 10 turns with 3 coins, 7 are paid in gems.
        const int32_t coins = std::min(times, Count(coin));
        if (affordable == 0 || !Swap<MessageID::Gashapon>(protocol::GashaponC2S{.Id = machine->ID, .Times = times},
                                                          {{GoodsType::Fodder, coin, coins},
                                                           {GoodsType::Token, static_cast<int32_t>(config::Token::Gem),
                                                            (times - coins) * price}}))
            break;
        // The limit is tested before a draw, so a draw of 10 that begins at 55 ends at 65.
        turns += times;
    }
}

// The server refuses what isn't on now.
void DailyPlayer::SpendOnEvents() {
    using config::GoodsOf;
    constexpr int MostDraws = 60;
    // Taken once for all events of the evening; only the counts in the bag are read again for each
    // exchange.
    const std::set<Ledger::Good> saved = SavedGoods();
    const auto isSpare = [&](const config::Goods& price) {
        return !saved.contains({price.Type, price.ID}) && IsLeftOver(price);
    };
    for (const config::ExchangeActivityDefine& row : battle::ConfigData().ExchangeActivity) {
        const std::vector<config::Goods> price = GoodsOf(row.CostGoodsType, row.CostGoodsID, row.CostGoodsNum);
        // Every part of the price has to be spare, and this is asked before each exchange because
        // the last one has lowered the stock.
        for (int time = 0; time < row.MaxNum && std::ranges::all_of(price, isSpare); time++)
            if (!Swap<MessageID::ReqExchange>(
                    protocol::ReqExchangeC2S{.ActivityId = row.ID, .ExchangeId = row.ExchangeID, .Count = 1}, price))
                break;
    }
    for (const config::RewardDrawDefine& row : battle::ConfigData().RewardDraw) {
        const std::vector<config::Goods> price = GoodsOf(row.CostGoodsType, row.CostGoodsID, row.CostGoodsNum);
        const auto draw = [&] {
            if (row.Type == config::RewardDrawType::Jackpot)
                return Swap<MessageID::ReqDrawJackpot>(protocol::ReqDrawJackpotC2S{.DrawId = row.ID}, price);
            return Swap<MessageID::ReqDrawBingoCard>(protocol::ReqDrawBingoCardC2S{.DrawId = row.ID, .CardIndex = -1},
                                                     price);
        };
        // The work is in the condition: it draws until one fails or the limit is reached. Unlike
        // the exchanges, draws don't ask whether their price is spare.
        for (int time = 0; time < MostDraws && draw(); time++) {}
    }
    for (const config::PersonalActivitiesDrawDefine& row : battle::ConfigData().PersonalActivitiesDraw)
        for (int time = 0; time < MostDraws; time++)
            if (!Swap<MessageID::ReqTurntableLotteryDraw>(
                    protocol::ReqTurntableLotteryDrawC2S{.Id = row.ID, .DrawNum = 1},
                    GoodsOf(row.CostGoodsType, row.CostGoodsID, row.CostGoodsNum)))
                break;
    if (!LockGate::Of(Feature::ShopDraw).IsOpen()) return;
    // Needs no limit, since each success costs tokens and Swap fails when they run out. At 20
    // tokens a draw and a DrawNum of 10, each round takes 200.
    for (const config::ShopDrawDefine& row : battle::ConfigData().ShopDraw)
        while (Swap<MessageID::RacingShopDraw>(
            protocol::RacingShopDrawReq{
                .Times = row.DrawNum, .ShopDrawType = protocol::ShopDrawType::RaceRoyalShopDrawType, .ShopId = row.ID},
            {{GoodsType::Token, static_cast<int32_t>(row.CostToken), row.CostTokenNum}}, row.DrawNum)) {}
}

} // namespace client
