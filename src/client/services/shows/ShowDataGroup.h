// The items of the show queue (ShowSystemRefactor.h), and the groups in which they play together.
#pragma once

#include "base/Multicast.h"
#include "base/Object.h"
#include "client/Names.h"

#include <algorithm>
#include <typeinfo>
#include <vector>

namespace client {

enum class ShowDataState : int32_t { Unknown, Free, Using, Finished };

// A request for one show. Listeners subscribe to its exact class.
class BaseShowData : public Object {
public:
    ShowDataState DataState = ShowDataState::Unknown;
    Multicast<BaseShowData*> OnOverShow;

    // Reports that the show has ended.
    void OverShow();

private:
    friend class ShowSystemRefactor;
    uint32_t dispatchCount_ = 0; // lets the queue ignore the end token of an earlier dispatch
};

class ShowDataGroup final : public Object {
public:
    using Items = std::vector<Ref<BaseShowData>>;

    // A higher priority plays earlier.
    explicit ShowDataGroup(int32_t priority = 1);

    const int32_t Id;
    const int32_t Priority;
    Multicast<ShowDataGroup*> AllShowsDone;

    void Append(BaseShowData* item);
    // Marks the first waiting item as playing. Null when none waits.
    Ref<BaseShowData> PopFree();

    const Items& FreeList() const { return free_; }
    const Items& UsingList() const { return using_; }
    int32_t FreeCount() const { return static_cast<int32_t>(free_.size()); }
    int32_t PlayingCount() const { return static_cast<int32_t>(using_.size()); }
    int32_t Count() const { return FreeCount() + PlayingCount() + static_cast<int32_t>(finished_.size()); }
    bool IsDone() const { return free_.empty() && using_.empty(); }
    bool Contains(const BaseShowData* item) const;

    // Whether an item of exactly this class is waiting.
    template <class T>
    bool Contains() const {
        return std::ranges::any_of(free_, [](const auto& item) { return IsExactly(*item, typeid(T)); });
    }
    // The items of this class or a derived one: waiting, playing, then finished.
    template <class T>
    std::vector<Ref<T>> GetShowData() const {
        std::vector<Ref<T>> found;
        for (const Items* list : {&free_, &using_, &finished_})
            for (const Ref<BaseShowData>& item : *list)
                if (Ref<T> typed = Cast<T>(item)) found.push_back(std::move(typed));
        return found;
    }
    // Removes and returns the items of exactly this class.
    template <class T>
    Items RemoveShowData() {
        return RemoveShowData(typeid(T));
    }
    Items RemoveShowData(const std::type_info& type);

private:
    static bool IsExactly(const BaseShowData& item, const std::type_info& type) { return typeid(item) == type; }
    void OnItemOver(BaseShowData* item);

    Items free_;
    Items using_;
    Items finished_;
};

} // namespace client
