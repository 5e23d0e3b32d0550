// Plays a packaged video, VideoClips/NAME.ogv, in a UI loader. A view keeps one as a member and unloads it on hiding.
//
//   video_.LoadAndPlay(*main_->m_LoaderVideo, "Video_Nodford", false, Bind<&StoryView::OnEnd>(this));
//
// Its sound is as loud as the player's music, and silent with it. A small preview should be silent:
// SetSoundEnable(false). A clip that is missing or broken counts as ended, so that no caller waits for it.
#pragma once

#include "base/Delegate.h"
#include "base/OwnerScope.h"
#include "client/Names.h"

#include <memory>
#include <optional>
#include <string>

namespace platform {
class AudioSource;
class VideoClip;
} // namespace platform
namespace platform::ui {
class Loader;
}

namespace client {

class VideoResource {
public:
    VideoResource();
    ~VideoResource();

    // A looping clip calls `onComplete` at the end of every round.
    void LoadAndPlay(platform::ui::Loader& loader, std::string clipName, bool isLooping, Action onComplete);
    void Load(std::string clipName, bool isLooping, Action onPrepared, Action onComplete);
    // Starts as soon as the clip is loaded. Resumes a paused one.
    void PlayOnLoader(platform::ui::Loader& loader);
    // Stops, clears the loader and drops the callbacks.
    void Unload();

    void Stop();
    void Pause();
    void PauseToReset();
    void SetSpeedScale(float factor);
    // Overrides the player's settings until the next Load, as a button of the video's own does.
    void SetSoundEnable(bool isOn);

    // In seconds; 0 while nothing is loaded.
    double GetVideoLength() const;
    double GetCurrentTime() const { return time_; }
    // The seconds left, rounded up.
    int32_t GetCD() const;

private:
    Task<> Run(std::string clipName, Action onPrepared, Action onComplete);
    void StartPlay();
    bool Advance();
    void RefreshVolume() const;

    std::shared_ptr<VideoClip> clip_;
    WeakRef<AudioSource> sound_;
    WeakRef<platform::ui::Loader> loader_;
    double time_ = 0;
    float speed_ = 1;
    bool isPlaying_ = false;
    bool isLooping_ = false;
    std::optional<bool> isSoundOn_;
    OwnerScope scope_;
};

} // namespace client
