// The player's character, and what the player has seen and unlocked.
#include "sandbox/Answers.h"
#include "sandbox/Clock.h"
#include "sandbox/Commands.h"
#include "sandbox/Entry.h"
#include "sandbox/rules/Activities.h"
#include "sandbox/rules/Inventory.h"
#include "sandbox/rules/Neighbours.h"
#include "sandbox/rules/Offers.h"
#include "sandbox/rules/Quests.h"

#include "config/Global.h"
#include "config/enums/ActivityModule.h"
#include "config/enums/GiftBagTriggerOccasion.h"
#include "config/records/CharacterGrowDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/ShareRewardDefine.h"
#include "config/records/WorldGrowDefine.h"

#include <algorithm>

namespace sandbox {

namespace {

// The limit is compared with size(), which counts bytes and not characters: 20 characters of three
// bytes each already fill it.
constexpr size_t LongestName = 60; // bytes

// All four requests for client flags below build their storage key here, so reading and writing
// meet in the same entry. Flags of type FirstTimeUnlock are therefore shared between SetClientData
// and SetFirstTimeUnlock.
std::string FlagsOf(ClientDataType type) {
    return "flags " + base::EnumName(type);
}

template <class List, class T>
void AddOnce(List& list, const T& value) {
    // Keeps the list free of duplicates and in order of arrival, so a client that reports the same
    // comic or guide again changes nothing.
    if (!Contains(list, value)) list.push_back(value);
}

// The world level follows the character's level. Some levels also require a completed quest.
void GrowWorld(Account& account) {
    // One call can climb several levels, because the next row is looked up again after each step.
    // It stops at the first missing row, too low a character level, or a quest still in Process. A
    // quest that was never accepted has no progress either and blocks as well. Each step also sets
    // WorldLv to the new top, even if the player had chosen a lower level with ChangeWorldLv.
    GlobalData& global = account.Change<GlobalData>();
    for (auto next = Tables().GetWorldGrowByID(global.TopWorldLv + 1);
         next && global.CharacterLv >= next->UnlockNeedCharacterLv &&
         (next->QuestID == 0 || QuestOf(account, next->QuestID).Stats != QuestStatusType::Process);
         next = Tables().GetWorldGrowByID(global.TopWorldLv + 1))
        global.WorldLv = ++global.TopWorldLv;
}

} // namespace

NEW_PLAYER(Progress) {
    GlobalData& global = account.Change<GlobalData>();
    // Levels count from 1. The upgrade loops look up the rows of the current and the next level,
    // so they need a valid start.
    global.CharacterLv = global.WorldLv = global.TopWorldLv = 1;
    const auto config = config::Global::Define();
    // The pictures are given before one is chosen, so that the player owns what is worn, as
    // ChangePortrait and ChangeAvatarFrame demand. The first of each list is worn, so neither list
    // may be empty.
    for (const int32_t id : config->InitialPortrait) Give(account, GoodsType::CharacterPortrait, id, 1);
    for (const int32_t id : config->InitialAvatarframe) Give(account, GoodsType::CharacterAvatarframe, id, 1);
    global.CharacterPortrait = config->InitialPortrait.Get(0);
    global.CharacterAvatarFrame = config->InitialAvatarframe.Get(0);
}

NEW_DAY(Progress) {
    account.Change<GlobalData>().AccValues.Make().AccOnlineDays++;
}

ANSWER(InitGameGlobalData) {
    reply.Global = account.Get<GlobalData>();
    // This replaces the whole structure in the reply. LatestZeroRefreshTime therefore has to be
    // copied over from the stored data, while the energy time comes from its own record and the
    // current time from the clock.
    reply.Global->Refresh = GlobalData_RefreshTime{
        .GameTimeMilliseconds = Clock::Milliseconds(),
        .LatestZeroRefreshTime = account.Get<GlobalData>().Refresh.OrEmpty().LatestZeroRefreshTime,
        .LatestEnergyRestoreTime = account.Get<EnergyRefreshInfo>().LatestEnergyRestoreTime,
    };
    reply.OpCfg = account.Get<OperationCfg>();
    // Stored settings take precedence. The defaults here and below only fill what is empty, and
    // only in the reply.
    if (reply.OpCfg->CommunityInfo.empty())
        reply.OpCfg->CommunityInfo["FeedbackEntry"] = Commands::entry->FileUrl("feedback");
    if (std::vector<ExposurePositionData>& promotions = reply.OpCfg->ExposurePosition; promotions.empty()) {
        promotions.push_back({.Id = 1,
                              .Title = Saying{"猫头鹰的信箱", "Owl's Letterbox"}.For(account),
                              .Label = ExposureLabel::HotLabel,
                              .Url = Commands::entry->FileUrl("feedback"),
                              .ImageUrl = Commands::entry->FileUrl("letterbox.png")});
        // The festival's entry belongs to the defaults: it appears only while the shop is running
        // and no stored promotions exist.
        if (IsRunning(config::ActivityModule::FestivalShop, 1))
            promotions.push_back(
                {.Id = 2,
                 .Title = Saying{"灯笼节", "Lantern Nights"}.For(account),
                 .ImageUrl = Commands::entry->FileUrl(Saying{"lanterns-zh.png", "lanterns.png"}.For(account))});
    }
    reply.Extra = account.Get<GlobalExtraData>();
    return Code::Success;
}

ANSWER(PlayerRename) {
    // The name is checked before the payment, so a rejected name costs nothing.
    if (request.Name.empty() || request.Name.size() > LongestName) return Code::ParamError;
    GlobalData& global = account.Change<GlobalData>();
    // The first change of name is free; AlreadyRename makes each later one cost gems.
    const int32_t price = global.AlreadyRename ? config::Global::Define()->ModifyCharacterNameFodderBuyPrice : 0;
    // If the payment fails, neither the name nor the flag has changed yet.
    if (!Take(account, GoodsType::Token, static_cast<int32_t>(Token::Gem), price)) return Code::ShopRefreshGemNotEnough;
    global.AlreadyRename = true;
    global.PlayerName = request.Name;
    account.Push<MessageID::PushPlayerName>({.Name = request.Name});
    return Code::Success;
}

ANSWER(ChangePortrait) {
    // Only an owned portrait can be worn. A player without any character record counts as owning
    // none.
    if (!account.Get<StuffCollection>().Character.OrEmpty().OwnPortrait.Contains(request.Portrait))
        return Code::ParamError;
    account.Change<GlobalData>().CharacterPortrait = request.Portrait;
    return Code::Success;
}

ANSWER(ChangeAvatarFrame) {
    if (!account.Get<StuffCollection>().Character.OrEmpty().OwnAvatarFrame.Contains(request.Id))
        return Code::ParamError;
    account.Change<GlobalData>().CharacterAvatarFrame = request.Id;
    return Code::Success;
}

// Experience is a token. The client sends this request whenever it receives some.
ANSWER(UpgradeCharacterLv) {
    constexpr auto Exp = static_cast<int32_t>(Token::CharacterExp);
    GlobalData& global = account.Change<GlobalData>();
    const int32_t before = global.CharacterLv;
    // The row of the current level holds the price of leaving it. Take comes last in the condition
    // because it spends experience: at the highest level, where no next row exists, nothing may be
    // taken. If levels 1 and 2 cost 100 and 150, a player with 300 at level 1 reaches level 3 and
    // keeps 50.
    for (auto grow = Tables().GetCharacterGrowByID(global.CharacterLv);
         grow && Tables().GetCharacterGrowByID(global.CharacterLv + 1) &&
         Take(account, GoodsType::Token, Exp, grow->Exp);
         grow = Tables().GetCharacterGrowByID(global.CharacterLv))
        global.CharacterLv++;
    if (global.CharacterLv > before) {
        // Reported once with the final level, even if several levels were gained.
        Happened(account, config::QuestOccasion::CharacterLvUp,
                 {{config::QuestConditionType::CharacterLvAfter, global.CharacterLv}});
        TriggerOffers(account, config::GiftBagTriggerOccasion::CharacterLvUp);
        BeginActivities(account);
    }
    // Runs after the event, which may complete quests that a world level needs, and also without a
    // new character level, since such a quest may have been completed in the meantime.
    GrowWorld(account);
    reply.Lv = global.CharacterLv;
    // What remains after the levels were paid.
    reply.Exp = Owned(account, GoodsType::Token, Exp);
    reply.WorldLv = global.WorldLv;
    reply.TopWorldLv = global.TopWorldLv;
    return Code::Success;
}

ANSWER(UpgradeWorldLv) {
    GrowWorld(account);
    return Code::Success;
}

ANSWER(ChangeWorldLv) {
    GlobalData& global = account.Change<GlobalData>();
    // Any action other than Up lowers the level. With a top level of 5, a player at 5 can't go up,
    // and one at 1 can't go down. TopWorldLv stays as it is.
    const int32_t wanted = global.WorldLv + (request.Action == ChangeWorldLvAction::Up ? 1 : -1);
    if (wanted < 1 || wanted > global.TopWorldLv) return Code::ParamError;
    global.WorldLv = wanted;
    return Code::Success;
}

// --- guides and comics

ANSWER(InitGameGuideData) {
    reply.Comic = account.Get<ComicData>();
    reply.Guide = account.Get<GuideData>();
    return Code::Success;
}

ANSWER(PlayedComic) {
    if (request.ComicName.empty()) return Code::ParamError;
    AddOnce(account.Change<ComicData>().Finished, request.ComicName);
    return Code::Success;
}

ANSWER(GetGuideFinished) {
    reply.Finished = account.Get<GuideData>().Finished;
    return Code::Success;
}

ANSWER(SetGuideProgress) {
    for (const int32_t id : request.Ids) AddOnce(account.Change<GuideData>().Finished, id);
    // Called once, after all ids are stored, and also if they were all known before.
    TriggerOffers(account, config::GiftBagTriggerOccasion::FinishGuide);
    return Code::Success;
}

ANSWER(UnsetGuideProgress) {
    for (const int32_t id : request.Ids) std::erase(account.Change<GuideData>().Finished, id);
    return Code::Success;
}

// --- data stored for the client

ANSWER(SetClientData) {
    account.Change<SyncClientDataS2C>(FlagsOf(request.Type)).Ids[request.Id] = true;
    return Code::Success;
}

ANSWER(SyncClientData) {
    const auto& flags = account.Get<SyncClientDataS2C>(FlagsOf(request.Type)).Ids;
    reply.Type = request.Type;
    // An empty list of ids asks for all stored flags. Otherwise ids without a stored flag are left
    // out of the reply.
    for (const auto& [id, isSet] : flags)
        if (request.Ids.empty() || std::ranges::find(request.Ids, id) != request.Ids.end()) reply.Ids[id] = isSet;
    return Code::Success;
}

ANSWER(SetFirstTimeUnlock) {
    account.Change<SyncClientDataS2C>(FlagsOf(ClientDataType::FirstTimeUnlock)).Ids[request.Id] = true;
    return Code::Success;
}

ANSWER(SyncFirstTimeUnlock) {
    const auto& flags = account.Get<SyncClientDataS2C>(FlagsOf(ClientDataType::FirstTimeUnlock)).Ids;
    // Unlike SyncClientData, this answers every requested id, with the default value if it was
    // never set, and an empty request gets an empty reply.
    for (const int32_t id : request.Ids) reply.Ids[id] = flags.GetOr(id);
    return Code::Success;
}

// --- rewards for actions outside the game

ANSWER(RewardPlayerBind) {
    const auto config = config::Global::Define();
    GlobalData& global = account.Change<GlobalData>();
    // The time doubles as the mark that the reward was given; 0 means not yet.
    if (global.PlayerBindTime != 0) return Code::ParamError;
    global.PlayerBindTime = reply.PlayerBindTime = Clock::Seconds();
    reply.PlayerBindRewardList =
        Give(account, GoodsOf(config->AccountBindingRewardGoodsType, config->AccountBindingRewardGoodsID,
                              config->AccountBindingRewardGoodsNum));
    return Code::Success;
}

ANSWER(GetShareReward) {
    const auto share = Tables().GetShareRewardByID(request.Id);
    if (!share) return Code::NotFound;
    auto& rewarded = account.Change<GlobalExtraData>().RewardedShare;
    if (Contains(rewarded, request.Id)) return Code::ParamError;
    // The id is recorded in the same call that gives the reward, so each share pays once per
    // player.
    rewarded.push_back(request.Id);
    reply.Reward = Give(account, GoodsOf(share->GetGoodsType, share->GetGoodsID, share->GetGoodsNum));
    return Code::Success;
}

ANSWER(NewPlayerAnnouncerOpen) {
    account.Change<GlobalExtraData>().NewPlayerAnnouncerOpenNum++;
    return Code::Success;
}

} // namespace sandbox
