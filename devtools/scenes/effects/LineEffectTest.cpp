/*
 * Keeps a line effect stretched between two handles and lets buttons play and stop it. The scene
 * puts the effect's template below an object named Root, and the behaviour finds it there by that
 * name.
 */
#include "base/Text.h"
#include "client/presentation/effects/LineEffect.h"
#include "devtools/scenes/TestScene.h"
#include "platform/assets/AssetPackage.h"
#include "platform/scene/Template.h"

#include <imgui/imgui.h>

namespace scenes {
namespace {

class LineEffectTest final : public Behaviour {
    Vector3 From() const { return handle0_.GetTransform().Position(); }
    Vector3 To() const { return handle1_.GetTransform().Position(); }

    void OnUpdate() override {
        // Once the effect is known, each update only moves its ends. Until then the search below
        // runs again on each update.
        if (lineEf_) return lineEf_->SetLine(From(), To());
        const auto root = SceneObject::Find("Root");
        // The first child of Root is taken as the effect, and gets the component if its template
        // has none.
        if (root && root->ChildCount() > 0) lineEf_ = &root->Child(0)->GetOrAdd<LineEffect>();
    }
    void OnGui() override {
        const ScenePanel panel;
        if (ImGui::Button("播放", {200, 60}) && lineEf_) lineEf_->Play(From(), To());
        if (ImGui::Button("停止", {200, 60}) && lineEf_) lineEf_->Stop();
        if (lineEf_) ScenePanel::Label(Format("粒子总数:{0}", lineEf_->GetParticleCount()));
    }

    SceneObject& handle0_ = Handle("handle0", {-4, 0, -1});
    SceneObject& handle1_ = Handle("handle1", {4, 0, 1});
    WeakRef<LineEffect> lineEf_;
};

const TestScene lineEffectTest{"LineEffectTest", "An effect between two places.", [] {
                                   SceneObject& root = SceneObject::Create("Root");
                                   const auto beam =
                                       AssetPackage::Default().Load("Assets/Res/Effects/ReadingLight.template");
                                   // If the asset is not a template, Root stays without a child,
                                   // and the buttons do nothing.
                                   if (const auto* found = beam->As<Template>()) found->Instantiate(&root);
                                   SceneObject::Create("Test").Add<LineEffectTest>();
                               }};

} // namespace
} // namespace scenes
