// clips FOLDER: draws and encodes the sample world's videos: the opening story, an advert and previews for offers.
#include <theora/theoraenc.h>
#include <vorbis/vorbisenc.h>
#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <numbers>
#include <vector>

namespace {

// Not constant, because main swaps them between clips. Both are multiples of 16, as Theora
// requires of the frame size, and even, as the halved colour planes need.
int Width = 368;
int Height = 656;
constexpr int FramesPerSecond = 20;
constexpr int SampleRate = 22050;
constexpr float Tau = 2 * std::numbers::pi_v<float>;

// Channels run from 0 to 255, with fractions kept until the picture is encoded.
struct Rgb {
    float r, g, b;
};

// Clamping lets the shapes pass raw distances as `share`: a negative one leaves `a` as it was, and
// one above 1 gives plain `b`.
Rgb Mix(Rgb a, Rgb b, float share) {
    share = std::clamp(share, 0.0f, 1.0f);
    return {a.r + (b.r - a.r) * share, a.g + (b.g - a.g) * share, a.b + (b.b - a.b) * share};
}

class Frame {
public:
    void Sky(Rgb top, Rgb bottom) {
        for (int y = 0; y < Height; y++)
            std::fill_n(&pixels[y * Width], Width, Mix(top, bottom, static_cast<float>(y) / Height));
    }
    // `softness` is the width of the edge in pixels.
    void Disc(float centerX, float centerY, float radius, Rgb color, float opacity = 1, float softness = 1) {
        // The box around the disc is cut to the picture, so discs may lie partly or wholly outside
        // it.
        for (int y = std::max<int>(0, centerY - radius); y < std::min<int>(Height, centerY + radius + 1); y++)
            for (int x = std::max<int>(0, centerX - radius); x < std::min<int>(Width, centerX + radius + 1); x++) {
                // Counts from 0 on the rim up to 1 at `softness` pixels inside. With radius 100,
                // softness 70 and opacity 0.4, a pixel 65 from the centre gets 35 / 70 * 0.4 =
                // 0.2. Corners of the box come out negative, and Mix ignores them.
                const float inside = (radius - std::hypot(x - centerX, y - centerY)) / softness;
                pixels[y * Width + x] = Mix(pixels[y * Width + x], color, std::min(inside, 1.0f) * opacity);
            }
    }
    void Oval(float centerX, float centerY, float width, float height, Rgb color) {
        for (int y = std::max<int>(0, centerY - height / 2); y < std::min<int>(Height, centerY + height / 2 + 1); y++)
            for (int x = std::max<int>(0, centerX - width / 2); x < std::min<int>(Width, centerX + width / 2 + 1);
                 x++) {
                // 0 in the centre and 1 on the rim. Multiplied by half the shorter side below, the
                // rest is about the distance to the rim in pixels, which gives an edge one pixel
                // soft.
                const float way = std::hypot((x - centerX) / width, (y - centerY) / height) * 2;
                pixels[y * Width + x] = Mix(pixels[y * Width + x], color, (1 - way) * std::min(width, height) / 2);
            }
    }
    void Hills(float top, float shift, Rgb color) {
        for (int x = 0; x < Width; x++) {
            // Two waves move the ridge by at most 31 pixels around `top`, so a `top` of 31 or more
            // keeps the first row inside the picture. A growing `shift` moves the hills to the
            // left.
            const float ridge = top + 22 * std::sin((x + shift) / 61) + 9 * std::sin((x + shift) / 23);
            // The first pixel is covered in part: with the ridge at 440.25, row 440 gets a share
            // of 0.75 and the rows below get 1.
            for (int y = static_cast<int>(ridge); y < Height; y++)
                pixels[y * Width + x] = Mix(pixels[y * Width + x], color, y + 1 - ridge);
        }
    }

