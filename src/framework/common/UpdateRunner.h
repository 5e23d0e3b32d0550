// Lets plain objects take part in the frame loop.
//
//   class GameSession : public IUpdatable { void Update() override { ... } };
//   UpdateRunner::Instance().AddUpdate(session);       called each frame from the next one on, in the order of coming
//   UpdateRunner::Instance().RemoveUpdate(session);    not called again, also in this frame
//
// What one of them throws is logged, and the others are served. An object that was added in an earlier frame and is
// added again is called twice; each removal takes one of them away.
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
    virtual void LateUpdate() = 0; // after the updates of everything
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
    // One kind of pass. Who comes and goes is noted, and takes effect before the next one.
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
