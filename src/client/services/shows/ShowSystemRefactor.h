// The show queue: plays the hall's short effects one group at a time. It draws nothing itself; each item goes to the
// listeners of its class.
//
//   scope_.Add(ShowSystemRefactor::Instance().Subscribe<FlyStuffShowData>(Bind<&FlyStuffEffect::OnDataArrived>(this)));
//   const auto flight = Make<FlyStuffShowData>();
//   ShowSystemRefactor::Instance().Play(Ref<BaseShowData>(flight));
//
// On Add a listener keeps the end token for as long as it plays. An item without listeners ends at once. On Remove a
// listener drops the item; it may hear that more than once.
#pragma once

#include "base/Subscription.h"
#include "client/services/shows/ShowDataGroup.h"
#include "client/services/shows/ShowEnd.h"
#include "engine/core/Singleton.h"

#include <typeindex>
#include <unordered_map>

namespace client {

enum class DataOperator : int32_t { None, Add, Remove, Stop };

class ShowSystemRefactor final : public Object, public engine::Singleton<ShowSystemRefactor, engine::InClient> {
public:
    template <class T>
    using Listener = Delegate<void(T& item, DataOperator op, const ShowEnd& end)>;

    // Dropping the subscription unsubscribes.
    template <std::derived_from<BaseShowData> T>
    [[nodiscard]] Subscription Subscribe(std::type_identity_t<Listener<T>> listener) {
        return Subscribe(typeid(T), [listener](BaseShowData& item, DataOperator op, const ShowEnd& end) {
            listener(static_cast<T&>(item), op, end);
        });
    }

    // A group never overtakes the one that is playing.
    void Play(Ref<ShowDataGroup> group);
    void Play(Ref<BaseShowData> item);
    // Plays together with the current group.
    void PlayImmediately(Ref<BaseShowData> item);
    void PlayImmediately(const ShowDataGroup& group);

    void StopGroup(ShowDataGroup* group);
    void RemoveGroup(ShowDataGroup* group);
    void StopAll();
    template <class T>
    void RemoveShowData() {
        RemoveShowData(typeid(T));
    }

    const std::vector<Ref<ShowDataGroup>>& Groups() const { return groups_; }
    int32_t GroupCount() const { return static_cast<int32_t>(groups_.size()); }
    Maybe<ShowDataGroup> CurrentGroup() const { return groups_.empty() ? nullptr : groups_.front().Get(); }
    Maybe<ShowDataGroup> LastGroup() const { return groups_.empty() ? nullptr : groups_.back().Get(); }
    bool Contains(const ShowDataGroup* group) const;
    // Whether an item of exactly this class is waiting.
    template <class T>
    bool Contains() const {
        return std::ranges::any_of(groups_, [](const auto& group) { return group->template Contains<T>(); });
    }
    // Whether one item of this class plays while another waits in the current group.
    template <class T>
    bool IsPlaying() const {
        return !groups_.empty() && groups_.front()->Contains<T>() &&
               std::ranges::any_of(groups_.front()->GetShowData<T>(),
                                   [](const auto& item) { return item->DataState == ShowDataState::Using; });
    }

private:
    Subscription Subscribe(const std::type_info& type, Listener<BaseShowData> listener);
    void RemoveShowData(const std::type_info& type);
    void StartCurrentGroup();
    void DropPlayingItems(const ShowDataGroup& group);
    void Notify(BaseShowData& item, DataOperator op);

    std::vector<Ref<ShowDataGroup>> groups_;
    std::unordered_map<std::type_index, Multicast<BaseShowData&, DataOperator, const ShowEnd&>> listeners_;
};

} // namespace client
