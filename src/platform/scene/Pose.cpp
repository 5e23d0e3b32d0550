/*
 * Poses the descendants of an object from animation clips, as offsets from their rest pose. For
 * each frame, `Clear` resets the wanted offsets, `Add` accumulates one or more clips, and `Apply`
 * writes the result to the transforms. `Snapshot` keeps the shown offsets, from which `Apply` can
 * fade to the new ones.
 */
#include "platform/scene/Pose.h"

#include "platform/scene/SceneObject.h"

namespace platform {

namespace {

SceneObject* DescendantNamed(const SceneObject& root, const std::string& name) {
    for (SceneObject* child : root.Children()) {
        // Depth first: a match deep in an earlier branch wins over a later direct child.
        if (child->Name() == name) return child;
        if (SceneObject* found = DescendantNamed(*child, name)) return found;
    }
    return nullptr;
}

// `keys` must not be empty.
Vector3 KeyedValue(const std::vector<float>& keys, float share, bool isLinear) {
    // Four numbers form a key: its share of the clip, then x, y and z. Keys must be in ascending
    // order.
    const auto value = [&keys](size_t at) { return Vector3{keys[at + 1], keys[at + 2], keys[at + 3]}; };
    if (share <= keys[0]) return value(0);
    size_t at = 0;
    for (; at + 8 <= keys.size(); at += 4) {
        // Two keys at the same share are skipped here, so the division below never gets 0.
        if (share >= keys[at + 4]) continue;
        const float t = (share - keys[at]) / (keys[at + 4] - keys[at]);
        // Eases in and out unless linear: a `t` of 0.25 becomes 0.15625.
        return Vector3::Lerp(value(at), value(at + 4), isLinear ? t : t * t * (3 - 2 * t));
    }
    return value(at);
}

} // namespace

Pose::Node& Pose::NodeNamed(SceneObject& root, const std::string& name) {
    for (Node& node : nodes_)
        if (node.name == name) return node;
    // Stored even if no object was found, which saves repeated searches. The rest pose is read
    // before `Apply` first moves the object.
    Node& node = nodes_.emplace_back(Node{name, DescendantNamed(root, name)});
    if (node.object) {
        const Transform& transform = node.object->GetTransform();
        node.rest = {transform.LocalPosition(), transform.LocalRotation(), transform.LocalScale()};
    }
    return node;
}

void Pose::Clear() {
    for (Node& node : nodes_) node.wanted = {};
}

void Pose::Add(SceneObject& root, const AnimationState& clip, float time) {
    const float rounds = clip.Seconds > 0 ? time / clip.Seconds : 1;
    // A loop keeps the fraction, 2.25 rounds giving 0.25; other clips hold their last key after
    // the end.
    const float share = clip.IsLoop ? rounds - std::floor(rounds) : rounds;
    for (const AnimationTrack& track : clip.Tracks) {
        Node& node = NodeNamed(root, track.Node);
        if (!node.object) continue;
        Offset& offset = node.wanted;
        if (track.Move.size() >= 4) offset.move += KeyedValue(track.Move, share, track.IsLinear);
        if (track.Turn.size() >= 4)
            offset.turn = offset.turn * Quaternion::Euler(KeyedValue(track.Turn, share, track.IsLinear));
        if (track.Scale.size() >= 4) offset.scale = offset.scale * KeyedValue(track.Scale, share, track.IsLinear);
    }
}

void Pose::Apply(float fading) {
    for (Node& node : nodes_) {
        if (!node.object) continue;
        node.shown = node.wanted;
        if (fading > 0)
            node.shown = {Vector3::Lerp(node.wanted.move, node.snapshot.move, fading),
                          Quaternion::Slerp(node.wanted.turn, node.snapshot.turn, fading),
                          Vector3::Lerp(node.wanted.scale, node.snapshot.scale, fading)};
        Transform& transform = node.object->GetTransform();
        transform.SetLocalPosition(node.rest.move + node.shown.move);
        transform.SetLocalRotation(node.shown.turn * node.rest.turn);
        transform.SetLocalScale(node.rest.scale * node.shown.scale);
    }
}

void Pose::Snapshot() {
    for (Node& node : nodes_) node.snapshot = node.shown;
}

} // namespace platform
