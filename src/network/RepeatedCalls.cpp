/*
 * Sends a request and, if the reply reports a failure, keeps it until the next CalibrateTime event
 * and sends it again. Try sends, Plan queues and subscribes, and RepeatAll passes the queue back
 * to Try. GiveUp answers whatever is still queued with Code::Fail.
 */
#include "network/RepeatedCalls.h"

#include "base/MainThread.h"
#include "framework/event/EventDispatcher.h"
#include "framework/time/TimeEvents.h"

#include <utility>

namespace network {

using protocol::Code;
using protocol::MessageID;

namespace {

// The first attempt isn't counted, so a request is sent at most six times.
constexpr int MostRepetitions = 5;

} // namespace

bool RepeatedCalls::Covers(MessageID id) {
    switch (id) {
    case MessageID::AfkUnlockSlot:
    case MessageID::GetGiftsDemandsInfo:
    case MessageID::GetPointNew:
    case MessageID::GetStuffNew:
    case MessageID::GetWeaponSkillCareInfo:
    case MessageID::InitGameActivityData:
    case MessageID::ReqBattlePassData:
    case MessageID::TryUnlockLevel:
    case MessageID::UnlockIncreaseActivity:
    case MessageID::UpgradeCharacterLv: return true;
    default: return false;
    }
}

void RepeatedCalls::Call(MessageID id, Send send, Callback callback) {
    Try({id, std::move(send), std::move(callback), MostRepetitions});
}

void RepeatedCalls::Try(Failed call) {
    // A copy, because the lambda below moves the whole call away, including the function being
    // run.
    const Send send = call.send;
    send([call = std::move(call)](const Message& reply) {
        if (reply.Code != Code::Success && call.repetitionsLeft > 0 && NetManager::IsStarted())
            Instance().Plan(call);
        else if (call.callback)
            call.callback(reply);
    });
}

void RepeatedCalls::Plan(Failed call) {
    call.repetitionsLeft--;
    failed_.push_back(std::move(call));
    // One subscription serves the whole queue.
    if (heartbeats_) return;
    heartbeats_ = framework::EventDispatcher::Listen(framework::EventDef::CalibrateTime,
                                                     base::Bind<&RepeatedCalls::RepeatAll>(this));
}

void RepeatedCalls::RepeatAll() {
    heartbeats_.Cancel();
    // The queue is emptied before sending, because a request that fails immediately is added to
    // failed_ again by Plan, which would disturb the loop.
    for (Failed& call : std::exchange(failed_, {})) Try(std::move(call));
}

void RepeatedCalls::GiveUp() {
    heartbeats_.Cancel();
    if (failed_.empty()) return;
    base::MainThread::Post([calls = std::exchange(failed_, {})] {
        for (const Failed& call : calls)
            if (call.callback) call.callback({call.id, Code::Fail, 0, 0, {}});
    });
}

} // namespace network
