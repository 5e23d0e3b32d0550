// The timed offers that the server has opened for the player.
//
//   const OfferTime time = TriggerGiftController::Instance().GetCD(commodity->ID);
//   if (time.IsRunning && !time.IsForever) ShowCountdown(time.EndTime);
#pragma once

#include "client/features/shop/offers/TriggerGift.h"
#include "framework/mvc/BaseController.h"
#include "protocol/Code.h"

#include <memory>
#include <set>

namespace config {
enum class GiftBagTriggerOccasion : int32_t;
}
namespace protocol {
struct GiftTriggerS2C;
struct TriggerGiftDataList;
} // namespace protocol

namespace client {

class Requests;
class TriggerGiftModel;

class TriggerGiftController final : public BaseController<TriggerGiftController> {
public:
    TriggerGiftController();
    ~TriggerGiftController() override;

    void InitByTriggerGiftsData(const protocol::TriggerGiftDataList& data);
    void OnReceivedTriggerGift(const protocol::GiftTriggerS2C& push);
    // `onBegun` runs only on success, and is dropped otherwise.
    // Refusals aren't told: the player only waits for an answer if `onRefused` is set.
    void RequestTriggerGiftBeginTimer(int32_t id, Action onBegun, Delegate<void(protocol::Code)> onRefused = {});
    // For occasions that the server can't see by itself. It answers with a push if a gift opens.
    void ReqTriggerGiftOccasion(config::GiftBagTriggerOccasion occasion);
    // Adds the occasion that the player's choice of this item for an ascension is, if a gift may open for it.
    static void TryTriggerAmuletAscendGiftBag(const StuffData& chosen,
                                              std::set<config::GiftBagTriggerOccasion>& willTriggerOccasions);

    // --- gifts
    Maybe<TriggerGift> TryGetTriggerGift(int32_t id) const;
    // The first of the kind.
    Maybe<TriggerGift> GetTriggerGift(config::AutoEjectType kind) const;
    Maybe<TriggerGift> GetTriggerGift(config::AutoEjectType kind, int32_t autoEjectValue) const;
    // Those whose countdown runs. They have an entry in the hall.
    std::vector<Ref<TriggerGift>> GetAllTriggerGift() const;
    bool IsActivated(int32_t id) const; // still on offer
    bool HasBeenActivated(int32_t id) const { return TryGetTriggerGift(id) != nullptr; }
    // Whether a gift of the kind is on offer.
    bool IsTriggered(config::AutoEjectType kind, bool skipSoldOut) const;
    // There are enough timed gifts to gather them in one entry.
    bool ShowTriggerGiftEntry() const;

    // --- commodities. One that no gift ever sold is on offer for ever.
    std::vector<int32_t> GetTriggerGiftIDsByCommodityID(int32_t commodityID) const;
    OfferTime GetCD(int32_t commodityID) const;
    bool IsShowInShop(int32_t commodityID) const;
    // A gift that sells it and whose countdown hasn't begun, or 0.
    int32_t GetNeedTriggerBeginGift(int32_t commodityID) const;

private:
    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;
    Ref<TriggerGift> UpdateTriggerGift(int32_t id, int64_t begin);
    static void AddAutoEject(TriggerGift& gift);

    Ref<TriggerGiftModel> model_;
    std::unique_ptr<Requests> requests_;
};

} // namespace client
