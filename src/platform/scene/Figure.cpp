/*
 * Draws a simple character from rods and balls. `Draw` takes the proportions of the kind and a
 * `Pose`, which `Posed` derives anew on each call from the Animator's state name and time. It
 * hands the parts to `Body`, which leans and places them, sorts them by depth and draws them. The
 * shadow and the mark come before the body, the label after it. `Hit` uses just the kind and the
 * transform, so the pose doesn't change what a ray finds.
 */
#include "platform/scene/Figure.h"

#include "platform/scene/Animator.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Sketch.h"

#include <algorithm>
#include <array>
#include <numbers>

namespace platform {

namespace {

constexpr float Turn = 2 * std::numbers::pi_v<float>;

struct Build { // body shape of each kind, in world units
    float height;
    float width;
    bool hasHorns;
};
// In the order of `FigureKind`, whose value is the index. A new kind needs a row here and a higher
// limit in the clamps of `Draw` and `Hit`.
constexpr Build Builds[] = {
    {1.7f, 0.30f, false}, {1.5f, 0.38f, true}, {2.6f, 0.62f, true}, {1.6f, 0.36f, false}, {0.8f, 0.22f, true}};

// Collects the solids of a body and draws them from far to near.
class Body {
public:
    Body(Sketch& sketch, const Transform& transform)
        : sketch_(sketch), transform_(transform), scale_(transform.Scale().y) {}
    void Rod(Vector3 from, Vector3 to, float fromRadius, float toRadius, Color color) {
        Add({Place(from), Place(to), fromRadius, toRadius, color});
    }
    void Ball(Vector3 center, float radius, Color color) { Rod(center, center, radius, radius, color); }
    void Draw() {
        std::sort(parts_.begin(), parts_.begin() + count_,
                  [](const Part& a, const Part& b) { return a.depth > b.depth; });
        for (int i = 0; i < count_; i++) {
            const Part& part = parts_[static_cast<size_t>(i)];
            sketch_.Rod(part.from, part.to, part.fromRadius * scale_, part.toRadius * scale_, part.color);
        }
    }
    // The lean turns the body about the object's origin, before the object's own transform
    // applies.
    Vector3 Place(Vector3 point) const { return transform_.TransformPoint(lean * point); }

    Quaternion lean; // of the whole body

private:
    struct Part {
        Vector3 from;
        Vector3 to;
        float fromRadius;
        float toRadius;
        Color color;
        float depth = 0;
    };
    void Add(Part part) {
        part.depth = (sketch_.Depth(part.from) + sketch_.Depth(part.to)) / 2;
        // A part beyond the 16th is dropped. `Draw` adds at most 10: two legs, torso, head, face,
        // two horns, two arms and a weapon.
        if (count_ < static_cast<int>(parts_.size())) parts_[static_cast<size_t>(count_++)] = part;
    }

