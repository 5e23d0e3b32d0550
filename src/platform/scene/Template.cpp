#include "platform/scene/Template.h"

#include "base/EngineLog.h"
#include "platform/render/GroundMarker.h"
#include "platform/render/JsonValues.h"
#include "platform/render/LineRenderer.h"
#include "platform/render/MeshRenderer.h"
#include "platform/render/ScreenVeil.h"
#include "platform/render/SpriteRenderer.h"
#include "platform/render/TextRenderer.h"
#include "platform/render/TrailRenderer.h"
#include "platform/render/Volume.h"
#include "platform/scene/Animator.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Figure.h"
#include "platform/scene/Particles.h"
#include "platform/scene/Scene.h"
#include "platform/scene/Shape.h"
#include "platform/scene/Timeline.h"
#include "platform/sound/AudioSource.h"

#include <map>

namespace platform {

using base::EngineLog;
using base::Json;

static std::map<std::string, std::function<void(SceneObject&, const Json&)>, std::less<>>& Makers() {
    static std::map<std::string, std::function<void(SceneObject&, const Json&)>, std::less<>> makers;
    if (makers.empty()) {
        makers[""] = nullptr; // marks the map as filled, so that the platform's own types are registered only once
        Template::Register<Camera>("Camera");
        Template::Register<VirtualCamera>("VirtualCamera");
        Template::Register<TimelineDirector>("TimelineDirector");
        Template::Register<Shape>("Shape");
        Template::Register<Figure>("Figure");
        Template::Register<Particles>("Particles");
        Template::Register<Animator>("Animator");
        Template::Register<AudioSource>("AudioSource");
        Template::Register<GroundMarker>("GroundMarker");
        Template::Register<LineRenderer>("LineRenderer");
        Template::Register<MeshRenderer>("MeshRenderer");
        Template::Register<ScreenVeil>("ScreenVeil");
        Template::Register<SpriteRenderer>("SpriteRenderer");
        Template::Register<TextRenderer>("TextRenderer");
        Template::Register<TrailRenderer>("TrailRenderer");
        Template::Register<Volume>("Volume");
    }
    return makers;
}

void Template::Register(std::string type, Maker maker) {
    Makers()[std::move(type)] = std::move(maker);
}

Ref<Template> Template::Parse(std::string_view text, std::string_view name) {
    auto made = base::Make<Template>();
    made->name_ = name;
    try {
        made->json_ = Json::Parse(text);
        return made;
    } catch (const base::Exception& exception) {
        EngineLog::Error("The template " + std::string(name) + " can't be read: " + exception.what());
        return nullptr;
    }
}

Ref<Template> Template::StandIn(std::string_view name) {
    const auto says = [name](std::string_view word) { return name.find(word) != name.npos; };
    const char* kind = says("Boss")                     ? "Boss"
                       : says("Retinue") || says("Pet") ? "Pet"
                       : says("Npc") || says("Keeper")  ? "Keeper"
                       : says("Hero")                   ? "Hero"
                                                        : "Monster";
    Json figure{Json::Object()};
    const auto settings = Figure::Named(name, base::ParseEnum<FigureKind>(kind).value_or(FigureKind::Hero));
    figure.Set("Type", "Figure").Set("Kind", kind).Set("Color", settings.Color);
    Json behaviours{Json::Array()};
    behaviours.Add(std::move(figure));
    behaviours.Add(Json::Parse(R"({"Type": "Animator", "Controller": {"IsOpen": true}})"));
    auto made = base::Make<Template>();
    made->name_ = name;
    made->json_.Set("Behaviours", std::move(behaviours));
    return made;
}

SceneObject& Template::Instantiate(SceneObject* parent) const {
    return Make(json_, parent);
}

void Template::InstantiateChildren() const {
    for (const Json& child : json_["Children"].AsArray()) Make(child, nullptr);
}

SceneObject& Template::Make(const Json& json, SceneObject* parent) const {
    const auto made = Ref<SceneObject>::Adopt(new SceneObject(name_));
    made->isActive_ = false;
    made->MoveTo(parent, &Scene::Active());
    Fill(*made, json);
    made->SetActive(json["Active"].AsBool(true));
    return *made;
}

void Template::Fill(SceneObject& object, const Json& json) const {
    if (json.Has("Name")) object.SetName(json["Name"].AsString());
    object.SetTag(json["Tag"].AsString());
    object.SetLayer(static_cast<int>(json["Layer"].AsInt()));
    Transform& transform = object.GetTransform();
    transform.SetLocalPosition(JsonValues::Vector(json["Position"], {}));
    transform.SetLocalEuler(JsonValues::Vector(json["Rotation"], {}));
    transform.SetLocalScale(JsonValues::Vector(json["Scale"], Vector3::One()));
    for (const Json& one : json["Behaviours"].AsArray()) {
        const std::string& type = one["Type"].AsString();
        const auto maker = Makers().find(type);
        if (maker == Makers().end() || !maker->second) {
            EngineLog::Error("The template " + name_ + " asks for a " + type + ", which nobody has registered.");
            continue;
        }
        try {
            maker->second(object, one);
        } catch (const base::Exception& exception) {
            EngineLog::Error("The " + type + " of the template " + name_ + " can't be read: " + exception.what());
        }
    }
    for (const Json& one : json["Children"].AsArray()) {
        const auto child = Ref<SceneObject>::Adopt(new SceneObject("Child"));
        child->isActive_ = one["Active"].AsBool(true);
        child->MoveTo(&object, nullptr);
        Fill(*child, one);
    }
}

} // namespace platform
