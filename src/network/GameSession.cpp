/*
 * Runs the session with the gateway: it queues numbered requests, sends them once the server has
 * accepted the connection, matches replies by id and number, and handles numbered pushes in order.
 * Update drives all of this. A new connection first sends Connect; only a successful reply sets
 * isActive_, without which Send holds every request back. Unanswered requests stay in msgRecords_
 * across reconnects, so they can be sent again. Pause drops the connection but keeps the requests,
 * and Resume connects anew.
 */
#include "network/GameSession.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "base/MainThread.h"
#include "framework/event/EventDispatcher.h"
#include "network/Define.h"
#include "network/MsgEventHandler.h"
#include "network/NetworkEvents.h"
#include "network/PushMessageHandlers.h"
#include "network/RefusalEvent.h"
#include "protocol/MsgRegister.h"
#include "protocol/Request.h"

#include <algorithm>
#include <utility>

namespace network {

using base::EngineLog;
using base::Logger;
using framework::EventDispatcher;
using protocol::Code;
using protocol::MessageID;
namespace LaunchEventDef = framework::LaunchEventDef;
namespace NetEventDef = framework::NetEventDef;

namespace {

// Limits the messages handled per frame; the rest waits for the next one.
constexpr int MostMessagesInAFrame = 100;

} // namespace

GameSession::GameSession(ServerAddress gateway, std::string id, Events events)
    : ID(std::move(id)),
      events_(std::move(events)),
      connMgr_(std::move(gateway), base::Bind<&GameSession::OnConnectionDone>(this),
               base::Bind<&GameSession::Pause>(this)) {}

void GameSession::Start() {
    GAME_LOG(base::Tag::Network, "Session.Start");
    isStopped_ = false;
    connMgr_.Start();
}

void GameSession::Stop() {
    if (std::exchange(isStopped_, true)) return;
    GAME_LOG(base::Tag::Network, "Session.Stop");
    isActive_ = false;
    connMgr_.Stop();
    for (const Record& record : msgRecords_)
        if (record->UseMask) events_.WaitingDone(record->Key());
    // Complete the requests in the next frame, because Stop may have been called from a request's callback.
    if (msgRecords_.empty()) return;
    // The task owns the records and doesn't refer to the session, so it works even if the session
    // is gone by then.
    base::MainThread::Post([records = std::exchange(msgRecords_, {})] {
        for (const Record& record : records) record->Answer(Code::Fail);
    });
}

void GameSession::AddRecord(MsgRecord added) {
    const auto record = std::make_shared<MsgRecord>(std::move(added));
    record->SeqNo = ++seqNo_;
    msgRecords_.push_back(record);
    if (record->UseMask) events_.Waiting(record->Key());
}

// Callbacks may stop the session at any point, so check isStopped_ before each step.
void GameSession::Update() {
    // Receiving comes before the time-out check, so a reply that is already here beats its
    // time-out. Sync requests are added before Send, so they can leave in the same call.
    connMgr_.Update();
    if (!isStopped_) UpdateHeartbeat();
    if (!isStopped_) Receive();
    if (!isStopped_) AskForLostPushes();
    if (!isStopped_) Send();
    if (!isStopped_) CheckRequestTimeout();
}

// --- connecting

void GameSession::OnConnectionDone() {
    isActive_ = false; // until the server accepts the session: then unanswered requests go first
    // Don't pass the session id to the event, because it is secret.
    EventDispatcher::TriggerEvent(LaunchEventDef::ConnectGame, "");
    // Sent directly, because Send waits until the session is active. It has number 0 and no
    // record; Dispatch knows the reply by its id.
    const std::string body = protocol::Encode(protocol::ConnectC2S{.GameSessionId = ID});
    if (connMgr_.TrySend(0, MessageID::Connect, body)) GAME_LOG(base::Tag::Network, "TrySend Connect");
}

void GameSession::OnConnectSuccess(Code code) {
    if (code != Code::Success) {
        EngineLog::Error("fail to start or resume game");
        events_.ConnectionFailed();
        return;
    }
    isActive_ = true;
    // Before new requests, because their replies would otherwise be overwritten by those to older ones.
    for (const Record& record : msgRecords_) record->SendAgain();
    EventDispatcher::TriggerEvent(LaunchEventDef::ConnectGameSuccess, "");
    // Exchanged for null, so the first accepted connection calls it, but a reconnect doesn't.
    if (const base::Action connected = std::exchange(events_.GatewayConnected, nullptr)) connected();
    if (isStopped_) return;
    // Makes the first heartbeat due at once: at second 50 this stores 47. A reconnect keeps the
    // old time.
    if (!lastHeartbeat_) lastHeartbeat_ = Seconds() - Define::HeartbeatIntervalSeconds;
    SendSyncPush();
}

// Reports the last handled push; the server resends everything after it.
void GameSession::SendSyncPush() {
    const protocol::SyncPushC2S sync{.PushSeqNo = pushSeqNo_};
    AddRecord(MsgRecord::NewSend(MessageID::SyncPush, sync));
}

// Starts with the first connection and continues while disconnected. Doesn't queue a second heartbeat while one is
// unsent.
void GameSession::UpdateHeartbeat() {
    if (!lastHeartbeat_ || Seconds() - *lastHeartbeat_ < Define::HeartbeatIntervalSeconds) return;
    lastHeartbeat_ = Seconds();
    const bool isOneWaiting = std::ranges::any_of(
        msgRecords_, [](const Record& record) { return record->Id == MessageID::Heartbeat && !record->IsSent(); });
    if (!isOneWaiting) events_.KeepHeartbeat();
}

// --- receiving

void GameSession::Receive() {
    Message message;
    // The receive thread can refill the queue during this loop, so the queue's length doesn't
    // bound the work. isStopped_ is tested before a message is taken.
    for (int i = 0; i < MostMessagesInAFrame && !isStopped_ && connMgr_.TryReceive(message); i++) Dispatch(message);
}

void GameSession::Dispatch(const Message& message) {
    if (IsLogged(message.Id))
        GAME_LOG(base::Tag::Network, "Dispatch {0} {1} {2}", message.Id, message.Code, message.SeqNo);
    if (message.Id == MessageID::Connect)
        OnConnectSuccess(message.Code);
    else if (protocol::MsgRegister::IsPushMsg(message.Id))
        DispatchPush(message);
    else
        DispatchReply(message);
}

void GameSession::DispatchPush(const Message& message) {
    const bool isNumbered = message.SeqNo != 0;
    // How far the push is ahead of the last handled one. With 7 handled, 8 gives 1 and is handled;
    // 10 gives 3, is dropped and remembered; 5 gives -2 as a signed number and is ignored as a
    // repeat. Number 0 marks a push outside the order, and while pushSeqNo_ is 0, any number is
    // accepted as the start.
    const uint32_t ahead = message.SeqNo - pushSeqNo_;
    if (isNumbered && pushSeqNo_ != 0 && ahead != 1) {
        if (static_cast<int32_t>(ahead) > 1) droppedPush_ = message.SeqNo;
        return;
    }
    PushMessageHandlers::Invoke(message);
    if (isNumbered) pushSeqNo_ = message.SeqNo;
}

// Later pushes can't be handled before the missing one, so request it until the gap is closed.
void GameSession::AskForLostPushes() {
    // With 10 dropped, the gap is closed when pushSeqNo_ reaches 10.
    if (droppedPush_ && static_cast<int32_t>(*droppedPush_ - pushSeqNo_) <= 0) droppedPush_ = std::nullopt;
    if (!droppedPush_ || !isActive_ || !connMgr_.IsOk()) return;
    if (lastAskForPushes_ && Seconds() - *lastAskForPushes_ < Define::DefaultResponseTimeoutSeconds) return;
    lastAskForPushes_ = Seconds();
    SendSyncPush();
}

void GameSession::DispatchReply(const Message& message) {
    const auto found = std::ranges::find_if(
        msgRecords_, [&](const Record& record) { return record->Id == message.Id && record->SeqNo == message.SeqNo; });
    // No request waits for this reply any more, for example because it timed out.
    if (found == msgRecords_.end()) return;
    // Keep the record alive and take it out of the list first: the callbacks may add requests or
    // stop the session, which would invalidate `found`.
    const Record record = *found;
    msgRecords_.erase(found);
    if (record->UseMask) events_.WaitingDone(record->Key());
    if (message.Code != Code::Success) MsgEventHandler::TriggerEvent(NetEventDef::OnRefused, message);
    record->Answer(message);
    Message reply = message;
    if (!record->IsAwaited) MsgEventHandler::TriggerEvent(NetEventDef::OnCheckMsgCode, &reply);
    MsgEventHandler::TriggerEvent(NetEventDef::OnReceivedMsg, record->Id);
}

// --- sending

void GameSession::Send() {
    if (!isActive_ || !connMgr_.IsOk()) return;
    for (const Record& record : msgRecords_) {
        if (!record->CanSend()) continue;
        // Stop at the first failure, so later requests don't overtake this one; the next Update
        // tries again.
        if (!TrySend(*record)) return;
    }
}

bool GameSession::TrySend(MsgRecord& record) {
    if (!connMgr_.TrySend(record.SeqNo, record.Id, record.Body)) {
        GAME_LOG(base::Tag::Network, "TrySend {0}: {1} fail", record.SeqNo, record.Id);
        return false;
    }
    record.SetSend();
    if (record.Id != MessageID::Heartbeat)
        GAME_LOG(base::Tag::Network, "Send: T[ {0:f2} ] F[ {1} {2}] {3}", platform::Time::RealSinceStart(),
                 platform::Time::FrameCount(), record.Id, record.Describe());
    return true;
}

void GameSession::CheckRequestTimeout() {
    bool isWaitTooLong = false;
    std::vector<Record> failed;
    std::erase_if(msgRecords_, [&](const Record& record) {
        // JustSend requests get no answer here and leave the list as soon as they are sent.
        if (record->JustSend) return record->IsSent();
        // MustResponse requests don't fail by time-out. They stay and, past the maximum, pause the
        // session instead.
        if (record->MustResponse || !record->IsResponseTimeout()) {
            isWaitTooLong |= record->IsMaxTimeout();
            return false;
        }
        // Answered after the loop, because callbacks may change msgRecords_.
        failed.push_back(record);
        return true;
    });
    std::ranges::reverse(failed); // the most recent request is notified first
    for (const Record& record : failed) {
        if (record->UseMask) events_.WaitingDone(record->Key());
        record->Answer(Code::Timeout);
    }
    if (isWaitTooLong && !isStopped_) Pause();
}

// --- pausing

void GameSession::Pause() {
    // The time-out check still runs while paused and can ask for this again each time.
    if (isPaused_) return;
    // Also true for an empty list. With nothing but heartbeats waiting, the session keeps trying
    // to connect, and it takes three more failures in a row until ConnManager reports again.
    const bool isOnlyHeartbeat =
        std::ranges::all_of(msgRecords_, [](const Record& record) { return record->Id == MessageID::Heartbeat; });
    if (isOnlyHeartbeat) return connMgr_.ResetRetryCount();
    GAME_LOG(base::Tag::Network, "Pause: {0}", Seconds());
    isActive_ = false;
    // Set before Paused is raised, so its listener can call Resume right away.
    isPaused_ = true;
    connMgr_.Stop();
    events_.Paused();
}

void GameSession::Resume() {
    if (isStopped_ || !isPaused_) return;
    GAME_LOG(base::Tag::Network, "Resume: {0}", Seconds());
    for (const Record& record : msgRecords_) {
        GAME_LOG(base::Tag::Network, "timeout record: {0} add-{1}, send-{2}", record->Id, record->GetAddTime(),
                 record->GetSendTime());
        if (record->MustResponse) record->Reset();
    }
    isPaused_ = false;
    // isActive_ is still false here: requests leave only after the server has accepted the new
    // connection.
    connMgr_.Start();
}

} // namespace network
