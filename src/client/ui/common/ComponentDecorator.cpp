#include "client/ui/common/ComponentDecorator.h"

#include "platform/loop/Loop.h"
#include "platform/ui/Controller.h"
#include "platform/ui/Transition.h"

namespace client {

void ComponentDecorator::SetComponent(ui::Component* component) {
    if (component == component_.Get()) return;
    if (!component) throw NullReferenceException("Component为空");
    ResetDecorator();
    const Ref<ui::Component> previous(component_.Get());
    component_ = component;
    if (previous) OnChangeAttachedComponent(*previous, *component);
    Initialize();
}

void ComponentDecorator::Initialize() {
    OnInitializeComponent();
    OnComponentLoaded();
}

void ComponentDecorator::OnChangeAttachedComponent(ui::Component&, ui::Component&) {
    ResetDecorator();
}

void ComponentDecorator::SetOnClicked(Clicked onClicked) {
    onClicked_ = std::move(onClicked);
    if (component_) component_->OnClick().Set(Bind<&ComponentDecorator::OnClickCall>(this));
}

void ComponentDecorator::OnClickCall(ui::EventContext&) {
    if (onClicked_) onClicked_(*this);
}

void ComponentDecorator::End() {
    Loop::Fence("ComponentDecorator.OnDispose", [this] { OnDispose(); });
}

void ComponentDecorator::WarnOfData(const ui::Element& obj) {
    GAME_WARNING("The data of {0} are taken and will be overwritten: hand them over in the decorator's Data.",
                 TypeName(typeid(obj)));
}

Maybe<ui::Controller> ComponentDecorator::GetController(std::string_view name) const {
    const Maybe<ui::Controller> found = component_->GetController(name);
    if (!found) EngineLog::Error("controller:" + std::string(name) + " 不存在");
    return found;
}

Maybe<ui::Transition> ComponentDecorator::GetTransition(std::string_view name) const {
    const Maybe<ui::Transition> found = component_->GetTransition(name);
    if (!found) EngineLog::Error("动效:" + std::string(name) + " 不存在");
    return found;
}

Maybe<ui::Controller> ComponentDecorator::TryGetController(std::string_view name) const {
    const Maybe<ui::Controller> found = component_->GetController(name);
    if (!found) GAME_WARNING("controller:{0} 不存在", name);
    return found;
}

Maybe<ui::Transition> ComponentDecorator::TryGetTransition(std::string_view name) const {
    return component_->GetTransition(name);
}

} // namespace client
