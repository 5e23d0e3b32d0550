#include "client/session/NetworkNotices.h"

#include "battle/rundata/RGDataManager.h"
#include "client/app/Restart.h"
#include "client/app/Stages.h"
#include "client/services/BuiltInTexts.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/ConnectTipsView.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/WaitingMaskView.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "network/NetworkEvents.h"

namespace client {

namespace {

// A request's key looks like "UpgradeHero#17"; downloads and forms use their address.
bool IsRequest(const std::string& key) {
    return key.find('#') != key.npos && key.find("://") == key.npos;
}

} // namespace

void NetworkNotices::Watch() {
    static NetworkNotices& notices = *new NetworkNotices(); // never destroyed, so it can listen until the process ends
    network::NetManager::RegisterListener(&notices);
    notices.tryCount_ = 0;
    notices.waiting_.clear();
    notices.wasConnected_ = false;
    notices.listening_.clear();
    notices.listening_.push_back(EventDispatcher::Listen(LaunchEventDef::GatewayTcpConnecting,
                                                         [](const std::string&) { notices.OnConnecting(); }));
    notices.listening_.push_back(EventDispatcher::Listen(LaunchEventDef::GatewayTcpConnected,
                                                         [](const std::string&) { notices.OnConnected(); }));
}

bool NetworkNotices::IsFightGoingOn() const {
    return IsInBattleStage() && waiting_.empty();
}

// Shows nothing for the first attempt, which usually succeeds at once, nor for the first connection, which the login
// screen shows.
void NetworkNotices::OnConnecting() {
    if (!wasConnected_ || ++tryCount_ == 1) return;
    if (!IsFightGoingOn() || UIManager::Instance().IsOpen<ConnectTipsView>()) return ConnectTipsView::Show(tryCount_);
    // A shared run tells of its own outage. The heroes of a nap count as players, too.
    const auto& run = battle::RGDataManager::Instance();
    if (!run.IsSinglePlayerMode() && !run.IsAfkCombatMode()) return;
    if (!std::exchange(isToldInFight_, true)) MessageBoxView::ShowTips(TextOf(BuiltInText::FightGoesOn));
}

void NetworkNotices::OnConnected() {
    wasConnected_ = true;
    isToldInFight_ = false;
    tryCount_ = 0;
    ConnectTipsView::Close();
}

void NetworkNotices::OnConnectionFailed() {
    Restart();
}

void NetworkNotices::OnConnectionStop() {
    listening_.clear();
    WaitingMaskView::CloseAll();
    ConnectTipsView::Close();
}

void NetworkNotices::OnKeepHeartbeat() {
    PlayerController::Instance().OnKeepHeartbeat();
}

void NetworkNotices::OnPaused(Action retryCall) {
    tryCount_ = 0;
    if (IsFightGoingOn()) return retryCall();
    ConnectTipsView::Close();
    MessageBoxView::Show(config::MessageType::Network_ConnectTimeout, std::move(retryCall));
}

void NetworkNotices::OnWaiting(const std::string& key) {
    if (!IsRequest(key)) return WaitingMaskView::Show(key);
    waiting_.insert(key);
    WaitingMaskView::ShowRequest(key);
}

void NetworkNotices::OnWaitingDone(const std::string& key) {
    if (!IsRequest(key)) return WaitingMaskView::Close(key);
    waiting_.erase(key);
    WaitingMaskView::CloseRequest(key);
}

} // namespace client
