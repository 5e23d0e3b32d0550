#include "client/session/NetworkNotices.h"

#include "client/session/PlayerController.h"
#include "client/app/Restart.h"
#include "client/ui/common/ConnectTipsView.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/WaitingMaskView.h"
#include "framework/event/EventDispatcher.h"
#include "framework/event/LaunchEventDef.h"

namespace client {

namespace {

// "UpgradeHero#17", where downloads and forms have an address.
bool IsRequest(const std::string& key) {
    return key.find('#') != key.npos && key.find("://") == key.npos;
}

} // namespace

void NetworkNotices::Watch() {
    static NetworkNotices& notices = *new NetworkNotices(); // hears of the network to the very end
    network::NetManager::RegisterListener(&notices);
    notices.tryCount_ = 0;
    notices.wasConnected_ = false;
    notices.listening_.clear();
    notices.listening_.push_back(EventDispatcher::Listen(LaunchEventDef::GatewayTcpConnecting,
                                                         [](const std::string&) { notices.OnConnecting(); }));
    notices.listening_.push_back(EventDispatcher::Listen(LaunchEventDef::GatewayTcpConnected,
                                                         [](const std::string&) { notices.OnConnected(); }));
}

// The first attempt mostly succeeds at once: that isn't worth a word. Nor is a first connection, which the login shows.
void NetworkNotices::OnConnecting() {
    if (wasConnected_ && ++tryCount_ > 1) ConnectTipsView::Show(tryCount_);
}

void NetworkNotices::OnConnected() {
    wasConnected_ = true;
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
    ConnectTipsView::Close();
    MessageBoxView::Show(config::MessageType::Network_ConnectTimeout, std::move(retryCall));
}

void NetworkNotices::OnWaiting(const std::string& key) {
    if (IsRequest(key))
        WaitingMaskView::ShowRequest(key);
    else
        WaitingMaskView::Show(key);
}

void NetworkNotices::OnWaitingDone(const std::string& key) {
    if (IsRequest(key))
        WaitingMaskView::CloseRequest(key);
    else
        WaitingMaskView::Close(key);
}

} // namespace client
