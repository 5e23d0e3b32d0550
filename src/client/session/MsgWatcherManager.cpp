#include "client/session/MsgWatcherManager.h"

#include "base/Logger.h"
#include "client/app/Restart.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/services/NamedSteps.h"
#include "client/ui/common/MessageBoxView.h"
#include "framework/event/EventDispatcher.h"
#include "network/Message.h"
#include "network/NetworkEvents.h"

#include <algorithm>

namespace client {

NAMED_STEP(MsgWatcherManager, CreateInstance) {
    MsgWatcherManager::CreateInstance();
}
NAMED_STEP(MsgWatcherManager, Release) {
    MsgWatcherManager::Release();
}

std::span<const protocol::MessageID> MsgWatcherConst::WontSyncQuestIds() {
    using enum protocol::MessageID;
    static constexpr protocol::MessageID ids[] = {PlayedComic,
                                                  UnsetGuideProgress,
                                                  SetBossChallengeLevel,
                                                  SetChallengeRegionLevel,
                                                  GetShops,
                                                  LockEquip,
                                                  RacingShopDraw,
                                                  GetRacingInfo,
                                                  ActionMail,
                                                  PullMail,
                                                  SyncQuest,
                                                  ChangePortrait,
                                                  SetFightHero,
                                                  WeaponLock,
                                                  SetAdventureChallenge,
                                                  GetLeaderboard,
                                                  GetFriendInfo,
                                                  FindPlayers,
                                                  UnlockPrivateChat,
                                                  CreateIabOrder,
                                                  ChatInit,
                                                  ChatSwitchChannel,
                                                  ChatSend,
                                                  ChatPrivate,
                                                  ChatSyncPrivate,
                                                  ReqGroupCompetitionInfo,
                                                  UpdateUseModeRecord,
                                                  ReqGroupData,
                                                  ReqPlayerRewardRecord,
                                                  UpdateGroupHeroTeam,
                                                  ReqCompetitionActivityInfo,
                                                  TriggerGiftBeginTimer,
                                                  GetPiggyBankTask};
    return ids;
}

IMsgWatcher::~IMsgWatcher() {
    if (MsgWatcherManager::HasInstance()) MsgWatcherManager::Instance().RemoveWatcher(this);
}

void MsgWatcherManager::OnInitialize() {
    scope_.Add(EventDispatcher::Listen(NetEventDef::OnReceivedMsg, Bind<&MsgWatcherManager::OnReceivedMsg>(this)));
    scope_.Add(EventDispatcher::Listen(NetEventDef::OnCheckMsgCode, Bind<&MsgWatcherManager::CheckMsgCode>()));
}

void MsgWatcherManager::AddWatcher(IMsgWatcher* watcher) {
    watcher->InitMsgWatcher();
    if (std::ranges::count(msgWatchers_, watcher) == 0) msgWatchers_.push_back(watcher);
}

void MsgWatcherManager::RemoveWatcher(IMsgWatcher* watcher) {
    watcher->RegisteredMsgIDs.clear();
    std::erase(msgWatchers_, watcher);
}

void MsgWatcherManager::OnReceivedMsg(protocol::MessageID msgID) {
    const std::vector<IMsgWatcher*> watchers = msgWatchers_; // one of them may remove another
    for (IMsgWatcher* watcher : watchers)
        if (std::ranges::count(msgWatchers_, watcher) > 0 && watcher->RegisteredMsgIDs.contains(msgID))
            watcher->OnReceivedMsg(msgID);
}

void MsgWatcherManager::CheckMsgCode(const network::Message* reply) {
    constexpr int32_t FirstGameRequest = 100;
    constexpr int32_t FirstGameErrorCode = 1000;
    const ARPGBasicConfig& settings = ARPGBasicConfig::Instance();
    const auto id = static_cast<int32_t>(reply->Id);
    const auto code = static_cast<int32_t>(reply->Code);
    if (!settings.EnableRestartTipsWhenErrorCode || id < FirstGameRequest || code < FirstGameErrorCode) return;
    if (std::ranges::count(settings.ErrorCodeCheckMsg, id) == 0) return;
    if (std::ranges::count(settings.IgnoreErrorCheckCodes, code) > 0) return;
    GAME_ERROR("（临时）数据错误，建议您重新登录。(Code: {0})", code);
    MessageBoxView::Show(config::MessageType::RestartTipsWhenErrorCode, &Restart, {}, code);
}

} // namespace client
