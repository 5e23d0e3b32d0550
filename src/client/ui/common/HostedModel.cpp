/*
 * Loads models and effects and shows them in a window's graph. HostedModel and HostedEffect each
 * own a resource, place its object with PlaceHosted and pass it to a HostedObject, which only
 * wraps it for the graph. Clearing runs the other way: the wrapper lets go of the object first,
 * and then the resource is unloaded. A failed load ends in Clear too, so nothing half shown
 * remains.
 */
#include "client/ui/common/HostedModel.h"

#include "base/Logger.h"
#include "battle/config/ConfigManager.h"
#include "client/ui/common/FGUIUtility.h"
#include "framework/resource/AnimatorResource.h"
#include "framework/resource/EffectResource.h"
#include "framework/resource/ModelResource.h"
#include "platform/ui/ModelWrapper.h"

#include <memory>

namespace client {

namespace {

constexpr float UsualEffectScale = 100; // what data/art makes them for

void PlaceHosted(SceneObjectResource& resource, const ui::Graph& graph, std::optional<float> scale, float usualScale) {
    resource.SetLocalPosition({});
    // The caller's scale comes first, then the graph's "scale" setting, then the usual one: an
    // effect without an option in a graph with "scale=150" gets 150.
    resource.SetLocalScale(Vector3::One() * scale.value_or(FGUIUtility::GetFloatParam(graph, "scale", usualScale)));
}

} // namespace

HostedObject::HostedObject() : wrapper_(Make<ui::ModelWrapper>()) {}

HostedObject::~HostedObject() {
    Clear();
}

void HostedObject::Show(ui::Graph* graph, SceneObject* object) {
    // Clearing before the null check means that a null graph or object empties the display.
    Clear();
    if (!graph || !object) return;
    wrapper_->SetWrapTarget(object);
    graph->SetNativeObject(wrapper_);
}

void HostedObject::Clear() {
    // The wrapper is disposed but not replaced: the next Show uses it again, and the drag handler
    // keeps a pointer to it.
    wrapper_->Dispose();
}

// The pad is dragged, and put back each time, so that the pages and lists around it keep still.
void HostedObject::TurnByDragging(ui::Element* pad, float degreesPerUnit) {
    struct Drag {
        Vector2 pad;
        float lastX = 0;
    };
    // Shared by the two handlers, which outlive this call.
    const auto drag = std::make_shared<Drag>();
    pad->SetDraggable(true);
    pad->OnDragStart().Add([drag, pad](ui::EventContext& context) { *drag = {pad->Position(), context.X()}; });
    ui::ModelWrapper* wrapper = wrapper_.Get();
    pad->OnDragMove().Add(Bind(wrapper, [wrapper, drag, pad, degreesPerUnit](ui::EventContext& context) {
        pad->SetPosition(drag->pad);
        // The distance since the last event, not since the start of the drag. From x 100 to 140 at
        // -0.5 degrees per unit, the object turns by -20 degrees.
        const float moved = context.X() - std::exchange(drag->lastX, context.X());
        if (SceneObject* object = wrapper->WrapTarget())
            object->GetTransform().RotateLocal(Vector3::Up(), moved * degreesPerUnit);
    }));
}

HostedModel::HostedModel() = default;

HostedModel::~HostedModel() {
    Clear();
}

bool HostedModel::Show(ui::Graph* graph, std::string_view name, HostedModelOptions options) {
    // The model is loaded again if its name differs or its object no longer exists. For a kept
    // model, options.pool is not used.
    if (!model_ || model_->Name() != name || !model_->Object()) {
        Clear();
        model_ = Make<UIModelResource>();
        model_->Load(options.pool, name, true);
        // The check above compares this name on the next call.
        model_->SetName(std::string(name));
    }
    // A null graph also unloads the model, even one that was kept.
    if (!graph || !model_->Object()) {
        Clear();
        return false;
    }
    PlaceHosted(*model_, *graph, options.scale, 1);
    model_->SetRotation(Quaternion::Euler({0, options.yaw, 0}));
    host_.Show(graph, model_->Object());
    return true;
}

bool HostedModel::ShowCharacter(ui::Graph* graph, int32_t characterID) {
    const auto character = battle::ConfigManager::Instance().GetCharacterConfig(characterID);
    // The model's asset has the suffix "_UI", while the animator below is looked up by the plain
    // model name.
    if (!character || !Show(graph, character->modelName + "_UI", {.pool = PoolType::HALL_MODEL})) {
        GAME_ERROR("加载英雄失败");
        return false;
    }
    const auto controller = Make<AnimatorResource>(character->modelName, 1);
    controller->Load(PoolType::INVALID, controller->AnimatorInfo.ToString(), true);
    const auto animator = model_->Animator();
    // Without an animator or a loaded controller the model stays as it is, and the call still
    // succeeds.
    if (animator && controller->Animator()) animator->SetController(controller->Animator());
    return true;
}

void HostedModel::Clear() {
    host_.Clear();
    // model_ is already null while Unload runs.
    if (const auto model = std::exchange(model_, nullptr)) model->Unload();
}

Maybe<UIModelResource> HostedModel::Resource() const {
    return model_.Get();
}

HostedEffect::HostedEffect() = default;

HostedEffect::~HostedEffect() {
    Clear();
}

bool HostedEffect::Load(ui::Graph* graph, std::string_view name, const HostedEffectOptions& options) {
    // Unlike HostedModel::Show, this starts afresh even for the same name, so that Play restarts
    // its effect.
    Clear();
    effect_ = Make<EffectResource>();
    effect_->delay = options.delay;
    effect_->Load(options.pool, name, true);
    if (!graph || !effect_->Object()) {
        Clear();
        return false;
    }
    PlaceHosted(*effect_, *graph, options.scale, UsualEffectScale);
    host_.Show(graph, effect_->Object());
    return true;
}

bool HostedEffect::Loop(ui::Graph* graph, std::string_view name, HostedEffectOptions options) {
    // Only Loop sets loopingName_, so an effect started by Play is loaded again here. For one that
    // already loops, the new options are not applied.
    if (effect_ && effect_->Object() && loopingName_ == name) {
        host_.Show(graph, effect_->Object());
        return true;
    }
    if (!Load(graph, name, options)) return false;
    // Set after Load, because the Clear inside Load empties it.
    loopingName_ = name;
    effect_->Loop();
    return true;
}

bool HostedEffect::Play(ui::Graph* graph, std::string_view name, float seconds, Action onComplete,
                        HostedEffectOptions options) {
    if (!Load(graph, name, options)) {
        // Runs before Play returns, so a caller must be ready for its callback at once.
        if (onComplete) onComplete();
        return false;
    }
    effect_->Play(seconds, false, std::move(onComplete));
    return true;
}

void HostedEffect::Clear() {
    // Without this, a later Play of the same effect would pass for a loop.
    loopingName_.clear();
    host_.Clear();
    if (const auto effect = std::exchange(effect_, nullptr)) effect->Unload();
}

Maybe<EffectResource> HostedEffect::Resource() const {
    return effect_.Get();
}

} // namespace client
