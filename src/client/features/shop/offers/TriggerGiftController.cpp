/*
 * Keeps the gifts that the server has opened and tells for a gift or a commodity whether it is on
 * offer and for how long. The login data and the pushes both pass through UpdateTriggerGift, which
 * creates or updates the gift in the model, and then through AddAutoEject, which lets it pop up.
 * The countdown begins with RequestTriggerGiftBeginTimer, whose reply brings the begin time.
 * Queries by commodity first look in SoldByGifts, which tells a commodity whose gift has closed
 * from one that no gift sold.
 */
#include "client/features/shop/offers/TriggerGiftController.h"

#include "base/Logger.h"
#include "base/OrderedMap.h"
#include "battle/config/ConfigData.h"
#include "client/debug/LogTag.h"
#include "client/features/hall/autopopups/AutoEjectManager.h"
#include "client/features/hall/home/HallEntryEvents.h"
#include "client/features/heroes/stones/SkillStone.h"
#include "client/features/progress/guide/GuideResults.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/features/shop/giftbags/GiftBagAscendController.h"
#include "client/features/shop/offers/OfferEvents.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "client/services/NamedSteps.h"
#include "client/services/Requests.h"
#include "config/Global.h"
#include "config/enums/GiftBagTriggerOccasion.h"
#include "config/enums/SkillStoneType.h"
#include "config/records/GiftBagTriggerDefine.h"
#include "config/records/GlobalDefine.h"
#include "framework/event/EventDispatcher.h"
#include "network/PushMessageHandlers.h"

#include <algorithm>
#include <unordered_set>

namespace client {

class TriggerGiftModel final : public BaseModel {
public:
    OrderedMap<int32_t, Ref<TriggerGift>> Gifts;
    // Closing a gift leaves its commodities in here. If they were removed, GetCD and IsShowInShop
    // would take them for ordinary goods and offer them without a limit.
    std::unordered_set<int32_t> SoldByGifts; // commodities, also of gifts that are over

