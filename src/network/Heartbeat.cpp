/*
 * Counts a heartbeat, sends it and settles the count when the reply comes; a failed reply leaves
 * count, tag and clock alone, so the next heartbeat reports a larger count.
 */
#include "network/Heartbeat.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "framework/time/TimeController.h"
#include "network/Define.h"
#include "network/NetManager.h"

#include <algorithm>

namespace network {

using framework::TimeController;
using protocol::MessageID;

void Heartbeat::Send() {
    count_++;
    const protocol::HeartbeatC2S heartbeat{
        .GameTimeMilliseconds = TimeController::Instance().GetMillisecondsGameTime(), .Tag = tag_, .Count = count_};
    const auto onReply = [this](const Reply<protocol::HeartbeatS2C>& reply) {
        if (!reply) {
            base::EngineLog::Warning(
                base::Format("心跳请求失败, code: {0}, obj is NULL? {1}", reply.Code, reply.Get() == nullptr));
            return;
        }
        // A repeated tag is skipped so that one acknowledgement isn't subtracted twice. With 5
        // counted and a RecvCount of 3, 2 remain; the limits keep the count from falling below 0
        // or growing.
        if (reply->NextTag != tag_) {
            tag_ = reply->NextTag;
            count_ = static_cast<int32_t>(std::clamp<int64_t>(int64_t{count_} - reply->RecvCount, 0, count_));
        }
        TimeController::Instance().CalibrateTime(reply->GameTimeMilliseconds);
    };
    NetManager::Call<MessageID::Heartbeat>(heartbeat, scope_.Guard(onReply),
                                           {.useMask = false, .timeoutSeconds = Define::DefaultResponseTimeoutSeconds});
}

} // namespace network
