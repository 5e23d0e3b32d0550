// All sounds of the client.
//
//   AudioManager::Instance().PlaySound("Click");
//   SoundChannel* saw = AudioManager::Instance().PlaySoundAt(position, "Saw", true);      loops until saw->Stop()
//   AudioManager::Instance().PlayBgMusic("BGM_Hall");                                     the piece before fades out
//
// A sound that is missing, or repeated too quickly, isn't played, and the answer is none. Volumes come from the
// player's settings (GameSetting.h).
#pragma once

#include "client/services/AudioChecker.h"
#include "client/services/SoundChannel.h"
#include "framework/common/MonoSingleton.h"
#include "platform/sound/AudioListener.h"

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
        return PlaySoundAt({}, name, isLooping, volume, pitchRange);
    }
    // Quieter with the distance. At the world's exact origin it sounds everywhere alike.
    Maybe<SoundChannel> PlaySoundAt(Vector3 position, std::string_view name, bool isLooping = false,
                                    float volume = UseEffectVolume, float pitchRange = 0);
    void PauseSounds();
    void ContinueSounds();
    // Forgets which sounds were played of late.
    void Release() { audioChecker_.Release(); }

    void PlayBgMusic(std::string_view name, bool isLooping = true);
    void StopBgMusic(bool fadeOut);
    void PauseMusic() { curBgChannel_->Pause(); }
    void ContinueMusic() { curBgChannel_->Resume(); }
    void PreloadBGM(const std::string& name);
    SoundChannel& CurBgChannel() const { return *curBgChannel_; }

    // Loaded once. Names that begin with "BGM" are music.
    Ref<AudioClip> GetClip(const std::string& name);
    // One that is free, or a new one.
    SoundChannel& GetChannel();

    bool IsMute() const { return mute_; }
    void SetMute(bool mute);
    float MusicVolume() const { return musicVolume_; }
    void SetMusicVolume(float volume);
    float EffectVolume() const { return effectVolume_; }
    void SetEffectVolume(float volume);

    // The ears are where the player's hero is, for as long as there is one.
    void AddCustomAudioListener(SceneObject& object);
    void DestroyCustomAudioListener(SceneObject* object);
    platform::AudioListener& AudioListener() const { return *listener_; }
    Maybe<platform::AudioListener> CustomAudioListener() const { return customListener_.Get(); }

    // Components whose custom data says "sfx=3" click with that sound of the table UISound.
    static void AddClickSound(platform::ui::Component* component);
    // By the address of the component's item. The first sound that an address was given stays.
    void TryAddUIClickSound(std::string url, std::string soundName);
    std::optional<std::string> TryGetUIClickSound(std::string_view url) const;

private:
    void OnInitialize() override;
    float Attenuation(Vector3 position) const;

    std::map<std::string, Ref<AudioClip>> cachedClips_; // a missing one too
    std::vector<Ref<SoundChannel>> channels_;
    std::array<Ref<SoundChannel>, 2> bgChannels_;
    Ref<SoundChannel> curBgChannel_;
    AudioChecker audioChecker_;
    float musicVolume_ = 0;
    float effectVolume_ = 0;
    bool mute_ = false;
    Ref<platform::AudioListener> listener_;
    WeakRef<platform::AudioListener> customListener_;
    std::map<std::string, std::string, std::less<>> urlToClickSoundNames_;
};

} // namespace client
