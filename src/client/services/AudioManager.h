// Plays all sounds and music of the client.
//
//   AudioManager::Instance().PlaySound("Click");
//   SoundChannel* saw = AudioManager::Instance().PlaySoundAt(position, "Saw", true);      loops until saw->Stop()
//   AudioManager::Instance().PlayBgMusic("BGM_Hall");                                     the piece before fades out
//
// PlaySoundAt is for the sounds of the run, which pause with it. Those of the interface, by PlaySound, play on.
//
// A sound that is missing or repeated too quickly isn't played, and null is returned. Volumes come from the player's
// settings (GameSetting.h).
#pragma once

#include "base/Subscription.h"
#include "client/services/AudioChecker.h"
#include "client/services/SoundChannel.h"
#include "framework/common/MonoSingleton.h"
#include "platform/sound/AudioListener.h"

#include <algorithm>
#include <array>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace platform::ui {
class Component;
}

namespace client {

class AudioManager final : public MonoSingleton<AudioManager> {
public:
    static constexpr float UseEffectVolume = -1;

    Maybe<SoundChannel> PlaySound(std::string_view name, bool isLooping = false, float volume = UseEffectVolume,
                                  float pitchRange = 0) {
        return Play({}, name, isLooping, volume, pitchRange, false);
    }
    // Gets quieter with distance. A sound at the world's exact origin isn't positional.
    Maybe<SoundChannel> PlaySoundAt(Vector3 position, std::string_view name, bool isLooping = false,
                                    float volume = UseEffectVolume, float pitchRange = 0) {
        return Play(position, name, isLooping, volume, pitchRange, true);
    }
    void PauseSounds();
    void ContinueSounds();
    // Forgets the recently played sounds.
    void Release() { audioChecker_.Release(); }

    // `next` follows in a loop when a piece that doesn't loop has ended.
    void PlayBgMusic(std::string_view name, bool isLooping = true, std::string_view next = {});
    void StopBgMusic(bool fadeOut);
    void PauseMusic() { curBgChannel_->Pause(); }
    void ContinueMusic() { curBgChannel_->Resume(); }
    void PreloadBGM(const std::string& name);
    // How full the room is, from 0 to 1: the louder are the drums that belong to the piece ("BGM_Woods_Crowd"), if any.
    void SetCrowd(float share) { crowd_ = std::clamp(share, 0.0f, 1.0f); }
    // Moves the music to this place if it is elsewhere by more than a listener would forgive.
    void AlignMusic(double seconds);
    // The music is silent until the last returned handle ends, as while a video with a tune of its own is shown.
    [[nodiscard]] Subscription SilenceMusic();
    SoundChannel& CurBgChannel() const { return *curBgChannel_; }

    // Loaded once. Names that begin with "BGM" are music.
    Ref<AudioClip> GetClip(const std::string& name);
    // Returns a free channel, or creates one.
    SoundChannel& GetChannel();

    bool IsMute() const { return mute_; }
    void SetMute(bool mute);
    float MusicVolume() const { return silences_ > 0 ? 0 : musicVolume_; }
    void SetMusicVolume(float volume);
    float EffectVolume() const { return effectVolume_; }
    void SetEffectVolume(float volume);

    // Puts the listener on the player's hero for as long as that object exists.
    void AddCustomAudioListener(SceneObject& object);
    void DestroyCustomAudioListener(SceneObject* object);
    platform::AudioListener& AudioListener() const { return *listener_; }
    Maybe<platform::AudioListener> CustomAudioListener() const { return customListener_.Get(); }

    // Gives a component whose custom data says "sfx=3" that row of the table UISound as its click sound.
    static void AddClickSound(platform::ui::Component* component);
    // Registers a click sound by the address of the component's item. The first registration wins.
    void TryAddUIClickSound(std::string url, std::string soundName);
    std::optional<std::string> TryGetUIClickSound(std::string_view url) const;

private:
    void OnInitialize() override;
    void OnUpdate() override;
    Maybe<SoundChannel> Play(Vector3 position, std::string_view name, bool isLooping, float volume, float pitchRange,
                             bool pausesWithRun);
    float Attenuation(Vector3 position) const;
    void RefreshMusicVolume();
    void UpdateCrowd();

    std::map<std::string, Ref<AudioClip>> cachedClips_; // a missing one too
    std::vector<Ref<SoundChannel>> channels_;
    std::array<Ref<SoundChannel>, 2> bgChannels_;
    Ref<SoundChannel> curBgChannel_;
    std::string nextMusic_;
    Ref<SoundChannel> crowdChannel_;
    Ref<AudioClip> crowdClip_; // null if the piece has none
    float crowd_ = 0;
    float crowdLevel_ = 0; // follows crowd_ slowly
    int silences_ = 0;
    AudioChecker audioChecker_;
    float musicVolume_ = 0;
    float effectVolume_ = 0;
    bool mute_ = false;
    Ref<platform::AudioListener> listener_;
    WeakRef<platform::AudioListener> customListener_;
    std::map<std::string, std::string, std::less<>> urlToClickSoundNames_;
};

} // namespace client
