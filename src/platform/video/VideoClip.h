// A video file (Ogg, with Theora pictures and optional Vorbis sound), decoded frame by frame.
//
//   std::shared_ptr<VideoClip> clip = VideoClip::Open(bytes, "Intro");    null, with a logged error, if it is broken
//   clip->SeekTo(seconds);                                                updates clip->Frame()
#pragma once

#include "platform/draw/Picture.h"
#include "platform/sound/AudioClip.h"

#include <memory>
#include <string_view>

namespace platform {

class VideoClip {
public:
    // Decodes the whole sound track, so call it in the background.
    static std::shared_ptr<VideoClip> Open(std::string_view bytes, std::string_view name);
    VideoClip();
    ~VideoClip();

    double Seconds() const;
    // Null for a silent clip.
    const Ref<AudioClip>& Sound() const { return sound_; }
    // Always returns the same picture; SeekTo overwrites it.
    const Ref<Picture>& Frame() const { return frame_; }
    // Decodes up to the frame at this time. Seeking backwards restarts from the first frame.
    void SeekTo(double seconds);

private:
    struct Decoder;

    std::unique_ptr<Decoder> decoder_;
    Ref<AudioClip> sound_;
    Ref<Picture> frame_;
};

} // namespace platform
