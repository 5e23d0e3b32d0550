// Plays one clip at a time. Disabling its object stops it. Pausing the game doesn't: sound runs in real time.
//
//   AudioSource& source = object.Add<AudioSource>();
//   source.SetVolume(0.5f);
//   source.Play(bell);
//
// Without a sound device the playback position still advances, silently.
#pragma once

#include "base/TypeInfo.h"
#include "platform/scene/Behaviour.h"
#include "platform/sound/AudioClip.h"

#include <memory>
#include <span>

namespace platform {

struct Voice;

class AudioSource final : public Behaviour {
public:
    // Settings in a template.
    struct Settings {
        std::string Clip; // asset location; plays whenever the source is enabled
        float Volume = 1;
        bool IsLooping = false;
        BASE_RECORD(Settings, Clip, Volume, IsLooping)
    } settings;

    AudioSource();
    ~AudioSource() override;

    void Play(Ref<AudioClip> clip);
    void Play(); // restarts the current clip
    void Stop();
    void Pause();
    void UnPause();
    // Also true while paused. False once the clip has ended or was stopped.
    bool IsPlaying() const;

    Maybe<AudioClip> Clip() const;
    void SetClip(Ref<AudioClip> clip);
    float Volume() const;
    void SetVolume(float volume);
    float Pitch() const; // 2: double speed, an octave higher
    void SetPitch(float pitch);
    bool IsLooping() const;
    void SetLooping(bool isLooping);
    // The place in the clip, in seconds.
    double Position() const;
    void SetPosition(double seconds);
    // Restarts the clip at the other source's place in its clip, counted in lengths of this one. Two clips then stay
    // together to the sample.
    void PlayInStepWith(const AudioSource& other);
    // If too many sources play at once, those with the highest number are silent.
    int Priority() const;
    void SetPriority(int priority);

    // Fills `spectrum` with the current frequency spectrum of the first channel. Its size must be a power of 2.
    void GetSpectrumData(std::span<float> spectrum) const;

private:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override { Stop(); }

    std::shared_ptr<Voice> voice_;
};

} // namespace platform
