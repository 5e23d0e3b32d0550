// A finite state machine. States are identified by class and share values by name.
//
//   class CheckFlowState : public FsmState<HallStage> {
//       void OnEnter() override {
//           FsmState::OnEnter();
//           if (HasNothingToShow()) GetFsm().ChangeState<FlyTokenState>();
//       }
//   };
//   flow_ = Fsm<HallStage>::Create(*this);
//   flow_->Register<CheckFlowState>();
//   flow_->Start<CheckFlowState>();
//
// A state may change the state from any hook except OnExit. Misuse is logged and ignored.
#pragma once

#include "base/Object.h"
#include "base/OrderedMap.h"
#include "base/Value.h"

#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>

namespace framework {

class FsmStateBase : public base::Object {
public:
    virtual std::string Name() const;
    virtual void OnEnter() { isExiting_ = false; }
    virtual void OnPhysicsUpdate() {}
    virtual void OnLogicUpdate() {}
    virtual void OnExit() { isExiting_ = true; }
    // True between leaving the state and entering it again; use it to discard late results.
    bool IsExiting() const { return isExiting_; }

private:
    bool isExiting_ = false;
};

// The part of a state machine that doesn't depend on the owner's type.
class FsmBase {
public:
    FsmBase(const FsmBase&) = delete;
    FsmBase& operator=(const FsmBase&) = delete;

    template <class S>
    void Start() {
        Start(typeid(S));
    }
    template <class S>
    void ChangeState() {
        ChangeState(typeid(S));
    }
    void Stop(bool clearData = true);
    bool IsStarted() const { return static_cast<bool>(current_); }
    void OnLogicUpdate();
    void OnPhysicsUpdate();

    FsmStateBase* CurrentState() const { return current_; }
    // The state that was active before the last change.
    FsmStateBase* PreviousState() const { return previous_; }

    void SetData(std::string_view key, base::Value data);
    // Returns the type's default if there is none. Throws if the value has another type.
    template <class T>
    T GetData(std::string_view key) const {
        const base::Value* found = FindData(key);
        return found ? found->Unbox<T>() : T();
    }
    bool RemoveData(std::string_view key);
    void ClearData() { data_.Clear(); }
    // Stored under the name of its type.
    template <class T>
    void SetData(T data) {
        SetData(base::TypeName<T>(), base::Value(std::move(data)));
    }
    template <class T>
    T GetData() const {
        return GetData<T>(base::TypeName<T>());
    }
    template <class T>
    bool RemoveData() {
        return RemoveData(base::TypeName<T>());
    }

protected:
    FsmBase() = default;
    ~FsmBase() = default;
    bool Add(base::Ref<FsmStateBase> state);

private:
    void Start(const std::type_info& state);
    void ChangeState(const std::type_info& state);
    base::Ref<FsmStateBase> Find(const std::type_info& state) const;
    void Leave();
    const base::Value* FindData(std::string_view key) const;

    std::unordered_map<std::type_index, base::Ref<FsmStateBase>> states_;
    base::Ref<FsmStateBase> current_;
    base::Ref<FsmStateBase> previous_;
    base::OrderedMap<std::string, base::Value> data_;
    bool hasHeldData_ = false;
};

template <class T>
class Fsm;

template <class T>
class FsmState : public FsmStateBase {
public:
    // Called once, when the state is registered.
    virtual void OnInit(Fsm<T>& fsm) {
        fsm_ = &fsm;
        owner_ = &fsm.Owner();
    }
    Fsm<T>& GetFsm() const { return *fsm_; }
    T& Owner() const { return *owner_; }

private:
    Fsm<T>* fsm_ = nullptr;
    T* owner_ = nullptr;
};

template <class T>
class Fsm final : public FsmBase {
public:
    static std::unique_ptr<Fsm> Create(T& owner) { return std::unique_ptr<Fsm>(new Fsm(owner)); }

    T& Owner() const { return owner_; }

    template <std::derived_from<FsmState<T>> S>
    void Register() {
        Register(base::Make<S>());
    }
    void Register(base::Ref<FsmState<T>> state) {
        if (Add(state)) state->OnInit(*this);
    }

private:
    explicit Fsm(T& owner) : owner_(owner) {}
    T& owner_;
};

} // namespace framework
