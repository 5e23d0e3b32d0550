// A scripted sequence in a template: tracks of clips that start, run and stop at given times.
//
//   { "Type": "TimelineDirector", "Tracks": [
//       {"Name": "Camera Track", "Clips": [
//           {"Type": "CameraShot", "Name": "Close", "Start": 0, "Duration": 1, "Camera": "Close", "Blend": {"Seconds":
//           0.5}}]},
//       {"Name": "Props", "Clips": [{"Type": "Activation", "Start": 0.5, "Duration": 2, "Object": "Dust"}]}] }
//
// Paths are relative to the director's object. The timeline plays in game time and restarts whenever it is enabled.
#pragma once

#include "base/Json.h"
#include "platform/scene/CameraBrain.h"

#include <functional>

namespace platform {

class TimelineDirector;
struct TimelineTrack;

// Every clip that was started is also stopped, even if the timeline is stopped early.
class TimelineClip : public base::Object {
public:
    std::string DisplayName;
    float Start = 0; // seconds
    float Duration = 0;

    // Reads the members specific to its type.
    virtual void Read([[maybe_unused]] const base::Json& json, [[maybe_unused]] SceneObject& director) {}
    virtual void OnStart([[maybe_unused]] const TimelineTrack& track) {}
    // `time` runs from 0 to Duration.
    virtual void OnFrame([[maybe_unused]] float time) {}
    virtual void OnStop([[maybe_unused]] const TimelineTrack& track) {}

private:
    friend class TimelineDirector;
    enum class Phase { Waiting, Running, Done } phase_ = Phase::Waiting;
};

struct TimelineTrack {
    std::string Name;
    std::vector<Ref<TimelineClip>> Clips;
    WeakRef<Behaviour> Binding; // the object that its clips control; for camera shots, a CameraBrain
};

// Makes a virtual camera live on the track's brain.
class CameraShot final : public TimelineClip {
public:
    WeakRef<VirtualCamera> Camera;
    CameraBlend Blend;

    void Read(const base::Json& json, SceneObject& director) override;
    void OnStart(const TimelineTrack& track) override;
    void OnStop(const TimelineTrack& track) override;
};

class TimelineDirector final : public Behaviour {
public:
    struct Settings {
        bool playOnAwake = true;
        base::Json tracks;
        void Read(const base::Json& json);
    } settings;

    // Registers a clip class under its type name in data.
    template <std::derived_from<TimelineClip> T>
    static void RegisterClip(std::string type) {
        RegisterClip(std::move(type), [] { return Ref<TimelineClip>(base::Make<T>()); });
    }

    void Play();
    void Stop();
    bool IsPlaying() const { return isPlaying_; }
    std::vector<TimelineTrack>& Tracks();

private:
    static void RegisterClip(std::string type, std::function<Ref<TimelineClip>()> make);
    void OnEnable() override;
    void OnDisable() override { Stop(); }
    void OnUpdate() override;

    std::vector<TimelineTrack> tracks_; // created from the settings on first use
    bool isPlaying_ = false;
    float time_ = 0;
};

} // namespace platform
