#include "sandbox/rules/Offers.h"

#include "sandbox/Answers.h"
#include "sandbox/Clock.h"
#include "sandbox/Commands.h"
#include "sandbox/rules/Pieces.h"
#include "sandbox/rules/Quests.h"
#include "sandbox/rules/SampleAccounts.h"
#include "sandbox/rules/Shops.h"
#include "sandbox/rules/Unlocks.h"

#include "base/Text.h"
#include "config/Global.h"
#include "config/enums/AutoEjectType.h"
#include "config/enums/GiftBagTriggerOccasion.h"
#include "config/records/FavorableCommentTriggerDefine.h"
#include "config/records/GiftBagAscendDefine.h"
#include "config/records/GiftBagTriggerDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/GrowthRewardDefine.h"
#include "config/records/PiggyBankDefine.h"
#include "config/records/SubscriptionServiceDefine.h"
#include "config/records/WeaponBaseDefine.h"

#include <algorithm>

namespace sandbox {

using config::GiftBagTriggerDefine;
using config::GiftBagTriggerOccasion;

// --- cards

namespace {

// The unclaimed days including today; the client calculates the same number.
int32_t UnclaimedDays(const Subscription& card, const config::SubscriptionServiceDefine& config) {
    const int64_t until = card.Forever ? Clock::Seconds() : std::min(Clock::Seconds(), card.EndTimestamp);
    const int64_t since = card.LastDayRewardTimestamp != 0 ? card.LastDayRewardTimestamp : card.StartTimestamp - 86400;
    const int64_t days = Clock::DayOf(until) - Clock::DayOf(since);
    return static_cast<int32_t>(std::clamp<int64_t>(days, 0, config.DailyRewardAccumulationTimesMax));
}

} // namespace

// A renewal keeps unclaimed days and the number of claims, as the client does. If no more days can wait, today is added
// to the card's end.
void Subscribe(Account& account, int32_t id) {
    const auto config = Tables().GetSubscriptionServiceByID(id);
    if (!config) return;
    const int64_t now = Clock::Seconds();
    Subscription& card = account.Change<SubscriptionData>().Data[id];
    if (!card.Forever && now >= card.EndTimestamp) {
        const int32_t days = card.StartTimestamp == 0 ? 0 : UnclaimedDays(card, *config);
        card.LastDayRewardTimestamp = days == 0 ? 0 : now - (days + 1) * int64_t{86400};
        card.StartTimestamp = now;
        if (days > 0 && days == config->DailyRewardAccumulationTimesMax) card.EndTimestamp = now + 86400;
    }
    card.Id = id;
    card.Forever = config->Duration == 0;
    card.EndTimestamp = card.Forever ? 0 : std::max(now, card.EndTimestamp) + config->Duration;
    account.Push<MessageID::SubscriptionSync>({.Id = id, .EndTimestamp = card.EndTimestamp});
}

ANSWER(GetSubscriptionDayReward) {
    const auto config = Tables().GetSubscriptionServiceByID(request.Id);
    if (!config) return Code::SubscriptionCfgNotFound;
    if (!account.Get<SubscriptionData>().Data.Contains(request.Id)) return Code::NotSubscription;
    Subscription& card = account.Change<SubscriptionData>().Data[request.Id];
    const int32_t days = UnclaimedDays(card, *config);
    if (days == 0) return Code::AlreadyGetDayReward;
    for (Goods one : GoodsOf(config->DayGoodsType, config->DayGoodsId, config->DayGoodsNum)) {
        one.Num *= days;
        Give(account, {one}, reply.StuffList);
    }
    card.RewardTimes++;
    reply.Id = request.Id;
    reply.LastDayRewardTimestamp = card.LastDayRewardTimestamp = Clock::Seconds();
    return Code::Success;
}

// The total rewards restart once all of them are claimed.
ANSWER(GetSubscriptionTotalReward) {
    const auto config = Tables().GetSubscriptionServiceByID(request.Id);
    if (!config) return Code::SubscriptionCfgNotFound;
    if (!account.Get<SubscriptionData>().Data.Contains(request.Id)) return Code::NotSubscription;
    Subscription& card = account.Change<SubscriptionData>().Data[request.Id];
    const auto& steps = config->GetRewardTimes;
    if (request.Index < 0 || request.Index >= steps.Count() || card.RewardTimes < steps[request.Index] ||
        card.RewardedState.GetOr(request.Index))
        return Code::NoTotalRewardCanGet;
    card.RewardedState[request.Index] = true;
    reply.StuffList =
        Give(account, config->GetRewardTimesGoodsType.Get(request.Index),
             config->GetRewardTimesGoodsID.Get(request.Index), config->GetRewardTimesGoodsNum.Get(request.Index));
    if (static_cast<int32_t>(card.RewardedState.size()) >= steps.Count()) {
        card.RewardedState.clear();
        card.RewardTimes -= steps[steps.Count() - 1];
    }
    reply.Id = request.Id;
    reply.RewardTimes = card.RewardTimes;
    reply.RewardedState = card.RewardedState;
    return Code::Success;
}

// --- growth fund

NEW_PLAYER(Growth) {
    account.Change<GrowthReward>().IsActive[0] = true; // the free grade
}

namespace {

// One grade also brings more experience.
void GrantGrowthPrivilege(Account& account) {
    const auto global = config::Global::Define();
    if (account.Get<GrowthReward>().IsActive.GetOr(global->GrowthRewardMoreCharacterExpGradeID) &&
        !account.Get<SubscriptionData>().Data.Contains(global->GrowthRewardSubscriptionID))
        Subscribe(account, global->GrowthRewardSubscriptionID);
}

} // namespace

void ActivateGrowth(Account& account, int32_t grade) {
    account.Change<GrowthReward>().IsActive[grade] = true;
    account.Push<MessageID::GrowthRewardActive>({.GradeId = grade});
    GrantGrowthPrivilege(account);
}

NEW_DAY(Growth) {
    GrantGrowthPrivilege(account); // for those who bought the fund before it brought any
}

ANSWER(GetGrowthReward) {
    const auto config = Tables().GetGrowthReward1(request.GradeId, request.RewardId);
    if (!config) return Code::NotFoundGrowthRewardCfg;
    if (!account.Get<GrowthReward>().IsActive.GetOr(request.GradeId)) return Code::GrowthRewardNotActive;
    if (!IsUnlocked(account, config->UnlockCondition, config->UnlockConditionOperation))
        return Code::NotMacthGrowthRewardCondition;
    auto& rewarded = account.Change<GrowthReward>().RewardData[request.GradeId].RewardState;
    if (rewarded.GetOr(request.RewardId)) return Code::AlreadyGetGrowthReward;
    rewarded[request.RewardId] = true;
    reply.StuffList = Give(account, GoodsOf(config->GoodsType, config->GoodsId, config->GoodsNum));
    return Code::Success;
}

// --- the ascension bag: materials for the next step of the current hero's equipment

namespace {

int32_t NumFor(const CustomizedCommodityReward& need, const config::GiftBagAscendDefine& bag) {
    if (GoodsType{need.StuffType} != GoodsType::SkillStone) return bag.RewardWeaponNum;
    const auto stone = Tables().GetSkillStoneByID(KindOf(GoodsType::SkillStone, need.StuffBaseId));
    const int32_t nums[] = {bag.RewardSmashSkillStoneNum, bag.RewardScienceSkillStoneNum,
                            bag.RewardAmuletSkillStoneNum};
    return stone ? nums[static_cast<size_t>(stone->Type)] : 0;
}

// Adds nothing if the bag doesn't hold enough for the next step, which its window promises.
template <class Kind>
void AddNeeds(Account& account, int64_t uid, const config::GiftBagAscendDefine& bag,
              std::vector<CustomizedCommodityReward>& needs) {
    const typename Kind::Piece* piece = FindPiece<Kind>(account, uid);
    const auto row = piece ? LadderOf<Kind>().Find(Kind::Ascension(*piece)) : nullptr;
    if (!row || LadderOf<Kind>().IsTop(row->ID)) return;
    const AscensionNeeds step = Kind::Needs(*piece, *row);
    const int32_t base = BaseOf(Kind::Type, piece->Id);
    // For a step that requires the same weapon, the bag's window shows no fodder.
    const auto copy = Kind::Type == GoodsType::Weapon && step.sameKind ? Tables().GetWeaponBaseByID(base) : nullptr;
    const bool givesCopies = copy && copy->AscendID == step.ascension;
    if (!givesCopies && (copy || step.fodder == 0)) return;
    const CustomizedCommodityReward need{
        .StuffType = static_cast<int32_t>(Kind::Type),
        .StuffBaseId = base,
        .AscendLv = Kind::Ascension(*piece),
        .RewardType = static_cast<int32_t>(givesCopies ? Kind::Type : GoodsType::Fodder),
        .RewardId = givesCopies ? base : step.fodder};
    int32_t num = NumFor(need, bag);
    if (givesCopies) // fodder can replace some of them
        for (const Goods& one : GoodsOf(bag.RewardGoodsType, bag.RewardGoodsID, bag.RewardGoodsNum))
            if (one.Type == GoodsType::Fodder && one.ID == step.fodder) num += one.Num;
    if (num >= step.num) needs.push_back(need);
}

std::string BagName(int32_t id) {
    return base::Format("bag {0}", id);
}

std::vector<CustomizedCommodityReward> NeedsOf(Account& account, const config::GiftBagAscendDefine& bag) {
    std::vector<CustomizedCommodityReward> needs;
    const Hero* hero = FindHero(account, account.Get<StuffCollection>().Hero.OrEmpty().Current);
    if (!hero) return needs;
    AddNeeds<Weapons>(account, hero->Weapon, bag, needs);
    for (const auto& [slot, stone] : hero->Stone) AddNeeds<Stones>(account, stone, bag, needs);
    return needs;
}

// The bag of an offer is empty for a hero whose equipment it can't ascend.
bool IsEmptyBag(Account& account, const GiftBagTriggerDefine& offer) {
    if (offer.AutoEjectType != config::AutoEjectType::GiftBagAscend) return false;
    const auto bag = Tables().GetGiftBagAscendByID(offer.AutoEjectValue);
    return !bag || NeedsOf(account, *bag).empty();
}

} // namespace

base::OrderedMap<int32_t, GiftBagAscendData> AscendBagsOf(Account& account) {
    base::OrderedMap<int32_t, GiftBagAscendData> bags;
    for (const config::GiftBagAscendDefine& row : Tables().GiftBagAscend)
        if (const GiftBagAscendData& bag = account.Get<GiftBagAscendData>(BagName(row.ID)); bag.Id != 0)
            bags[row.ID] = bag;
    return bags;
}

void GiveAscendBag(Account& account, int32_t id, std::vector<Stuff>& granted) {
    const auto config = Tables().GetGiftBagAscendByID(id);
    if (!config) return;
    for (const CustomizedCommodityReward& need : account.Get<GiftBagAscendData>(BagName(id)).Reward)
        Give(account, GoodsType{need.RewardType}, need.RewardId, NumFor(need, *config), granted);
    Give(account, GoodsOf(config->RewardGoodsType, config->RewardGoodsID, config->RewardGoodsNum), granted);
}

ANSWER(ReqCustomizedCommodityReward) {
    const auto config = Tables().GetGiftBagAscendByID(request.GiftAscendId);
    if (!config) return Code::NotFound;
    GiftBagAscendData& bag = account.Change<GiftBagAscendData>(BagName(request.GiftAscendId));
    bag.Id = request.GiftAscendId;
    bag.Reward = reply.Reward = NeedsOf(account, *config);
    return Code::Success;
}

// --- limited offers

namespace {

int64_t EndOf(const TriggerGift& gift, const GiftBagTriggerDefine& config) {
    int32_t longest = 0;
    for (const int32_t duration : config.TriggerDuration) {
        if (duration == 0) return INT64_MAX;
        longest = std::max(longest, duration);
    }
    return gift.LastTriggerBeginTimestamp + longest;
}

bool IsOver(const TriggerGift& gift, const GiftBagTriggerDefine& config) {
    return gift.LastTriggerBeginTimestamp != 0 && Clock::Seconds() >= EndOf(gift, config);
}

void EndOffers(Account& account) {
    for (const auto& [id, gift] : account.Get<TriggerGiftDataList>().Data) {
        const auto config = Tables().GetGiftBagTriggerByID(id);
        if (!gift.IsTriggering || (config && !IsOver(gift, *config))) continue;
        account.Change<TriggerGiftDataList>().Data[id].IsTriggering = false;
        account.Push<MessageID::GiftTrigger>({.Id = id, .IsClose = true});
    }
}

base::Maybe<const config::PiggyBankDefine> PiggyBankOf(const GiftBagTriggerDefine& offer) {
    return offer.AutoEjectType == config::AutoEjectType::PiggyBank ? Tables().GetPiggyBankByID(offer.AutoEjectValue)
                                                                   : nullptr;
}

// Its window hasn't opened in the hall yet.
bool IsUnseen(Account& account, const GiftBagTriggerDefine& config) {
    const TriggerGift* gift = account.Get<TriggerGiftDataList>().Data.Find(config.ID);
    if (!gift || !gift->IsTriggering || gift->LastTriggerBeginTimestamp != 0) return false;
    const auto bank = PiggyBankOf(config);
    return !bank || !HasQuest(account, bank->Quest);
}

// Starts a new round, in which everything can be bought again.
void BeginOffer(Account& account, const GiftBagTriggerDefine& config) {
    account.Change<TriggerGiftDataList>().Data[config.ID] = {.Id = config.ID, .IsTriggering = true};
    Restock(account, config.ShopCommodityID);
    if (const auto bank = PiggyBankOf(config)) DropQuest(account, bank->Quest);
    account.Push<MessageID::GiftTrigger>({.Id = config.ID});
}

std::string RoundsOf(const GiftBagTriggerDefine& config) {
    return base::Format("offers {0}", config.ID);
}

// Unlike BeginOffer, counts the round.
void StartRound(Account& account, const GiftBagTriggerDefine& config) {
    account.Count(RoundsOf(config));
    BeginOffer(account, config);
}

// Asks the player to rate the game, once per occasion.
void AskForRating(Account& account, GiftBagTriggerOccasion occasion) {
    for (const config::FavorableCommentTriggerDefine& row : Tables().FavorableCommentTrigger) {
        const std::string name = base::Format("rating {0}", row.ID);
        if (row.Occasion != occasion || account.Count(name, 0) > 0 ||
            !IsUnlocked(account, row.TriggerCondition, row.ConditionRelation))
            continue;
        account.Count(name);
        account.Push<MessageID::FavorableCommentedTrigger>({.Id = row.ID});
    }
}

} // namespace

// One at a time, so that a run doesn't end with a row of offers: the next one comes with a later occasion.
void TriggerOffers(Account& account, GiftBagTriggerOccasion occasion) {
    AskForRating(account, occasion);
    EndOffers(account);
    const auto isUnseen = [&](const GiftBagTriggerDefine& config) { return IsUnseen(account, config); };
    if (std::ranges::any_of(Tables().GiftBagTrigger, isUnseen)) return;
    for (const GiftBagTriggerDefine& config : Tables().GiftBagTrigger) {
        const bool isMeant =
            (config.Occasion == occasion && IsUnlocked(account, config.TriggerCondition, config.ConditionRelation)) ||
            (config.Occasion1 == occasion && IsUnlocked(account, config.TriggerCondition1, config.ConditionRelation1));
        const TriggerGift gift = account.Get<TriggerGiftDataList>().Data.GetOr(config.ID);
        if (!isMeant || gift.IsTriggering || account.Count(RoundsOf(config), 0) >= config.TriggeringTimes ||
            Clock::Seconds() < gift.LastTriggerBeginTimestamp + config.TriggerCD || IsEmptyBag(account, config))
            continue;
        return StartRound(account, config);
    }
}

COMMAND(offer, "PLAYER ID   opens a timed offer") {
    Account& account = PlayerIn(arguments);
    const auto config = Tables().GetGiftBagTriggerByID(static_cast<int32_t>(arguments.Number()));
    if (!config) throw base::ArgumentException("there is no such offer");
    if (account.Get<TriggerGiftDataList>().Data.GetOr(config->ID).IsTriggering)
        account.Push<MessageID::GiftTrigger>({.Id = config->ID, .IsClose = true});
    BeginOffer(account, *config);
    return "";
}

bool IsOffered(Account& account, int32_t commodity) {
    for (const GiftBagTriggerDefine& config : Tables().GiftBagTrigger) {
        if (!config.ShopCommodityID.Contains(commodity)) continue;
        const TriggerGift* gift = account.Get<TriggerGiftDataList>().Data.Find(config.ID);
        // The growth fund is in the shop even before its offer starts.
        if (!gift && config.AutoEjectType == config::AutoEjectType::GrowthReward) continue;
        const auto bank = PiggyBankOf(config);
        if (bank && QuestOf(account, bank->Quest).Stats == QuestStatusType::Process) return false; // not full
        return gift && gift->IsTriggering && !IsOver(*gift, config);
    }
    return true;
}

ADVANCED_PLAYER(PiggyBank) {
    for (const GiftBagTriggerDefine& config : Tables().GiftBagTrigger) {
        const auto bank = PiggyBankOf(config);
        if (!bank) continue;
        if (!account.Get<TriggerGiftDataList>().Data.GetOr(config.ID).IsTriggering) StartRound(account, config);
        AcceptQuest(account, bank->Quest);
    }
}

NEW_DAY(Offers) {
    for (auto& [id, card] : account.Change<SubscriptionData>().Data) {
        Clock::LimitToNow(card.StartTimestamp);
        Clock::LimitToNow(card.LastDayRewardTimestamp);
    }
    for (auto& [id, gift] : account.Change<TriggerGiftDataList>().Data)
        Clock::LimitToNow(gift.LastTriggerBeginTimestamp);
    EndOffers(account);
    // The client doesn't report when it first shows the growth fund, and would open it with every login.
    for (const auto& [id, gift] : account.Get<TriggerGiftDataList>().Data) {
        const auto config = Tables().GetGiftBagTriggerByID(id);
        if (config && config->AutoEjectType == config::AutoEjectType::GrowthReward && gift.IsTriggering &&
            gift.LastTriggerBeginTimestamp == 0)
            account.Change<TriggerGiftDataList>().Data[id].LastTriggerBeginTimestamp = Clock::Seconds();
    }
}

ANSWER(TriggerGiftBeginTimer) {
    const auto config = Tables().GetGiftBagTriggerByID(request.Id);
    const TriggerGift* gift = account.Get<TriggerGiftDataList>().Data.Find(request.Id);
    if (!config || !gift || !gift->IsTriggering) return Code::GiftTriggerIdError;
    if (IsOver(*gift, *config)) return Code::GiftTriggerTimeout;
    int64_t& begin = account.Change<TriggerGiftDataList>().Data[request.Id].LastTriggerBeginTimestamp;
    if (begin == 0) begin = Clock::Seconds();
    reply.Id = request.Id;
    reply.BeginTimestamp = begin;
    return Code::Success;
}

// Only accepts occasions that the server can't detect.
ANSWER(TriggerGiftOccasion) {
    const GiftBagTriggerOccasion occasion{request.OccasionType};
    if (occasion != GiftBagTriggerOccasion::ReadyAscendAmuletAscendID3 &&
        occasion != GiftBagTriggerOccasion::ReadyAscendAmuletAscendID5OrAbove &&
        occasion != GiftBagTriggerOccasion::PiggyBankActivityActivation)
        return Code::ParamError;
    TriggerOffers(account, occasion);
    return Code::Success;
}

ANSWER(GetPiggyBankTask) {
    for (const GiftBagTriggerDefine& config : Tables().GiftBagTrigger) {
        const auto bank = PiggyBankOf(config);
        if (!bank || bank->ID != request.Id || !account.Get<TriggerGiftDataList>().Data.GetOr(config.ID).IsTriggering)
            continue;
        if (HasQuest(account, bank->Quest)) return Code::PiggyBankTaskReceived;
        AcceptQuest(account, bank->Quest);
        return Code::Success;
    }
    return Code::PiggyBankDataNotFound;
}

} // namespace sandbox
