#include "Courtyard.h"

#include "platform/Application.h"
#include "platform/input/Input.h"
#include "platform/scene/Animator.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Figure.h"
#include "platform/scene/Shape.h"
#include "platform/time/Random.h"
#include "platform/time/Time.h"

#include <algorithm>

namespace client {

using namespace platform;

namespace {

constexpr float HalfWidth = 6;
constexpr float HalfLength = 9;

// Goes where it is told, and turns that way.
class Walker : public Behaviour {
protected:
    void Go(Vector3 direction, float speed) {
        Transform& transform = GetTransform();
        auto& animator = Owner().GetOrAdd<Animator>();
        const bool isMoving = direction.Length() > 0.1f;
        if (isMoving) {
            Vector3 place = transform.Position() + direction * speed * Time::Delta();
            place.x = std::clamp(place.x, -HalfWidth, HalfWidth);
            place.z = std::clamp(place.z, -HalfLength, HalfLength);
            transform.SetPosition(place);
            transform.SetRotation(Quaternion::RotateTowards(transform.Rotation(), Quaternion::Look(direction), 720 * Time::Delta()));
        }
        const bool isFree = animator.IsInState("Idle") || animator.IsInState("Move");
        if (isFree && !animator.IsInState(isMoving ? "Move" : "Idle")) animator.CrossFade(isMoving ? "Move" : "Idle", 0.1f);
    }
};

class Hero final : public Walker {
    void OnUpdate() override {
        Vector3 direction{Input::Axis("Horizontal"), 0, Input::Axis("Vertical")};
        if (Input::IsPointerHeld()) direction = Camera::Main()->ScreenToGround(Input::PointerPosition()) - GetTransform().Position();
        if (direction.Length() > 1) direction = direction.Normalized();
        Go(direction, 4);
        if (Input::IsKeyDown(Key::Space)) Owner().Get<Animator>()->Play("Attack");
        if (Input::IsKeyDown(Key::Escape)) Application::Current().Quit();
    }
};

class Beast final : public Walker {
    void OnUpdate() override {
        wait_ -= Time::Delta();
        if (wait_ < 0) {
            wait_ = Random::Range(0.8f, 2.5f);
            direction_ = Random::Range(0, 3) == 0 ? Vector3() : Quaternion::Euler({0, Random::Range(0.0f, 360.0f), 0}) * Vector3::Forward();
        }
        Go(direction_, 1.2f);
    }
    float wait_ = 0;
    Vector3 direction_;
};

class Follower final : public Behaviour {
    void OnLateUpdate() override {
        if (const SceneObject* hero = SceneObject::Find("Hero"))
            GetTransform().SetPosition(Vector3{hero->GetTransform().Position().x * 0.4f, 17, hero->GetTransform().Position().z * 0.6f - 11});
    }
};

void Put(ShapeKind kind, Vector3 position, Vector3 size, uint32_t color) {
    SceneObject& object = SceneObject::Create("Stone");
    object.GetTransform().SetPosition(position);
    object.GetTransform().SetLocalScale(size);
    object.Add<Shape>().settings = {kind, color};
}

template <class Mind>
void Stand(const char* name, FigureKind kind, Vector3 position) {
    SceneObject& object = SceneObject::Create(name);
    object.GetTransform().SetPosition(position);
    object.Add<Figure>().settings = Figure::Named(name, kind);
    object.Get<Figure>()->settings.HasMark = kind == FigureKind::Hero;
    object.Add<Animator>().SetController(AnimatorController::MakeOpen(name));
    object.Add<Mind>();
}

} // namespace

Courtyard::Courtyard() {
    SceneObject& eye = SceneObject::Create("Main Camera");
    eye.SetTag("MainCamera");
    eye.GetTransform().SetEuler({56, 0, 0});
    eye.Add<Camera>();
    eye.Add<Follower>();

    for (int x = -3; x <= 3; x++)
        for (int z = -5; z <= 5; z++)
            Put(ShapeKind::Floor, {static_cast<float>(x) * 2, 0, static_cast<float>(z) * 2}, {2, 1, 2}, (x + z) % 2 ? 0x455A52 : 0x3E524B);
    for (const float side : {-1.0f, 1.0f}) {
        Put(ShapeKind::Box, {side * 7.4f, 0.6f, 0}, {0.8f, 1.2f, 22.8f}, 0x7A8090);
        Put(ShapeKind::Box, {0, 0.6f, side * 11.4f}, {14, 1.2f, 0.8f}, 0x7A8090);
        for (const float z : {-6.0f, 0.0f, 6.0f}) Put(ShapeKind::Rod, {side * 5, 1, z}, {0.9f, 2, 0.9f}, 0x9AA0AE);
    }
    Stand<Hero>("Hero", FigureKind::Hero, {});
    const char* const beasts[] = {"Imp", "Slime", "Ghoul", "Bat", "Golem", "Wisp"};
    for (const char* name : beasts) Stand<Beast>(name, FigureKind::Monster, {Random::Range(-5.0f, 5.0f), 0, Random::Range(2.0f, 8.0f)});
    Stand<Beast>("Troll", FigureKind::Boss, {0, 0, 6});
}

} // namespace client
