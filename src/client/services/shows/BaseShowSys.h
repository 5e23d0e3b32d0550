// A change that the player hasn't seen yet, such as an unlock animation that plays when its screen next opens.
// ShowSysManager holds at most one of each class.
#pragma once

#include "base/OwnerScope.h"
#include "client/services/shows/ShowSystemRefactor.h"

namespace client {

class IShowSys : public Object {
public:
    bool IsRunning = false;

    // Overrides call the base first.
    virtual void Run();
    // Also removes it from the registry, without ApplyData.
    virtual void Stop();
    // Called when a second show of this class is added while this one is registered.
    virtual void Restart() = 0;
    // Applies the pending data without presentation. Called when the show is removed while it runs.
    virtual void ApplyData() = 0;
};

template <class TData>
class BaseShowSys : public IShowSys {
public:
    TData Data{};

    // The part of the data that is to be presented.
    virtual TData GetDiffData() const { return Data; }

protected:
    // Calls back for each item of this class that the show queue starts, for as long as this show exists.
    template <class TShowData>
    void SubscribeData(std::type_identity_t<Delegate<void(TShowData&, const ShowEnd&)>> callback) {
        const auto onAdd = [callback](TShowData& item, DataOperator op, const ShowEnd& end) {
            if (op == DataOperator::Add) callback(item, end);
        };
        scope_.Add(ShowSystemRefactor::Instance().Subscribe<TShowData>(onAdd));
    }

private:
    OwnerScope scope_;
};

// A mark that its screen reads and removes. Writers update the registered one (TryAddSys), and it never runs.
template <class TData>
class PendingUnlockShow : public BaseShowSys<TData> {
public:
    void Restart() override { throw Exception("A pending unlock show can't be restarted."); }
    void ApplyData() override { throw Exception("A pending unlock show has no data to apply."); }
};

} // namespace client