    void Reset() override {
        Gifts.clear();
        SoldByGifts.clear();
    }
};

MODEL(TriggerGiftModel)
CONTROLLER(TriggerGiftController)

NAMED_STEP_WITH(TriggerGiftController, InitByTriggerGiftsData, protocol::InitGameCommercialDataS2C) {
    if (data.TriggerGift) TriggerGiftController::Instance().InitByTriggerGiftsData(*data.TriggerGift);
}
PUSH_STEP(TriggerGiftController, OnReceivedTriggerGift, GiftTrigger)
GUIDE_RESULT(OpenTriggerGiftUI) {
    const auto gift = TriggerGiftController::Instance().TryGetTriggerGift(target);
    // A guide step may name a gift that has closed or run out. Then nothing opens.
    if (!gift) return;
    GAME_LOG_T("引导", "\t\t打开触发礼包界面：triggerGiftID: {0}, outOfDate: {1}", target, !gift->IsOnOffer());
    if (gift->IsOnOffer()) gift->OpenUI();
}

// The fresh model keeps model_ from being null until OnModuleInitialize fetches the registered
// one.
TriggerGiftController::TriggerGiftController()
    : model_(Make<TriggerGiftModel>()), requests_(std::make_unique<Requests>()) {}
// Defined here because the header only declares Requests, and unique_ptr needs the complete type
// to delete it.
TriggerGiftController::~TriggerGiftController() = default;

void TriggerGiftController::OnModuleInitialize() {
    // Callbacks of the requests write into model_, so earlier requests are cancelled before the
    // model is fetched.
    requests_->Cancel();
    model_ = GetModel<TriggerGiftModel>();
}

void TriggerGiftController::OnModuleUninitialize() {
    requests_->Cancel();
}

// --- what the server says

void TriggerGiftController::InitByTriggerGiftsData(const protocol::TriggerGiftDataList& data) {
    for (const auto& [id, record] : data.Data) {
        if (!record.IsTriggering) continue;
        const Ref<TriggerGift> gift = UpdateTriggerGift(id, record.LastTriggerBeginTimestamp);
        if (!gift) continue;
        // A gift whose countdown hasn't begun passes this test and the next, so even with priority
        // 0 it is queued unless it has popped up today. Once begun, priority 0 keeps it from
        // popping up again. Piggy banks are exempt, since AddAutoEject only sends an event for
        // them.
        if (gift->IsTriggered() && gift->Priority() == 0 && gift->Kind() != config::AutoEjectType::PiggyBank)
            GAME_LOG_T(LogTag::TriggerGift, "ID: {0}不会每日首次自动弹出", id);
        else if (gift->IsTriggered() && !gift->GetCD().IsRunning)
            GAME_LOG_T(LogTag::TriggerGift, "ID: {0} 已过期", id);
        else if (!AutoEjectManager::Instance().AutoEjectedToday(gift->AutoEjectName()))
            AddAutoEject(*gift);
    }
}

Ref<TriggerGift> TriggerGiftController::UpdateTriggerGift(int32_t id, int64_t begin) {
    // A known gift keeps its object and only gets the new begin, so the Refs that pop-ups hold see
    // the change. For a new id, the lookup adds an empty entry that is filled below.
    Ref<TriggerGift>& gift = model_->Gifts[id];
    if (!gift) {
        const auto define = battle::ConfigData().GetGiftBagTriggerByID(id);
        if (!define) {
            // Takes out the entry that the lookup has just added. Loops over Gifts use each one
            // without a null check, so no empty one may stay.
            model_->Gifts.Remove(id);
            return nullptr;
        }
        gift = Make<TriggerGift>(*define);
        for (const int32_t commodityID : define->ShopCommodityID) model_->SoldByGifts.insert(commodityID);
    }
    gift->LastTriggerBeginTimestamp = begin;
    return gift;
}

// A gift of kind None is on offer but doesn't pop up.
void TriggerGiftController::AddAutoEject(TriggerGift& gift) {
    if (gift.Kind() == config::AutoEjectType::PiggyBank) // it pops up by itself
        EventDispatcher::TriggerEvent(EventDef::PiggyBankOffered, gift.Define.AutoEjectValue);
    else if (gift.Kind() != config::AutoEjectType::None)
        AutoEjectManager::Instance().AddAutoEject(&gift, true);
}

void TriggerGiftController::OnReceivedTriggerGift(const protocol::GiftTriggerS2C& push) {
    GAME_LOG_T(LogTag::TriggerGift, "收到触发礼包, {0}", push.Id);
    if (push.IsClose) {
        // This Ref keeps the gift alive after its removal from the model, as RemoveAutoEject still
        // needs it. The closing event is sent before the removal, so listeners can still look the
        // gift up by its id.
        const Ref<TriggerGift> gift = TryGetTriggerGift(push.Id).Get();
        if (!gift) return GAME_ERROR("查询触发礼包失败, id: {0}", push.Id);
        AutoEjectManager::Instance().RemoveAutoEjectTimeRecord(gift->AutoEjectName()); // another round may pop up today
        EventDispatcher::TriggerEvent(EventDef::TriggerGiftClosed, gift.Get());
        model_->Gifts.Remove(push.Id);
        AutoEjectManager::Instance().RemoveAutoEject(gift.Get()); // the next round queues a gift of its own
        SendCmd(UICMD::RefreshHallViewEntryList);
        return;
    }
    // Begin 0 puts the gift back to a countdown that hasn't begun, also if the id is still known
    // from an earlier round.
    const Ref<TriggerGift> gift = UpdateTriggerGift(push.Id, 0);
    if (!gift) return;
    gift->IsFirstTriggered = true;
    EventDispatcher::TriggerEvent(EventDef::TriggerGiftOpened, gift.Get());
    // In another round, what was bought in the last one is on sale again.
    const std::vector<Ref<Commodity>> sold = gift->ShopCommodities();
    // A purchase count above 0 is left from the last round, so the shop's data is fetched again.
    // The views are refreshed only in the callback, when the new counts can be shown.
    const auto bought = std::ranges::find_if(sold, [](const auto& one) { return one->PurchaseCount > 0; });
    if (bought != sold.end())
        ShopController::Instance().RequestGetShopData((*bought)->ShopID, [this] {
            SendCmd(UICMD::RefreshShop);
            SendCmd(UICMD::RefreshHallViewEntryList);
        });
    // Comes after UpdateTriggerGift, so conditions that look for the gift find it in the model.
    UnlockManager::TriggerUnlockConditionChanged(config::UnlockConditionType::GiftBagTriggerIDActivation);
    UnlockManager::TriggerUnlockConditionChanged(config::UnlockConditionType::GiftBagTriggerIDActivated);
    // A gift of this kind is queued only in the callback of its reward request. The callback holds
    // a Ref, so the gift stays alive until then.
    if (gift->Kind() == config::AutoEjectType::GiftBagAscend)
        GiftBagAscendController::Instance().ReqCustomizedCommodityReward(gift->Define.AutoEjectValue,
                                                                         [gift] { AddAutoEject(*gift); });
    else
        AddAutoEject(*gift);
}

void TriggerGiftController::RequestTriggerGiftBeginTimer(int32_t id, Action onBegun,
                                                         Delegate<void(protocol::Code)> onRefused) {
    GAME_LOG_T(LogTag::TriggerGift, "请求触发礼包开始计时, {0}", id);
    // The reply comes after this method has returned, so the lambda copies both callbacks.
    requests_->Ask<protocol::MessageID::TriggerGiftBeginTimer>({.Id = id}, [=, this](const auto& reply) {
        // A duplicate runs neither callback. It is tested before success, so it isn't reported as
        // a refusal either.
        if (reply.IsDuplicate) return;
        if (!reply) {
            GAME_ERROR("请求触发礼包开始计时失败, code: {0} msg is NULL? {1}", reply.Code, reply.Get() == nullptr);
            return onRefused ? onRefused(reply.Code) : void();
        }
        // The begin is stored before onBegun runs, because TriggerGift::ShowPopup and what follows
        // it read the countdown.
        UpdateTriggerGift(reply->Id, reply->BeginTimestamp);
        if (onBegun) onBegun();
    });
}

void TriggerGiftController::ReqTriggerGiftOccasion(config::GiftBagTriggerOccasion occasion) {
    requests_->Ask<protocol::MessageID::TriggerGiftOccasion>({.OccasionType = static_cast<int32_t>(occasion)},
                                                             [](const auto&) {}, {.useMask = false});
}

void TriggerGiftController::TryTriggerAmuletAscendGiftBag(
    const StuffData& chosen, std::set<config::GiftBagTriggerOccasion>& willTriggerOccasions) {
    using Occasion = config::GiftBagTriggerOccasion;
    // Items that aren't skill stones give null here and are left out, as are stones of other
    // types.
    const auto* stone = dynamic_cast<const SkillStone*>(&chosen);
    if (!stone || stone->SkillStoneType() != config::SkillStoneType::Amulet) return;
    // Only 3 and 5 upwards have an occasion: 3 gives the first, 6 the second, and 2 or 4 add
    // nothing.
    if (stone->AscendID != 3 && stone->AscendID < 5) return;
    const Occasion occasion =
        stone->AscendID == 3 ? Occasion::ReadyAscendAmuletAscendID3 : Occasion::ReadyAscendAmuletAscendID5OrAbove;
    // A gift has two occasions, each with a condition of its own. The condition of one doesn't
    // count for the other, so each pair is tested as a whole.
    const auto mayOpen = [occasion](const config::GiftBagTriggerDefine& gift) {
        return (gift.Occasion == occasion &&
                UnlockManager::IsUnlocked(gift.TriggerCondition, gift.ConditionRelation)) ||
               (gift.Occasion1 == occasion &&
                UnlockManager::IsUnlocked(gift.TriggerCondition1, gift.ConditionRelation1));
    };
    // One matching gift is enough, and the set holds the occasion once however often it is added.
    if (std::ranges::any_of(battle::ConfigData().GiftBagTrigger, mayOpen)) willTriggerOccasions.insert(occasion);
}

// --- gifts

Maybe<TriggerGift> TriggerGiftController::TryGetTriggerGift(int32_t id) const {
    return model_->Gifts.GetOr(id).Get();
}

Maybe<TriggerGift> TriggerGiftController::GetTriggerGift(config::AutoEjectType kind) const {
    for (const auto& [id, gift] : model_->Gifts)
        if (gift->Kind() == kind) return gift.Get();
    return nullptr;
}

Maybe<TriggerGift> TriggerGiftController::GetTriggerGift(config::AutoEjectType kind, int32_t autoEjectValue) const {
    for (const auto& [id, gift] : model_->Gifts)
        if (gift->Kind() == kind && gift->Define.AutoEjectValue == autoEjectValue) return gift.Get();
    return nullptr;
}

std::vector<Ref<TriggerGift>> TriggerGiftController::GetAllTriggerGift() const {
    std::vector<Ref<TriggerGift>> gifts;
    for (const auto& [id, gift] : model_->Gifts) {
        // A piggy bank is listed even before its countdown begins, while other gifts have to be
        // begun and running. GetCD leaves out sold-out commodities, so a begun gift that is bought
        // up drops out of the list.
        const bool waits = gift->Kind() == config::AutoEjectType::PiggyBank && !gift->IsTriggered();
        if (waits || (gift->IsTriggered() && gift->GetCD().IsRunning)) gifts.push_back(gift);
    }
    return gifts;
}

bool TriggerGiftController::IsActivated(int32_t id) const {
    const auto gift = TryGetTriggerGift(id);
    // This doesn't ask whether the countdown has begun: a gift with an unsold commodity without a
    // limit is active from the moment it opens.
    return gift && gift->GetCD().IsRunning;
}

bool TriggerGiftController::IsTriggered(config::AutoEjectType kind, bool skipSoldOut) const {
    const auto gift = GetTriggerGift(kind);
    // With skipSoldOut false, a gift that is bought up still counts until its time runs out.
    return gift && (skipSoldOut ? gift->IsOnOffer() : gift->GetCD(false).IsRunning);
}

bool TriggerGiftController::ShowTriggerGiftEntry() const {
    const auto gifts = GetAllTriggerGift();
    const int64_t timed = std::ranges::count_if(gifts, [](const auto& gift) { return gift->HasTriggerDuration(); });
    // The test for an empty list matters if the configured number is 0: then 0 timed gifts would
    // be enough and an entry would show with nothing in it.
    return !gifts.empty() && timed >= config::Global::Define()->UITypeShowGiftBagNum;
}

// --- commodities

std::vector<int32_t> TriggerGiftController::GetTriggerGiftIDsByCommodityID(int32_t commodityID) const {
    std::vector<int32_t> ids;
    // Spares the walk over the gifts for goods that none of them sold.
    if (!model_->SoldByGifts.contains(commodityID)) return ids;
    for (const auto& [id, gift] : model_->Gifts)
        if (gift->Define.ShopCommodityID.Contains(commodityID)) ids.push_back(id);
    return ids;
}

OfferTime TriggerGiftController::GetCD(int32_t commodityID) const {
    if (!model_->SoldByGifts.contains(commodityID)) return {.IsRunning = true, .IsForever = true};
    // If several gifts sell the commodity, the one that lasts longest counts: ends at 1600 and
    // 2000 give 2000, and one without a limit wins at once. This is the reverse of
    // TriggerGift::GetCD, which takes the earliest end among the commodities of one gift. If the
    // gifts have closed or run out, the result is not running.
    OfferTime longest;
    for (const int32_t id : GetTriggerGiftIDsByCommodityID(commodityID)) {
        // The ids were just read from the same map, so the lookup can't give null, and the gift is
        // known to sell the commodity.
        const OfferTime one = TryGetTriggerGift(id)->CDOfCommodity(commodityID);
        if (one.IsForever) return one;
        if (one.IsRunning && one.EndTime > longest.EndTime) longest = one;
    }
    return longest;
}

bool TriggerGiftController::IsShowInShop(int32_t commodityID) const {
    if (!model_->SoldByGifts.contains(commodityID)) return true;
    for (const int32_t id : GetTriggerGiftIDsByCommodityID(commodityID)) {
        const TriggerGift& gift = *TryGetTriggerGift(id);
        if (!gift.IsTriggered()) return IsActivated(id);
        if (gift.CDOfCommodity(commodityID).IsRunning) return true;
    }
    // Reached if the gifts that sold it have closed, or if its time is over in each that is left.
    return false;
}

int32_t TriggerGiftController::GetNeedTriggerBeginGift(int32_t commodityID) const {
    for (const int32_t id : GetTriggerGiftIDsByCommodityID(commodityID))
        if (!TryGetTriggerGift(id)->IsTriggered() && IsActivated(id)) return id;
    // 0 stands for no such gift, so it can't serve as the id of a real one.
    return 0;
}

} // namespace client
