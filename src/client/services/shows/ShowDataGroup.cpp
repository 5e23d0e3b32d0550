/*
 * Moves items one way through three lists: waiting, playing and finished. Append makes the group
 * listen for the item's end, PopFree marks it as playing, and OverShow leads to OnItemOver, which
 * files it as finished. When nothing waits or plays any more, AllShowsDone tells the queue.
 */
#include "client/services/shows/ShowDataGroup.h"

#include "base/Logger.h"

namespace client {

namespace {

int32_t lastShowGroupID = 0;

} // namespace

void BaseShowData::OverShow() {
    // A listener may release the last other reference to the item, so this one keeps it alive
    // until the call returns.
    const Ref<BaseShowData> self(this);
    OnOverShow.RaiseSafely(this);
}

ShowDataGroup::ShowDataGroup(int32_t priority) : Id(++lastShowGroupID), Priority(priority) {}

void ShowDataGroup::Append(BaseShowData* item) {
    free_.emplace_back(item);
    item->DataState = ShowDataState::Free;
    item->OnOverShow.Add(Bind<&ShowDataGroup::OnItemOver>(this));
}

Ref<BaseShowData> ShowDataGroup::PopFree() {
    if (free_.empty()) return nullptr;
    const Ref<BaseShowData> item = free_.front();
    free_.erase(free_.begin());
    item->DataState = ShowDataState::Using;
    return using_.emplace_back(item);
}

bool ShowDataGroup::Contains(const BaseShowData* item) const {
    for (const Items* list : {&free_, &using_, &finished_})
        if (std::ranges::count(*list, item, &Ref<BaseShowData>::Get) > 0) return true;
    return false;
}

// Doesn't raise AllShowsDone, even if the group is now done, so the caller has to check IsDone. An
// item removed here that ends later is no longer found by OnItemOver, which ignores it.
ShowDataGroup::Items ShowDataGroup::RemoveShowData(const std::type_info& type) {
    const auto matches = [&](const Ref<BaseShowData>& item) { return IsExactly(*item, type); };
    Items removed;
    for (Items* list : {&free_, &using_, &finished_}) {
        std::ranges::copy_if(*list, std::back_inserter(removed), matches);
        std::erase_if(*list, matches);
    }
    return removed;
}

void ShowDataGroup::OnItemOver(BaseShowData* item) {
    const auto playing = std::ranges::find(using_, item, &Ref<BaseShowData>::Get);
    // Covers an item that reports twice or was never started.
    if (playing == using_.end()) {
        GAME_LOG_T("ShowSystemRefactor", "usingList 未包含 {0}", item->ToString());
        return;
    }
    item->DataState = ShowDataState::Finished;
    finished_.push_back(*playing);
    using_.erase(playing);
    // Keeps the group alive while listeners run, as the queue drops its reference in one of them.
    const Ref<ShowDataGroup> self(this);
    if (IsDone()) AllShowsDone.RaiseSafely(this);
}

} // namespace client
