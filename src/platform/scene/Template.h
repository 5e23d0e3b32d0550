// Scene objects from data.
//
//   { "Name": "Slime", "Position": [0, 0, 2], "Behaviours": [{"Type": "Figure", "Kind": "Monster"}], "Children": [...] }
//
//   Ref<Template> slime = Template::Parse(text, "Slime");      null, and one error line, when it is broken
//   SceneObject& one = slime->Instantiate();
//
// A behaviour's other members are those of its `settings`. One of a type that nobody has registered is left out.
#pragma once

#include "base/Json.h"
#include "platform/scene/SceneObject.h"

#include <functional>
#include <string>
#include <string_view>

namespace platform {

class Template final : public base::Object {
public:
    static Ref<Template> Parse(std::string_view text, std::string_view name);
    // A figure that looks the same for the same name, until somebody makes a real model.
    static Ref<Template> StandIn(std::string_view name);

    const std::string& Name() const { return name_; }
    // All is there before the first hook runs.
    SceneObject& Instantiate(SceneObject* parent = nullptr) const;
    // Its children without itself, at the top of the active scene: what a scene's file holds.
    void InstantiateChildren() const;

    // The type's name in data, for behaviours that can be made without arguments.
    template <class T>
    static void Register(std::string type) {
        Register(std::move(type), [](SceneObject& object, const base::Json& json) {
            T& behaviour = object.Add<T>();
            if constexpr (requires { behaviour.settings.Read(json); })
                behaviour.settings.Read(json);
            else if constexpr (requires { base::ReadJson(behaviour.settings, json); })
                base::ReadJson(behaviour.settings, json);
        });
    }

private:
    using Maker = std::function<void(SceneObject&, const base::Json&)>;
    static void Register(std::string type, Maker maker);
    SceneObject& Make(const base::Json& json, SceneObject* parent) const;
    void Fill(SceneObject& object, const base::Json& json) const;

    std::string name_;
    base::Json json_;
};

} // namespace platform