    // Sized when the frame is made, so Width and Height must not change while a frame is in use.
    std::vector<Rgb> pixels = std::vector<Rgb>(Width * Height);
};

// Night falls and the moon rises over the hills.
void DrawStory(Frame& frame, float seconds) {
    // Reaches 1 after six seconds; from then on the sky and the moon stand still.
    const float night = std::min(seconds / 6, 1.0f);
    frame.Sky(Mix({110, 80, 140}, {28, 20, 56}, night), Mix({250, 170, 120}, {123, 75, 110}, night));
    // Places are computed from the star's number, so they are the same in every frame: star 3 is
    // at 411 % 368 = 43 and 477 % 400 = 77.
    for (int star = 0; star < 60; star++)
        frame.Disc(star * 137 % Width, star * star * 53 % 400, 2, {255, 245, 210},
                   night * (0.6f + 0.4f * std::sin(seconds * 3 + star)));
    // A quarter of a sine wave: the moon starts at 480, behind the hills drawn over it later, and
    // slows down towards 160.
    const float moonY = 480 - 320 * std::sin(night * Tau / 4);
    frame.Disc(240, moonY, 100, {255, 220, 150}, 0.4f, 70);
    frame.Disc(240, moonY, 44, {255, 240, 190});
    // The hills are drawn from back to front, and the nearer ones move faster, which gives depth.
    frame.Hills(440, seconds * 5, {84, 58, 104});
    frame.Hills(490, 200 + seconds * 11, {58, 42, 82});
    frame.Hills(545, 470 + seconds * 20, {34, 26, 54});
}

// Sheep jump over a hill.
void DrawAdvert(Frame& frame, float seconds) {
    frame.Sky({90, 170, 220}, {220, 240, 230});
    frame.Disc(80, 170, 46, {255, 230, 140});
    frame.Hills(430, 40, {130, 190, 130});
    frame.Hills(500, 300, {88, 160, 104});
    for (int sheep = 0; sheep < 3; sheep++) {
        // A jump takes three seconds, and the sheep are a third of it apart, so a new one sets off
        // every second.
        const float way = std::fmod(seconds / 3 + sheep / 3.0f, 1.0f);
        // Runs from 70 pixels left of the picture to 70 right of it. A sheep reaches at most 53
        // from its middle, so it never appears or vanishes in view.
        const float x = way * (Width + 140) - 70;
        const float y = 500 - 190 * std::sin(way * Tau / 2);
        for (const float leg : {-14.0f, 14.0f}) frame.Disc(x + leg, y + 30, 7, {70, 56, 80});
        for (int curl = 0; curl < 8; curl++)
            frame.Disc(x + 22 * std::cos(curl * Tau / 8), y + 13 * std::sin(curl * Tau / 8), 18, {255, 252, 245});
        frame.Disc(x + 38, y - 8, 15, {70, 56, 80});
        frame.Disc(x + 43, y - 11, 3, {255, 255, 255});
    }
}

// Three stones take turns to glow.
void DrawStones(Frame& frame, float seconds) {
    constexpr Rgb Colours[] = {{240, 120, 90}, {110, 190, 250}, {250, 210, 110}};
    frame.Sky({44, 30, 74}, {96, 60, 112});
    for (int i = 0; i < 3; i++) {
        // One round takes six seconds, the length main gives this clip, so it can repeat without a
        // jump.
        const float turn = seconds * Tau / 6 + i * Tau / 3;
        const float x = Width / 2.0f + 100 * std::cos(turn);
        const float y = Height / 2.0f + 46 * std::sin(turn);
        // The same sine sets the height and the size: a stone is largest, 38, at its lowest point
        // and smallest, 22, at its highest, as if it circled in depth.
        const float size = 30 + 8 * std::sin(turn);
        frame.Disc(x, y, size * 2.2f, Colours[i], 0.5f, size * 1.6f);
        frame.Disc(x, y, size, Colours[i]);
        frame.Disc(x - size / 3, y - size / 3, size / 4, {255, 255, 255}, 0.8f);
    }
}

// Moss: a straw hat with a leaf, a white beard and green overalls. He stands on the ground at `x`, `y`.
void DrawMoss(Frame& frame, float x, float y) {
    // Later shapes cover earlier ones, so the order below matters: the overalls hide the inner
    // ends of boots and sleeves, and the hat hides the top of the head.
    constexpr Rgb Skin{222, 168, 124}, Straw{246, 204, 92}, Band{200, 140, 56}, Leaf{110, 184, 76},
        Beard{250, 250, 246};
    constexpr Rgb Overalls{78, 152, 74}, Shirt{238, 226, 200}, Boot{236, 190, 70}, Ink{58, 42, 64};
    for (const float side : {-1.0f, 1.0f}) {
        frame.Oval(x + side * 18, y - 6, 34, 18, Boot);
        frame.Oval(x + side * 40, y - 54, 22, 44, Shirt);
    }
    frame.Oval(x, y - 44, 84, 78, Overalls);
    frame.Oval(x, y - 106, 84, 74, Skin);
    frame.Oval(x, y - 84, 78, 52, Beard);
    frame.Oval(x, y - 104, 18, 15, {236, 148, 116});
    for (const float side : {-1.0f, 1.0f}) {
        frame.Oval(x + side * 15, y - 94, 32, 13, Beard);
        frame.Disc(x + side * 20, y - 112, 4.5f, Ink);
    }
    frame.Oval(x, y - 136, 136, 28, Straw);
    frame.Oval(x, y - 152, 72, 48, Straw);
    frame.Oval(x, y - 141, 72, 11, Band);
    frame.Oval(x - 9, y - 182, 22, 12, Leaf);
    frame.Oval(x + 10, y - 185, 24, 12, Leaf);
}

// Moss hammers a hole into the meadow.
void DrawHammer(Frame& frame, float seconds) {
    constexpr Rgb Wood{150, 104, 66}, Mallet{206, 158, 104};
    // Falls to 0 at the blow, every two seconds, and is 1 when the mallet is raised. The absolute
    // value makes it bounce off sharply.
    const float swing = std::abs(std::sin(seconds * Tau / 4));
    frame.Sky({120, 190, 220}, {235, 240, 220});
    frame.Hills(240, 90, {120, 180, 120});
    // The hole widens from 60 to 84 pixels at the blow. Its place fits the wide picture, after
    // main has swapped the sides.
    frame.Oval(420, 268, 60 + 24 * (1 - swing), 20, {70, 54, 50});
    DrawMoss(frame, 300, 276);
    // As y grows downwards, 0.3 points slightly down and -1.2 steeply up. At the blow the mallet's
    // middle is near 418, 248, just above the hole.
    const float angle = 0.3f - 1.5f * swing; // of the handle, from the hand
    const float handX = 342;
    const float handY = 224;
    for (float along = 0; along <= 76; along += 3)
        frame.Disc(handX + along * std::cos(angle), handY + along * std::sin(angle), 5, Wood);
    // Steps at right angles to the handle, so the head turns with it.
    for (float across = -20; across <= 20; across += 4)
        frame.Disc(handX + 80 * std::cos(angle) - across * std::sin(angle),
                   handY + 80 * std::sin(angle) + across * std::cos(angle), 15, Mallet);
    frame.Disc(handX, handY, 11, {222, 168, 124});
}

// Flowers grow around Moss.
void DrawFlowers(Frame& frame, float seconds) {
    frame.Sky({250, 190, 150}, {250, 230, 200});
    frame.Hills(240, 90, {110, 160, 110});
    DrawMoss(frame, Width / 2.0f, 276);
    for (int flower = 0; flower < 12; flower++) {
        // Flowers start a quarter of a second apart and grow for one second; the last is done
        // after 3.75 seconds. At 0 the petals have no radius and draw nothing.
        const float grown = std::clamp(seconds - flower * 0.25f, 0.0f, 1.0f);
        const float x = 40 + flower * 52;
        const float ground = flower % 2 == 0 ? 318 : 340; // in front of his boots
        const float y = ground - 6 - 40 * grown;
        frame.Oval(x, ground, 30, 10, {70, 54, 50});
        for (float stem = y; stem < ground; stem += 2) frame.Disc(x, stem, 3, {96, 160, 82});
        for (int leaf = 0; leaf < 5; leaf++)
            frame.Disc(x + 13 * grown * std::cos(leaf * Tau / 5), y + 13 * grown * std::sin(leaf * Tau / 5), 9 * grown,
                       {250, 140, 170});
        frame.Disc(x, y, 8 * grown, {255, 230, 120});
    }
}

// A music box, two notes a second.
float Tune(float seconds) {
    // Steps above the base note of 392 hertz; 12 doubles it to 784. The eight notes repeat every
    // four seconds.
    constexpr int Semitones[] = {0, 4, 7, 12, 9, 7, 4, 2};
    const float sinceNote = std::fmod(seconds, 0.5f);
    const float hertz = 392 * std::exp2(Semitones[static_cast<int>(seconds * 2) % 8] / 12.0f);
    // The note swells within 5 milliseconds and fades to about 1% by the next one. Its wave starts
    // at zero, so notes join without a click.
    return 0.2f * std::min(sinceNote * 200, 1.0f) * std::exp(-9 * sinceNote) * std::sin(Tau * hertz * sinceNote);
}

// Packs one encoder's packets into Ogg pages. The serial tells the streams in a file apart, so
// each needs its own, and the file must outlive the stream.
class OggStream {
public:
    OggStream(std::ostream& file, int serial) : file_(file) { ogg_stream_init(&state_, serial); }
    ~OggStream() { ogg_stream_clear(&state_); }
    void Add(ogg_packet& packet) { ogg_stream_packetin(&state_, &packet); }
    void Flush() {
        // Flushing also writes out a page that isn't full, and ends when no packets are waiting.
        for (ogg_page page; ogg_stream_flush(&state_, &page);) {
            file_.write(reinterpret_cast<char*>(page.header), page.header_len);
            file_.write(reinterpret_cast<char*>(page.body), page.body_len);
        }
    }

private:
    std::ostream& file_;
    ogg_stream_state state_;
};

class PictureEncoder {
public:
    explicit PictureEncoder(std::ostream& file) : stream(file, 1) {
        th_info info;
        th_info_init(&info);
        info.frame_width = info.pic_width = Width;
        info.frame_height = info.pic_height = Height;
        info.fps_numerator = FramesPerSecond;
        info.fps_denominator = 1;
        info.pixel_fmt = TH_PF_420;
        info.quality = 56;
        context_ = th_encode_alloc(&info);
        int fastest = 2;
        th_encode_ctl(context_, TH_ENCCTL_SET_SPLEVEL, &fastest, sizeof fastest);
        th_comment comment;
        th_comment_init(&comment);
        for (ogg_packet packet; th_encode_flushheader(context_, &comment, &packet) > 0;) {
            stream.Add(packet);
            // Ogg wants the first header of each stream on a page of its own, ahead of other
            // pages. The remaining headers therefore wait until WriteClip has set up the sound
            // too.
            if (packet.b_o_s) stream.Flush();
        }
    }
    ~PictureEncoder() { th_encode_free(context_); }

