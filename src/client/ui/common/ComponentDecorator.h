// Adds logic to a component that has no class of its own, such as rows, buttons and panels that many windows share.
//
//   class PriceTag : public ComponentDecorator {
//   public:
//       void Refresh(const Price& price) { cost_->SetSelectedIndex(price.Kind); }
//   private:
//       void OnInitializeComponent() override { cost_ = GetController("CtrlCost"); }
//       Maybe<ui::Controller> cost_;
//   };
//   ComponentDecorator::Create<PriceTag>(row)->Refresh(price);      the same one for as long as the row lives
//
// The component's data slot holds the decorator; callers can attach their own value in Data. When its component
// changes, it binds its members again. OnDispose runs when its last holder releases it.
#pragma once

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "client/Names.h"
#include "platform/ui/Component.h"

#include <string_view>

namespace client {

struct ComponentDecoratorHelper {
    static inline int32_t CreateCount = 0; // that live now
};

class ComponentDecorator : public Object {
public:
    using Clicked = Delegate<void(ComponentDecorator&)>;

    template <std::derived_from<ComponentDecorator> T>
    static Ref<T> Create(ui::Element* obj);
    // For decorators that get their component later.
    template <std::derived_from<ComponentDecorator> T, class... Args>
    static Ref<T> New(Args&&... args) {
        return Make<Living<T>>(std::forward<Args>(args)...);
    }
    // Decorates the first child whose name has this prefix, ignoring case. Returns null if there is none.
    template <std::derived_from<ComponentDecorator> T>
    Ref<T> TryGetComponentDecorator(std::string_view name) const;

    Maybe<ui::Component> Component() const { return component_.Get(); }
    // Setting the current component does nothing; null throws.
    void SetComponent(ui::Component* component);
    // Binds the members again.
    void Initialize();
    const std::string& Name() const { return component_->Name(); }
    void SetName(std::string name) { component_->SetName(std::move(name)); }

    // Replaces all click listeners of the component. Cleared when the component changes.
    const Clicked& OnClicked() const { return onClicked_; }
    void SetOnClicked(Clicked onClicked);
    void ResetDecorator() { SetOnClicked({}); }

    void Hide() { OnHide(); }
    void Dispose() { OnDispose(); }

    // Finds the component's members by name. A missing member is logged and gives null.
    Maybe<ui::Controller> GetController(std::string_view name) const;
    Maybe<ui::Transition> GetTransition(std::string_view name) const;
    template <class T>
    Maybe<T> GetComponent(std::string_view name) const;
    // The same without the log line, for optional members.
    Maybe<ui::Controller> TryGetController(std::string_view name) const;
    Maybe<ui::Transition> TryGetTransition(std::string_view name) const;
    template <class T>
    Maybe<T> TryGetComponent(std::string_view name) const;

    Value Data;

protected:
    ComponentDecorator() { ComponentDecoratorHelper::CreateCount++; }
    ~ComponentDecorator() override { ComponentDecoratorHelper::CreateCount--; }

    // Binds the members. Called whenever the component changes.
    virtual void OnInitializeComponent() = 0;
    virtual void OnComponentLoaded() {}
    virtual void OnChangeAttachedComponent(ui::Component& previous, ui::Component& current);
    virtual void OnClickCall(ui::EventContext& context);
    virtual void OnHide() {}
    virtual void OnDispose() {}

private:
    // Calls OnDispose while the derived object is still whole.
    template <class T>
    struct Living final : T {
        using T::T;
        ~Living() override { static_cast<ComponentDecorator*>(this)->End(); }
    };
    void End();
    static void WarnOfData(const ui::Element& obj);

    WeakRef<ui::Component> component_; // weak, because the component holds the decorator
    Clicked onClicked_;
};

template <std::derived_from<ComponentDecorator> T>
Ref<T> ComponentDecorator::Create(ui::Element* obj) {
    if (T* known = obj->Data().AsObject<T>()) return known;
    if (obj->Data()) WarnOfData(*obj);
    const Ref<T> made = New<T>();
    obj->SetData(made);
    ui::Component* component = obj->AsComponent();
    if (!component) throw InvalidCastException(obj->Name() + " is no component, and can't have a decorator");
    made->SetComponent(component);
    return made;
}

template <std::derived_from<ComponentDecorator> T>
Ref<T> ComponentDecorator::TryGetComponentDecorator(std::string_view name) const {
    if (!component_) return nullptr;
    for (const auto& child : component_->Children())
        if (child->IsNameStartWith(name)) return Create<T>(child);
    return nullptr;
}

template <class T>
Maybe<T> ComponentDecorator::GetComponent(std::string_view name) const {
    const Maybe<ui::Element> child = component_->GetChild(name);
    if (!child) {
        EngineLog::Error("获取不到组件, name: " + std::string(name));
        return nullptr;
    }
    T* typed = dynamic_cast<T*>(child.Get());
    if (!typed) throw InvalidCastException(std::string(name) + " is no " + std::string(TypeName<T>()));
    return typed;
}

template <class T>
Maybe<T> ComponentDecorator::TryGetComponent(std::string_view name) const {
    T* typed = dynamic_cast<T*>(component_->GetChild(name).Get());
    if (!typed) GAME_WARNING("组件:{0} 不存在", name);
    return typed;
}

} // namespace client
