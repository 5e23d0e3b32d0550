/*
 * Plays a clip through one audio source and marks the channel done when the clip ends or is
 * stopped. Play activates the object, OnUpdate watches the source, and Inactive switches the
 * object off until the next Play. Both fades share one tween, so a new fade or a new clip ends the
 * previous one.
 */
#include "client/services/SoundChannel.h"

#include "client/services/AudioManager.h"

namespace client {

SoundChannel& SoundChannel::Create() {
    return SceneObject::Create("AudioChannel", &AudioManager::Instance().Owner()).Add<SoundChannel>();
}

void SoundChannel::Play(Ref<AudioClip> clip, bool isLooping) {
    // A fade left over from the previous sound would keep changing the volume, and a FadeOut would
    // stop the new clip when it finished.
    CleanTween();
    Owner().SetActive(true);
    source_->SetLooping(isLooping);
    source_->Play(std::move(clip));
    isDone_ = isPaused_ = false;
}

void SoundChannel::PlayInStepWith(const SoundChannel& other, Ref<AudioClip> clip) {
    // Play comes first because it sets the clip and looping and resets the channel's state; only
    // then is the source aligned with the other.
    Play(std::move(clip), true);
    source_->PlayInStepWith(*other.source_);
}

void SoundChannel::Pause() {
    source_->Pause();
    isPaused_ = true;
}

void SoundChannel::Resume() {
    source_->UnPause();
    isPaused_ = false;
}

// Asks the source, not a clock, so that pauses and a changed game speed don't cut a sound short.
void SoundChannel::OnUpdate() {
    if (!isDone_ && source_->Clip() && !source_->IsPlaying()) Inactive();
}

void SoundChannel::Inactive() {
    isDone_ = true;
    Owner().SetActive(false);
}

void SoundChannel::Stop() {
    source_->Stop();
    CleanTween();
    Inactive();
}

void SoundChannel::CleanTween() {
    // The field is emptied before Kill, so nothing that runs during it finds the old tween here.
    if (const Ref<Tween> fade = std::exchange(fadeOutTween_, nullptr)) fade->Kill();
}

void SoundChannel::FadeOut() {
    CleanTween();
    fadeOutTween_ = &Tween::Value(1.0f, 0.0f, 1.0f,
                                  [this](float share) {
                                      const AudioManager& audio = AudioManager::Instance();
                                      // Reads the music volume at each step, so a change during
                                      // the fade takes effect: a volume of 0.8 at share 0.5 gives
                                      // 0.4. While muted the volume is left alone, but the tween
                                      // still ends in Stop.
                                      if (!audio.IsMute()) SetVolume(audio.MusicVolume() * share);
                                  })
                         .SetEase(Ease::Linear)
                         .SetUnscaled()
                         .BindTo(this)
                         .OnDone([this] { Stop(); });
}

void SoundChannel::VolumeFadeOut(SoundChannel& other) {
    CleanTween();
    SetVolume(AudioManager::Instance().MusicVolume() * other.Volume());
    fadeOutTween_ = &Tween::Value(1.0f, 0.0f, 1.0f,
                                  [this, other = WeakRef<SoundChannel>(&other)](float share) {
                                      const AudioManager& audio = AudioManager::Instance();
                                      if (audio.IsMute()) return;
                                      // Full music volume returns once the other sound is over.
                                      // While it plays, a music volume of 0.8 becomes 0.2, then
                                      // 0.16 once the share drops below 0.2. If the other is
                                      // paused, neither branch applies and the volume stays.
                                      if (!other || other->IsDone())
                                          SetVolume(audio.MusicVolume());
                                      else if (other->IsPlaying())
                                          SetVolume(audio.MusicVolume() * (share < 0.2f ? 0.2f : 0.25f));
                                  })
                         .SetEase(Ease::OutCirc)
                         .SetUnscaled()
                         .BindTo(this);
}

std::string SoundChannel::ClipName() const {
    // The source is null until OnCreate has run; the name is then empty, as it is without a clip.
    const AudioClip* clip = source_ ? source_->Clip().Get() : nullptr;
    return clip ? clip->Name() : "";
}

} // namespace client
