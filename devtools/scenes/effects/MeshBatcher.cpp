#include "devtools/scenes/TestScene.h"
#include "platform/render/MeshRenderer.h"

namespace scenes {
namespace {

class MeshBatcher final : public Behaviour {
public:
    // Combines the meshes below the root into one mesh on the root. The original objects are destroyed or only
    // deactivated. Uses the first material; if there are no meshes, the root gets an empty mesh and a plain material.
    static Ref<Mesh> Combine(SceneObject& root, bool destroysParts) {
        auto combined = base::Make<Mesh>();
        Ref<Material> material;
        for (const MeshRenderer* part : root.GetAll<MeshRenderer>()) {
            if (!material) material = part->SharedMaterial().Clone();
            part->BakePoseInto(*combined, root.GetTransform());
            if (destroysParts)
                part->Owner().Destroy();
            else
                part->Owner().SetActive(false);
        }
        auto& renderer = root.Add<MeshRenderer>();
        renderer.SetMesh(combined);
        if (material) renderer.SetMaterial(material);
        root.SetActive(true);
        return combined;
    }

private:
    void OnStart() override { Combine(Owner(), false); }
};

SceneObject& AddPart(SceneObject& root, const Piece& piece, Vector3 position) {
    SceneObject& part = SceneObject::Create("Part", &root);
    part.GetTransform().SetLocalPosition(position);
    auto mesh = base::Make<Mesh>();
    mesh->Add(piece);
    part.Add<MeshRenderer>().SetMesh(mesh);
    return part;
}

const TestScene meshBatcher{"MeshBatcher", "Merges three meshes into one.", [] {
                                SceneObject& root = SceneObject::Create("Batch");
                                AddPart(root, {.kind = PieceKind::Box, .color = Color::Hex(0xC08060)}, {-2, 0.5f, 0})
                                    .GetTransform()
                                    .SetEuler({0, 30, 0});
                                AddPart(root, {.color = Color::Hex(0x60A0C0)}, {0, 0.5f, 0});
                                AddPart(root, {.kind = PieceKind::Box, .color = Color::Hex(0x80B060)}, {2, 0.5f, 0})
                                    .GetTransform()
                                    .SetLocalScale({1, 2, 1});
                                root.Add<MeshBatcher>();
                            }};

} // namespace
} // namespace scenes
