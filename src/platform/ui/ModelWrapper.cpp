/*
 * Draws a scene object and its children inside a graph. SetWrapTarget moves the whole subtree to
 * Layer and records the former layers in before_, which Release restores. Placed remembers the
 * graph, so that a new target can redraw it and Dispose can detach from it.
 */
#include "platform/ui/ModelWrapper.h"

#include "platform/scene/Sketch.h"
#include "platform/scene/Visual.h"
#include "platform/ui/Root.h"

namespace platform::ui {

void ModelWrapper::SetWrapTarget(SceneObject* target, bool) {
    if (target_.Get() == target) return;
    Release();
    isDisposed_ = false;
    target_ = target;
    const auto hide = [this](auto& self, SceneObject& object) -> void {
        before_.push_back({&object, object.Layer()});
        object.SetLayer(Layer);
        for (SceneObject* child : object.Children()) self(self, *child);
    };
    if (target) hide(hide, *target);
    if (graph_) graph_->Redraw();
}

void ModelWrapper::Release() {
    // Objects destroyed in the meantime are skipped, because before_ holds weak references.
    for (const Before& one : std::exchange(before_, {}))
        if (one.object) one.object->SetLayer(one.layer);
    target_ = nullptr;
}

void ModelWrapper::Dispose() {
    Release();
    isDisposed_ = true;
    // The graph may show another native object by now, which must stay.
    if (auto* graph = dynamic_cast<Graph*>(graph_.Get()); graph && graph->NativeObject() == this)
        graph->SetNativeObject(nullptr);
}

void ModelWrapper::DisposeAll() {
    // This comes first, because Dispose forgets the target.
    if (SceneObject* target = target_.Get()) target->SetActive(false);
    Dispose();
}

void ModelWrapper::Placed(Element* where) {
    graph_ = where;
}

void ModelWrapper::Draw(Canvas& canvas, Vector2 size) {
    SceneObject* target = target_.Get();
    if (!target || !target->IsActive()) return;
    // Orthographic view from the front. The object's local position is an offset from the graph's position.
    const Vector3 place = target->GetTransform().Position() - target->GetTransform().LocalPosition();
    Sketch sketch(canvas, {{place.x, place.y, place.z - 10000}, {}, 1, true, {size.x / 2, size.y}});
    std::vector<const Visual*> visuals;
    for (const Visual* visual : target->GetAll<Visual>())
        if (visual->IsEnabled()) visuals.push_back(visual);
    sketch.DrawAll(visuals);
    Root::Inst().KeepMoving();
}

} // namespace platform::ui
