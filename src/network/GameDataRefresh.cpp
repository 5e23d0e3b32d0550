/*
 * Merges the refreshes asked for during a frame into one request, sends it in the Late phase and
 * hands the reply to apply_. Ask only collects state; Send takes and resets it, so whatever is
 * asked later belongs to the next request. Failed types stay in failedTypes_ until a heartbeat
 * retry merges them into a new request or another refresh brings them.
 */
#include "network/GameDataRefresh.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "framework/event/EventDispatcher.h"
#include "framework/time/TimeController.h"
#include "network/NetManager.h"
#include "network/NetworkEvents.h"
#include "platform/loop/Loop.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace network {

using base::EngineLog;
using base::Format;
using platform::Loop;
using protocol::GameDataRefreshType;
using protocol::MessageID;

GameDataRefresh::GameDataRefresh(base::Delegate<void(const protocol::RefreshGameDataS2C&)> apply)
    : apply_(std::move(apply)) {
    scope_.Add(Loop::On(platform::Phase::Late, base::Bind<&GameDataRefresh::Send>(this)));
}

void GameDataRefresh::Ask(GameDataRefreshType types, RefreshOptions options) {
    GAME_LOG(base::Tag::Network, "请求刷新游戏数据,RefreshType = {0}", types);
    // The types are bit flags: 1 and 4 asked in one frame go out as 5.
    types_ |= static_cast<int32_t>(types);
    isForce_ |= options.isForce || !options.shopIds.empty();
    if (!options.shopIds.empty()) shopIds_ = std::move(options.shopIds);
    if (options.done) waiting_.push_back({request_, std::move(options.done)});
}

void GameDataRefresh::Send() {
    if (types_ == 0) return;
    GAME_WARNING("请求RefreshGameData,当前客户端时间为{0}", framework::TimeController::Instance().GetGameTime());
    const protocol::RefreshGameDataC2S refresh{.RefreshType = GameDataRefreshType{std::exchange(types_, 0)},
                                               .IsForce = std::exchange(isForce_, false),
                                               .GetShopInfo = std::exchange(shopIds_, {})};
    // Takes the present number and moves on, so callbacks added from now on wait under the next
    // one.
    const auto onReply = [this, request = request_++,
                          types = refresh.RefreshType](const Reply<protocol::RefreshGameDataS2C>& reply) {
        if (!reply) {
            EngineLog::Error(Format("请求刷新数据失败, code: {0}, refreshType: {1}", reply.Code, types));
            failedTypes_ |= static_cast<int32_t>(types);
            retry_.Plan();
            return Answer(request);
        }
        // If 5 failed and a refresh of 1 succeeds, 4 is left and the retry goes on.
        failedTypes_ &= ~static_cast<int32_t>(types);
        if (failedTypes_ == 0) retry_.Stop();
        Loop::Fence("GameDataRefresh", [&] { apply_(*reply); });
        Answer(request_);
        framework::EventDispatcher::TriggerEvent(framework::EventDef::OnRefreshGameData);
    };
    NetManager::Call<MessageID::RefreshGameData>(refresh, scope_.Guard(onReply), {.useMask = refresh.IsForce});
}

void GameDataRefresh::AskAgain() {
    types_ |= std::exchange(failedTypes_, 0);
}

// Completes all requests up to `lastRequest`. Callbacks may request another refresh or destroy this object.
void GameDataRefresh::Answer(uint32_t lastRequest) {
    // The list is in request order, so one split point is enough: with requests 1, 1, 2 and
    // lastRequest 1, the first two are answered.
    const auto isLater = [&](const Waiting& one) { return one.request > lastRequest; };
    const auto later = std::ranges::find_if(waiting_, isLater);
    const std::vector<Waiting> answered(std::make_move_iterator(waiting_.begin()), std::make_move_iterator(later));
    // Taken out before the callbacks run, because these may add to waiting_ or destroy it; the
    // loop below uses only the local list.
    waiting_.erase(waiting_.begin(), later);
    for (const Waiting& one : answered) Loop::Fence("GameDataRefresh", one.done);
}

} // namespace network
