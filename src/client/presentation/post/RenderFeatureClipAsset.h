// A timeline clip that switches a render feature on while it lasts, and animates the settings of a radial blur.
//
//   { "Type": "RenderFeatureClipAsset", "Start": 0, "Duration": 1, "featureName": "RadialBlur",
//     "fields": [{"fieldName": "blur", "from": 4, "to": 0, "curve": {"Keys": [{}, {"Time": 1, "Value": 1}]}}] }
#pragma once

#include "client/Names.h"
#include "platform/scene/Timeline.h"
#include "platform/tween/Curve.h"

namespace client {

struct SettingParams {
    std::string fieldName;
    float from = 0;
    float to = 0;
    Curve curve; // over the clip's time, 0 to 1
    BASE_RECORD(SettingParams, fieldName, from, to, curve)
};

class RenderFeatureClipAsset final : public TimelineClip {
public:
    std::string featureName;
    std::vector<SettingParams> fields;

    void Read(const Json& json, SceneObject& director) override;
    void OnStart(const TimelineTrack& track) override;
    void OnFrame(float time) override;
    void OnStop(const TimelineTrack& track) override;
};

} // namespace client
