// Flies rewards to where they are kept: currencies to the top bar, other items to the bag. It plays the show queue's
// FlyStuffShowData.
//
//   FlyStuffEffect::Instance().PlayRewardEffect(rewards);        when the reward window closes
#pragma once

#include "client/features/items/fly/FlyLauncher.h"
#include "client/services/shows/ShowSystemRefactor.h"

#include <deque>

namespace client {

class FlyStuffEffect final : public engine::Singleton<FlyStuffEffect, engine::InClient> {
public:
    // Equal rewards fly together. Outside the hall the first is stored for later, and nothing flies.
    void PlayRewardEffect(const StuffData::Stuffs& rewardList);

private:
    using Flights = std::vector<Ref<FlyStuffShowData>>;
    struct Waiting {
        Ref<FlyStuffShowData> data;
        ShowEnd end;
    };

    void OnInitialize() override;
    void OnDataArrived(FlyStuffShowData& data, DataOperator op, const ShowEnd& end);
    void RemoveAll();
    void StartNext();
    void FlyToBag(const Flights& flights);
    void FlyToShownBag();

    std::deque<Waiting> showDataQueue_;
    Flights awaitingBag_;      // until the bag button has slid in
    double nextStartTime_ = 0; // real seconds since the start
    FlyLauncher launcher_;
    OwnerScope scope_;
};

} // namespace client
