/*
 * Decodes an Ogg file with Theora video and optional Vorbis sound from memory. Open splits the
 * file into the packets of each stream, decodes the whole sound at once, and hands the video
 * packets to a Decoder that keeps them. SeekTo then feeds these packets to Theora as needed and
 * converts the latest frame to RGB in the clip's one picture. Theora frames build on earlier ones,
 * so packets must be decoded in order, and going back means starting over.
 */
#include "platform/video/VideoClip.h"

#include "base/EngineLog.h"

#include <theora/theoradec.h>
#include <vorbis/codec.h>
#include <algorithm>
#include <cstring>
#include <map>

namespace platform {

namespace {

using Packets = std::vector<std::string>;

// The first three packets set up the decoder, and content starts at index 3. A stream needs more
// than three packets to be used.
constexpr size_t HeaderPackets = 3; // for both codecs
constexpr uint32_t LargestVideoSide = 4096;

// The packets of each stream in the file, by serial number.
std::map<int, Packets> SplitStreams(std::string_view bytes) {
    std::map<int, Packets> packets;
    std::map<int, ogg_stream_state> streams;
    ogg_sync_state sync;
    ogg_sync_init(&sync);
    // The whole file is handed over in one piece, so the loop below ends when no further page is
    // found. If there is no buffer, no page is found and the result is empty.
    if (char* buffer = ogg_sync_buffer(&sync, static_cast<long>(bytes.size()))) {
        std::memcpy(buffer, bytes.data(), bytes.size());
        ogg_sync_wrote(&sync, static_cast<long>(bytes.size()));
    }
    ogg_page page;
    while (const int found = ogg_sync_pageout(&sync, &page)) {
        if (found < 0) continue; // skip damaged data
        const int serial = ogg_page_serialno(&page);
        const auto [stream, isNew] = streams.try_emplace(serial);
        // The state is initialised only when its serial number first appears, because later pages
        // continue packets that were begun on earlier ones.
        if (isNew) ogg_stream_init(&stream->second, serial);
        ogg_stream_pagein(&stream->second, &page);
        ogg_packet packet;
        // The packet's data belongs to libogg and is valid only until the stream is used again, so
        // it is copied into a string. A negative result reports a gap in the data and is skipped.
        while (const int result = ogg_stream_packetout(&stream->second, &packet))
            if (result > 0) packets[serial].emplace_back(reinterpret_cast<char*>(packet.packet), packet.bytes);
    }
    for (auto& [serial, stream] : streams) ogg_stream_clear(&stream);
    ogg_sync_clear(&sync);
    return packets;
}

ogg_packet PacketAt(Packets& packets, size_t index) {
    // The packet points into the stored string without copying it, so packets must stay unchanged
    // while it is in use. Both codecs accept their first header only if b_o_s is set, and a
    // granulepos of -1 means that the position is unknown.
    return {.packet = reinterpret_cast<unsigned char*>(packets[index].data()),
            .bytes = static_cast<long>(packets[index].size()),
            .b_o_s = index == 0,
            .granulepos = -1,
            .packetno = static_cast<ogg_int64_t>(index)};
}

std::vector<int16_t> DecodeSamples(Packets& packets, vorbis_info& info) {
    std::vector<int16_t> samples;
    vorbis_dsp_state state;
    // The decoder state keeps a pointer to info, so info must outlive it. If it can't be set up,
    // the sound has no samples.
    if (vorbis_synthesis_init(&state, &info) != 0) return samples;
    vorbis_block block;
    vorbis_block_init(&state, &block);
    for (size_t i = HeaderPackets; i < packets.size(); i++) {
        ogg_packet packet = PacketAt(packets, i);
        if (vorbis_synthesis(&block, &packet) == 0) vorbis_synthesis_blockin(&state, &block);
        float** channels = nullptr;
        const int count = vorbis_synthesis_pcmout(&state, &channels);
        // Vorbis returns one array for each channel, while the result is interleaved: left 0,
        // right 0, left 1, right 1. Decoded values can exceed 1, so they are clamped before
        // scaling, or they would overflow 16 bits.
        for (int at = 0; at < count; at++)
            for (int channel = 0; channel < info.channels; channel++)
                samples.push_back(static_cast<int16_t>(std::clamp(channels[channel][at], -1.0f, 1.0f) * 32767));
        // Tells Vorbis that these samples are used up; otherwise the next packet would return them
        // again.
        vorbis_synthesis_read(&state, count);
    }
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&state);
    return samples;
}

Ref<AudioClip> DecodeSound(Packets& packets, std::string_view name) {
    vorbis_info info;
    vorbis_comment comment;
    vorbis_info_init(&info);
    vorbis_comment_init(&comment);
    bool isValid = true;
    // Needs at least three packets, which Open checks. The headers must be read in order, and the
    // first bad one stops the loop, so the result is null.
    for (size_t i = 0; i < HeaderPackets && isValid; i++) {
        ogg_packet packet = PacketAt(packets, i);
        isValid = vorbis_synthesis_headerin(&info, &comment, &packet) == 0;
    }
    Ref<AudioClip> sound;
    if (isValid)
        sound = base::Make<AudioClip>(std::string(name), DecodeSamples(packets, info), info.channels,
                                      static_cast<int>(info.rate));
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    return sound;
}

uint8_t ClampedByte(int value) {
    // Values carry 8 fractional bits. Results outside the range of a byte are normal for strong
    // colours, so they are clamped instead of wrapping around.
    return static_cast<uint8_t>(std::clamp(value >> 8, 0, 255));
}

} // namespace

