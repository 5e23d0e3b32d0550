/*
 * Passes messages through ConnManager and measures the ping on the way. TrySend notes when a
 * heartbeat was accepted, TryReceive takes the time passed when its reply is read, and TakePing
 * updates the figures and announces them. One start time is kept, so a reply is measured from the
 * latest heartbeat.
 */
#include "network/BattleConnManager.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "framework/common/DeepProfiler.h"
#include "network/MsgEventHandler.h"
#include "network/NetworkEvents.h"
#include "platform/time/Time.h"
#include "protocol/Message.h"
#include "protocol/MsgRegister.h"
#include "protocol/Packet.h"

#include <algorithm>
#include <numeric>

namespace network {

using base::Logger;
using protocol::MessageID;

namespace {
constexpr std::string_view ConnectionLogTag = "战斗直连";

void TellRefused(uint32_t seqNo, MessageID id, std::string_view body) {
    const protocol::ExchangeInfo* exchange = protocol::MsgRegister::Find(id);
    const std::string start = base::Format("[TrySend] error: seqNo: {0}, msgID: {1}, value", seqNo, id);
    if (!exchange || !exchange->request) return base::EngineLog::Error(start + " is NULL");
    // The length of the whole frame, with both headers, not just of the body.
    const size_t length = protocol::Packet::PacketHeaderSize + protocol::RequestFrame::HeaderSize + body.size();
    base::EngineLog::Error(
        base::Format("{0}: {1}, bytes.Length: {2}", start, protocol::NameOf(*exchange->request), length));
}

} // namespace

bool BattleConnManager::TrySend(uint32_t seqNo, MessageID id, std::string_view body) {
    if (IsStopped()) {
        base::EngineLog::Error("[TrySend] conn is NULL");
        return false;
    }
    if (!ConnManager::TrySend(seqNo, id, body)) {
        TellRefused(seqNo, id, body);
        return false;
    }
    GAME_LOG_T(ConnectionLogTag, "[TrySend] seqNo: {0}, msgID: {1}", seqNo, id);
    // Comes after the send was accepted, so a refused heartbeat doesn't move the start time.
    if (id == MessageID::MultiBattleHeartBeat) {
        framework::DeepProfiler::Start("心跳用时");
        beginTime_ = platform::Time::RealSinceStart();
    }
    return true;
}

bool BattleConnManager::TryReceive(Message& message) {
    if (!ConnManager::TryReceive(message)) return false;
    if (message.Id != MessageID::SyncBattleFrame)
        GAME_LOG_T(ConnectionLogTag, "[TryReceive] msgID: {0}, Code: {1}, SeqNo: {2}", message.Id, message.Code,
                   message.SeqNo);
    if (message.Id == MessageID::MultiBattleHeartBeat) {
        framework::DeepProfiler::End();
        // Converts seconds to milliseconds, and adding 0.5 rounds to the nearest: 0.0426 s becomes
        // 43.
        TakePing(static_cast<int32_t>((platform::Time::RealSinceStart() - beginTime_) * 1000 + 0.5));
    }
    return true;
}

void BattleConnManager::TakePing(int32_t milliseconds) {
    // The samples form a ring: the eleventh overwrites the first.
    samples_[static_cast<size_t>(pingCount_ % PingSampleCount)] = milliseconds;
    pingCount_++;
    // Until the ring is full, this leaves out the unused zeros, which would lower the average.
    const int count = std::min(pingCount_, PingSampleCount);
    ping_.AveragePing = std::accumulate(samples_.begin(), samples_.begin() + count, 0) / count;
    // The minimum and maximum cover the object's whole life, not just the ten samples. Their
    // starting values let the first sample set both.
    ping_.MinPing = std::min(ping_.MinPing, milliseconds);
    ping_.MaxPing = std::max(ping_.MaxPing, milliseconds);
    MsgEventHandler::TriggerEvent(framework::EventDef::OnConnectPingChange, ping_);
}

} // namespace network
