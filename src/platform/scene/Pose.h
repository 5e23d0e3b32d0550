// The nodes that an animator moves: their places in the template, and how far its clips take them from there.
#pragma once

#include "platform/scene/AnimatorController.h"
#include "platform/scene/Behaviour.h"

#include <string>
#include <vector>

namespace platform {

class Pose {
public:
    // Back to the template's pose, ready for the clips of a frame.
    void Clear();
    // Adds a clip at a time in seconds. Nodes are looked for below `root`, once.
    void Add(SceneObject& root, const AnimationState& clip, float time);
    // Moves the nodes; `fading` is the share that the last snapshot still has.
    void Apply(float fading);
    // Remembers what is shown now, to blend from.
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
