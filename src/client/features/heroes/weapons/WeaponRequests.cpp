// The requests of WeaponController. Replies are applied in callbacks that belong to the controller, so they take effect
// even if the window that awaits them has closed.
#include "base/Logger.h"
#include "client/analytics/LogReporterManager.h"
#include "client/features/heroes/ascension/AscendWrapper.h"
#include "client/features/heroes/ascension/views/AscendResultViews.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/heroes/weapons/WeaponEvents.h"
#include "client/features/heroes/weapons/WeaponHelper.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/LevelCost.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/guide/GuideController.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/services/GrowthSound.h"
#include "client/services/Requests.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/enums/QuestOccasion.h"
#include "config/records/HeroDefine.h"
#include "config/records/WeaponDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/ModelEvent.h"

namespace client {

using config::ItemChangeReason;
using protocol::MessageID;

namespace {

// Needs a weapon whose config row exists, as the fodder in which its levels are paid is read from
// it.
LevelCosts LevelCostsOf(const Weapon& weapon) {
    return LevelCosts::OfWeapon(weapon.WeaponDefine()->GrowCostFodderID);
}

} // namespace

// Equips the weapon once the server agrees. If another hero wears it, the two heroes swap weapons,
// and a swap that can't work is refused here with a tip. An unknown hero or weapon ends the call
// silently. The callback runs only after a successful reply, from TakeOn.
void WeaponController::RequestTakeOnWeapon(int32_t heroID, int64_t weaponUID, Action callback) {
    const Maybe<HeroData> hero = HeroController::Instance().GetHeroData(heroID);
    const Maybe<Weapon> weapon = GetWeaponByUid(weaponUID);
    if (!hero || !weapon) return;
    // Tested before sending: afterwards the server would already have swapped the weapons.
    if (const Maybe<HeroData> other = weapon->EquippedHero(); other && other.Get() != hero.Get()) {
        const Ref<Weapon> given = hero->CurEquippedWeapon();
        // The other hero would receive this weapon in exchange, so the swap fails if there is none
        // to give or if that hero can't wear its type.
        if (!given || !other->HeroCfg()->WearWeaponType.Contains(given->WeaponType()))
            return MessageBoxView::ShowTips(config::MessageType::ExchangeWeaponFailForOppositeHeroCantEquip,
                                            other->Name(), given ? given->Name() : "");
    }
    // Captures ids instead of objects, since the hero or the weapon may have changed by the time
    // the reply arrives. TakeOn looks both up again.
    const auto receive = [=, this](const auto& reply) {
        if (reply) TakeOn(heroID, weaponUID, callback);
    };
    requests_->Ask<MessageID::WeaponTakeOn>({.HeroId = heroID, .WeaponUid = weaponUID}, receive);
}

// The change is applied at once. Only its announcement waits for the quests, whether or not their sync succeeds.
void WeaponController::TakeOn(int32_t heroID, int64_t weaponUID, const Action& callback) {
    const Maybe<HeroData> hero = HeroController::Instance().GetHeroData(heroID);
    const Maybe<Weapon> weapon = GetWeaponByUid(weaponUID);
    if (!hero || !weapon) return;
    // Read before either hero is changed, because equipping the new weapon overwrites it.
    const Ref<Weapon> given = hero->CurEquippedWeapon();
    // If A wears w1 and takes w2 from B, B gets w1 first and then A gets w2. The wearer must be
    // asked for before the weapon moves to A. If the hero already wears this weapon, both calls
    // set the same one and nothing changes.
    if (const Maybe<HeroData> other = weapon->EquippedHero()) other->SetCurEquippedWeapon(given);
    hero->SetCurEquippedWeapon(weapon);
    GuideController::Instance().AddWeaponTakeOnTimes(weapon->Quality());

    const auto announce = [=, this] {
        SendCmd(UICMD::OnWeaponBagChange, true);
        model_->SendEvent(ModelEvent::OnEquipmentChanged);
        if (callback) callback();
        GuideManager::Trigger(GuideOccasion::WeaponReplaced);
        GuideManager::Trigger(GuideOccasion::UIChanged);
    };
    QuestController::Instance().RequestSyncQuest(config::QuestOccasion::WeaponReplacement, announce, announce);
}

// --- strengthening

void WeaponController::RequestStrengthenWeapon(int64_t weaponUID, bool isQuick, Action onSuccess) {
    const auto receive = [=, this](const auto& reply) {
        // Tested before failure, so that a duplicate is neither logged as an error nor paid for
        // again. It doesn't run onSuccess either.
        if (reply.IsDuplicate) return;
        if (!reply) {
            LogReporterManager::Instance().ReportLog();
            return;
        }
        const Ref<Weapon> weapon = GetWeaponByUid(weaponUID).Get();
        if (!weapon) return;
        // Comes before the quest sync, the callback and the events, so that they see the new level
        // and the reduced stock.
        const int32_t levels = PayLevels(*weapon, isQuick);
        PlayGrowthSound(GrowthOf(levels));
        // Counts levels, not requests: a quick strengthening from 10 to 13 adds 3.
        GuideController::Instance().WeaponStrengthenTimes() += levels;
        QuestController::Instance().RequestSyncQuest(config::QuestOccasion::WeaponStrengthen);
        if (onSuccess) onSuccess();
        EventDispatcher::TriggerEvent(EventDef::AfkRateChanged);
        EventDispatcher::TriggerEvent(EventDef::StrengthenWeapon);
        SendCmd(UICMD::OnHeroAttributeChanged);
        GuideManager::Trigger(GuideOccasion::StrengthenWeaponSuccess);
    };
    requests_->Ask<MessageID::WeaponStrengthen>({.Uid = weaponUID, .IsQuick = isQuick}, receive,
                                                {.failureLog = "武器Strengthen失败, code: {0}"});
}

// The reply has no body, so the client repeats the server's computation. Returns the levels gained.
int32_t WeaponController::PayLevels(Weapon& weapon, bool isQuick) {
    const LevelCosts costs = LevelCostsOf(weapon);
    const int32_t from = weapon.StrengthenLevel;
    // The target must be computed before gold and fodder are deducted. A quick request goes as far
    // as the player can pay, up to the cap at the local player's level: from level 10 with enough
    // for three levels it reaches 13, pays Between(10, 13) and returns 3. A single step isn't
    // compared with the cap here, since the server has already accepted it.
    const int32_t to = isQuick ? costs.AffordableLevel(from, WeaponHelper::MaxStrengthenLevel(0)) : from + 1;
    const LevelCost cost = costs.Between(from, to);
    // On the quick path the new level is in place while the cost is deducted; a single step keeps
    // the old level until both deductions are done.
    if (isQuick) weapon.StrengthenLevel = to;
    TokenController::Instance().UseToken(config::Token::Gold, cost.Gold, ItemChangeReason::Other);
    FodderController::Instance().Cost(weapon.WeaponDefine()->GrowCostFodderID, cost.FodderNum, ItemChangeReason::Other);
    weapon.StrengthenLevel = to;
    return to - from;
}

// --- ascension

void WeaponController::RequestAscendWeapon(int64_t uid, const std::vector<int64_t>& costUIDList,
                                           const std::vector<Ref<Fodder>>& fodderList, Action onSuccess) {
    int32_t fodderNum = 0;
    // The sum is formed in 64 bits and clamped after each addition, so large stacks can't overflow
    // the 32-bit count that is sent.
    for (const Ref<Fodder>& fodder : fodderList) fodderNum = ClampItemCount(int64_t{fodderNum} + fodder->Num);
    const auto receive = [=, this](const auto& reply) {
        if (reply.IsDuplicate) return;
        if (!reply) {
            LogReporterManager::Instance().ReportLog();
            return;
        }
        const StuffData::Stuffs returned = StuffTranslator::ToGamePlay(reply->Recycle);
        SettlementController::Instance().AddStuffs(returned, ItemChangeReason::Other);
        const Ref<Weapon> weapon = GetWeaponByUid(uid).Get();
        // Must come before AscendID is raised: Needs() reads the current step, and afterwards it
        // would name the fodder of the next one.
        if (weapon && fodderNum > 0)
            FodderController::Instance().Cost(weapon->Needs().FodderID, fodderNum, ItemChangeReason::Other);
        // The materials are removed even if the ascended weapon is no longer owned, because the
        // server has already consumed them.
        for (const int64_t material : costUIDList) RemoveWeapon(material, ItemChangeReason::WeaponAscendConsume);
        // Clears the marks of the consumed weapons and of the ascended one.
        std::vector<int64_t> seen = costUIDList;
        seen.push_back(uid);
        marks_.Unset(seen);
        if (!weapon) return;
        // Goes through the container instead of writing the field, so that the container learns of
        // the change.
        model_->Weapons.SetAscendID(*weapon, weapon->AscendID + 1);
        // The returned items are shown from the callback of the result view. The list is captured
        // by value because it outlives this reply handler.
        WeaponAscendAttrView::Show(
            uid, [returned] { RewardFlow::Show(returned, {}, RewardFlow::Window::ReturnRecycleResource2); });
        QuestController::Instance().RequestSyncQuest(config::QuestOccasion::WeaponAscend);
        QuestController::Instance().RequestSyncQuest(config::QuestOccasion::WeaponStrengthen);
        QuestController::Instance().RequestSyncQuest(config::QuestOccasion::WeaponObtain);
        if (onSuccess) onSuccess();
        EventDispatcher::TriggerEvent(EventDef::AfkRateChanged);
        SendCmd(UICMD::OnHeroAttributeChanged);
        SendCmd(UICMD::OnWeaponBagChange);
    };
    requests_->Ask<MessageID::WeaponAscend>({.Uid = uid, .CostWeaponUids = costUIDList, .FodderNum = fodderNum},
                                            receive, {.failureLog = "武器Ascend失败,code={0}"});
}

// The task completes on each path, so a caller that awaits it can't hang: with a default result if
// no weapon can ascend or the request fails, otherwise with the ascended weapons and the returned
// items.
Task<QuickAscendResult> WeaponController::RequestQuickAscendWeapon() {
    const TaskSource<QuickAscendResult> result;
    const auto receive = [=, this](const auto& reply) {
        if (!reply) return result.Complete(QuickAscendResult());
        const StuffData::Stuffs returned = StuffTranslator::ToGamePlay(reply->Recycle);
        SettlementController::Instance().AddStuffs(returned, ItemChangeReason::Other);
        // A reply without the list doesn't mean that every weapon was used up.
        if (!reply->Weapon) GAME_ERROR("The reply to a quick ascension lists no weapons.");
        const StuffData::Stuffs ascended = reply->Weapon ? ApplyQuickAscension(*reply->Weapon) : StuffData::Stuffs();
        QuestController::Instance().RequestSyncQuest(config::QuestOccasion::WeaponObtain);
        result.Complete(QuickAscendResult{true, ascended, returned});
    };
    // Nothing is sent if no weapon qualifies; the task is then already complete when it is
    // returned.
    if (HasAnyWeaponCanQuickAscend())
        requests_->Ask<MessageID::WeaponQuickAscend>({}, receive, {.failureLog = "一键合成武器报错，Code:{0}"});
    else
        result.Complete(QuickAscendResult());
    return result.GetTask();
}

// Returns the ascended weapons.
StuffData::Stuffs WeaponController::ApplyQuickAscension(const protocol::WeaponData& after) {
    // Compares the owned weapons with the server's list. If 1, 2 and 3 are owned at step 3 and the
    // list holds just 1 at step 4, then 2 and 3 were consumed and 1 is replaced. Weapons that are
    // in the list but not owned are not added.
    std::vector<int64_t> deletedUIDs;
    WeaponList ascended;
    for (const auto& [uid, owned] : Owned().ByUID()) {
        const protocol::Weapon* record = after.Own.Find(uid);
        // Removal waits until the loop is over, since it would change the container being
        // iterated.
        if (!record) deletedUIDs.push_back(uid);
        // A record whose own id differs from its key is skipped but not treated as consumed. An
        // unchanged or lower step leaves the owned object alone.
        if (!record || record->Uid != uid || record->AscendLv <= owned->AscendID) continue;
        const Ref<Weapon> weapon = ToWeaponData(*record);
        // The weapon is a new object built from the record, so its slot has to be carried over
        // from the one it replaces.
        weapon->AfkSlotID = owned->AfkSlotID;
        if (weapon->IsConfigured()) ascended.push_back(weapon);
    }
    for (const int64_t uid : deletedUIDs) RemoveWeapon(uid, ItemChangeReason::WeaponAscendConsume);
    std::vector<int64_t> ascendedUIDs;
    for (const Ref<Weapon>& weapon : ascended) {
        // Put replaces the old object under the same unique id. AddWeapon would refuse it as
        // already owned.
        model_->Weapons.Put(*weapon);
        ascendedUIDs.push_back(weapon->UID);
    }
    marks_.Unset(ascendedUIDs);
    marks_.Unset(deletedUIDs);
    return {ascended.begin(), ascended.end()};
}

// --- resets

StuffData::Stuffs WeaponController::GetWeaponResetLevelReturnStuffDatas(const Weapon& weapon, bool containsWeapon) {
    // Works out what a reset would return without changing the weapon. At level 5 this is the cost
    // from 1 to 5. The optional weapon is a separate object at level 1, so it can be displayed
    // while the owned one keeps its level.
    if (!weapon.CanResetLevel()) return {};
    const LevelCosts costs = LevelCostsOf(weapon);
    StuffData::Stuffs stuffs = costs.AsStuffs(costs.Between(1, weapon.StrengthenLevel));
    if (containsWeapon)
        stuffs.push_back(
            Make<Weapon>(weapon.ID, weapon.UID, 1, weapon.AscendID, weapon.MorphLv(), weapon.IsLocked, false));
    // The weapon was appended last, so reversing puts it at the front.
    std::ranges::reverse(stuffs);
    return stuffs;
}

void WeaponController::RequestResetLevel(const Weapon& weapon) {
    // Keeps the unique id and not the reference, which may no longer be valid when the reply
    // arrives.
    const auto receive = [this, uid = weapon.UID](const auto& reply) {
        if (!reply) return;
        SendCmd(UICMD::OnActiveReturnMaterial);
        const Ref<Weapon> owned = GetWeaponByUid(uid).Get();
        if (owned) owned->StrengthenLevel = 1;
        StuffData::Stuffs returned = StuffTranslator::ToGamePlay(reply->Recycle);
        SettlementController::Instance().AddStuffs(returned, ItemChangeReason::Other);
        // Added after AddStuffs, so the weapon appears in the reward window without being granted
        // again.
        if (owned) returned.push_back(owned);
        returned = SortByCultivation(std::move(returned), config::GoodsType::Weapon);
        RewardFlow::Show(returned, {}, RewardFlow::Window::ReturnRecycleResource1);
        AnnounceReset();
    };
    requests_->Ask<MessageID::WeaponRecycle>({.Uid = weapon.UID, .Type = protocol::RecycleType::Strengthen}, receive,
                                             {.failureLog = "重置武器等级失败"});
}

void WeaponController::RequestResetQuality(const Weapon& weapon) {
    const auto receive = [this, uid = weapon.UID](const auto& reply) {
        if (!reply) return;
        SendCmd(UICMD::OnActiveReturnMaterial);
        StuffData::Stuffs returned = StuffTranslator::ToGamePlay(reply->Recycle);
        if (const Maybe<Weapon> owned = GetWeaponByUid(uid)) {
            // Quality() is read at the old step, so the weapon keeps its quality and loses only
            // the steps within it: if steps 5, 6 and 7 share one quality, a weapon at 7 goes back
            // to 5.
            model_->Weapons.SetAscendID(*owned, WeaponHelper::GetMinAscendIDAtAscendQuality(owned->Quality()));
            owned->StrengthenLevel = 1;
            returned.insert(returned.begin(), owned.Get()); // granting it again only raises its gain event
        }
        returned = SortByCultivation(std::move(returned), config::GoodsType::Weapon);
        RewardFlow::Show(returned, {}, RewardFlow::Window::ReturnRecycleResource1);
        SettlementController::Instance().AddStuffs(returned, ItemChangeReason::Other);
        // Covers the weapons handed back by the server as well as the reset one, which was put
        // into the list above.
        std::vector<int64_t> seen;
        for (const Ref<StuffData>& stuff : returned)
            if (stuff->Type == config::GoodsType::Weapon) seen.push_back(stuff->UID);
        marks_.Unset(seen);
        AnnounceReset();
    };
    requests_->Ask<MessageID::WeaponRecycle>({.Uid = weapon.UID, .Type = protocol::RecycleType::Ascend}, receive,
                                             {.failureLog = "重置武器品质失败"});
}

// The common end of both resets. Call it after the weapon has been changed, as listeners may read
// the new values at once.
void WeaponController::AnnounceReset() {
    SendCmd(UICMD::OnWeaponBagChange);
    EventDispatcher::TriggerEvent(EventDef::AfkRateChanged);
    SendCmd(UICMD::OnHeroAttributeChanged);
}

// Changes no state, so it can simply await the reply instead of applying it in a callback. An
// empty optional means that the request failed, while an empty list means that nothing would be
// returned.
Task<std::optional<StuffData::Stuffs>> WeaponController::RequestResetQualityPreviewStuff(int64_t uid) {
    const RequestOptions options{.failureLog = "请求武器降品预览信息出错,Code{0}", .guard = RequestGuard::None};
    const protocol::WeaponRecyclePreviewC2S request{.Uid = uid};
    const auto reply = co_await requests_->Ask<MessageID::WeaponRecyclePreview>(request, options);
    if (!reply) co_return std::nullopt;
    co_return StuffTranslator::ToGamePlay(reply->Recycle);
}

Task<bool> WeaponController::RequestResetMorphLv(int64_t uid) {
    const TaskSource<bool> result;
    const auto receive = [=, this](const auto& reply) {
        // A duplicate isn't logged as an error, but it still completes the task with false below.
        if (!reply && !reply.IsDuplicate) GAME_ERROR("重置武器{0}的幻化等级失败", uid);
        const Maybe<Weapon> weapon = GetWeaponByUid(uid);
        if (!reply || !weapon) return result.Complete(false);
        // Must be computed before the morph level is set to 0, because it depends on the levels
        // reached so far.
        const StuffData::Stuffs refund = weapon->MorphData().ResetRefund();
        weapon->SetMorphLv(0);
        SettlementController::Instance().AddStuffs(refund, ItemChangeReason::Other);
        SendCmd(UICMD::OnWeaponBagChange);
        result.Complete(true);
    };
    const Maybe<Weapon> weapon = GetWeaponByUid(uid);
    // A reset needs at least one morph level. Otherwise nothing is sent and the task completes
    // with false; the log then shows level 0 for a weapon that isn't owned.
    if (weapon && weapon->MorphLv() >= 1) {
        requests_->Ask<MessageID::WeaponMorphReset>({.Uid = uid}, receive);
    } else {
        GAME_ERROR("武器{0}幻化等级{1},无法重置幻化等级", uid, weapon ? weapon->MorphLv() : 0);
        result.Complete(false);
    }
    return result.GetTask();
}

} // namespace client
