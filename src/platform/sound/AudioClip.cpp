/*
 * Reads a wav file from memory with SDL and converts it to signed 16-bit samples, keeping its
 * channels and rate. The samples are copied into the clip before SDL's buffer is freed.
 */
#include "platform/sound/AudioClip.h"

#include "base/EngineLog.h"

#include <SDL2/SDL_audio.h>

#include <cstring>
#include <span>

namespace platform {

Ref<AudioClip> AudioClip::Decode(std::string_view wav, std::string_view name) {
    SDL_AudioSpec spec{};
    uint8_t* bytes = nullptr;
    uint32_t length = 0;
    SDL_AudioCVT convert{};
    // The 1 makes SDL close the stream. Channels and rate must not be 0, since AudioClip divides
    // by both.
    const bool isRead =
        SDL_LoadWAV_RW(SDL_RWFromConstMem(wav.data(), static_cast<int>(wav.size())), 1, &spec, &bytes, &length) &&
        spec.channels > 0 && spec.freq > 0 &&
        SDL_BuildAudioCVT(&convert, spec.format, spec.channels, spec.freq, AUDIO_S16SYS, spec.channels, spec.freq) >= 0;
    std::vector<int16_t> samples;
    if (isRead) {
        std::vector<uint8_t> converted; // most files have the right format already
        std::span<const uint8_t> sound(bytes, length);
        if (convert.needed) {
            // SDL converts in place, and the sound can grow by up to len_mult on the way.
            converted.resize(static_cast<size_t>(length) * static_cast<size_t>(convert.len_mult));
            std::memcpy(converted.data(), bytes, length);
            convert.buf = converted.data();
            convert.len = static_cast<int>(length);
            SDL_ConvertAudio(&convert);
            sound = {converted.data(), static_cast<size_t>(convert.len_cvt)};
        }
        const auto* first = reinterpret_cast<const int16_t*>(sound.data());
        // Drops an incomplete last frame: five stereo samples become 5 / 2 * 2 = 4.
        samples.assign(first, first + sound.size() / sizeof(int16_t) / spec.channels * spec.channels);
    } else {
        base::EngineLog::Error("The sound " + std::string(name) + " can't be read: " + SDL_GetError());
    }
    SDL_FreeWAV(bytes);
    if (!isRead) return nullptr;
    return base::Make<AudioClip>(std::string(name), std::move(samples), spec.channels, spec.freq);
}

} // namespace platform
