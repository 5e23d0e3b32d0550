/*
 * Talks to the battle server for one player in one room. When the connection is up, the session
 * sends ConnectBattle, and a successful reply makes it active. Records that need a reply wait in
 * msgRecords_: Update sends them while the session is active, and Dispatch removes and answers
 * them when a message with their ID arrives. Stop answers those left over with Fail.
 */
#include "network/BattleSession.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "base/MainThread.h"
#include "network/MsgEventHandler.h"
#include "network/NetworkEvents.h"
#include "network/PushMessageHandlers.h"
#include "protocol/MsgRegister.h"
#include "protocol/Request.h"

#include <algorithm>
#include <utility>

namespace network {

using base::EngineLog;
using base::Logger;
using protocol::Code;
using protocol::MessageID;
namespace BattleServerEvent = framework::BattleServerEvent;
namespace NetEventDef = framework::NetEventDef;

namespace {
constexpr std::string_view SessionLogTag = "战斗直连";
constexpr int MostBattleMessagesInAFrame = 100;
} // namespace

// The callbacks are bound to `this`, so the session must stay at its address while connMgr_ can
// call them.
BattleSession::BattleSession(ServerAddress server, int64_t playerId, uint64_t roomId)
    : PlayerID(playerId),
      RoomID(roomId),
      connMgr_(std::move(server), base::Bind<&BattleSession::OnConnectionDone>(this),
               base::Bind<&BattleSession::Pause>(this)) {}

void BattleSession::Start() {
    GAME_LOG_T(SessionLogTag, "会话开始");
    isStopped_ = false;
    connMgr_.Start();
}

void BattleSession::Stop() {
    if (std::exchange(isStopped_, true)) return;
    GAME_LOG_T(SessionLogTag, "会话结束");
    isActive_ = false;
    connMgr_.Stop();
    if (msgRecords_.empty()) return;
    // The task owns the records and doesn't use the session, so it can answer them even if the
    // session is gone by then.
    base::MainThread::Post([records = std::exchange(msgRecords_, {})] {
        for (const Record& record : records) record->Answer(Code::Fail);
    });
}

void BattleSession::OnConnectionDone() {
    const std::string body = protocol::Encode(protocol::ConnectBattleC2S{.RoomId = RoomID, .PlayerId = PlayerID});
    if (!connMgr_.TrySend(0, MessageID::ConnectBattle, body))
        EngineLog::Error("发送战斗连接请求失败");
    else
        GAME_LOG_T(SessionLogTag, "发送战斗连接请求, PlayerID: {0}, RoomID: {1}", PlayerID, RoomID);
}

void BattleSession::Pause() {
    GAME_LOG_T(SessionLogTag, "连接失败（暂停）");
}

void BattleSession::AddRecord(MsgRecord added, bool needsReply) {
    const auto record = std::make_shared<MsgRecord>(std::move(added));
    MsgEventHandler::TriggerEvent(BattleServerEvent::AddRecord, record.get());
    if (needsReply) {
        msgRecords_.push_back(record);
        return;
    }
    // Without a reply to wait for, the record is sent at once and answered with the result of
    // sending. It isn't queued for a later attempt.
    record->Answer(TrySend(*record) ? Code::Success : Code::Fail);
}

// Callbacks may stop the session at any point, so check isStopped_ before each step.
void BattleSession::Update() {
    connMgr_.Update();
    Message message;
    // Messages beyond the limit wait for the next Update, so a burst can't hold up the frame.
    for (int i = 0; i < MostBattleMessagesInAFrame && !isStopped_ && connMgr_.TryReceive(message); i++)
        Dispatch(message);
    if (isStopped_ || !isActive_) return;
    if (!connMgr_.IsOk()) {
        // Cleared before the event, so the loss is reported once and sending pauses until the
        // server accepts a new ConnectBattle.
        isActive_ = false;
        return MsgEventHandler::TriggerEvent(BattleServerEvent::ConnectionLost);
    }
    for (const Record& record : msgRecords_) {
        if (!record->CanSend()) continue;
        // Stops at the first failure, so later records don't overtake this one. It isn't marked as
        // sent, and the next Update can try again.
        if (!TrySend(*record)) return;
        record->SetSend();
    }
}

bool BattleSession::TrySend(const MsgRecord& record) {
    if (connMgr_.TrySend(0, record.Id, record.Body)) return true;
    EngineLog::Error(base::Format("TrySend {0}: {1} fail", 0, record.Id));
    return false;
}

void BattleSession::Dispatch(const Message& message) {
    if (message.Id == MessageID::ConnectBattle) return OnConnectReply(message.Code);
    if (protocol::MsgRegister::IsPushMsg(message.Id)) return PushMessageHandlers::Invoke(message);

    // Moves the matching records to the end and keeps the order of the others. One message answers
    // every waiting record with its ID.
    const auto first = std::stable_partition(msgRecords_.begin(), msgRecords_.end(),
                                             [&](const Record& record) { return record->Id != message.Id; });
    const std::vector<Record> answered(first, msgRecords_.end());
    // Removed before any callback runs, because callbacks may add records or stop the session and
    // so change msgRecords_. The copy in `answered` keeps the records alive.
    msgRecords_.erase(first, msgRecords_.end());
    for (const Record& record : answered) {
        MsgEventHandler::TriggerEvent(BattleServerEvent::ConsumeRecord, record.get());
        record->Answer(message);
        // Handlers get a pointer they can write through, so each record gets a fresh copy.
        Message reply = message;
        if (!record->IsAwaited) MsgEventHandler::TriggerEvent(NetEventDef::OnCheckMsgCode, &reply);
        MsgEventHandler::TriggerEvent(NetEventDef::OnReceivedMsg, record->Id);
    }
}

void BattleSession::OnConnectReply(Code code) {
    // If the server refuses, the records stay queued for a later successful connection or for
    // Stop.
    isActive_ = code == Code::Success;
    if (isActive_) {
        for (const Record& record : msgRecords_) record->SendAgain(); // the last connection may have lost them
        MsgEventHandler::TriggerEvent(BattleServerEvent::ConnectionSuccess);
        return;
    }
    EngineLog::Error("战斗直连接失败");
    MsgEventHandler::TriggerEvent(BattleServerEvent::ConnectionFailed);
}

} // namespace network
