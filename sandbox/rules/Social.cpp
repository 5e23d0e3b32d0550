// Friends and player profiles.
#include "sandbox/rules/Social.h"

#include "sandbox/Answers.h"
#include "sandbox/Clock.h"
#include "sandbox/Commands.h"
#include "sandbox/Gateway.h"
#include "sandbox/Players.h"
#include "sandbox/rules/Achievements.h"
#include "sandbox/rules/Chat.h"
#include "sandbox/rules/Inventory.h"
#include "sandbox/rules/Levels.h"
#include "sandbox/rules/Neighbours.h"
#include "sandbox/rules/Quests.h"
#include "sandbox/rules/Rankings.h"

#include "config/Global.h"
#include "config/enums/PublicRankType.h"
#include "config/records/GlobalDefine.h"

#include <algorithm>

namespace sandbox {

// Builds the profile from current account data, so callers should request it anew instead of
// storing it. A neighbour's last login is the time it was last awake, and being awake counts as
// online even without a connection.
PlayerInfo ProfileOf(Account& account) {
    const GlobalData& global = account.Get<GlobalData>();
    PlayerInfo profile{.Id = account.PlayerId,
                       .Name = global.PlayerName,
                       .CharacterPortrait = global.CharacterPortrait,
                       .CharacterLv = global.CharacterLv,
                       .UnlockPrivateChat = MayWhisper(account),
                       .LatestLoginTime = IsNeighbour(account.PlayerId) ? LastAwake(account.PlayerId)
                                                                        : account.Get<PlayerInfo>().LatestLoginTime,
                       .IsOnline = Commands::gateway->IsOnline(account.PlayerId) || IsAwake(account.PlayerId),
                       .CharacterAvatarFrame = global.CharacterAvatarFrame,
                       .LogicServerId = Players::Instance().LogicServerOf(account.PlayerId)};
    // Level and floor come from one result, so they belong together.
    const Furthest furthest = FurthestOf(account);
    profile.HighestLevelId = furthest.level;
    profile.HighestLevelFloor = furthest.floor;
    return profile;
}

namespace {

// The lists only store ids; profiles are created when they are requested.
GetFriendInfoS2C& Lists(Account& account) {
    // Gives write access; code that just reads uses Get instead.
    return account.Change<GetFriendInfoS2C>();
}
// Compares nothing but ids, as the other fields of stored entries are not filled in.
bool Has(const std::vector<PlayerInfo>& list, int64_t id) {
    return std::ranges::find(list, id, &PlayerInfo::Id) != list.end();
}
void Drop(std::vector<PlayerInfo>& list, int64_t id) {
    // Does nothing if the id is not in the list, so callers need not check first.
    std::erase_if(list, [&](const PlayerInfo& one) { return one.Id == id; });
}
// Replaces each entry with the full profile. An id without an account keeps its bare entry.
void Refresh(std::vector<PlayerInfo>& list) {
    for (PlayerInfo& one : list)
        if (Account* account = Players::Instance().Find(one.Id)) one = ProfileOf(*account);
}
// Tells the player's client that its friend data has changed, without sending the data.
void Notify(Account& account) {
    account.Push<MessageID::FriendNotify>({.NotifyType = FriendNotifyS2C_NotifyType::FriendInfo});
}

// Sends a request, or makes both friends at once if the other side has already asked. The order of
// the checks decides which code the player sees when several apply; nothing is changed until all
// have passed.
Code Apply(Account& account, Account& target) {
    // The limit is at least 1, even if the table has 0 or less.
    const size_t most = static_cast<size_t>(std::max(1, config::Global::Define()->FriendsMaximum));
    GetFriendInfoS2C& mine = Lists(account);
    GetFriendInfoS2C& his = Lists(target);
    if (Has(mine.Friends, target.PlayerId)) return Code::AlreadyIsFriend;
    // A repeated request gets the same answer as a new one, but is not stored twice.
    if (Has(his.Applies, account.PlayerId)) return Code::WaitFriendReply;
    if (Has(mine.Blacks, target.PlayerId)) return Code::InYourBlack;
    if (Has(his.Blacks, account.PlayerId)) return Code::InTargetBlack;
    if (mine.Friends.size() >= most) return Code::YourFriendReachMax;
    if (his.Friends.size() >= most) return Code::TargetFriendReachMax;
    // Neighbours count as having asked already, so a request to one is accepted immediately.
    const bool hasApplied = Has(mine.Applies, target.PlayerId) || IsNeighbour(target.PlayerId);
    // The switch stops new requests only. Someone who has asked first can still be accepted while
    // it is on.
    if (!hasApplied && his.NoAcceptFriend) return Code::TargetNoAcceptFriend;
    Notify(target);
    if (!hasApplied) {
        // Just the receiver stores the request. The sender's own lists stay as they are until it
        // is answered.
        his.Applies.push_back({.Id = account.PlayerId});
        return Code::WaitFriendReply;
    }
    Drop(mine.Applies, target.PlayerId); // mutual requests make them friends
    // Friendship is stored on both sides, so both lists have to change together. The other side's
    // Applies needs no cleaning, since a request from this player has returned above.
    mine.Friends.push_back({.Id = target.PlayerId});
    his.Friends.push_back({.Id = account.PlayerId});
    return Code::Success;
}

} // namespace

// A ranking entry is a snapshot of name, looks and current hero, combined with the score that the
// caller supplies. The skin is 0 if the current hero is not found.
RankMember RankMemberOf(Account& account, int64_t score) {
    const GlobalData& global = account.Get<GlobalData>();
    const int32_t hero = account.Get<StuffCollection>().Hero.OrEmpty().Current;
    return {.Player = account.PlayerId,
            .Name = global.PlayerName,
            .CharacterPortrait = global.CharacterPortrait,
            .Score = score,
            .CharacterAvatarFrame = global.CharacterAvatarFrame,
            .HeroId = hero,
            .HeroSkin = FindHero(account, hero) ? FindHero(account, hero)->Skin : 0,
            .CharacterLv = global.CharacterLv,
            .LogicServerId = Players::Instance().LogicServerOf(account.PlayerId)};
}

// Looks at one side only, which is enough because both lists are changed together.
bool AreFriends(Account& account, int64_t other) {
    return Has(account.Get<GetFriendInfoS2C>().Friends, other);
}

// Tells whether `account` has blocked `other`. For the opposite direction, swap the two.
bool HasBlocked(Account& account, int64_t other) {
    return Has(account.Get<GetFriendInfoS2C>().Blacks, other);
}

ANSWER(GetFriendInfo) {
    reply = account.Get<GetFriendInfoS2C>();
    // Fills in the profiles in the reply only; the stored lists keep their ids.
    for (auto* list : {&reply.Friends, &reply.Applies, &reply.Blacks}) Refresh(*list);
    return Code::Success;
}

ANSWER(FriendAction) {
    GetFriendInfoS2C& mine = Lists(account);
    // These two actions concern the player alone and have to come before the lookup, which would
    // reject a request without a valid target.
    switch (request.Action) {
    case SocialAction::Social_CleanFriendApplies: mine.Applies.clear(); return Code::Success;
    case SocialAction::Social_ChangeFriendAllowSwitch: mine.NoAcceptFriend = !mine.NoAcceptFriend; return Code::Success;
    default: break;
    }
    Account* target = Players::Instance().Find(request.TargetId);
    // Rules out the player as their own target, so `mine` and the target's lists are different
    // objects below.
    if (!target || target == &account) return Code::ParamError;
    switch (request.Action) {
    case SocialAction::Social_FriendApply: return Apply(account, *target);
    case SocialAction::Social_RejectFriend: Drop(mine.Applies, request.TargetId); break;
    case SocialAction::Social_RemoveBlack: Drop(mine.Blacks, request.TargetId); break;
    case SocialAction::Social_AddBlack:
        if (static_cast<int64_t>(mine.Blacks.size()) >= config::Global::Define()->BlacklistMaximum)
            return Code::BlackReachMax;
        // Blocking someone twice leaves a single entry.
        if (!Has(mine.Blacks, request.TargetId)) mine.Blacks.push_back({.Id = request.TargetId});
        // Blocking also ends the friendship, with the same steps as removing a friend.
        [[fallthrough]];
    case SocialAction::Social_RemoveFriend:
        Drop(mine.Friends, request.TargetId);
        // The target loses this player too; otherwise the friendship would remain on one side.
        Drop(Lists(*target).Friends, account.PlayerId);
        Notify(*target);
        break;
    default: return Code::ParamError;
    }
    return Code::Success;
}

ANSWER(FindPlayers) {
    // Unknown ids are left out, so the reply can be shorter than the request and positions need
    // not match.
    for (const int64_t id : request.Ids)
        if (Account* found = Players::Instance().Find(id)) reply.Players.push_back(ProfileOf(*found));
    return Code::Success;
}

// The most recently registered players first, then neighbours. Each refresh returns the next ones.
ANSWER(GetRecommendFriend) {
    constexpr int32_t Most = 10;
    // Used for filtering only; players with a pending request can still be recommended.
    const GetFriendInfoS2C& lists = account.Get<GetFriendInfoS2C>();
    std::vector<int64_t> candidates = Players::Instance().All();
    std::erase_if(candidates, [&](int64_t id) {
        return id == account.PlayerId || Has(lists.Friends, id) || Has(lists.Blacks, id);
    });
    // Turns the list around so that its last players come first.
    std::ranges::reverse(candidates);
    // Has to be stable, to keep the order from above within both groups.
    std::ranges::stable_partition(candidates, [](int64_t id) { return !IsNeighbour(id); });
    if (request.Refresh) account.Count("refreshed recommendations");
    // Each page is 10 long, so a count of 2 skips 20. The count is kept in the account, and a
    // request without Refresh shows the same page again.
    const size_t skipped = static_cast<size_t>(account.Count("refreshed recommendations", 0)) * Most;
    // Wraps around at the end: with 25 candidates and 20 skipped, the page has candidates 20 to
    // 24, then 0 to 4. The check for an empty list avoids a division by zero.
    if (!candidates.empty()) std::ranges::rotate(candidates, candidates.begin() + skipped % candidates.size());
    // With fewer than 10 candidates all of them are returned, in rotated order.
    for (const int64_t id : candidates)
        if (reply.Players.size() < Most) reply.Players.push_back(ProfileOf(*Players::Instance().Find(id)));
    if (request.Refresh) reply.LastManualRefreshTime = Clock::Seconds();
    return Code::Success;
}

ANSWER(GetPlayerInfo) {
    Account* asked = Players::Instance().Find(request.PlayerUid);
    // Unlike FindPlayers, an unknown id is an error here.
    if (!asked) return Code::NotFound;
    const GlobalData& global = asked->Get<GlobalData>();
    const StuffCollection& own = asked->Get<StuffCollection>();
    reply.Name = global.PlayerName;
    reply.AdventureLevel = global.CharacterLv;
    reply.HeadId = global.CharacterPortrait;
    reply.AvatarFrameId = global.CharacterAvatarFrame;
    reply.FightHeroId = own.Hero.OrEmpty().Current;
    reply.LogicServerId = Players::Instance().LogicServerOf(asked->PlayerId);
    const GroupCompetition& race = asked->Get<GroupCompetition>();
    reply.TrophyNumCurrent = race.Trophy;
    reply.TrophyNumHighest = race.HistoryTopTrophy;
    reply.CompetitionHighestScore = race.HistoryTopScore;
    reply.AchievementPoint = AchievementPoints(*asked);
    reply.RegionStarPoint = StarsOf(*asked);
    // A standing holds score, place and share of one ranking. Prosperity uses all three, level
    // progress just the last two.
    const Standing town = StandingOf(*asked, config::PublicRankType::KnighthoodProsperity);
    reply.KingdomProsperityScore = static_cast<int32_t>(town.score);
    reply.KingdomProsperityRankNum = town.place;
    reply.KingdomProsperityRankPercent = town.share;
    const Standing furthest = StandingOf(*asked, config::PublicRankType::LevelProgress);
    reply.LevelProgressRankNum = furthest.place;
    reply.LevelProgressRankPercent = furthest.share;
    // Taken from the profile, so that the highest level agrees with what friend lists show.
    const PlayerInfo profile = ProfileOf(*asked);
    reply.HighestLevelId = profile.HighestLevelId;
    reply.HighestLevelFloor = profile.HighestLevelFloor;
    // A reference into the reply, so the assignment below fills the reply itself. Without a
    // current hero it keeps its initial state.
    Weapon& weapon = reply.FightHeroWeapon.Make();
    if (const Hero* hero = FindHero(*asked, reply.FightHeroId)) {
        reply.FightHeroSkin = hero->Skin;
        weapon = WeaponOf(*asked, *hero);
        // The hero stores uids by slot; the stones themselves are in the player's collection. A
        // uid that is not found there is skipped, and the slot is not passed on.
        for (const auto& [slot, uid] : hero->Stone)
            if (const SkillStone* stone = own.SkillStone.OrEmpty().Own.Find(uid))
                reply.FightHeroSkillStones.push_back(*stone);
    }
    return Code::Success;
}

// --- energy gifts between friends

namespace {

constexpr int32_t EnergyOfGift = 2;

// Gifts that the player can collect, and friends who got one today.
FriendGetEnergyInfoS2C& Gifts(Account& account) {
    // A gift is the giver's id in the receiver's CanCollectPlayerIds; the giver remembers the
    // receiver in TodayGivenPlayerIds.
    return account.Change<FriendGetEnergyInfoS2C>();
}

// Returns false at the daily limit and leaves the gift in the list for another day. The caller has
// to make sure that there is a gift from this giver.
bool CollectFrom(Account& account, int64_t giver, std::vector<Stuff>& granted) {
    FriendGetEnergyInfoS2C& gifts = Gifts(account);
    if (gifts.TodayCollectTimes >= config::Global::Define()->CollectEnergyMaxNum) return false;
    gifts.TodayCollectTimes++;
    std::erase(gifts.CanCollectPlayerIds, giver);
    Give(account, {Of(Token::Energy, EnergyOfGift)}, granted);
    return true;
}

// The caller has checked that the receiver is a friend and has got nothing today. The receiver
// must exist.
void GiveTo(Account& account, int64_t receiver) {
    Account& other = *Players::Instance().Find(receiver);
    Gifts(account).TodayGivenPlayerIds.push_back(receiver);
    // Gifts from one giver do not pile up: if yesterday's is still waiting, today's adds nothing,
    // though it counts as given.
    if (!Contains(Gifts(other).CanCollectPlayerIds, account.PlayerId))
        Gifts(other).CanCollectPlayerIds.push_back(account.PlayerId);
    other.Push<MessageID::FriendNotify>({.NotifyType = FriendNotifyS2C_NotifyType::FriendEnergyInfo});
    Happened(account, config::QuestOccasion::GivenFriendEnergy);
    // A neighbour's gift that is still waiting is not doubled.
    if (!IsNeighbour(receiver) || Contains(Gifts(account).CanCollectPlayerIds, receiver)) return;
    Gifts(account).CanCollectPlayerIds.push_back(receiver); // neighbours return the gift
    account.Push<MessageID::FriendNotify>({.NotifyType = FriendNotifyS2C_NotifyType::FriendEnergyInfo});
}

} // namespace

// CanCollectPlayerIds is not cleared, so gifts can still be collected on later days.
NEW_DAY(Social) {
    Gifts(account).TodayCollectTimes = 0;
    Gifts(account).TodayGivenPlayerIds.clear();
}

ANSWER(FriendGetEnergyInfo) {
    reply = account.Get<FriendGetEnergyInfoS2C>();
    return Code::Success;
}

ANSWER(FriendCollectEnergy) {
    // Without this check, CollectFrom would hand out energy for a gift that does not exist.
    if (!Contains(account.Get<FriendGetEnergyInfoS2C>().CanCollectPlayerIds, request.PlayerId))
        return Code::FriendNotGivenEnergy;
    return CollectFrom(account, request.PlayerId, reply.Rewards) ? Code::Success : Code::TodayCollectEnergyTimesLimit;
}

ANSWER(FriendGiveEnergy) {
    if (!AreFriends(account, request.PlayerId)) return Code::TargetNotFriend;
    if (Contains(account.Get<FriendGetEnergyInfoS2C>().TodayGivenPlayerIds, request.PlayerId))
        return Code::TodayGivenFriendEnergy;
    GiveTo(account, request.PlayerId);
    return Code::Success;
}

ANSWER(FriendOneKeyEnergy) {
    // Works on a copy because CollectFrom erases from the list. With a limit of 3 and 5 gifts,
    // three are collected and two stay.
    for (const int64_t giver : std::vector(account.Get<FriendGetEnergyInfoS2C>().CanCollectPlayerIds))
        if (CollectFrom(account, giver, reply.Rewards)) reply.CollectPlayerIds.push_back(giver);
    // Giving comes second, so what neighbours return here waits for the next collection.
    for (const PlayerInfo& one : std::vector(account.Get<GetFriendInfoS2C>().Friends))
        if (!Contains(account.Get<FriendGetEnergyInfoS2C>().TodayGivenPlayerIds, one.Id)) GiveTo(account, one.Id);
    return Code::Success;
}

} // namespace sandbox
