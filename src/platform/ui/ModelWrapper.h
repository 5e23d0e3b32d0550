// Shows an object of the scene inside a graph: a hero, a weapon, an effect.
//
//   wrapper_ = Make<ui::ModelWrapper>(hero);            the object leaves the world's view
//   main->m_Model->SetNativeObject(wrapper_);
//   wrapper_->SetWrapTarget(otherHero);                 the same wrapper, another object
//   wrapper_->DisposeAll();                             switches the object off and lets it go
//
// One unit of the object's scale is one unit of the UI, so models are scaled by what the graph's custom data tells
// ("scale=170"). It stands on the middle of the graph's lower edge and looks at the player when it is turned by 180 degrees.
#pragma once

#include "platform/scene/SceneObject.h"
#include "platform/ui/Shapes.h"

#include <vector>

namespace platform::ui {

class ModelWrapper final : public Native {
public:
    // The layer that cameras of the world leave out.
    static constexpr int Layer = 5;

    ModelWrapper() = default;
    explicit ModelWrapper(SceneObject* target) { SetWrapTarget(target); }
    ~ModelWrapper() override { Dispose(); }

    Maybe<SceneObject> WrapTarget() const { return target_.Get(); }
    // Materials are the object's own already: there is nothing to clone.
    void SetWrapTarget(SceneObject* target, bool cloneMaterial = false);
    // The object's animation goes on where it is.
    void SetWrapTargetNotResetAnimation(SceneObject* target, bool cloneMaterial = false) { SetWrapTarget(target, cloneMaterial); }

    // Takes the object out and leaves it as it is.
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
