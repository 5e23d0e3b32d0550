// Plays one sound at a time, on its own object below the audio manager's.
#pragma once

#include "client/Names.h"
#include "platform/scene/SceneObject.h"
#include "platform/sound/AudioSource.h"
#include "platform/tween/Tween.h"

#include <span>
#include <string>

namespace client {

class SoundChannel final : public Behaviour {
public:
    static SoundChannel& Create();

    // A clip that doesn't loop frees the channel when it ends.
    void Play(Ref<AudioClip> clip, bool isLooping);
    // Loops a clip whose length fits into the other channel's, together with it.
    void PlayInStepWith(const SoundChannel& other, Ref<AudioClip> clip);
    void Stop();
    void Pause();
    void Resume();
    // Fades out within a second, then stops.
    void FadeOut();
    // Lowers the volume until the other channel has ended.
    void VolumeFadeOut(SoundChannel& other);

    // The channel is free for another sound.
    bool IsDone() const { return isDone_; }
    // False while paused.
    bool IsPlaying() const { return !isPaused_ && source_->IsPlaying(); }
    std::string ClipName() const;
    float Volume() const { return source_->Volume(); }
    void SetVolume(float volume) { source_->SetVolume(volume); }
    float Pitch() const { return source_->Pitch(); }
    void SetPitch(float pitch) { source_->SetPitch(pitch); }
    void SetScale(float scale) { SetPitch(scale); }
    int Priority() const { return source_->Priority(); }
    void SetPriority(int priority) { source_->SetPriority(priority); }
    bool IsLooping() const { return source_->IsLooping(); }
    void SetLooping(bool isLooping) { source_->SetLooping(isLooping); }
    double Position() const { return source_->Position(); } // in seconds
    void SetPosition(double seconds) { source_->SetPosition(seconds); }
    void GetSpectrumData(std::span<float> spectrum) const { source_->GetSpectrumData(spectrum); }

    bool pausesWithRun = false;

private:
    void OnCreate() override { source_ = &Owner().Add<AudioSource>(); }
    void OnUpdate() override;
    void Inactive();
    void CleanTween();

    Ref<AudioSource> source_;
    Ref<Tween> fadeOutTween_;
    bool isDone_ = false;
    bool isPaused_ = false;
};

} // namespace client
