// Gives a component logic of its own, without a class of its own: rows, buttons and panels that many windows have.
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
// The component's data slot holds it; what its maker wants to hang on it goes into Data. Its component may change: it
// then binds its members anew. It ends with its last holder, and hears of that in OnDispose.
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
    // For those that get their component otherwise.
    template <std::derived_from<ComponentDecorator> T, class... Args>
    static Ref<T> New(Args&&... args) {
        return Make<Living<T>>(std::forward<Args>(args)...);
    }
    // That of the first child whose name begins so, whatever the letters' case. None without such a child.
    template <std::derived_from<ComponentDecorator> T>
    Ref<T> TryGetComponentDecorator(std::string_view name) const;

    Maybe<ui::Component> Component() const { return component_.Get(); }
    // The one that it has already changes nothing; none throws.
    void SetComponent(ui::Component* component);
    // Binds the members anew.
    void Initialize();
    const std::string& Name() const { return component_->Name(); }
    void SetName(std::string name) { component_->SetName(std::move(name)); }

    // Takes the place of all that listened to the component's clicks. Gone when the component changes.
    const Clicked& OnClicked() const { return onClicked_; }
    void SetOnClicked(Clicked onClicked);
    void ResetDecorator() { SetOnClicked({}); }

    void Hide() { OnHide(); }
    void Dispose() { OnDispose(); }

    // Members of the component by their names. What is missing is none, and an error line.
    Maybe<ui::Controller> GetController(std::string_view name) const;
    Maybe<ui::Transition> GetTransition(std::string_view name) const;
    template <class T>
    Maybe<T> GetComponent(std::string_view name) const;
    // The same where it may be missing.
    Maybe<ui::Controller> TryGetController(std::string_view name) const;
    Maybe<ui::Transition> TryGetTransition(std::string_view name) const;
    template <class T>
    Maybe<T> TryGetComponent(std::string_view name) const;

    Value Data;

protected:
    ComponentDecorator() { ComponentDecoratorHelper::CreateCount++; }
    ~ComponentDecorator() override { ComponentDecoratorHelper::CreateCount--; }

    // Binds the members, at each change of the component.
    virtual void OnInitializeComponent() = 0;
    virtual void OnComponentLoaded() {}
    virtual void OnChangeAttachedComponent(ui::Component& previous, ui::Component& current);
    virtual void OnClickCall(ui::EventContext& context);
    virtual void OnHide() {}
    virtual void OnDispose() {}

private:
    // The whole decorator still stands when it hears of its end.
    template <class T>
    struct Living final : T {
        using T::T;
        ~Living() override { static_cast<ComponentDecorator*>(this)->End(); }
    };
    void End();
    static void WarnOfData(const ui::Element& obj);

    WeakRef<ui::Component> component_; // it is the component that holds the decorator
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
