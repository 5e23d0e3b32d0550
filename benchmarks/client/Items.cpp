/*
 * Measures how item handling copes with large inventories. The benchmarks share one recipe: log in
 * a test account, build its inventory with thousands of generated items, and pass that through the
 * login data handlers, so that the controllers hold it before a window opens or a check runs.
 * Generated items are split evenly over four kinds, so a benchmark that needs 5,000 of one kind
 * asks for 20,000. Times come back in seconds and are scaled at the end.
 */
#include "benchmarks/Bench.h"
#include "client/features/hall/bag/views/WeaponPage.h"
#include "client/features/heroes/ascension/views/AscendBag.h"
#include "client/features/heroes/ascension/views/AscendMainView.h"
#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/features/heroes/equipment/EquipmentEvents.h"
#include "client/features/heroes/equipment/views/EquipmentStrengthenView.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/views/AbilityFocusView.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/stones/SkillStoneHelper.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/services/UIPackageManager.h"
#include "client/session/InitDataProtoManager.h"
#include "client/support/TestGame.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Package.h"
#include "platform/ui/Root.h"
#include "protocol/Request.h"

namespace {

using namespace client;
using config::GoodsType;

// At the last two steps, which quick ascension ignores, so its search has to visit every item.
protocol::Weapon WeaponRecord(int64_t uid) {
    // Odd uids get level 7 and even ones 8. For example, uid 1001 becomes Id 2 at level 7.
    return {.Uid = uid, .Id = static_cast<int32_t>(uid % 4) + 1, .StrengthenLv = 1, .AscendLv = uid % 2 ? 7 : 8};
}

// Ids run from 2 to 6, and AscendId is 5 for odd uids and 6 for even ones. So uid 1002 gives Id 4
// with AscendId 6.
protocol::SkillStone StoneRecord(int64_t uid) {
    return {.Uid = uid,
            .Id = static_cast<int32_t>(uid % 5) + 2,
            .AscendId = uid % 2 ? 5 : 6,
            .StrengthenLv = 1,
            .InitAffixes = {{0, 31}, {1, 34}}};
}

// Copies an item that the account owns, so that everything but the uid is valid data. `records`
// must not be empty.
template <class Record>
Record CopyOfFirst(const OrderedMap<int64_t, Record>& records, int64_t uid) {
    Record record = records.begin()->second;
    record.Uid = uid;
    return record;
}

// The logged-in account's inventory with `count` more items, and without fodder.
protocol::InitGameInventoryDataS2C InventoryWith(int count) {
    auto data = *InitDataProtoManager::Instance().Data<protocol::InitGameInventoryDataS2C>();
    protocol::StuffCollection& own = data.Stuff.Make();
    // The entries stay, with a count of zero.
    for (auto& [id, num] : own.Fodder.Make().Own) num = 0;
    for (int64_t uid = 1000; uid < 1000 + count; uid++) {
        // Halving first gives each kind pairs of an even and an odd uid: 1000 and 1001 are
        // weapons, 1002 and 1003 stones, 1004 and 1005 equipment, 1006 and 1007 retinues. Without
        // it, weapons would only get even uids and thus a single ascension level.
        switch (uid / 2 % 4) {
        case 0: own.Weapon.Make().Own[uid] = WeaponRecord(uid); break;
        case 1: own.SkillStone.Make().Own[uid] = StoneRecord(uid); break;
        // The right side is evaluated before `Own[uid]` inserts its entry, so the copy is never
        // taken from the new, empty record.
        case 2: own.Equip.Make().Own[uid] = CopyOfFirst(own.Equip->Own, uid); break;
        default: own.Retinue.Make().Own[uid] = CopyOfFirst(own.Retinue->Own, uid);
        }
    }
    return data;
}

// Goes through the handlers registered for login data instead of calling controllers directly, and
// runs only those for the inventory message.
void ApplyInventory(const protocol::AnyMessage& inventory) {
    for (const InitDataProto& part : AllInitDataProtos())
        if (part.MsgID == protocol::MessageID::InitGameInventoryData) part.HandleData(inventory);
}

// Asks the controllers and each hero, weapon and stone whether something can be improved. The sum
// has no meaning of its own; it makes use of every answer, so that no check can be skipped.
int CountImprovable() {
    const WeaponController& weapons = WeaponController::Instance();
    const SkillStoneController& stones = SkillStoneController::Instance();
    int count = weapons.HasCanAscend() + weapons.HasAnyWeaponCanQuickAscend() + weapons.HasAnyWeaponCanMorph() +
                stones.HasAnyStoneCanQuickAscend() + stones.HasAnySkillStoneCanMorph(config::SkillStoneType::Smash);
    const HeroController& heroes = HeroController::Instance();
    count += HeroController::HasAnyRetinueRedPoint();
    for (const auto& [id, hero] : heroes.HeroIDToDataDic())
        count += heroes.HasFreeEquip(id) + heroes.HasCanStrengthenEquip(id) + heroes.CanUpgrade(id);
    for (const Ref<Weapon>& weapon : weapons.GetWeapons())
        count += weapon->CanStrengthen() + weapon->CanAscend() + weapon->CanQuickAscend() +
                 weapons.IsFirstHighestAscendWeapon(*weapon);
    for (const Ref<SkillStone>& stone : stones.GetAllSkillStones())
        count +=
            SkillStoneHelper::CanEnhance(stone) + stone->CanAscend(true) + stones.IsFirstHighestAscendStone(*stone);
    return count;
}

// Handles the inventory message of a login with 5,000 extra items, 1,250 of each kind. The message
// is built beforehand, so only its handling is timed.
BENCH("account_login_5000_ms", "ms") {
    TestGame game(TestAccount::Advanced);
    const protocol::AnyMessage inventory(InventoryWith(5000));
    return bench::Fastest(5, [&] { ApplyInventory(inventory); }) * 1000;
}

// Adds 100 rewards to an account that already holds 5,000 extra items: 25 each of tokens, fodder,
// weapons and stones.
BENCH("grant_100_items_ms", "ms") {
    TestGame game(TestAccount::Advanced);
    ApplyInventory(protocol::AnyMessage(InventoryWith(5000)));
    // Far above the inventory's generated uids, which end at 5999. Each round uses up 50 more, so
    // no weapon or stone is granted twice.
    int64_t uid = 100000;
    double best = 1e9;
    for (int round = 0; round < 10; round++) {
        std::vector<protocol::Stuff> rewards;
        // The reference points into the vector and is only good until the next call, which may
        // move the elements. The callers use it at once.
        const auto add = [&](GoodsType type, int32_t id) -> protocol::Stuff& {
            return rewards.emplace_back(protocol::Stuff{.Type = static_cast<int32_t>(type), .Id = id, .Num = 1});
        };
        for (int i = 0; i < 25; i++) {
            add(GoodsType::Token, 2);
            add(GoodsType::Fodder, i % 4 + 1);
            add(GoodsType::Weapon, 1).Weapon = WeaponRecord(uid++);
            add(GoodsType::SkillStone, 1).SkillStone = StoneRecord(uid++);
        }
        const auto grant = [&] {
            SettlementController::Instance().AddStuffs(StuffTranslator::ToGamePlay(rewards), {});
        };
        // Measured once per round, because a repeated call would grant the same uids again. The
        // conversion to game items is included.
        best = std::min(best, bench::Fastest(1, grant));
        // Lets the effects of this grant finish outside the measurement, before the next round.
        game.Settle();
    }
    return best * 1000;
}

// Compares the same checks with ten times the generated items. A result near 10 means that the
// cost grows in step with the inventory, one near 1 that it hardly depends on it.
BENCH("improvable_5000_vs_500", "x") {
    TestGame game(TestAccount::Advanced);
    // Replaces the inventory before timing, so only the checks count.
    const auto secondsWith = [](int count) {
        ApplyInventory(protocol::AnyMessage(InventoryWith(count)));
        return bench::Fastest(30, [] { bench::Keep(CountImprovable()); });
    };
    const double few = secondsWith(500);
    return secondsWith(5000) / few;
}

// The slowest of: opening a bag with all items, re-sorting it for another filter, and picking a target.
BENCH("bag_open_5000_ms", "ms") {
    TestGame game(TestAccount::Advanced);
    ApplyInventory(protocol::AnyMessage(InventoryWith(10000))); // every other one is a weapon or a stone
    using AscendBag = platform::ui::SkillStoneCultivation::UI_AscendBag;
    // Closing first makes each round open the view anew. The last round leaves it open for the two
    // measurements below.
    const double open = bench::Fastest(5, [] {
        UIManager::Instance().Close<client::AscendMainView>();
        AscendMainView::Show(AscendPart::Weapon);
    });
    AscendBag& bag = *dynamic_cast<AscendBag*>(game.Find("AscendMainView/Bag"));
    // Of the 10,000 items, 2,500 are weapons and 2,500 are stones, so the list must hold both
    // kinds. A shorter list would give a time that looks good but means nothing.
    if (bag.CurrentStuffList().size() < 5000) throw std::runtime_error("the bag lists too few items");
    const auto all = bag.m_BtnFilter->m_ListFilterPanel;
    const double filter = bench::Fastest(5, [&] { all->GetChildAt(0)->OnClick().Call(); });
    // The target is unloaded first, so that each round picks one from the same starting point.
    const double pick = bench::Fastest(5, [&] {
        bag.UnloadTargetAscendItem();
        bag.m_ListBag->GetItem(0)->FireClick();
    });
    // The steps are measured separately, so the result is the worst single wait and not their sum.
    return 1000 * std::max({open, filter, pick});
}

// Opens the hero's weapon bag with 5,000 weapons, including sorting.
BENCH("ability_bag_5000_ms", "ms") {
    TestGame game(TestAccount::Advanced);
    ApplyInventory(protocol::AnyMessage(InventoryWith(20000)));
    return 1000 * bench::Fastest(5, [] { AbilityFocusView::Show(1, AscendPart::Weapon); });
}

// One tap on a material, with 5,000 pieces for the same slot.
BENCH("strengthen_tap_5000_ms", "ms") {
    TestGame game(TestAccount::Advanced);
    // A quarter of the items is equipment, all copied from one piece, which is why the 5,000 share
    // a slot.
    ApplyInventory(protocol::AnyMessage(InventoryWith(20000)));
    EquipmentStrengthenView::Show(*EquipmentBagController::Instance().GetOwnAllEquip().back());
    game.Settle();
    // Sends the refresh command directly instead of tapping an element. The view was opened and
    // settled before, so that isn't timed.
    return 1000 * bench::Fastest(5, [] {
               EquipmentBagController::Instance().SendCmd(framework::UICMD::RefreshEquipStrengthenInfo);
           });
}

// The bag's page of weapons: opening it, or sorting it by level.
BENCH("weapon_bag_5000_ms", "ms") {
    TestGame game(TestAccount::Advanced);
    ApplyInventory(protocol::AnyMessage(InventoryWith(20000))); // every fourth one is a weapon
    // The package has to be loaded before a component can be created from it.
    UIPackageManager::Instance().AddPackageWithDependency("Knapsack");
    const Ref<platform::ui::Component> made = platform::ui::Package::Create("Knapsack", "PageWeapon");
    const auto page = made->As<platform::ui::Knapsack::UI_PageWeapon>();
    // The page is used on its own, without the bag's window, so this function has to initialise it
    // and take it down itself.
    platform::ui::Root::Inst().AddChild(made);
    const double open = bench::Fastest(5, [&] {
        page->Init();
        page->RefreshView();
    });
    // Runs the click handler of the level entry, with the page still filled from the last opening.
    const double sort = bench::Fastest(5, [&] { page->m_BtnSort->m_Level->OnClick().Call(); });
    page->UnInit();
    page->Dispose();
    return 1000 * std::max(open, sort);
}

} // namespace