    Sketch& sketch_;
    const Transform& transform_;
    float scale_;
    std::array<Part, 16> parts_;
    int count_ = 0;
};

} // namespace

struct Figure::Pose {
    float rise = 0;    // height of the whole body above the ground
    float lean = 0;    // forward, in degrees
    float stride = 0;  // -1 to 1: which foot is in front
    float weapon = 35; // upward angle of the weapon, in degrees
    float swing = 0;   // rotation of the swing to the other side, in degrees
    float lunge = 0;   // step forward
};

Figure::Settings Figure::Named(std::string_view name, FigureKind kind) {
    uint32_t hash = 2166136261u;
    // Unsigned overflow wraps by definition, and the cast gives the same value whether char is
    // signed or not, so the hash doesn't depend on the platform.
    for (const char c : name) hash = (hash ^ static_cast<uint8_t>(c)) * 16777619u;
    // A saturated colour with any hue.
    const auto channel = [hue = static_cast<float>(hash % 360) / 60](float shift) {
        const float at = std::fmod(hue + shift, 6.0f);
        // The three shifts read the same curve at different places of the colour circle, which is
        // 6 long. Hue 0 gives the values 1, 0 and 0 for red, green and blue, thus 216, 84 and 84:
        // a soft red.
        const float value = std::clamp(std::abs(at - 3) - 1, 0.0f, 1.0f);
        return static_cast<uint32_t>(84 + value * 132);
    };
    Settings settings;
    settings.Kind = kind;
    settings.Color = channel(0) << 16 | channel(4) << 8 | channel(2);
    return settings;
}

Figure::Pose Figure::Posed() const {
    Pose pose;
    const Animator* animator = Owner().Get<Animator>();
    if (!animator || animator->CurrentState().empty()) return pose;
    const std::string& state = animator->CurrentState();
    // Case matters, and the first branch that matches wins: "RunAttack" is shown as running.
    const auto says = [&state](std::string_view word) { return state.find(word) != state.npos; };
    const float time = animator->NormalizedTime();
    // Capped, so that movements that happen once hold their end pose; the cyclic ones below use
    // `time` itself.
    const float once = std::min(time, 1.0f);
    const float arch = std::sin(once * Turn / 2); // up and back
    if (says("Dead") || says("Die") || says("Down")) {
        // Falls during the first half and then stays down: the lean is -44 degrees at 0.25 and -88
        // from 0.5 on.
        pose.lean = -88 * std::min(1.0f, once * 2);
        pose.rise = 0.25f * std::min(1.0f, once * 2);
    } else if (says("Move") || says("Run") || says("Walk")) {
        pose.stride = std::sin(time * Turn);
        // Highest when the feet pass each other and 0 when they are farthest apart: at 0.25 the
        // stride is 1 and the rise 0.
        pose.rise = std::abs(std::cos(time * Turn)) * 0.08f;
        pose.lean = 12;
    } else if (says("Idle") || says("Stand")) {
        pose.rise = std::sin(time * Turn) * 0.015f;
    } else if (says("Hurt") || says("Hit")) {
        pose.lean = -25 * arch;
    } else if (says("Roll") || says("Dodge")) {
        pose.lean = 360 * once;
        pose.rise = 0.3f * arch;
    } else { // attacks and skills
        // The blow takes the first 40% of the time, in which the weapon drops from 80 to -15
        // degrees. At 0.2 it is at 32.5, with a swing of 45. State names without a known word end
        // up here too.
        pose.weapon = 80 - 95 * std::min(1.0f, once * 2.5f);
        pose.swing = 90 * std::min(1.0f, once * 2.5f);
        pose.lean = 18 * arch;
        pose.lunge = 0.3f * arch;
    }
    return pose;
}

void Figure::Draw(Sketch& sketch) const {
    // A value outside the enum would otherwise index past the table.
    const Build& build = Builds[static_cast<size_t>(std::clamp<int32_t>(static_cast<int32_t>(settings.Kind), 0, 4))];
    const Pose pose = Posed();
    const auto color = platform::Color::Hex(settings.Color);
    const auto skin = build.hasHorns ? color.Lit(1.15f) : platform::Color::Hex(0xF2CBA0);
    const auto dark = color.Lit(0.55f);
    const Transform& transform = GetTransform();
    const float h = build.height;
    const float w = build.width;

    const Vector3 ground = transform.Position();
    sketch.Shadow(ground, w * 1.5f * transform.Scale().y);
    if (settings.HasMark) { // with a tip that shows the direction
        const auto mark = platform::Color::Hex(0xFFE27A);
        sketch.Ring(ground, w * 2.4f, 0.07f, mark);
        const Vector3 tip[] = {transform.TransformPoint({0, 0, w * 3.4f}),
                               transform.TransformPoint({w * 0.7f, 0, w * 2.5f}),
                               transform.TransformPoint({-w * 0.7f, 0, w * 2.5f})};
        sketch.Polygon(tip, mark);
    }

    Body body(sketch, transform);
    body.lean = Quaternion::Euler({pose.lean, 0, 0});
    const auto at = [&pose](float x, float y, float z) { return Vector3{x, y + pose.rise, z + pose.lunge}; };
    const float step = pose.stride * h * 0.2f;
    body.Rod(at(-w * 0.5f, h * 0.36f, 0), at(-w * 0.5f, h * 0.06f, step), w * 0.34f, w * 0.3f, dark);
    body.Rod(at(w * 0.5f, h * 0.36f, 0), at(w * 0.5f, h * 0.06f, -step), w * 0.34f, w * 0.3f, dark);
    body.Rod(at(0, h * 0.38f, 0), at(0, h * 0.62f, 0), w * 0.85f, w, color);
    const Vector3 head = at(0, h * 0.85f, w * 0.12f);
    body.Ball(head, w * 0.72f, skin);
    // The face: a dark band for humans, a snout for animals.
    body.Ball(head + Vector3{0, -w * 0.05f, w * 0.62f}, w * 0.3f,
              build.hasHorns ? skin.Lit(0.8f) : platform::Color::Hex(0x5A3A28));
    if (build.hasHorns) {
        for (const float side : {-1.0f, 1.0f})
            body.Rod(head + Vector3{side * w * 0.45f, w * 0.4f, 0}, head + Vector3{side * w * 0.85f, w * 1.05f, 0},
                     w * 0.2f, w * 0.05f, platform::Color::Hex(0xF4EBD0));
    } else {
        body.Ball(head + Vector3{0, w * 0.3f, -w * 0.22f}, w * 0.66f, dark); // hair
    }

    // Raises the weapon first and then turns it about the vertical axis. In an attack that turn
    // goes from 25 to -65 degrees.
    const Quaternion turn = Quaternion::Euler({0, 25 - pose.swing, 0}) * Quaternion::Euler({-pose.weapon, 0, 0});
    const Vector3 shoulder = at(w * 0.95f, h * 0.6f, 0);
    const Vector3 hand = shoulder + turn * Vector3{0, -w * 0.3f, w * 0.9f};
    body.Rod(shoulder, hand, w * 0.3f, w * 0.24f, color.Lit(0.85f));
    // This arm swings against the leg on its side, by half the step.
    body.Rod(at(-w * 0.95f, h * 0.6f, 0), at(-w * 1.15f, h * 0.4f, w * 0.35f - step * 0.5f), w * 0.3f, w * 0.24f,
             color.Lit(0.85f));
    if (settings.Weapon != 0)
        body.Rod(hand, hand + turn * Vector3{0, 0, h * 0.62f}, w * 0.16f, w * 0.07f,
                 platform::Color::Hex(settings.Weapon));
    body.Draw();
    if (!settings.Label.empty())
        sketch.Text(body.Place(at(0, h * 1.2f, 0)), settings.Label, 0.36f, platform::Color::White());
}

// Tests the bounding sphere of the body.
float Figure::Hit(Vector3 origin, Vector3 direction) const {
    const Build& build = Builds[static_cast<size_t>(std::clamp<int32_t>(static_cast<int32_t>(settings.Kind), 0, 4))];
    const float radius = build.height / 2 * GetTransform().Scale().y;
    const Vector3 way = direction.Normalized();
    const Vector3 offset = GetTransform().TransformPoint({0, build.height / 2, 0}) - origin;
    const float along = Vector3::Dot(offset, way);
    // The squared radius minus the squared distance between the centre and the ray's line;
    // negative if the line misses the sphere.
    const float rest = radius * radius - (offset.SquaredLength() - along * along);
    // The distance to the near side: with a hero's centre 10 units straight ahead at scale 1, 10 -
    // 0.85 = 9.15. It is also negative if the ray starts inside the sphere or has it behind.
    return rest < 0 ? -1 : along - std::sqrt(rest);
}

} // namespace platform
