/*
 * Plays effects and music through channels that are used again. An effect goes through Play, which
 * gets the clip from the cache, asks the AudioChecker, takes a finished or new channel and records
 * the sound for the next check. Music alternates between two channels, so that one piece can fade
 * out while the next starts, and curBgChannel_ is the one that volume, position and end refer to.
 * OnUpdate starts the queued piece and moves the crowd layer towards its level. OnInitialize has
 * to run first, because the music methods use curBgChannel_ without a check.
 */
#include "client/services/AudioManager.h"

#include "base/EngineLog.h"
#include "client/services/ARPGBasicConfig.h"
#include "config/DataTableManager.h"
#include "config/records/UISoundDefine.h"
#include "framework/resource/GameResConst.h"
#include "framework/resource/ResLoaderManager.h"
#include "platform/Application.h"
#include "platform/files/Preferences.h"
#include "platform/time/Random.h"
#include "platform/time/Time.h"
#include "platform/ui/Component.h"
#include "platform/ui/Package.h"

#include <charconv>

namespace client {

namespace {

AudioChecker::Limits LimitsOf(const ARPGBasicConfig& tuning) {
    return {tuning.MaxRepeatTimes, tuning.MinRepeatTimeRatio, tuning.MaxKeepPlayedChannelCount,
            tuning.EachTimeClearPlayedChannelDataCount};
}

// The digits after the first "sfx=" that has some.
std::string_view SoundIn(std::string_view customData) {
    constexpr std::string_view Key = "sfx=";
    for (size_t at = 0; (at = customData.find(Key, at)) != customData.npos;) {
        at += Key.size();
        // With "sfx=;sfx=12" the first key has no digits, so the search goes on behind it and
        // yields "12". When the digits reach the end of the text, the search returns npos, which
        // min turns into the size.
        const size_t end = std::min(customData.find_first_not_of("0123456789", at), customData.size());
        if (end > at) return customData.substr(at, end - at);
    }
    return {};
}

std::optional<std::string> DesignedSoundOf(const ui::Component& component) {
    const std::string_view digits = SoundIn(component.CustomData());
    if (digits.empty()) return std::nullopt;
    int32_t id = 0;
    if (std::from_chars(digits.data(), digits.data() + digits.size(), id).ec != std::errc()) {
        EngineLog::Error(
            "UI音效配置错误，解析失败，组件: " + (component.Item() ? component.Item()->Name : component.Name()) +
            ", 自定义参数: " + std::string(digits));
        return std::nullopt;
    }
    const auto configuration = config::DataTableManager::Instance().ConfigData();
    const config::UISoundDefine* sound = configuration ? configuration->GetUISoundByID(id).Get() : nullptr;
    return sound ? std::optional<std::string>(sound->SFXName) : std::nullopt;
}

} // namespace

void AudioManager::OnInitialize() {
    for (Ref<SoundChannel>& channel : bgChannels_) {
        channel = &SoundChannel::Create();
        channel->SetPriority(127);
        channel->SetLooping(true);
    }
    curBgChannel_ = bgChannels_[0];
    crowdChannel_ = &SoundChannel::Create();
    crowdChannel_->SetPriority(127);
    listener_ = &Owner().Add<platform::AudioListener>();
}

Ref<AudioClip> AudioManager::GetClip(const std::string& name) {
    if (const auto found = cachedClips_.find(name); found != cachedClips_.end()) return found->second;
    const ResLoaderManager& resources = ResLoaderManager::Instance();
    Ref<AudioClip> clip = name.starts_with("BGM") ? resources.LoadBGMSync(name) : resources.LoadSoundSync(name);
    return cachedClips_[name] = std::move(clip);
}

// Unlike GetClip, keeps no entry for a failed load, so a later GetClip tries the name again.
void AudioManager::PreloadBGM(const std::string& name) {
    if (cachedClips_.contains(name)) return;
    if (Ref<AudioClip> clip = ResLoaderManager::Instance().LoadBGMSync(name)) cachedClips_[name] = std::move(clip);
}

SoundChannel& AudioManager::GetChannel() {
    for (const auto& channel : channels_)
        if (channel->IsDone()) return *channel;
    return *channels_.emplace_back(&SoundChannel::Create());
}

float AudioManager::Attenuation(Vector3 position) const {
    const ARPGBasicConfig& tuning = ARPGBasicConfig::Instance();
    // PlaySound passes the zero vector to mean "no position". The length is squared, so the
    // threshold covers points within 0.00001 of the origin. The second condition also keeps the
    // division below from dividing by zero.
    if (position.SquaredLength() < 1e-10f || tuning.TDSoundMaxDistance <= 0) return 1;
    const platform::AudioListener& ears = *(customListener_ ? customListener_.Get() : listener_.Get());
    const float distance = Vector3::Distance(position, ears.GetTransform().Position());
    return tuning.SoundDistanceCurve.Evaluate(distance / tuning.TDSoundMaxDistance);
}

Maybe<SoundChannel> AudioManager::Play(Vector3 position, std::string_view name, bool isLooping, float volume,
                                       float pitchRange, bool pausesWithRun) {
    if (name.empty()) return nullptr;
    const Ref<AudioClip> clip = GetClip(std::string(name));
    if (!clip) return nullptr;
    const AudioChecker::Limits limits = LimitsOf(ARPGBasicConfig::Instance());
    const int64_t now = Time::WallMilliseconds();
    if (!audioChecker_.CanPlay(clip->Name(), clip->Seconds(), now, limits)) return nullptr;

    SoundChannel& channel = GetChannel();
    channel.GetTransform().SetPosition(position);
    // An explicit volume replaces the effect volume instead of scaling it, and distance applies to
    // either: 0.8 at an attenuation of 0.5 gives 0.4.
    channel.SetVolume(mute_ ? 0 : (volume == UseEffectVolume ? effectVolume_ : volume) * Attenuation(position));
    channel.SetPitch(1 + Random::Range(-pitchRange, pitchRange));
    channel.pausesWithRun = pausesWithRun;
    channel.Play(clip, isLooping);
    audioChecker_.Store(clip->Name(), now, limits);
    return &channel;
}

void AudioManager::PauseSounds() {
    for (const auto& channel : channels_)
        if (channel->pausesWithRun) channel->Pause();
}
void AudioManager::ContinueSounds() {
    for (const auto& channel : channels_) channel->Resume();
}

void AudioManager::PlayBgMusic(std::string_view name, bool isLooping, std::string_view next) {
    if (name.empty()) return;
    // Stored before the early return, so asking for the piece that is already playing changes what
    // follows it without restarting it.
    nextMusic_ = next;
    if (curBgChannel_->ClipName() == name && curBgChannel_->IsPlaying()) return;
    const Ref<AudioClip> clip = GetClip(std::string(name));
    curBgChannel_->FadeOut();
    curBgChannel_ = bgChannels_[curBgChannel_ == bgChannels_[0] ? 1 : 0];
    // Without a crowd clip UpdateCrowd wants a level of 0, so the former piece's drums fade out
    // unless a new clip is found below.
    crowdClip_ = nullptr;
    // For a missing clip the old piece still fades out. The channel just switched to is stopped,
    // because it may still hold the end of an earlier fade.
    if (!clip) return curBgChannel_->Stop();
    curBgChannel_->Play(clip, isLooping);
    RefreshMusicVolume();
    const std::string crowd = std::string(name) + "_Crowd";
    if (ResLoaderManager::Instance().Exist(std::string(GameResConst::BGMEffectPath) + crowd, "wav"))
        crowdClip_ = GetClip(crowd);
}

void AudioManager::OnUpdate() {
    // The exchange empties nextMusic_ and hands over a separate string. Passing nextMusic_ itself
    // would let PlayBgMusic overwrite the text that its own name argument points to.
    if (!nextMusic_.empty() && curBgChannel_->IsDone()) PlayBgMusic(std::exchange(nextMusic_, {}));
    UpdateCrowd();
}

// The drums fade in and out within two seconds. They start at the place that the piece has reached.
void AudioManager::UpdateCrowd() {
    constexpr float Seconds = 2;
    const float wanted = crowdClip_ && curBgChannel_->IsPlaying() ? crowd_ : 0;
    // The level moves by at most this step in a frame: a frame of 0.1 seconds gives 0.05, so a
    // level of 0.5 with 1 wanted becomes 0.55. Unscaled time keeps the pace when the game's time
    // is slowed or stopped.
    const float step = Time::UnscaledDelta() / Seconds;
    crowdLevel_ = std::clamp(wanted, crowdLevel_ - step, crowdLevel_ + step);
    if (crowdLevel_ <= 0) {
        if (!crowdChannel_->IsDone()) crowdChannel_->Stop();
        return;
    }
    if (crowdClip_ && (crowdChannel_->IsDone() || crowdChannel_->ClipName() != crowdClip_->Name()))
        crowdChannel_->PlayInStepWith(*curBgChannel_, crowdClip_);
    crowdChannel_->SetVolume(mute_ ? 0 : MusicVolume() * crowdLevel_);
}

void AudioManager::AlignMusic(double seconds) {
    constexpr double Forgiven = 0.1; // less than the chart allows a perfect beat
    // At 12.05 seconds with 12 wanted the music is left alone, at 12.2 it jumps to 12.
    if (curBgChannel_->IsPlaying() && std::abs(curBgChannel_->Position() - seconds) > Forgiven)
        curBgChannel_->SetPosition(seconds);
}

// Counts the holders, so that silences may overlap: with two handles, ending one leaves silences_
// at 1 and the volume at 0. The handle keeps only a weak reference, because it may outlive the
// manager.
Subscription AudioManager::SilenceMusic() {
    silences_++;
    RefreshMusicVolume();
    return Subscription([manager = WeakRef<AudioManager>(this)] {
        if (!manager) return;
        manager->silences_--;
        manager->RefreshMusicVolume();
    });
}

void AudioManager::RefreshMusicVolume() {
    curBgChannel_->SetVolume(mute_ ? 0 : MusicVolume());
}

void AudioManager::StopBgMusic(bool fadeOut) {
    // A queued piece would otherwise be started by OnUpdate as soon as the channel is done.
    nextMusic_.clear();
    if (fadeOut)
        curBgChannel_->FadeOut();
    else
        curBgChannel_->Stop();
}

void AudioManager::SetMute(bool mute) {
    mute_ = mute;
    RefreshMusicVolume();
    for (const auto& channel : channels_) channel->SetVolume(mute ? 0 : effectVolume_);
    Preferences::Set("AudioManager._mute", mute);
}

void AudioManager::SetMusicVolume(float volume) {
    if (volume == musicVolume_) return;
    musicVolume_ = volume;
    RefreshMusicVolume();
    Preferences::Set("AudioManager._musicVolume", static_cast<double>(volume));
}

void AudioManager::SetEffectVolume(float volume) {
    if (volume == effectVolume_) return;
    effectVolume_ = volume;
    for (const auto& channel : channels_) channel->SetVolume(mute_ ? 0 : volume);
}

void AudioManager::AddCustomAudioListener(SceneObject& object) {
    // Both the former custom listener and the default one are turned off before the new one is
    // turned on, so that the two never hear at once.
    if (customListener_) customListener_->SetEnabled(false);
    listener_->SetEnabled(false);
    customListener_ = &object.GetOrAdd<platform::AudioListener>();
    customListener_->SetEnabled(true);
}

void AudioManager::DestroyCustomAudioListener(SceneObject* object) {
    if (Application::Current().IsQuitting()) return;
    if (platform::AudioListener* listener = object ? object->Get<platform::AudioListener>().Get() : nullptr) {
        if (customListener_.Get() == listener) customListener_ = nullptr;
        listener->DestroyNow();
    }
    // The default listener returns only if no enabled custom one is left. When an older object
    // goes after a newer one has taken over, customListener_ stays and the default remains off.
    if (!customListener_ || !customListener_->IsEnabled()) listener_->SetEnabled(true);
}

void AudioManager::TryAddUIClickSound(std::string url, std::string soundName) {
    urlToClickSoundNames_.emplace(std::move(url), std::move(soundName));
}

std::optional<std::string> AudioManager::TryGetUIClickSound(std::string_view url) const {
    const auto found = urlToClickSoundNames_.find(url);
    return found == urlToClickSoundNames_.end() ? std::nullopt : std::optional(found->second);
}

void AudioManager::AddClickSound(ui::Component* component) {
    AudioManager& audio = Instance();
    if (component->CustomData().empty() && audio.urlToClickSoundNames_.empty()) return; // avoids building the address
    const std::string url = component->ResourceUrl();
    std::optional<std::string> sound = audio.TryGetUIClickSound(url);
    if (!sound) sound = DesignedSoundOf(*component);
    if (!sound) return;
    // Registered under the item's address, so that later components of the same item find the
    // sound in the map without their custom data being read.
    audio.TryAddUIClickSound(url, *sound);
    // A capture handler, because views replace the plain handlers with their own.
    component->OnClick().AddCapture([name = *sound] { Instance().PlaySound(name); });
}

} // namespace client
