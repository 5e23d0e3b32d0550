// A timed offer of one or more commodities. The server opens it after an event in the player's progress, and its
// countdown begins when the player first sees it.
#pragma once

#include "client/features/hall/autopopups/IAutoEject.h"
#include "client/features/shop/store/Commodity.h"
#include "config/enums/AutoEjectType.h"

#include <vector>

namespace config {
struct GiftBagTriggerDefine;
}

namespace client {

// How long something is still on offer.
struct OfferTime {
    bool IsRunning = false;
    bool IsForever = false; // a part of it has no limit
    int64_t EndTime = 0;    // of the part that ends first, in Unix seconds of game time; 0 if none has a limit
};

class TriggerGift final : public Object, public IAutoEject {
public:
    explicit TriggerGift(const config::GiftBagTriggerDefine& define);

    const int32_t ID;
    const config::GiftBagTriggerDefine& Define;
    int64_t LastTriggerBeginTimestamp = 0; // 0: the countdown hasn't begun
    bool IsFirstTriggered = false;         // its unlock show is still to come

    config::AutoEjectType Kind() const;
    // Those that the shops have now.
    std::vector<Ref<Commodity>> ShopCommodities() const;
    Maybe<Commodity> FirstCommodity() const;
    bool IsTriggered() const { return LastTriggerBeginTimestamp > 0; }
    bool HasTriggerDuration() const;
    // Running, with a commodity that isn't sold out.
    bool IsTriggeredEntry() const { return IsTriggered() && IsOnOffer(); }
    bool IsOnOffer() const;

    OfferTime GetCD(bool skipSoldOut = true) const;
    OfferTime CDOfCommodity(int32_t commodityID) const;

    // Opens the offer's window. `onClosed` runs when it closes, or at once if there is none.
    void OpenUI(Action onClosed = {});

    AutoEjectGroup Group() const override { return AutoEjectGroup::TriggerGift; }
    int32_t Priority() const override;
    int32_t PriorityID() const override { return ID; }
    std::string AutoEjectName() const override;
    bool CheckValid(HallNavItem page) const override;
    // Begins the countdown first, if need be.
    void Eject(ShowEnd end) override;

private:
    OfferTime CDOf(int index) const;
    // Sells a growth fund, whose own windows begin the countdown and record the pop-up.
    bool IsGrowthReward() const;
    void ShowPopup(const ShowEnd& end);
    void AfterPopup(const ShowEnd& end);
};

} // namespace client
