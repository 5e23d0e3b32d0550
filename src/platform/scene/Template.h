// Creates scene objects from data.
//
//   { "Name": "Slime", "Position": [0, 0, 2], "Behaviours": [{"Type": "Figure", "Kind": "Monster"}], "Children": [...]
//   }
//
//   Ref<Template> slime = Template::Parse(text, "Slime");      logs an error and returns null if the text is broken
//   SceneObject& one = slime->Instantiate();
//
// A behaviour's other members are read into its `settings`. Behaviours of unregistered types are skipped.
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
    // A placeholder figure for a missing model. The same name always gets the same look.
    static Ref<Template> StandIn(std::string_view name);

    const std::string& Name() const { return name_; }
    // Creates the whole hierarchy before the first hook runs.
    SceneObject& Instantiate(SceneObject* parent = nullptr) const;
    // Creates only the children, as root objects of the active scene. Used for scene files.
    void InstantiateChildren() const;

    // Registers a behaviour under its type name in data. The class must be default-constructible.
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
