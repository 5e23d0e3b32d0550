/*
 * Enables the named render feature when the clip starts and disables it when it stops. In between,
 * each frame writes the interpolated fields, provided that the feature is a RadialBlur.
 */
#include "client/presentation/post/RenderFeatureClipAsset.h"

#include "client/utility/RenderFeatures.h"

#include <algorithm>

namespace client {

void RenderFeatureClipAsset::Read(const Json& json, SceneObject&) {
    featureName = json["featureName"].AsString();
    ReadJson(fields, json["fields"]);
}

void RenderFeatureClipAsset::OnStart(const TimelineTrack&) {
    Utility::EnableRenderFeature(featureName, true);
}

void RenderFeatureClipAsset::OnFrame(float time) {
    auto* blur = dynamic_cast<RadialBlur*>(Utility::FindRenderFeature(featureName));
    if (!blur) return;
    // A clip without duration counts as finished. At time 0.5 of 2 the share is 0.25; a linear
    // curve then takes a field going from 4 to 0 to 3.
    const float share = Duration > 0 ? time / Duration : 1;
    for (const SettingParams& field : fields)
        blur->settings.Set(field.fieldName,
                           field.from + (field.to - field.from) * std::clamp(field.curve.Evaluate(share), 0.0f, 1.0f));
}

void RenderFeatureClipAsset::OnStop(const TimelineTrack&) {
    Utility::EnableRenderFeature(featureName, false);
}

} // namespace client
