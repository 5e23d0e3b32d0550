// The player's character, and what he has seen, unlocked and been shown.
#include "sandbox/Answers.h"
#include "sandbox/Clock.h"
#include "sandbox/rules/Inventory.h"

#include "config/Global.h"
#include "config/records/CharacterGrowDefine.h"
#include "config/records/GlobalDefine.h"

#include <algorithm>

namespace sandbox {

namespace {

constexpr size_t LongestName = 60; // bytes

std::string FlagsOf(ClientDataType type) {
    return "flags " + base::EnumName(type);
}

template <class List, class T>
void AddOnce(List& list, const T& value) {
    if (std::ranges::find(list, value) == list.end()) list.push_back(value);
}

} // namespace

NEW_PLAYER(Progress) {
    GlobalData& global = account.Change<GlobalData>();
    global.CharacterLv = global.WorldLv = global.TopWorldLv = 1;
}

ANSWER(InitGameGlobalData) {
    reply.Global = account.Get<GlobalData>();
    reply.Global->Refresh = GlobalData_RefreshTime{
        .GameTimeMilliseconds = Clock::Milliseconds(),
        .LatestZeroRefreshTime = Clock::Seconds(),
        .LatestEnergyRestoreTime = account.Get<EnergyRefreshInfo>().LatestEnergyRestoreTime,
    };
    reply.OpCfg.Make();
    reply.Extra = account.Get<GlobalExtraData>();
    return Code::Success;
}

ANSWER(PlayerRename) {
    if (request.Name.empty() || request.Name.size() > LongestName) return Code::ParamError;
    GlobalData& global = account.Change<GlobalData>();
    const int32_t price = global.AlreadyRename ? config::Global::Define()->ModifyCharacterNameFodderBuyPrice : 0;
    if (!Take(account, GoodsType::Token, static_cast<int32_t>(Token::Gem), price)) return Code::ShopRefreshGemNotEnough;
    global.AlreadyRename = true;
    global.PlayerName = request.Name;
    account.Push<MessageID::PushPlayerName>({.Name = request.Name});
    return Code::Success;
}

ANSWER(ChangePortrait) {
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

// Experience is a token; the client asks whenever it got some.
ANSWER(UpgradeCharacterLv) {
    constexpr auto Exp = static_cast<int32_t>(Token::CharacterExp);
    GlobalData& global = account.Change<GlobalData>();
    for (auto grow = Tables().GetCharacterGrowByID(global.CharacterLv);
         grow && Tables().GetCharacterGrowByID(global.CharacterLv + 1) &&
         Take(account, GoodsType::Token, Exp, grow->Exp);
         grow = Tables().GetCharacterGrowByID(global.CharacterLv))
        global.CharacterLv++;
    reply.Lv = global.CharacterLv;
    reply.Exp = Owned(account, GoodsType::Token, Exp);
    reply.WorldLv = global.WorldLv;
    reply.TopWorldLv = global.TopWorldLv;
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
    return Code::Success;
}

ANSWER(UnsetGuideProgress) {
    for (const int32_t id : request.Ids) std::erase(account.Change<GuideData>().Finished, id);
    return Code::Success;
}

// --- what the client wants to remember

ANSWER(SetClientData) {
    account.Change<SyncClientDataS2C>(FlagsOf(request.Type)).Ids[request.Id] = true;
    return Code::Success;
}

ANSWER(SyncClientData) {
    const auto& flags = account.Get<SyncClientDataS2C>(FlagsOf(request.Type)).Ids;
    reply.Type = request.Type;
    for (const auto& [id, isSet] : flags)
        if (request.Ids.empty() || std::ranges::find(request.Ids, id) != request.Ids.end()) reply.Ids[id] = isSet;
    return Code::Success;
}

ANSWER(RewardPlayerBind) {
    GlobalData& global = account.Change<GlobalData>();
    if (global.PlayerBindTime != 0) return Code::ParamError;
    global.PlayerBindTime = reply.PlayerBindTime = Clock::Seconds();
    reply.PlayerBindRewardList = Give(account, GoodsType::Token, static_cast<int32_t>(Token::Gem), 50);
    return Code::Success;
}

} // namespace sandbox
