// Shows a scene object inside a graph: a hero, a weapon, an effect.
//
//   wrapper_ = Make<ui::ModelWrapper>(hero);            world cameras no longer draw the object
//   main->m_Model->SetNativeObject(wrapper_);
//   wrapper_->SetWrapTarget(otherHero);                 replaces the object
//   wrapper_->DisposeAll();                             disables the object and releases it
//
// One unit of the object's scale is one unit of the UI, so models are scaled by the value in the graph's custom data
// ("scale=170"). The object stands at the centre of the graph's lower edge and faces the player when it is rotated by
// 180 degrees.
#pragma once

#include "platform/scene/SceneObject.h"
#include "platform/ui/Shapes.h"

#include <vector>

namespace platform::ui {

class ModelWrapper final : public Native {
public:
    // World cameras don't draw this layer.
    static constexpr int Layer = 5;

    ModelWrapper() = default;
    explicit ModelWrapper(SceneObject* target) { SetWrapTarget(target); }
    ~ModelWrapper() override { Dispose(); }

    Maybe<SceneObject> WrapTarget() const { return target_.Get(); }
    // `cloneMaterial` is ignored, because objects already have their own materials.
    void SetWrapTarget(SceneObject* target, bool cloneMaterial = false);
    // The object's animation isn't interrupted.
    void SetWrapTargetNotResetAnimation(SceneObject* target, bool cloneMaterial = false) {
        SetWrapTarget(target, cloneMaterial);
    }

    // Releases the object without changing it.
    void Dispose();
    void DisposeAll();
    bool IsDisposed() const { return isDisposed_; }

    void Draw(Canvas& canvas, Vector2 size) override;
    void Placed(Element* where) override;

private:
    struct Before {
        WeakRef<SceneObject> object;
        int layer;
    };
    void Release();

    WeakRef<SceneObject> target_;
    std::vector<Before> before_;
    WeakRef<Element> graph_;
    bool isDisposed_ = false;
};

} // namespace platform::ui
