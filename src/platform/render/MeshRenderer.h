// Draws a mesh. Pieces that name a node follow the object at that path below this one, and are hidden with it; an
// Animator moves those objects.
//
//   Ref<Mesh> pose = body.BakePose();              for an afterimage
//   ghost.Add<MeshRenderer>().SetMesh(pose);
#pragma once

#include "platform/render/Mesh.h"
#include "platform/render/Renderer.h"

#include <optional>

namespace platform {

class MeshRenderer final : public Renderer {
public:
    struct Settings : RendererSettings {
        Ref<const Mesh> mesh;
        void Read(const base::Json& json);
    } settings;

    const Mesh* GetMesh() const { return settings.mesh.Get(); }
    void SetMesh(Ref<const Mesh> mesh);
    // Returns the current pose as a mesh without nodes. It includes the object's scale: show it at the object's
    // position and rotation, with a scale of one.
    Ref<Mesh> BakePose() const;
    // Adds the pose to a mesh that is shown at this position and rotation.
    void BakePoseInto(Mesh& baked, const Transform& place) const;

    void Draw(Sketch& sketch) const override;
    void DrawShadow(Sketch& sketch) const override;
    int Order() const override;
    float Depth(const Sketch& sketch) const override;
    float Hit(Vector3 origin, Vector3 direction) const override;

private:
    const Material& InitialMaterial() const override;
    // World frames of the object, then of each node. nullopt for a node that is hidden or missing.
    std::vector<std::optional<Frame>> NodeFrames() const;

    mutable std::vector<WeakRef<SceneObject>> nodes_; // found on first use
};

} // namespace platform
