// A timeline clip that gives a camera another background colour while it lasts.
//
//   { "Type": "CameraParamAsset", "Start": 0, "Duration": 2, "backgroundColor": 1052704 }
#pragma once

#include "client/Names.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Timeline.h"

namespace client {

class CameraParamAsset final : public TimelineClip {
public:
    WeakRef<Camera> camera; // null: the main camera
    uint32_t backgroundColor = 0;

    void Read(const Json& json, SceneObject&) override {
        backgroundColor = static_cast<uint32_t>(json["backgroundColor"].AsInt());
    }
    void OnStart(const TimelineTrack&) override {
        if (!camera) camera = Camera::Main().Get();
        if (camera) startColor_ = std::exchange(camera->settings.Background, backgroundColor);
    }
    void OnStop(const TimelineTrack&) override {
        if (camera) camera->settings.Background = startColor_;
    }

private:
    uint32_t startColor_ = 0;
};

} // namespace client