// Holds the state of Theora and all packets of the video, including the headers. The context stays
// null until Start succeeds, and Open returns no clip without it.
struct VideoClip::Decoder {
    Decoder() { th_info_init(&info); }
    ~Decoder() {
        th_decode_free(context);
        th_info_clear(&info);
    }

    bool Start(Packets stream) {
        packets = std::move(stream);
        th_comment comment;
        th_comment_init(&comment);
        th_setup_info* setup = nullptr;
        bool isValid = true;
        for (size_t i = 0; i < HeaderPackets && isValid; i++) {
            ogg_packet packet = PacketAt(packets, i);
            // The result is above 0 only for a header. It is 0 for the first frame, so a stream
            // with too few headers is rejected as well.
            isValid = th_decode_headerin(&info, &comment, &setup, &packet) > 0;
        }
        // The limit applies to the coded frame, which can be larger than the visible picture, and
        // it is checked before the decoder allocates its buffers.
        isValid = isValid && info.pic_width > 0 && info.pic_height > 0 &&
                  std::max(info.frame_width, info.frame_height) <= LargestVideoSide;
        if (isValid) context = th_decode_alloc(&info, setup);
        // The setup is needed only to create the context, so it is freed on success and on failure
        // alike.
        th_setup_free(setup);
        th_comment_clear(&comment);
        return context != nullptr;
    }

    double FramesPerSecond() const { return static_cast<double>(info.fps_numerator) / info.fps_denominator; }
    // Each packet after the headers counts as one frame. Open requires more than three packets, so
    // its clips have at least one frame.
    size_t FrameCount() const { return packets.size() - HeaderPackets; }

