/*
 * Requests the parts of the player's data side by side and hands them on together once all have
 * been answered or given up. Request starts one Ask per part; these share the vector, the count
 * and one task source, which is completed when the count reaches the total. Pushes that arrive
 * meanwhile mark parts through Outdate, and Request asks for those again, one after another,
 * before HandleAll runs. Parts are found by index, so the vector must keep its order and size
 * while requests run.
 */
#include "client/session/InitDataProtoManager.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "base/OwnerScope.h"
#include "base/Text.h"
#include "client/analytics/InitDataEvents.h"
#include "client/session/LaunchEvents.h"
#include "framework/event/EventDispatcher.h"
#include "network/NetManager.h"
#include "network/PushMessageHandlers.h"
#include "platform/loop/Loop.h"
#include "platform/time/Waits.h"
#include "protocol/Push.h"
#include "protocol/Request.h"

#include <algorithm>
#include <utility>

namespace client {

using protocol::Code;
using protocol::MessageID;

namespace {

constexpr std::string_view InitDataTag = "初始化请求";
constexpr int MostTries = 3;
constexpr int MostTriesOfWeak = 5; // what isn't there by then is missing until the next login

// The content of the push is ignored; its arrival alone marks the part.
template <MessageID Data, class Push>
void OutdateBy(const Push&) {
    InitDataProtoManager::Instance().Outdate(Data);
}

// The pushes that change data of a part.
template <MessageID Data, MessageID... Pushes>
void WatchPushes() {
    using network::PushMessageHandlers;
    (PushMessageHandlers::Register<Pushes>(Bind<&OutdateBy<Data, typename protocol::Exchange<Pushes>::Reply>>()), ...);
}

void WatchAllPushes() {
    using enum MessageID;
    WatchPushes<InitGameGlobalData, PushPlayerName, UpdateGlobalSetting, UpdateCommunitySetting, UpdateAdSetting>();
    // OrderShipNotify is registered for the inventory, activity and commercial parts, so a single
    // one can lead to three repeated requests.
    WatchPushes<InitGameInventoryData, OrderShipNotify>();
    WatchPushes<InitGameActivityData, NewGlobalActivity, AllGlobalActivity, ModifyGlobalActivity, GlobalActivityOver,
                UpdateActivityData, OrderShipNotify>();
    WatchPushes<InitGameCommercialData, GiftTrigger, GrowthRewardActive, SubscriptionSync, OrderShipNotify,
                SyncPayAmountMoney>();
    WatchPushes<InitGameCompetitionData, UpdateCompetitionData>();
    WatchPushes<GetFriendInfo, FriendNotify>();
    WatchPushes<PullMail, PushMail, WithdrawMail>();
}

// The server credits yesterday's race rewards when it names them, but the client adds them when it shows them. An
// inventory that is requested later already has them.
void DropCreditedAwards(std::vector<InitDataProto>& parts) {
    for (const InitDataProto& part : parts)
        if (const auto racing = part.MsgData.As<protocol::GetRacingInfoS2C>()) racing->Awards.clear();
}

} // namespace

Task<Code> InitDataProtoManager::Request(UpdateCall onUpdate) {
    // Replacing the list drops the replies and marks of an earlier login, so Outdate ignores a
    // part until its new reply is in.
    initDataProtos_ = AllInitDataProtos();
    for (const InitDataProto& proto : initDataProtos_) GAME_LOG_T(InitDataTag, "添加请求数据: {0}", proto.MsgID);
    updateCall_ = std::move(onUpdate);
    currentCount_ = 0;
    WatchAllPushes();
    const TaskSource<Code> done;
    OwnerScope requests;
    for (size_t i = 0; i < initDataProtos_.size(); i++) {
        EventDispatcher::TriggerEvent(LaunchEventDef::InitGameDataReq, static_cast<int32_t>(i + 1),
                                      static_cast<int32_t>(initDataProtos_.size()), EnumName(initDataProtos_[i].MsgID));
        requests.Run(Ask(i, done));
    }
    Code code = co_await done.GetTask();
    // While one part is requested again, a push may outdate another.
    const auto outdated = [this] { return std::ranges::find(initDataProtos_, true, &InitDataProto::IsOutdated); };
    // Searches from the start after each repeat, until no mark is left. Nothing is awaited between
    // the last search and HandleAll, so no push can mark a part in between.
    for (auto part = outdated(); code == Code::Success && part != initDataProtos_.end(); part = outdated()) {
        part->IsOutdated = false;
        // Takes the part out of the count: 15 of 15 becomes 14, and its new answer makes it 15
        // again, which completes doneAgain.
        currentCount_--;
        const TaskSource<Code> doneAgain;
        requests.Run(Ask(static_cast<size_t>(part - initDataProtos_.begin()), doneAgain));
        code = co_await doneAgain.GetTask();
    }
    updateCall_ = {};
    if (code == Code::Success) HandleAll();
    co_return code;
}

// Goes by id, so it would mark both GetRacingInfo parts. Once Request has ended a mark has no
// effect, because the next Request rebuilds the list.
void InitDataProtoManager::Outdate(MessageID id) {
    for (InitDataProto& proto : initDataProtos_)
        if (proto.MsgID == id && proto.MsgData) proto.IsOutdated = true;
}

Task<> InitDataProtoManager::Ask(size_t index, TaskSource<Code> done) {
    const protocol::MessageID id = initDataProtos_[index].MsgID;
    const auto total = static_cast<int32_t>(initDataProtos_.size());
    const network::CallOptions options{.useMask = false, .timeoutSeconds = 0};
    for (int tries = 1;; tries++) {
        GAME_LOG_T(InitDataTag, "开始请求{0}", id);
        // Repeated before each try, because a racing reply may have come in during the wait. The
        // racing parts are first asked after the inventory, so its very first try finds nothing to
        // clear.
        if (id == MessageID::InitGameInventoryData) DropCreditedAwards(initDataProtos_);
        const network::Message reply =
            co_await network::NetManager::CallAsync(id, initDataProtos_[index].ReqParam, options);
        if (reply.Code == Code::Success) {
            initDataProtos_[index].MsgData = reply.Value;
            initDataProtos_[index].IsOutdated = false; // earlier pushes are in the reply
            break;
        }
        EngineLog::Error(Format("初始化游戏数据失败, MsgID: {0}, code: {1}, msg is NULL? {2}", id, reply.Code,
                                !static_cast<bool>(reply.Value)));
        if (!network::NetManager::IsStarted()) co_return;
        // Only weak parts get here, as strong ones leave at the third failure. The part still
        // counts as answered, and after a failed repeat it keeps its earlier reply.
        if (tries == MostTriesOfWeak) break;
        if (tries == MostTries && initDataProtos_[index].IsStrong) {
            done.Complete(reply.Code);
            co_return;
        }
        co_await Seconds(1, TimeKind::Unscaled);
    }
    TrackInitData(id, initDataProtos_[index].ReqParam);
    currentCount_++;
    if (updateCall_) updateCall_(currentCount_, total);
    GAME_LOG_T(InitDataTag, "{0}回包，当前进度: {1}/{2}", id, currentCount_, total);
    // A strong part that failed has returned before counting, so the total can't be reached after
    // it and Success can't follow its error code.
    if (currentCount_ == total) done.Complete(Code::Success);
}

// A failure in one feature doesn't keep the others from getting their data.
void InitDataProtoManager::HandleAll() {
    const auto total = static_cast<int32_t>(initDataProtos_.size());
    for (int32_t i = 0; i < total; i++) {
        const InitDataProto proto = initDataProtos_[static_cast<size_t>(i)];
        const std::string name = EnumName(proto.MsgID);
        GAME_LOG_T(InitDataTag, "{0}处理数据", proto.MsgID);
        Loop::Fence(name, [&] { proto.HandleData(proto.MsgData); });
        EventDispatcher::TriggerEvent(LaunchEventDef::InitGameDataRsp, i + 1, total, name);
    }
    EventDispatcher::TriggerEvent(LaunchEventDef::InitGameDataDone);
}

} // namespace client
