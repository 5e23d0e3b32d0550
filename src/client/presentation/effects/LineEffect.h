// On an effect that is drawn as a beam between two points.
//
//   { "Type": "LineEffect", "start": "Muzzle", "end": "Impact" }        paths of children; each may be left out
//
// A LineRenderer below it is stretched too.
#pragma once

#include "base/TypeInfo.h"
#include "client/Names.h"
#include "platform/scene/SceneObject.h"

namespace client {

class LineEffect final : public Behaviour {
public:
    struct Settings {
        std::string start;
        std::string line; // 10 units long at a scale of 1
        std::string end;
        BASE_RECORD(Settings, start, line, end)
    } settings;

    void SetLine(Vector3 p0, Vector3 p1);
    // Its object is deactivated again once no particle is left.
    void Play(Vector3 p0, Vector3 p1);
    void Stop();
    bool HasShowingParicles() const { return GetParticleCount() > 0; }
    int32_t GetParticleCount() const;

private:
    void OnUpdate() override;

    bool isPlaying_ = false;
    float timer_ = 0;
};

} // namespace client