    void Add(const Frame& frame, bool isLast) {
        std::vector<unsigned char> luma(Width * Height), blue(Width * Height / 4), red(Width * Height / 4);
        for (int y = 0; y < Height; y++)
            for (int x = 0; x < Width; x++) {
                const auto [r, g, b] = frame.pixels[y * Width + x];
                // Four pixels share one colour sample, and the last one written stays, the lower
                // right. At width 368, pixel 5, 3 goes to 1 * 184 + 2 = 186.
                const int chroma = y / 2 * (Width / 2) + x / 2;
                // Video range: black becomes 16 and white 235, while greys get 128 in both colour
                // planes. The extra 0.5 rounds, because the cast cuts off fractions.
                luma[y * Width + x] = static_cast<unsigned char>(16.5f + 0.257f * r + 0.504f * g + 0.098f * b);
                blue[chroma] = static_cast<unsigned char>(128.5f - 0.148f * r - 0.291f * g + 0.439f * b);
                red[chroma] = static_cast<unsigned char>(128.5f + 0.439f * r - 0.368f * g - 0.071f * b);
            }
        th_ycbcr_buffer planes = {{Width, Height, Width, luma.data()},
                                  {Width / 2, Height / 2, Width / 2, blue.data()},
                                  {Width / 2, Height / 2, Width / 2, red.data()}};
        th_encode_ycbcr_in(context_, planes);
        // `isLast` marks the end of the stream in the final packet, so it must be true for the
        // last frame alone.
        for (ogg_packet packet; th_encode_packetout(context_, isLast, &packet) > 0;) stream.Add(packet);
    }

