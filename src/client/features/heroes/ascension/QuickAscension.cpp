/*
 * Runs quick ascension in two stages: a local forecast of which items would be used up, then the
 * requests. AppendUsedUp groups the owned items by ID and plays the steps through on Piece
 * records, with TakeMaterials picking the copies; the items themselves stay unchanged. AskThenRun
 * puts a question if the forecast holds expensive ones. For weapons and stones AscendAll then
 * sends the requests and finds what is gone by comparing the owned items before and after, while
 * retinues are left to RetinueController.
 */
#include "client/features/heroes/ascension/QuickAscension.h"

#include "base/EngineLog.h"
#include "client/features/heroes/ascension/AscendWrapper.h"
#include "client/features/heroes/ascension/AscensionEvents.h"
#include "client/features/heroes/retinues/RetinueController.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"

#include <algorithm>
#include <map>

namespace client {

namespace {

// One failing request must not hide the results of the others.
Task<QuickAscendResult> ResultOrNothing(Task<QuickAscendResult> request) {
    try {
        // The task is a parameter by value, so this coroutine's frame owns it until the await is
        // over.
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
    // Has to be taken before the requests. The Refs also keep items alive that the controllers
    // drop later, so that the result can still show them.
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
    // Items whose UID is still owned are struck from the earlier list, which leaves the consumed
    // ones. With UIDs 1, 2, 3 before and 1 after, used ends as 2 and 3.
    const StuffData::Stuffs left = OwnedItems();
    std::erase_if(used,
                  [&](const Ref<StuffData>& item) { return std::ranges::count(left, item->UID, &StuffData::UID); });
    stones.SendCmd(UICMD::GotQuickAscendResult, ascended, returned, used);
}

// An owned item in a forecast.
struct Piece {
    Ref<StuffData> Item;
    int32_t Step = 0; // by then
    // Quick ascension lets those in use ascend first. It uses up no worn ones, and supporting ones last.
    enum { Spare, Supporting, Worn } Use = Spare;
    bool IsLocked = false;
    // A used-up piece stays in its vector, because pointers to its neighbours are held, but it
    // serves neither as target nor as material again.
    bool IsUsedUp = false;
};

// Worn is tested before Supporting, so a supporting retinue that also has an owner is not offered
// as material.
Piece PieceOf(const Ref<StuffData>& item) {
    const Ref<AscendWrapper> wrapper = AscendWrapper::Of(*item);
    const auto* retinue = dynamic_cast<const RetinueBase*>(item.Get());
    Piece piece{.Item = item, .Step = wrapper->AscendID(), .IsLocked = wrapper->IsLocked()};
    if (wrapper->Owner() || wrapper->IsUsed())
        piece.Use = Piece::Worn;
    else if (retinue && retinue->IsSupportRetinue())
        piece.Use = Piece::Supporting;
    return piece;
}

// Takes what the ascension of `target` uses up from the copies, or nothing if they don't suffice.
bool TakeMaterials(std::vector<Piece>& copies, const Piece& target, const AscensionNeeds& needs) {
    // Collects first and marks later: if three copies are needed and two are found, no flag has
    // changed.
    std::vector<Piece*> materials;
    for (const auto use : {Piece::Spare, Piece::Supporting})
        for (Piece& one : copies)
            if (std::ssize(materials) < needs.Num && &one != &target && one.Use == use && one.Step == needs.AscendID &&
                !one.IsLocked && !one.IsUsedUp)
                materials.push_back(&one);
    // A need below 1 counts as failure, so the forecast raises nothing without a cost.
    if (needs.Num < 1 || std::ssize(materials) < needs.Num) return false;
    for (Piece* material : materials) material->IsUsedUp = true;
    return true;
}

// What the server will use up of the items, which are of one type.
template <class Items>
void AppendUsedUp(StuffData::Stuffs& all, const Items& items, int32_t highestStep) {
    // Grouping by ID keeps copies of different items from feeding each other. The vectors must be
    // complete before the steps begin, since pointers into them are taken then.
    std::map<int32_t, std::vector<Piece>> kinds;
    for (const auto& item : items)
        if (item->IsConfigured()) kinds[item->Key().ID].push_back(PieceOf(item));
    for (auto& [id, copies] : kinds) {
        // Steps run upward so that the results of one can feed the next. If each takes two copies
        // of its own step, nine spare ones at step 1 give three at step 2, then one at step 3,
        // with eight used up.
        for (int32_t step = 1; step <= highestStep; step++) {
            // A copy at this step can answer IsMaxAscend and Needs even if no owned one stands
            // there.
            const Ref<StuffData> sample = AscendWrapper::Of(*copies.front().Item)->CopyAt(step, 1);
            const Ref<AscendWrapper> atStep = AscendWrapper::Of(*sample);
            if (!atStep || atStep->IsMaxAscend()) break;
            std::vector<Piece*> targets;
            for (Piece& one : copies)
                if (one.Step == step) targets.push_back(&one);
            std::ranges::stable_sort(targets, std::greater(), &Piece::Use);
            // An earlier target in this loop may have taken this one as material, hence the check.
            for (Piece* target : targets)
                if (!target->IsUsedUp && TakeMaterials(copies, *target, atStep->Needs())) target->Step++;
        }
        for (const Piece& one : copies)
            if (one.IsUsedUp) all.push_back(one.Item);
    }
}

void AskThenRun(const StuffData::Stuffs& used, const Action& ascend) {
    const std::string expensive = NamesOfExpensive(used);
    if (expensive.empty()) return ascend();
    MessageBoxView::Show(config::MessageType::ExpensiveStuffInAscendCostList, ascend, {}, expensive);
}

} // namespace

void QuickAscension::AscendItems() {
    const int32_t highest = config::Global::Define()->AutoAscendMaxID;
    StuffData::Stuffs used;
    // Both forecasts go into one list, so a single question covers weapons and stones.
    AppendUsedUp(used, WeaponController::Instance().Owned().All(), highest);
    AppendUsedUp(used, SkillStoneController::Instance().Owned().All(), highest);
    AskThenRun(used, [] { AscendAll().Detach(); });
}

void QuickAscension::AscendRetinues() {
    const RetinueController& retinues = RetinueController::Instance();
    StuffData::Stuffs used;
    AppendUsedUp(used, retinues.GetAllRetinueData(), config::Global::Define()->RetinueAutoAscendMaxID);
    // Holds the forecast by value, because the box may call it after this function has returned.
    // The warning about supporting retinues thus comes first and the question about expensive ones
    // second.
    const Action ask = [used] { AskThenRun(used, [] { RetinueController::Instance().RequestRetinueQuickAscend(); }); };
    if (!retinues.SimulateQuickAscend()) return ask();
    MessageBoxView::Show(config::MessageType::RetinueQuickAscendUseSupportRetinueWarning, ask);
}

} // namespace client
