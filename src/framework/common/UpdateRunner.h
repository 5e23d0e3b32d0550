// Calls plain objects from the frame loop.
//
//   class GameSession : public IUpdatable { void Update() override { ... } };
//   UpdateRunner::Instance().AddUpdate(session);       called every frame from the next one on, in registration order
//   UpdateRunner::Instance().RemoveUpdate(session);    not called again, even in this frame
//
// An exception in one object is logged, and the others still update. An object added again in a later frame is called
// twice; each removal removes one entry.
#pragma once

#include "base/Multicast.h"
#include "framework/common/Watched.h"
#include "platform/scene/Behaviour.h"

#include <vector>

namespace framework {

class IUpdatable {
public:
    virtual ~IUpdatable() = default;
    virtual void Update() = 0;
};
class ILateUpdatable {
public:
    virtual ~ILateUpdatable() = default;
    virtual void LateUpdate() = 0; // after all updates
};
class IFixedUpdatable {
public:
    virtual ~IFixedUpdatable() = default;
    virtual void FixedUpdate() = 0;
};

class UpdateRunner final : public platform::Behaviour {
public:
    static UpdateRunner& Instance();

    void AddUpdate(IUpdatable* updateble) { updates_.Add(updateble); }
    void RemoveUpdate(IUpdatable* updateble) { updates_.Remove(updateble); }
    void AddLateUpdate(ILateUpdatable* updateble) { lateUpdates_.Add(updateble); }
    void RemoveLateUpdate(ILateUpdatable* updateble) { lateUpdates_.Remove(updateble); }
    void AddFixedUpdate(IFixedUpdatable* updateble) { fixedUpdates_.Add(updateble); }
    void RemoveFixedUpdate(IFixedUpdatable* updateble) { fixedUpdates_.Remove(updateble); }

    base::Multicast<> ApplicationQuit;

private:
    // One kind of update pass. Additions and removals take effect before the next pass.
    template <class T>
    class Pass {
    public:
        void Add(T* target);
        void Remove(T* target);
        void Run(void (T::*update)());

    private:
        using List = std::vector<Watched<T>>;
        static void Erase(List& list, const T* target);

        List running_;
        List adding_;
        std::vector<const T*> removing_;
    };

    void OnUpdate() override { updates_.Run(&IUpdatable::Update); }
    void OnLateUpdate() override { lateUpdates_.Run(&ILateUpdatable::LateUpdate); }
    void OnFixedUpdate() override { fixedUpdates_.Run(&IFixedUpdatable::FixedUpdate); }
    void OnQuit() override { ApplicationQuit.RaiseSafely(); }

    Pass<IUpdatable> updates_;
    Pass<ILateUpdatable> lateUpdates_;
    Pass<IFixedUpdatable> fixedUpdates_;
};

} // namespace framework