    OggStream stream;

private:
    th_enc_ctx* context_;
};

class SoundEncoder {
public:
    explicit SoundEncoder(std::ostream& file) : stream(file, 2) {
        vorbis_info_init(&info_);
        vorbis_encode_init_vbr(&info_, 1, SampleRate, 0.3f);
        vorbis_analysis_init(&state_, &info_);
        vorbis_block_init(&state_, &block_);
        vorbis_comment comment;
        vorbis_comment_init(&comment);
        ogg_packet headers[3];
        vorbis_analysis_headerout(&state_, &comment, &headers[0], &headers[1], &headers[2]);
        for (ogg_packet& header : headers) {
            stream.Add(header);
            if (header.b_o_s) stream.Flush();
        }
    }
    // Taken down in reverse order of setup, since the block refers to the state and the state to
    // the info.
    ~SoundEncoder() {
        vorbis_block_clear(&block_);
        vorbis_dsp_clear(&state_);
        vorbis_info_clear(&info_);
    }

    void AddSecond(int second, bool isLast) {
        float* samples = vorbis_analysis_buffer(&state_, SampleRate)[0];
        // Tune depends on nothing but the time, so seconds computed separately join smoothly.
        for (int i = 0; i < SampleRate; i++) samples[i] = Tune(second + static_cast<float>(i) / SampleRate);
        vorbis_analysis_wrote(&state_, SampleRate);
        // Writing zero samples tells Vorbis that the sound ends, so that it encodes the rest and
        // marks the last packet.
        if (isLast) vorbis_analysis_wrote(&state_, 0);
        // Samples that don't fill a block yet stay in the state until the next second.
        while (vorbis_analysis_blockout(&state_, &block_) == 1) {
            vorbis_analysis(&block_, nullptr);
            vorbis_bitrate_addblock(&block_);
            for (ogg_packet packet; vorbis_bitrate_flushpacket(&state_, &packet);) stream.Add(packet);
        }
    }

