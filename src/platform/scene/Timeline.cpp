#include "platform/scene/Timeline.h"

#include "base/EngineLog.h"
#include "platform/time/Time.h"

#include <map>

namespace platform {

namespace {

// Activates an object for the duration of the clip.
class ActivationClip final : public TimelineClip {
public:
    void Read(const base::Json& json, SceneObject& director) override {
        object_ = director.FindChild(json["Object"].AsString()).Get();
    }
    void OnStart(const TimelineTrack&) override { Activate(true); }
    void OnStop(const TimelineTrack&) override { Activate(false); }

private:
    void Activate(bool isActive) {
        if (object_) object_->SetActive(isActive);
    }
    WeakRef<SceneObject> object_;
};

std::map<std::string, std::function<Ref<TimelineClip>()>>& ClipMakers() {
    static std::map<std::string, std::function<Ref<TimelineClip>()>> makers{
        {"CameraShot", [] { return Ref<TimelineClip>(base::Make<CameraShot>()); }},
        {"Activation", [] { return Ref<TimelineClip>(base::Make<ActivationClip>()); }},
    };
    return makers;
}

TimelineTrack ReadTrack(const base::Json& json, SceneObject& director) {
    TimelineTrack track;
    track.Name = json["Name"].AsString();
    for (const base::Json& one : json["Clips"].AsArray()) {
        const auto maker = ClipMakers().find(one["Type"].AsString());
        if (maker == ClipMakers().end()) {
            base::EngineLog::Error("The timeline " + director.Name() +
                                   " has an unknown clip: " + one["Type"].AsString());
            continue;
        }
        const Ref<TimelineClip> clip = track.Clips.emplace_back(maker->second());
        clip->DisplayName = one["Name"].AsString();
        clip->Start = static_cast<float>(one["Start"].AsDouble());
        clip->Duration = static_cast<float>(one["Duration"].AsDouble());
        clip->Read(one, director);
    }
    return track;
}

} // namespace

void CameraShot::Read(const base::Json& json, SceneObject& director) {
    if (json.Has("Blend")) base::ReadJson(Blend, json["Blend"]);
    if (!json.Has("Camera")) return;
    if (const auto object = director.FindChild(json["Camera"].AsString())) Camera = object->Get<VirtualCamera>().Get();
}

void CameraShot::OnStart(const TimelineTrack& track) {
    auto* brain = dynamic_cast<CameraBrain*>(track.Binding.Get());
    if (brain && Camera) brain->Override(*Camera.Get(), Blend);
}

void CameraShot::OnStop(const TimelineTrack& track) {
    auto* brain = dynamic_cast<CameraBrain*>(track.Binding.Get());
    if (brain && Camera) brain->EndOverride(*Camera.Get());
}

void TimelineDirector::Settings::Read(const base::Json& json) {
    playOnAwake = json["PlayOnAwake"].AsBool(true);
    tracks = json["Tracks"];
}

void TimelineDirector::RegisterClip(std::string type, std::function<Ref<TimelineClip>()> make) {
    ClipMakers()[std::move(type)] = std::move(make);
}

std::vector<TimelineTrack>& TimelineDirector::Tracks() {
    if (tracks_.empty())
        for (const base::Json& track : settings.tracks.AsArray()) tracks_.push_back(ReadTrack(track, Owner()));
    return tracks_;
}

void TimelineDirector::OnEnable() {
    if (settings.playOnAwake) Play();
}

void TimelineDirector::Play() {
    Stop();
    isPlaying_ = true;
    time_ = 0;
}

void TimelineDirector::Stop() {
    isPlaying_ = false;
    for (const TimelineTrack& track : tracks_)
        for (const Ref<TimelineClip>& clip : track.Clips)
            if (std::exchange(clip->phase_, TimelineClip::Phase::Waiting) == TimelineClip::Phase::Running)
                clip->OnStop(track);
}

void TimelineDirector::OnUpdate() {
    using Phase = TimelineClip::Phase;
    if (!isPlaying_) return;
    time_ += Time::Delta();
    bool isDone = true;
    for (const TimelineTrack& track : Tracks()) {
        for (const Ref<TimelineClip>& clip : track.Clips) {
            if (clip->phase_ == Phase::Waiting && time_ >= clip->Start) {
                clip->phase_ = Phase::Running;
                clip->OnStart(track);
            }
            if (clip->phase_ == Phase::Running && time_ >= clip->Start + clip->Duration) {
                clip->phase_ = Phase::Done;
                clip->OnStop(track);
            }
            if (clip->phase_ == Phase::Running) clip->OnFrame(time_ - clip->Start);
            isDone &= clip->phase_ == Phase::Done;
        }
    }
    if (isDone) Stop();
}

} // namespace platform
