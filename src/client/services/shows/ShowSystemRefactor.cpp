/*
 * Plays groups one after another and the items of a group together. The front of groups_ is the
 * current group; the rest wait by priority. StartCurrentGroup sends each waiting item to the
 * listeners of its exact class, along with an end token. When the tokens have ended all items, the
 * group raises AllShowsDone, RemoveGroup takes it out, and the next group starts.
 */
#include "client/services/shows/ShowSystemRefactor.h"

#include "base/Logger.h"
#include "client/services/NamedSteps.h"
#include "client/services/shows/ShowSysManager.h"

namespace client {

NAMED_STEP(ShowSystemRefactor, StopAllShows) {
    if (ShowSystemRefactor::HasInstance()) ShowSystemRefactor::Instance().StopAll();
    ShowSysManager::Release(); // pending unlock animations belong to the player who leaves
}

namespace {

constexpr std::string_view ShowQueueTag = "ShowSystemRefactor";

} // namespace

Subscription ShowSystemRefactor::Subscribe(const std::type_info& type, Listener<BaseShowData> listener) {
    GAME_LOG_T(ShowQueueTag, "{0},被订阅", TypeName(type));
    if (!listeners_.contains(type)) GAME_LOG_T(ShowQueueTag, "找不到Key : {0} ,添加", TypeName(type));
    listeners_[type].Add(listener);
    // The weak reference lets a subscription outlive the queue. Holding the type by reference is
    // fine, because type_info objects live as long as the program.
    return Subscription([self = WeakRef<ShowSystemRefactor>(this), &type, listener] {
        GAME_LOG_T(ShowQueueTag, "{0},被取消订阅", TypeName(type));
        if (self) self->listeners_[type].Remove(listener);
    });
}

void ShowSystemRefactor::Play(Ref<ShowDataGroup> group) {
    if (!group || Contains(group)) return;
    // Has to be connected before the group starts, since its items may all end during
    // StartCurrentGroup.
    group->AllShowsDone.Add(Bind<&ShowSystemRefactor::RemoveGroup>(this));
    // The search skips the current group, so a higher priority never interrupts it. If priorities
    // 5, 3 and 1 are waiting, a new 3 goes behind the old 3 and before the 1.
    const auto waiting = groups_.begin() + (groups_.empty() ? 0 : 1);
    const auto isLower = [&](const Ref<ShowDataGroup>& other) { return other->Priority < group->Priority; };
    groups_.insert(std::find_if(waiting, groups_.end(), isLower), group);
    if (groups_.size() == 1) StartCurrentGroup();
}

void ShowSystemRefactor::Play(Ref<BaseShowData> item) {
    if (!item) return;
    const auto group = Make<ShowDataGroup>();
    group->Append(item);
    Play(group);
}

// The item joins the current group and starts at once beside what is playing, which also delays
// the end of that group.
void ShowSystemRefactor::PlayImmediately(Ref<BaseShowData> item) {
    if (!item) return;
    // A finished group is still current while its AllShowsDone callbacks run.
    if (groups_.empty() || groups_.front()->IsDone()) return Play(item);
    groups_.front()->Append(item);
    StartCurrentGroup();
}

void ShowSystemRefactor::PlayImmediately(const ShowDataGroup& group) {
    // A copy, because each call can run listeners that change the group's list.
    const ShowDataGroup::Items items = group.FreeList();
    for (const Ref<BaseShowData>& item : items) PlayImmediately(item);
}

void ShowSystemRefactor::StopGroup(ShowDataGroup* group) {
    if (!group) return;
    const Ref<ShowDataGroup> held(group);
    if (group == CurrentGroup()) DropPlayingItems(*group);
    RemoveGroup(group);
}

// Serves both a group that has ended and one that is cut short. After a normal end nothing is
// playing, so no Remove is sent. Taking out a waiting group leaves the current one running.
void ShowSystemRefactor::RemoveGroup(ShowDataGroup* group) {
    if (!Contains(group)) return;
    const Ref<ShowDataGroup> held(group);
    if (group == CurrentGroup()) DropPlayingItems(*group);
    const bool wasCurrent = group == CurrentGroup(); // a listener may have changed the queue
    std::erase(groups_, held);
    if (wasCurrent) StartCurrentGroup();
}

void ShowSystemRefactor::StopAll() {
    GAME_LOG_T(ShowQueueTag, "清理所有组");
    // Removing the current group starts the next, so the waiting ones go first: A, B, C are
    // removed as C, B, A, and nothing is left to start after A. The copy is needed because groups_
    // shrinks meanwhile.
    const std::vector<Ref<ShowDataGroup>> lastFirst(groups_.rbegin(), groups_.rend());
    for (const Ref<ShowDataGroup>& group : lastFirst) RemoveGroup(group);
}

void ShowSystemRefactor::RemoveShowData(const std::type_info& type) {
    // The items leave every group first, so that a group that starts meanwhile doesn't play them.
    const std::vector<Ref<ShowDataGroup>> groups = groups_;
    ShowDataGroup::Items removed;
    for (const Ref<ShowDataGroup>& group : groups)
        std::ranges::copy(group->RemoveShowData(type), std::back_inserter(removed));
    // Waiting and finished items are included, so a listener can get a Remove for an item that it
    // was never told to start.
    for (const Ref<BaseShowData>& item : removed) Notify(*item, DataOperator::Remove);
    // Only groups with nothing left to wait for are taken out. Going from last to first removes
    // emptied waiting groups before the current one makes room for a successor.
    for (auto group = groups.rbegin(); group != groups.rend(); ++group)
        if ((*group)->IsDone()) RemoveGroup(*group);
}

bool ShowSystemRefactor::Contains(const ShowDataGroup* group) const {
    return std::ranges::count(groups_, group, &Ref<ShowDataGroup>::Get) > 0;
}

// A listener may end its item, or stop the group, before it returns.
void ShowSystemRefactor::StartCurrentGroup() {
    if (groups_.empty()) {
        GAME_LOG_T(ShowQueueTag, "没有其他组了,不做通知");
        return;
    }
    const Ref<ShowDataGroup> group = groups_.front();
    // Covers a group that is empty or was emptied while it waited: the event leads to RemoveGroup,
    // which starts the next one.
    if (group->IsDone()) return group->AllShowsDone.RaiseSafely(group.Get());
    // Both conditions are checked again after each item, because a listener may have added items
    // or removed the group.
    while (group->FreeCount() > 0 && group.Get() == CurrentGroup()) {
        // The item is marked as playing before its listeners hear of it. Otherwise a listener that
        // ends it at once would be ignored.
        const Ref<BaseShowData> item = group->PopFree();
        Notify(*item, DataOperator::Add);
    }
}

void ShowSystemRefactor::DropPlayingItems(const ShowDataGroup& group) {
    // A copy, as listeners may change the playing list during the notices.
    const ShowDataGroup::Items playing = group.UsingList();
    // One listener may hold the tokens of several items, so all of them expire before the first listener is notified.
    for (const Ref<BaseShowData>& item : playing) item->dispatchCount_++;
    for (const Ref<BaseShowData>& item : playing) Notify(*item, DataOperator::Remove);
}

void ShowSystemRefactor::Notify(BaseShowData& item, DataOperator op) {
    // Each notice raises the count, and a token works only while its number is current. A first
    // Add gives token 1; a later Remove raises the count further, so token 1 no longer ends the
    // item.
    const auto finish = [&item, dispatch = ++item.dispatchCount_] {
        if (item.dispatchCount_ == dispatch && item.DataState == ShowDataState::Using) item.OverShow();
    };
    const ShowEnd end = op == DataOperator::Add ? ShowEnd(Bind(&item, finish)) : ShowEnd();
    // If nobody listens, or no listener keeps a copy of the token, it is dropped on return and the
    // item ends immediately, so it can't hold up the queue.
    if (const auto listeners = listeners_.find(typeid(item)); listeners != listeners_.end())
        listeners->second.RaiseSafely(item, op, end);
}

} // namespace client
