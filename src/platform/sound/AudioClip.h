// A decoded sound.
//
//   Ref<AudioClip> bell = AudioClip::Decode(bytes, "Bell");      logs an error and returns null if it isn't a wav file
#pragma once

#include "base/Object.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

using base::Ref;

class AudioClip final : public base::Object {
public:
    static Ref<AudioClip> Decode(std::string_view wav, std::string_view name);
    AudioClip(std::string name, std::vector<int16_t> samples, int channels, int rate)
        : name_(std::move(name)), samples_(std::move(samples)), channels_(channels), rate_(rate) {}

    const std::string& Name() const { return name_; }
    float Seconds() const { return static_cast<float>(Frames()) / static_cast<float>(rate_); }
    size_t Frames() const { return samples_.size() / static_cast<size_t>(channels_); }
    int Rate() const { return rate_; }
    int Channels() const { return channels_; }
    // Returns a value from -1 to 1.
    float Sample(size_t frame, int channel) const {
        return static_cast<float>(
                   samples_[frame * static_cast<size_t>(channels_) + static_cast<size_t>(channel % channels_)]) /
               32768;
    }

private:
    std::string name_;
    std::vector<int16_t> samples_; // interleaved
    int channels_;
    int rate_;
};

} // namespace platform
