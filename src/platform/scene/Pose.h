// The nodes that an animator moves: their rest pose from the template, and their current offsets from it.
#pragma once

#include "platform/scene/AnimatorController.h"
#include "platform/scene/Behaviour.h"

#include <string>
#include <vector>

namespace platform {

class Pose {
public:
    // Resets all nodes to the rest pose, before the clips of a frame are added.
    void Clear();
    // Adds a clip's offsets at `time` seconds. Nodes are looked up below `root` once and then cached.
    void Add(SceneObject& root, const AnimationState& clip, float time);
    // Moves the scene objects; `fading` is the weight of the last snapshot.
    void Apply(float fading);
    // Stores the current pose, to blend from it.
    void Snapshot();

private:
    struct Offset {
        Vector3 move;
        Quaternion turn;
        Vector3 scale = Vector3::One();
    };
    struct Node {
        std::string name;
        WeakRef<SceneObject> object;
        Offset rest;
        Offset wanted;
        Offset shown;
        Offset snapshot;
    };
    Node& NodeNamed(SceneObject& root, const std::string& name);

    std::vector<Node> nodes_;
};

} // namespace platform