    // From Y'CbCr in video range to RGB.
    void CopyTo(Picture& picture) const {
        th_ycbcr_buffer planes;
        if (th_decode_ycbcr_out(context, planes) != 0) return;
        // Colour planes are half as wide except in 4:4:4, and half as high only in 4:2:0. There,
        // the pixel in column 5 and row 3 uses the colour sample in column 2 and row 1.
        const int shiftX = info.pixel_fmt != TH_PF_444;
        const int shiftY = info.pixel_fmt == TH_PF_420;
        for (int y = 0; y < picture.Height(); y++) {
            // The visible picture can start inside the coded frame. The offset is added before
            // halving, so brightness and colour stay aligned. The picture must not be larger than
            // the visible area.
            const int row = y + static_cast<int>(info.pic_y);
            const unsigned char* luma = planes[0].data + row * planes[0].stride;
            const unsigned char* blue = planes[1].data + (row >> shiftY) * planes[1].stride;
            const unsigned char* red = planes[2].data + (row >> shiftY) * planes[2].stride;
            Color* pixels = picture.Row(y);
            for (int x = 0, width = picture.Width(); x < width; x++) {
                const int column = x + static_cast<int>(info.pic_x);
                // The factors are scaled by 256, and 128 rounds the result. Brightness 16 gives 0
                // and 235 gives 255. For brightness 81, blue 90 and red 240, the pixel is pure
                // red: 255, 0, 0.
                const int light = 298 * (luma[column] - 16) + 128;
                const int cb = blue[column >> shiftX] - 128;
                const int cr = red[column >> shiftX] - 128;
                pixels[x] = {ClampedByte(light + 409 * cr), ClampedByte(light - 100 * cb - 208 * cr),
                             ClampedByte(light + 516 * cb), 255};
            }
        }
        picture.Touch();
    }

    th_info info;
    th_dec_ctx* context = nullptr;
    Packets packets;
    // The number of frame packets decoded since the start, so the picture shows the frame with the
    // index decodedFrames - 1.
    size_t decodedFrames = 0;
};

VideoClip::VideoClip() : decoder_(std::make_unique<Decoder>()) {}
// Defined here because deleting the Decoder requires its complete type.
VideoClip::~VideoClip() = default;

std::shared_ptr<VideoClip> VideoClip::Open(std::string_view bytes, std::string_view name) {
    auto clip = std::make_shared<VideoClip>();
    Decoder& decoder = *clip->decoder_;
    // Streams come in the order of their serial numbers. If a sound can't be decoded, the next
    // Vorbis stream is tried, while the first Theora stream is the only one used, as its packets
    // are kept even if Start fails.
    for (auto& [serial, packets] : SplitStreams(bytes)) {
        if (packets.size() <= HeaderPackets) continue;
        if (packets[0].starts_with("\x01vorbis") && !clip->sound_)
            clip->sound_ = DecodeSound(packets, name);
        else if (packets[0].starts_with("\x80theora") && decoder.packets.empty())
            decoder.Start(std::move(packets));
    }
    if (!decoder.context) {
        base::EngineLog::Error("The video " + std::string(name) + " is missing or can't be decoded.");
        return nullptr;
    }
    clip->frame_ = base::Make<Picture>(static_cast<int>(decoder.info.pic_width),
                                       static_cast<int>(decoder.info.pic_height), Color::Black());
    // Decodes the first frame, so that the clip doesn't begin with the black picture.
    clip->SeekTo(0);
    return clip;
}

double VideoClip::Seconds() const {
    return static_cast<double>(decoder_->FrameCount()) / decoder_->FramesPerSecond();
}

void VideoClip::SeekTo(double seconds) {
    Decoder& decoder = *decoder_;
    const double last = static_cast<double>(decoder.FrameCount() - 1);
    // Counts frames from 1, to compare with decodedFrames. At 25 frames per second, 1.0 seconds is
    // index 25 and needs 26 decoded frames. Times before the start or past the end give the first
    // or last frame.
    const size_t wanted = static_cast<size_t>(std::clamp(seconds * decoder.FramesPerSecond(), 0.0, last)) + 1;
    if (wanted == decoder.decodedFrames) return;
    // Going back decodes everything again from the first frame, so it takes longer the later the
    // wanted time is.
    if (wanted < decoder.decodedFrames) decoder.decodedFrames = 0;
    while (decoder.decodedFrames < wanted) {
        // The count advances even if the packet can't be decoded, so the loop always ends.
        const ogg_packet packet = PacketAt(decoder.packets, HeaderPackets + decoder.decodedFrames++);
        th_decode_packetin(decoder.context, &packet, nullptr); // a damaged frame repeats the previous one
    }
    decoder.CopyTo(*frame_);
}

} // namespace platform
