// Players ask friends for an item. The friend who gives it gets a small reward.
#include "sandbox/Answers.h"
#include "sandbox/Players.h"
#include "sandbox/rules/Activities.h"
#include "sandbox/rules/Inventory.h"
#include "sandbox/rules/Neighbours.h"
#include "sandbox/rules/Social.h"

#include "base/Text.h"
#include "config/enums/ActivityModule.h"
#include "config/records/FriendGiftsAndDemandsDefine.h"

#include <algorithm>

namespace sandbox {

using config::ActivityModule;

namespace {

// Received uses this as the amount of a single goods entry, so the asking player gets 5 while Take
// removes just 1 from the friend.
constexpr int32_t AskedFor = 5; // a friend gives one, the game adds the others

// Stored in the form sent to the client, except that indices start at 1: 0 means no request.
struct Demand {
    // Empty when the activity isn't running. The handlers test it before they use the name.
    base::Maybe<const config::FriendGiftsAndDemandsDefine> config;
    std::string name;
};
// The name is the key of the stored record. It depends only on the activity, so a gift finds the
// friend's request under the same key as the giver's own.
Demand Find(int32_t id) {
    if (!IsRunning(ActivityModule::FriendGiftsAndDemands, id)) return {};
    return {Tables().GetFriendGiftsAndDemandsByID(id), ProgressName(ActivityModule::FriendGiftsAndDemands, id)};
}

std::string GiftsToday(int32_t id) {
    return base::Format("gifts {0}", id);
}
std::string DemandsToday(int32_t id) {
    return base::Format("demands {0}", id);
}

// Simulated neighbours always have a request.
void AskAgain(Account& neighbour, const Demand& demand) {
    // An open request stays as it is, so repeated calls show the same wish. A new one is drawn if
    // there is none or the last one was fulfilled.
    GetGiftsDemandsInfoS2C& theirs = neighbour.Change<GetGiftsDemandsInfoS2C>(demand.name);
    if (theirs.DemandIndex == 0 || theirs.DemandCanReceive)
        theirs = {.DemandIndex = DrawBetween(1, demand.config->DemandsGoodsID.Count())};
}

// The index counts from 0 here, so callers subtract 1 from the stored one.
GoodsList Received(const config::FriendGiftsAndDemandsDefine& config, int32_t index) {
    return {{config.DemandsGoodsType[index], config.DemandsGoodsID[index], AskedFor}};
}

} // namespace

LEFT_IN_MODULE(FriendGiftsAndDemands) {
    auto& own = account.Change<GetGiftsDemandsInfoS2C>(progress);
    // Read directly from the tables, because Find returns nothing once the activity has stopped
    // running.
    const auto config = Tables().GetFriendGiftsAndDemandsByID(held.module);
    // Only a gift that was made but not collected is handed over. An unanswered request just
    // disappears with the reset below.
    if (config && own.DemandCanReceive && own.DemandIndex > 0)
        std::ranges::copy(Received(*config, own.DemandIndex - 1), std::back_inserter(left));
    own = {};
}

ANSWER(GetGiftsDemandsInfo) {
    const Demand demand = Find(request.Id);
    if (!demand.config) return Code::GiftsDemandsNotOpen;
    GetGiftsDemandsInfoS2C& own = account.Change<GetGiftsDemandsInfoS2C>(demand.name);
    const auto& friends = account.Get<GetFriendInfoS2C>().Friends;
    // One neighbour among the friends is enough to fulfil the player's own request. This happens
    // when the information is fetched, not when the request is published.
    if (own.DemandIndex > 0 && std::ranges::any_of(friends, IsNeighbour, &PlayerInfo::Id)) own.DemandCanReceive = true;
    reply.TodayGiftsNum = account.CountToday(GiftsToday(request.Id));
    reply.TodayDemandsNum = account.CountToday(DemandsToday(request.Id));
    // A stored 3 is sent as 2, and a stored 0 as -1.
    reply.DemandIndex = own.DemandIndex - 1;
    reply.DemandCanReceive = own.DemandCanReceive;
    for (const PlayerInfo& one : friends) {
        if (IsNeighbour(one.Id)) AskAgain(*Players::Instance().Find(one.Id), demand);
        const auto& theirs = Players::Instance().Find(one.Id)->Get<GetGiftsDemandsInfoS2C>(demand.name);
        if (theirs.DemandIndex > 0 && !theirs.DemandCanReceive) reply.FriendDemands[one.Id] = theirs.DemandIndex - 1;
    }
    return Code::Success;
}

ANSWER(GiftsDemandsPublish) {
    const Demand demand = Find(request.Id);
    if (!demand.config) return Code::GiftsDemandsNotOpen;
    if (request.Index < 0 || request.Index >= demand.config->DemandsGoodsID.Count()) return Code::ParamError;
    GetGiftsDemandsInfoS2C& own = account.Change<GetGiftsDemandsInfoS2C>(demand.name);
    // IsChange must agree with the stored state: true replaces an open request, false makes a new
    // one. A fulfilled request has to be collected first.
    if (own.DemandCanReceive || (own.DemandIndex > 0) != request.IsChange) return Code::GiftsDemandsDemandUnfinished;
    // This only reads the count, which GiftsDemandsReceive raises. Changing an open request
    // therefore uses up nothing.
    if (account.CountToday(DemandsToday(request.Id)) >= demand.config->MaxDailyDemandsNum)
        return Code::GiftsDemandsDemandsNumLimit;
    own.DemandIndex = request.Index + 1;
    return Code::Success;
}

ANSWER(GiftsDemandsGift) {
    const Demand demand = Find(request.Id);
    if (!demand.config) return Code::GiftsDemandsNotOpen;
    Account* other = AreFriends(account, request.PlayerId) ? Players::Instance().Find(request.PlayerId) : nullptr;
    if (!other) return Code::ParamError;
    GetGiftsDemandsInfoS2C& theirs = other->Change<GetGiftsDemandsInfoS2C>(demand.name);
    if (theirs.DemandCanReceive) return Code::GiftsDemandsHasBeenGift;
    // The friend may have changed the request since the list was sent, so the index must still
    // match. The match also keeps it within the lists used below, because stored indices were
    // checked or drawn in that range.
    if (theirs.DemandIndex == 0 || theirs.DemandIndex - 1 != request.Index) return Code::ParamError;
    if (account.CountToday(GiftsToday(request.Id), 1) > demand.config->MaxDailyGiftsNum)
        return Code::GiftsDemandsGiftsNumLimit;
    if (!Take(account, demand.config->DemandsGoodsType[request.Index], demand.config->DemandsGoodsID[request.Index], 1))
        return Code::GiftsDemandsGoodsNotEnough;
    theirs.DemandCanReceive = true;
    reply.Rewards = Give(account, {Of(Token::Gold, 100)});
    return Code::Success;
}

ANSWER(GiftsDemandsReceive) {
    const Demand demand = Find(request.Id);
    if (!demand.config) return Code::GiftsDemandsNotOpen;
    GetGiftsDemandsInfoS2C& own = account.Change<GetGiftsDemandsInfoS2C>(demand.name);
    if (!own.DemandCanReceive) return Code::GiftsDemandsCannotReceive;
    // DemandCanReceive is only set where a request exists, so the index can't become -1. It must
    // be read before the reset on the next line.
    reply.Rewards = Give(account, Received(*demand.config, own.DemandIndex - 1));
    own = {};
    account.CountToday(DemandsToday(request.Id), 1);
    return Code::Success;
}

} // namespace sandbox
