#include "client/session/NetworkHelper.h"

#include "client/app/Restart.h"
#include "client/services/BuildInfoUtility.h"
#include "client/services/Prefs.h"
#include "network/NetManager.h"
#include "network/ServerEntry.h"
#include "platform/time/Time.h"

#include <set>

namespace client {

namespace {

std::set<protocol::MessageID> signals;

} // namespace

std::string NetworkHelper::GetServerAddress() {
    return given_.empty() ? BuildInfoUtility::GetBuildInfo().ConfigInfo.DefaultServer : given_;
}

void NetworkHelper::PauseGameSession(bool pause) {
    if (!network::NetManager::IsStarted()) return;
    if (pause) return Prefs::SavePauseTime();
    if (Prefs::PauseTime() > 0 &&
        Time::RealSinceStart() - Prefs::PauseTime() >= network::ServerEntry::GameSessionValidTime())
        Restart();
}

bool NetworkHelper::TryGetMessageSignal(protocol::MessageID id) {
    return signals.contains(id);
}

void NetworkHelper::SetMessageSignal(protocol::MessageID id, bool signal) {
    if (signal)
        signals.insert(id);
    else
        signals.erase(id);
}

} // namespace client
