#include "client/features/heroes/ascension/QuickAscension.h"

#include "base/EngineLog.h"
#include "client/features/heroes/ascension/AscendWrapper.h"
#include "client/features/heroes/ascension/AscensionEvents.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/ui/common/MessageBoxView.h"

#include <algorithm>

namespace client {

namespace {

// One failing request must not hide the results of the others.
Task<QuickAscendResult> ResultOrNothing(Task<QuickAscendResult> request) {
    try {
        co_return co_await std::move(request);
    } catch (const std::exception& failure) {
        EngineLog::Error(std::string("A quick ascension failed: ") + failure.what());
    }
    co_return QuickAscendResult();
}

void Append(StuffData::Stuffs& all, const StuffData::Stuffs& more) {
    all.insert(all.end(), more.begin(), more.end());
}

StuffData::Stuffs OwnedItems() {
    StuffData::Stuffs items;
    for (const auto& weapon : WeaponController::Instance().Owned().All()) items.emplace_back(weapon);
    for (const auto& stone : SkillStoneController::Instance().Owned().All()) items.emplace_back(stone);
    return items;
}

Task<> AscendAll() {
    SkillStoneController& stones = SkillStoneController::Instance();
    StuffData::Stuffs used = OwnedItems();
    stones.SendCmd(UICMD::PlaySkillStoneQuickAscendAnim);
    // All four are on their way before the first is awaited.
    auto smashRequest = ResultOrNothing(stones.RequestQuickAscend(config::SkillStoneType::Smash));
    auto specialRequest = ResultOrNothing(stones.RequestQuickAscend(config::SkillStoneType::Special));
    auto weaponRequest = ResultOrNothing(WeaponController::Instance().RequestQuickAscendWeapon());
    auto amuletRequest = ResultOrNothing(stones.RequestQuickAscend(config::SkillStoneType::Amulet));
    const QuickAscendResult smash = co_await std::move(smashRequest);
    const QuickAscendResult special = co_await std::move(specialRequest);
    const QuickAscendResult weapons = co_await std::move(weaponRequest);
    const QuickAscendResult amulets = co_await std::move(amuletRequest);

    StuffData::Stuffs ascended;
    for (const auto* result : {&weapons, &smash, &special, &amulets}) Append(ascended, result->Ascended);
    StuffData::Stuffs returned;
    for (const auto* result : {&smash, &special, &weapons, &amulets}) Append(returned, result->Returned);
    const StuffData::Stuffs left = OwnedItems();
    std::erase_if(used, [&](const Ref<StuffData>& item) { return std::ranges::count(left, item->UID, &StuffData::UID); });
    stones.SendCmd(UICMD::GotQuickAscendResult, ascended, returned, used);
}

// Quick ascension uses up copies of what it ascends, so these are as precious as the item itself. One of each kind.
template <class Controller>
void AppendUsedUp(StuffData::Stuffs& all, const Controller& controller) {
    const std::vector<int64_t> worn = controller.WornUIDs();
    for (const auto& item : controller.Owned().All())
        if (item->AscendID <= config::Global::Define()->AutoAscendMaxID && item->Needs().Num > 0 &&
            controller.Owned().Index().CanQuickAscend(item->Key(), item->Needs(), worn) &&
            std::ranges::none_of(all, [&](const auto& other) { return other->Name() == item->Name(); }))
            all.push_back(item);
}

} // namespace

void QuickAscension::AscendItems() {
    const Action ascend = [] { AscendAll().Detach(); };
    StuffData::Stuffs used;
    AppendUsedUp(used, WeaponController::Instance());
    AppendUsedUp(used, SkillStoneController::Instance());
    const std::string expensive = NamesOfExpensive(used);
    if (expensive.empty()) return ascend();
    MessageBoxView::Show(config::MessageType::ExpensiveStuffInAscendCostList, ascend, {}, expensive);
}

} // namespace client
