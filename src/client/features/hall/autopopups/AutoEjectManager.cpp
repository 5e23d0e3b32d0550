/*
 * Keeps a sorted queue of pop-up requests and opens them one after another while the player is in
 * the hall. Entering the hall or an immediate add requests a start, which runs TryStart and then
 * EjectNext; that takes out the first request that may open and hands it a ShowEnd, whose end asks
 * for EjectNext again. isEjecting_ stays true in between, so a second start can't open a window
 * over the first. The times recorded by name in the player's archive bar a pop-up for the day, or
 * for good.
 */
#include "client/features/hall/autopopups/AutoEjectManager.h"

#include "base/Logger.h"
#include "client/app/Stages.h"
#include "client/archive/Archive.h"
#include "client/archive/DailyMark.h"
#include "client/debug/LogTag.h"
#include "client/features/hall/home/HallEvents.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/shop/gacha/GashaponController.h"
#include "client/services/NamedSteps.h"
#include "framework/event/EventDispatcher.h"
#include "framework/time/TimeUtility.h"

#include <algorithm>
#include <tuple>

namespace client {

NAMED_STEP(AutoEjectManager, CreateInstance) {
    AutoEjectManager::CreateInstance();
}
NAMED_STEP(AutoEjectManager, Release) {
    AutoEjectManager::Release();
}

void AutoEjectManager::OnInitialize() {
    scope_.Add(EventDispatcher::Listen(EventDef::EnteredHallView, [this](HallNavItem) { start_.Request(); }));
}

void AutoEjectManager::OnUninitialize() {
    scope_.End();
    queue_.clear();
}

void AutoEjectManager::ArchiveFields(ArchiveWalk& walk) {
    walk.Object(autoEjectTimestamps_, "AutoEjectTimestamps", "PlayerData", ArchiveType::Player);
}

void AutoEjectManager::Add(Queued added, bool ejectImmediately) {
    // Comes before the duplicate test, so adding a queued request again still starts the queue.
    if (ejectImmediately) start_.Request();
    // Duplicates are told by address. Two objects with the same name both get in, and CanEject
    // sorts that out by the name's record.
    if (std::ranges::count(queue_, added.request, &Queued::request) > 0)
        return GAME_LOG_T(LogTag::AutoEject, "{0} 重复添加", added.request->AutoEjectName());
    const auto order = [](const Queued& one) {
        return std::tuple(one.request->Group(), one.request->Priority(), one.request->PriorityID());
    };
    // The upper bound puts a request behind those with an equal key, so equals open in the order
    // they were added. With keys (0,5,0), (1,0,0) and (2,0,0) queued, another (1,0,0) goes in
    // third.
    const auto place = std::ranges::upper_bound(queue_, order(added), {}, order);
    queue_.insert(place, std::move(added));
}

void AutoEjectManager::RemoveAutoEject(const IAutoEject* request) {
    std::erase_if(queue_, [request](const Queued& one) { return one.request == request; });
}

void AutoEjectManager::TryStart() {
    const HallView* hall = HallView::Current();
    // A start that is turned down here isn't remembered, but the queue stays whole for the next
    // one.
    if (IsQuiet || !hall || !hall->IsOnTop()) return;
    GAME_LOG_T(LogTag::AutoEject, "开始弹出, navItem: {0}", hall->CurItem());
    if (GashaponController::Instance().WillSwitchToGashaponTab()) return;
    if (isEjecting_) return GAME_LOG_T(LogTag::AutoEject, "正在播放弹出");
    isEjecting_ = true;
    EjectNext();
}

void AutoEjectManager::EjectNext() {
    isEjecting_ = false; // also if a request's CheckValid throws
    const HallView* hall = HallView::Current();
    // Without a hall view, CheckValid is asked about the Shop page.
    const HallNavItem page = hall ? hall->CurItem() : HallNavItem::Shop;
    // Not simply the front: requests that can't open now are passed over and keep their place for
    // a later turn.
    const auto found = std::ranges::find_if(queue_, [&](const Queued& one) { return CanEject(*one.request, page); });
    if (found == queue_.end())
        return GAME_LOG_T(LogTag::AutoEject, "{0}", queue_.empty() ? "自动弹窗列表为空" : "没有可以弹出的自动弹窗");

    // Leaves the queue before Eject runs, because Eject may add or remove requests and so move the
    // elements. The local copy holds the owner during the call.
    const Queued next = std::move(*found);
    queue_.erase(found);
    GAME_LOG_T(LogTag::AutoEject, "{0}自动弹出", next.request->AutoEjectName());
    isEjecting_ = true;
    // The end only requests the next turn, so a pop-up that ends within its own Eject doesn't nest
    // another EjectNext in it.
    next.request->Eject(ShowEnd(scope_.Guard([this] { continue_.Request(); })));
}

bool AutoEjectManager::CanEject(const IAutoEject& request, HallNavItem page) const {
    if (!IsInHallStage() || !request.CheckValid(page)) return false;
    const std::string name = request.AutoEjectName();
    // A record of any age counts here. A name recorded yesterday is refused if it opens only once,
    // and otherwise may open again today.
    if (request.OnlyEjectOnce() && autoEjectTimestamps_.contains(name)) {
        GAME_LOG_T(LogTag::AutoEject, "只弹一次, {0}", name);
        return false;
    }
    return !AutoEjectedToday(name);
}

bool AutoEjectManager::AutoEjectedToday(const std::string& name) const {
    const auto record = autoEjectTimestamps_.find(name);
    if (record == autoEjectTimestamps_.end() || !LogicDay::IsToday(record->second)) return false;
    GAME_LOG_T(LogTag::AutoEject, "今天弹过了, {0}", name);
    return true;
}

void AutoEjectManager::RecordAutoEjectTime(const std::string& name) {
    // One time per name: a later record replaces the earlier one.
    autoEjectTimestamps_[name] = LogicDay::Now();
    Archive::Save(*this);
    GAME_LOG_T(LogTag::AutoEject, "记录{0}弹出时间{1}", name, TimeUtility::GetGameTime());
}

} // namespace client