    OggStream stream;

private:
    vorbis_info info_;
    vorbis_dsp_state state_;
    vorbis_block block_;
};

// Needs at least one second, as the end of both streams is marked in the last one.
bool WriteClip(const std::filesystem::path& path, int seconds, void (*draw)(Frame&, float)) {
    std::ofstream file(path, std::ios::binary);
    PictureEncoder pictures(file);
    SoundEncoder sound(file);
    // Reused for the whole clip: each draw function begins with Sky, which paints over every
    // pixel.
    Frame frame;
    const auto flush = [&] {
        pictures.stream.Flush();
        sound.stream.Flush();
    };
    // Both first pages are out by now, so the other headers can follow, and the pictures and
    // sounds begin on fresh pages.
    flush();
    for (int second = 0; second < seconds; second++) {
        const bool isLast = second + 1 == seconds;
        for (int i = 0; i < FramesPerSecond; i++) {
            draw(frame, second + static_cast<float>(i) / FramesPerSecond);
            pictures.Add(frame, isLast && i + 1 == FramesPerSecond);
        }
        sound.AddSecond(second, isLast);
        // Flushing every second interleaves pictures and sound, so a player finds both close
        // together.
        flush();
    }
    // A stream keeps its error state, so this one check also covers a file that couldn't be opened
    // and earlier failed writes.
    return file.flush().good();
}

} // namespace

int main(int argc, char** argv) {
    if (argc != 2 || argv[1][0] == '-') {
        std::cerr << "usage: clips FOLDER\n";
        return 2;
    }
    const std::filesystem::path folder = argv[1];
    std::filesystem::create_directories(folder);
    if (WriteClip(folder / "Video_Nodford.ogv", 8, DrawStory) &&
        WriteClip(folder / "Advert_Sheep.ogv", 5, DrawAdvert)) {
        // Safe to change here, as the frames and encoders of the finished clips are gone. The
        // clips below are 656 by 368.
        std::swap(Width, Height); // the remaining clips are shown in windows
        if (WriteClip(folder / "skill_stone.ogv", 6, DrawStones) &&
            WriteClip(folder / "Hero_Moss_1.ogv", 4, DrawHammer) &&
            WriteClip(folder / "Hero_Moss_2.ogv", 5, DrawFlowers))
            return 0;
    }
    std::cerr << "The clips can't be written to " << folder << "\n";
    return 1;
}
