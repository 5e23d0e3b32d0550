/*
 * Plays a clip by stepping its own clock and handing the current frame to the loader, while a
 * separate audio source plays the sound. Load starts the Run coroutine, which opens the clip in
 * the background and then calls Advance once a frame. PlayOnLoader may come before the clip is
 * ready: it sets isPlaying_, and Run starts playback on arrival. Unload ends the coroutine and
 * resets the state for the next clip.
 */
#include "client/services/VideoResource.h"

#include "client/services/ARPGBasicConfig.h"
#include "client/services/AudioManager.h"
#include "client/services/Prefs.h"
#include "platform/files/Folders.h"
#include "platform/loop/Background.h"
#include "platform/scene/SceneObject.h"
#include "platform/sound/AudioSource.h"
#include "platform/time/Time.h"
#include "platform/ui/Loader.h"
#include "platform/video/VideoClip.h"

#include <cmath>

namespace client {

VideoResource::VideoResource() = default;

// The speaker object is kept across scenes, so no scene change removes it. The check covers one
// that has already been destroyed.
VideoResource::~VideoResource() {
    if (sound_ && !sound_->IsDestroyed()) sound_->Owner().Destroy();
}

void VideoResource::LoadAndPlay(ui::Loader& loader, std::string clipName, bool isLooping, Action onComplete) {
    Load(std::move(clipName), isLooping, {}, std::move(onComplete));
    PlayOnLoader(loader);
}

void VideoResource::Load(std::string clipName, bool isLooping, Action onPrepared, Action onComplete) {
    // This clears the loader, the playing flag, the speed and the sound override, so whatever is
    // set for the new clip must be set after Load. LoadAndPlay calls PlayOnLoader second for this
    // reason.
    Unload();
    isLooping_ = isLooping;
    scope_.Run(Run(std::move(clipName), std::move(onPrepared), std::move(onComplete)));
}

Task<> VideoResource::Run(std::string clipName, Action onPrepared, Action onComplete) {
    // The name and the folder are copied into the closure before the work is handed over, so the
    // background work doesn't touch this object.
    const auto open = [clipName, folder = Folders::Packaged()] {
        return VideoClip::Open(folder.Read("VideoClips/" + clipName + ".ogv").value_or(""), clipName);
    };
    clip_ = co_await InBackground(open);
    if (!clip_) {
        // onPrepared isn't called in this case.
        if (onComplete) onComplete();
        co_return;
    }
    if (clip_->Sound()) {
        SceneObject& speaker = SceneObject::Create("VideoPlayer");
        speaker.KeepAcrossScenes();
        sound_ = &speaker.Add<AudioSource>();
        sound_->SetClip(clip_->Sound());
        RefreshVolume();
        // Applies a speed that was set while the clip was still loading.
        SetSpeedScale(speed_);
    }
    if (isPlaying_) StartPlay();
    if (onPrepared) onPrepared();
    // The loop has no exit of its own: it runs until scope_ ends, even while playback is paused.
    for (;;) {
        co_await Frames(1);
        if (Advance() && onComplete) onComplete();
    }
}

// Returns true at the end of the clip.
bool VideoResource::Advance() {
    if (!isPlaying_) return false;
    RefreshVolume(); // the settings may have changed
    // Unscaled time keeps the video independent of the game's time scale. At speed 2, a frame of
    // 0.02 s moves the clip by 0.04 s.
    time_ += Time::UnscaledDelta() * speed_;
    const bool hasEnded = time_ >= clip_->Seconds();
    if (hasEnded && isLooping_) {
        // The overshoot is dropped: a 10 s clip that reaches 10.02 starts again at 0, together
        // with its sound.
        time_ = 0;
        if (sound_) sound_->Play();
    } else if (hasEnded) {
        // Staying at the full length makes the next StartPlay begin from the start instead of
        // resuming.
        time_ = clip_->Seconds();
        Pause();
    }
    clip_->SeekTo(time_);
    if (loader_) loader_->SetPicture(clip_->Frame());
    return hasEnded;
}

void VideoResource::PlayOnLoader(ui::Loader& loader) {
    loader_ = &loader;
    isPlaying_ = true;
    if (clip_) StartPlay();
}

void VideoResource::StartPlay() {
    if (time_ >= clip_->Seconds()) time_ = 0;
    clip_->SeekTo(time_);
    if (loader_) loader_->SetPicture(clip_->Frame());
    if (!sound_) return;
    // Only a position inside the clip resumes the paused sound; at 0 it is played from its
    // beginning.
    if (time_ == 0)
        sound_->Play();
    else
        sound_->UnPause();
}

void VideoResource::Unload() {
    // The coroutine has to end first, since Advance uses clip_ without a null check.
    scope_.End();
    if (sound_ && !sound_->IsDestroyed()) sound_->Owner().Destroy();
    if (loader_) loader_->SetPicture({});
    sound_ = nullptr;
    loader_ = nullptr;
    clip_ = nullptr;
    time_ = 0;
    speed_ = 1;
    isPlaying_ = false;
    isSoundOn_.reset();
}

void VideoResource::Pause() {
    isPlaying_ = false;
    if (sound_) sound_->Pause();
}

// The loader keeps its last picture. The next StartPlay seeks to 0.
void VideoResource::Stop() {
    Pause();
    time_ = 0;
}

void VideoResource::PauseToReset() {
    Stop();
    if (clip_) clip_->SeekTo(0);
}

void VideoResource::SetSpeedScale(float factor) {
    // A negative factor becomes 0, which holds the clip at its position.
    speed_ = std::max(factor, 0.0f);
    if (sound_) sound_->SetPitch(speed_);
}

void VideoResource::SetSoundEnable(bool isOn) {
    isSoundOn_ = isOn;
    RefreshVolume();
}

void VideoResource::RefreshVolume() const {
    // The override replaces only the MusicMute setting. SetSoundEnable(true) stays silent while
    // AudioManager is muted.
    const bool isOn = isSoundOn_.value_or(!Prefs::Data().MusicMute) && !AudioManager::Instance().IsMute();
    if (sound_) sound_->SetVolume(isOn ? ARPGBasicConfig::Instance().MusicVolume : 0);
}

double VideoResource::GetVideoLength() const {
    return clip_ ? clip_->Seconds() : 0;
}

int32_t VideoResource::GetCD() const {
    // With a length of 10 and a position of 7.2, the 2.8 seconds left give 3.
    return static_cast<int32_t>(std::ceil(std::max(GetVideoLength() - time_, 0.0)));
}

} // namespace client
