// Plays clips, one at a time. Switching its object off stops it. Pauses of the game don't: sound runs in real time.
//
//   AudioSource& source = object.Add<AudioSource>();
//   source.SetVolume(0.5f);
//   source.Play(bell);
//
// Without a sound device everything runs as with one, silently.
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
    // Of one in a template.
    struct Settings {
        std::string Clip; // an asset's location; it plays whenever the source is enabled
        float Volume = 1;
        bool IsLooping = false;
        BASE_RECORD(Settings, Clip, Volume, IsLooping)
    } settings;

    AudioSource();
    ~AudioSource() override;

    void Play(Ref<AudioClip> clip);
    void Play(); // the clip that it has, from the start
    void Stop();
    void Pause();
    void UnPause();
    // Also while it is paused: false once the clip has ended or was stopped.
    bool IsPlaying() const;

    Maybe<AudioClip> Clip() const;
    void SetClip(Ref<AudioClip> clip);
    float Volume() const;
    void SetVolume(float volume);
    float Pitch() const; // 2: twice as fast and an octave higher
    void SetPitch(float pitch);
    bool IsLooping() const;
    void SetLooping(bool isLooping);
    // Where too many sound at once, those of the highest number are left out.
    int Priority() const;
    void SetPriority(int priority);

    // How strong each pitch is right now in the first channel. The count is a power of 2.
    void GetSpectrumData(std::span<float> spectrum) const;

private:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override { Stop(); }

    std::shared_ptr<Voice> voice_;
};

} // namespace platform
