// The presentation's behaviours and timeline clips, by the names that templates use.
#include "client/presentation/RageShows.h"
#include "client/presentation/effects/CountdownEffect.h"
#include "client/presentation/effects/EffectComponents.h"
#include "client/presentation/effects/FillShapeEffect.h"
#include "client/presentation/effects/LineEffect.h"
#include "client/presentation/models/GhostShadow.h"
#include "client/presentation/models/ModelCompsHolder.h"
#include "client/presentation/post/RangeCircle.h"
#include "client/presentation/post/RenderFeatureClipAsset.h"
#include "client/presentation/quality/GQBloom.h"
#include "client/presentation/quality/GQModel.h"
#include "client/presentation/quality/GQSceneObject.h"
#include "client/presentation/quality/SceneSetting.h"
#include "client/presentation/scene/CameraParamAsset.h"
#include "client/presentation/scene/GameModeObjects.h"
#include "client/presentation/scene/SceneSkinObjects.h"
#include "platform/scene/Template.h"

namespace client {

namespace {

// Each type is registered under its own class name, so renaming a class also changes the name that
// templates must use.
template <class... Behaviours>
void RegisterBehaviours() {
    (Template::Register<Behaviours>(std::string(TypeName<Behaviours>())), ...);
}

// The lambda runs while static variables are initialised, and the constant exists only to trigger
// it. Everything here is local to this file, so no other code refers to it; in a static library
// the linker could drop the object file, and the registrations with it.
[[maybe_unused]] const bool areTemplateTypesRegistered = [] {
    // A behaviour that templates name must be in this list, even if code also adds it, as
    // RageShows does with RageBar.
    RegisterBehaviours<AutoRotation, AutoStackedWhenGameMode, AutoTransform, Billboard, CountdownEffect,
                       DestoryObjectWaitSecond, DestroyWhenGameMode, DirectorCameraBindingWhenGameMode,
                       DisableWhenGameMode, FillShapeEffect, GhostShadow, GQBloom, GQModel, GQSceneObject,
                       GQSceneSetting, LineEffect, ModelCompsHolder, RageBar, RangeCircle, SceneObjectPosAdjust,
                       SceneSetting, SceneSkinAdjustable, SceneSkinFilter, UVRolling>();
    // Clip names are written out, so they stay the same if the class is renamed.
    TimelineDirector::RegisterClip<CameraParamAsset>("CameraParamAsset");
    TimelineDirector::RegisterClip<RenderFeatureClipAsset>("RenderFeatureClipAsset");
    return true;
}();

} // namespace

} // namespace client
