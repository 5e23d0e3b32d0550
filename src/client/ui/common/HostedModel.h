// Models and effects shown inside a graph of a window. Each object owns what it loaded and releases it when it shows
// something else, on Clear() and on destruction.
//
//   HostedModel model_;       model_.Show(main_->m_Model, region->Model);            OnHide: model_.Clear();
//   HostedEffect glow_;       glow_.Loop(m_fx, "UEF_Awaken_01");   glow_.Play(m_fx, "UEF_Bling_01", 0.9f);
//   HostedObject hero_;       hero_.Show(m_Model, heroModel->Object());              the object has another owner
//
// Loading is synchronous. A missing asset leaves the graph empty.
#pragma once

#include "base/Delegate.h"
#include "base/Object.h"
#include "client/Names.h"
#include "framework/resource/PoolType.h"

#include <optional>
#include <string>
#include <string_view>

namespace framework {
class EffectResource;
class UIModelResource;
} // namespace framework
namespace platform {
class SceneObject;
}
namespace platform::ui {
class Element;
class Graph;
class ModelWrapper;
} // namespace platform::ui

namespace client {

class HostedObject {
public:
    HostedObject();
    HostedObject(const HostedObject&) = delete;
    HostedObject& operator=(const HostedObject&) = delete;
    ~HostedObject();

    void Show(platform::ui::Graph* graph, SceneObject* object);
    // Takes the object out of the graph and leaves it as it is.
    void Clear();
    // A horizontal drag on `pad` turns whatever is shown. Call it once, in OnBind.
    void TurnByDragging(platform::ui::Element* pad, float degreesPerUnit = -0.5f);

private:
    Ref<platform::ui::ModelWrapper> wrapper_;
};

struct HostedModelOptions {
    std::optional<float> scale = {}; // unset: "scale=" in the graph's custom data, or 1
    float yaw = 180;                 // degrees; 180 faces the player
    int32_t pool = PoolType::INVALID;
};

class HostedModel {
public:
    HostedModel();
    ~HostedModel();

    // Returns false if the model can't be loaded. A model that is already shown is kept, and only placed again.
    bool Show(platform::ui::Graph* graph, std::string_view name, HostedModelOptions options = {});
    // A hero or role by its character configuration, with the animations that show it off.
    bool ShowCharacter(platform::ui::Graph* graph, int32_t characterID);
    void Clear();
    void TurnByDragging(platform::ui::Element* pad) { host_.TurnByDragging(pad); }
    // Null while nothing is shown.
    Maybe<UIModelResource> Resource() const;

private:
    Ref<UIModelResource> model_;
    HostedObject host_;
};

struct HostedEffectOptions {
    std::optional<float> scale = {}; // unset: "scale=" in the graph's custom data, or 100
    float delay = 0;                 // seconds
    int32_t pool = PoolType::HALL_EFFECT;
};

class HostedEffect {
public:
    HostedEffect();
    ~HostedEffect();

    // Returns false if the effect can't be loaded. An effect of that name that already loops goes on undisturbed.
    bool Loop(platform::ui::Graph* graph, std::string_view name, HostedEffectOptions options = {});
    // `onComplete` also runs if the effect can't be loaded, but not after Clear() or another Play or Loop.
    bool Play(platform::ui::Graph* graph, std::string_view name, float seconds, Action onComplete = {},
              HostedEffectOptions options = {});
    void Clear();
    // Null while nothing is shown.
    Maybe<EffectResource> Resource() const;

private:
    bool Load(platform::ui::Graph* graph, std::string_view name, const HostedEffectOptions& options);

    Ref<EffectResource> effect_;
    std::string loopingName_;
    HostedObject host_;
};

} // namespace client
