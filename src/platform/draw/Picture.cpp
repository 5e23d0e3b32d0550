/*
 * Turns PNG and JPEG files into pictures and back through SDL_image, and answers questions about
 * the pixels. Decode first walks the structure of the file to learn its claimed size, and lets the
 * library at the bytes only if that passes. Encoding goes the other way, from a surface laid over
 * the pixels into a string. Touch raises a version number, and ChangedSince, IsOpaque and Grey go
 * by that number alone to tell whether earlier results still hold.
 */
#include "platform/draw/Picture.h"

#include "base/EngineLog.h"
#include "base/Files.h"

#include <SDL2/SDL_image.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <functional>
#include <memory>
#include <new>

namespace platform {

using base::EngineLog;
using base::Make;

namespace {

struct Free {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, Free>;

// The pixels of the largest screens, and the longest side. A small file can claim more than the memory holds.
constexpr int64_t MostPixels = 7680 * 4320;
constexpr int64_t LargestSide = 8192;

// Clear pixels are zero, and the system hands out such memory only as it is written to: a new page of an atlas costs
// nothing.
Color* Allocate(int width, int height, Color fill) {
    const size_t count = static_cast<size_t>(width) * static_cast<size_t>(height);
    // An empty picture asks for one element, since calloc may return null for none, which the next
    // line would take for a lack of memory.
    auto* pixels = static_cast<Color*>(std::calloc(std::max<size_t>(count, 1), sizeof(Color)));
    if (!pixels) throw std::bad_alloc();
    if (fill != Color::Clear()) std::fill_n(pixels, count, fill);
    return pixels;
}

// A view of the picture's own pixels.
Surface Wrap(const Picture& picture) {
    // The surface neither copies nor frees the pixels, so the picture must outlive it. SDL takes a
    // pointer to mutable data, hence the cast.
    return Surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<Color*>(picture.Row(0)), picture.Width(),
                                                      picture.Height(), 32, picture.Width() * 4,
                                                      SDL_PIXELFORMAT_RGBA32));
}

// Reads big-endian numbers, and nothing behind the end of the data.
struct Reader {
    std::string_view bytes;
    size_t at = 0;

    // `at` must not pass the end, or the unsigned difference would wrap to a huge number.
    bool Has(size_t count) const { return bytes.size() - at >= count; }
    // Doesn't check the end itself, so callers ask Has first. The bytes 00 00 01 00 give 256; the
    // cast keeps bytes above 0x7F from turning negative.
    int64_t Number(size_t length) {
        int64_t number = 0;
        for (; length > 0; length--) number = number << 8 | static_cast<uint8_t>(bytes[at++]);
        return number;
    }
};

// The library function for a file, and the size its header claims, known before anything is
// decoded.
struct Format {
    SDL_Surface* (*read)(SDL_RWops*);
    int64_t width;
    int64_t height;
};

constexpr std::string_view PngSignature = "\x89PNG\r\n\x1A\n";
constexpr std::string_view JpegSignature = "\xFF\xD8\xFF";

// The library waits for ever for the rest of a PNG that is cut off, so all chunks must be there.
std::optional<Format> PngFormat(Reader reader) {
    reader.at = PngSignature.size();
    std::optional<Format> format;
    // The smallest chunk takes 12 bytes: four each for length, type and checksum.
    while (reader.Has(12)) {
        const int64_t length = reader.Number(4);
        const std::string_view type = reader.bytes.substr(reader.at, 4);
        reader.at += 4;
        if (!reader.Has(static_cast<size_t>(length) + 4)) return std::nullopt;
        // The first chunk must be the header with its 13 bytes. A copy of the reader takes the
        // size from it, so that `reader` still stands at the start of the data when the chunk is
        // skipped below.
        if (!format) {
            if (type != "IHDR" || length != 13) return std::nullopt;
            Reader size = reader;
            format.emplace();
            *format = {IMG_LoadPNG_RW, size.Number(4), size.Number(4)};
        }
        if (type == "IEND") return format;
        reader.at += static_cast<size_t>(length) + 4; // with the checksum
    }
    return std::nullopt;
}

// Each scan of a JPEG goes over the whole picture again, and thousands of them fit into a small file. Compressed data
// never has the two bytes that begin one.
bool HasTooManyScans(std::string_view jpeg) {
    constexpr int MostScans = 100; // encoders make about ten
    int scans = 0;
    // Steps over both bytes of a match. 100 scans still pass, 101 don't.
    for (size_t at = 0; (at = jpeg.find("\xFF\xDA", at)) != jpeg.npos; at += 2) scans++;
    return scans > MostScans;
}

// Walks from marker to marker until a frame header gives the size. A file without one is refused.
std::optional<Format> JpegFormat(Reader reader) {
    if (HasTooManyScans(reader.bytes)) return std::nullopt;
    // Skips only the two bytes of the start marker; the third byte of the signature already
    // belongs to the next marker.
    reader.at = 2;
    while (reader.Has(4)) {
        if (reader.Number(1) != 0xFF) return std::nullopt;
        // Any number of 0xFF bytes may stand before a marker. Asking for three bytes each time
        // leaves two for the length that is read below.
        int64_t marker = 0xFF;
        while (marker == 0xFF && reader.Has(3)) marker = reader.Number(1);
        // The library skips these without a length. A frame could hide behind one that is made up.
        if (marker == 0) return std::nullopt;
        if (marker == 0x01 || (marker >= 0xD0 && marker <= 0xD7)) continue;
        const int64_t length = reader.Number(2);
        // The length counts its own two bytes: a segment of length 16 has 14 more to skip, and
        // less than 2 is impossible.
        if (length < 2 || !reader.Has(static_cast<size_t>(length) - 2)) return std::nullopt;
        // 0xC4, 0xC8 and 0xCC lie in the range of the frame markers but don't begin a frame.
        const bool isFrame = marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
        if (!isFrame) {
            reader.at += static_cast<size_t>(length) - 2;
            continue;
        }
        if (length < 8) return std::nullopt;
        reader.at++; // bits of a sample
        // The file has the height before the width, so it is read in a statement of its own.
        const int64_t height = reader.Number(2);
        return Format{IMG_LoadJPG_RW, reader.Number(2), height};
    }
    return std::nullopt;
}

// Only these two: the library's readers of rarer formats write outside their memory when a file is damaged.
std::optional<Format> FormatOf(std::string_view bytes) {
    if (bytes.starts_with(PngSignature)) return PngFormat({bytes});
    if (bytes.starts_with(JpegSignature)) return JpegFormat({bytes});
    return std::nullopt;
}

// Collects what an encoder writes.
struct Sink {
    std::string bytes;
    size_t at = 0;

    static Sink& Of(SDL_RWops* ops) { return *static_cast<Sink*>(ops->hidden.unknown.data1); }
    static Sint64 Size(SDL_RWops* ops) { return static_cast<Sint64>(Of(ops).bytes.size()); }
    // The position may go beyond the end, and Write then fills the gap with zeros. A position
    // before the start is refused.
    static Sint64 Seek(SDL_RWops* ops, Sint64 offset, int from) {
        Sink& sink = Of(ops);
        const Sint64 start = from == RW_SEEK_SET ? 0 : from == RW_SEEK_CUR ? static_cast<Sint64>(sink.at) : Size(ops);
        if (start + offset < 0) return -1;
        sink.at = static_cast<size_t>(start + offset);
        return start + offset;
    }
    static size_t Read(SDL_RWops*, void*, size_t, size_t) { return 0; }
    static size_t Write(SDL_RWops* ops, const void* data, size_t size, size_t count) {
        Sink& sink = Of(ops);
        const size_t length = size * count;
        // Grows only for the part beyond the end, so that an encoder can go back and overwrite
        // earlier bytes. Writing 5 bytes at 10 needs a size of 15.
        if (sink.bytes.size() < sink.at + length) sink.bytes.resize(sink.at + length);
        std::memcpy(sink.bytes.data() + sink.at, data, length);
        sink.at += length;
        return count;
    }
    // Frees the SDL structure only. The sink belongs to Encoded, which still needs its bytes.
    static int Close(SDL_RWops* ops) {
        SDL_FreeRW(ops);
        return 0;
    }
};

template <class Encode>
std::string Encoded(const Picture& picture, Encode encode) {
    Sink sink;
    SDL_RWops* ops = SDL_AllocRW();
    ops->type = SDL_RWOPS_UNKNOWN;
    ops->size = Sink::Size;
    ops->seek = Sink::Seek;
    ops->read = Sink::Read;
    ops->write = Sink::Write;
    ops->close = Sink::Close;
    // Sink::Of finds the sink again through this pointer.
    ops->hidden.unknown.data1 = &sink;
    if (encode(Wrap(picture).get(), ops) != 0)
        EngineLog::Error(std::string("A picture can't be encoded: ") + SDL_GetError());
    return std::move(sink.bytes);
}

} // namespace

// The memory comes from calloc, so it goes back through free and not delete.
Picture::Picture(int width, int height, Color fill)
    : width_(width), height_(height), pixels_(Allocate(width, height, fill), &std::free) {}

Ref<Picture> Picture::Decode(std::string_view bytes, std::string_view name) {
    const auto refuse = [&](std::string_view why) {
        EngineLog::Error("The picture " + std::string(name) + " can't be read: " + std::string(why));
        return nullptr;
    };
    const std::optional<Format> format = FormatOf(bytes);
    if (!format) return refuse("it is no sound PNG or JPEG file");
    // The sides are checked first, which also keeps the product small. 8192 x 4000 passes with
    // 32,768,000 pixels; 8192 x 8192 is refused for its 67,108,864.
    if (std::max(format->width, format->height) > LargestSide || format->width * format->height > MostPixels)
        return refuse("it is too large");
    const std::unique_ptr<SDL_RWops, int (*)(SDL_RWops*)> source(
        SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), &SDL_RWclose);
    const Surface read(format->read(source.get()));
    // Files come as grey, with a palette or without alpha; the conversion brings them all to the
    // four bytes of a Color.
    const Surface surface(read ? SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr);
    if (!surface) return refuse(SDL_GetError());
    auto picture = Make<Picture>(surface->w, surface->h);
    // Goes row by row because a surface may have padding at the end of its rows, which the picture
    // doesn't have.
    for (int y = 0; y < surface->h; y++)
        std::memcpy(picture->Row(y),
                    static_cast<const char*>(surface->pixels) + static_cast<ptrdiff_t>(y) * surface->pitch,
                    static_cast<size_t>(surface->w) * sizeof(Color));
    return picture;
}

Ref<Picture> Picture::Load(const std::filesystem::path& file) {
    const auto bytes = base::ReadFile(file);
    if (bytes) return Decode(*bytes, file.string());
    EngineLog::Error("The picture " + file.string() + " is missing.");
    return nullptr;
}

// The 1 tells the library to close `to` when it is done, which ends in Sink::Close.
std::string Picture::EncodePng() const {
    return Encoded(*this, [](SDL_Surface* surface, SDL_RWops* to) { return IMG_SavePNG_RW(surface, to, 1); });
}

std::string Picture::EncodeJpeg(int quality) const {
    return Encoded(*this,
                   [quality](SDL_Surface* surface, SDL_RWops* to) { return IMG_SaveJPG_RW(surface, to, 1, quality); });
}

// changes_ is a ring: each version overwrites the oldest entry. With four entries, version 5 would
// take the place of version 1.
void Picture::Touch(int top, int bottom) {
    version_++;
    changes_[version_ % changes_.size()] = {top, bottom};
}

// Returns one span around all changes: rows 10 to 20 and 50 to 60 give 10 to 60. If the ring no
// longer reaches back to `version`, that is the whole picture. Without changes, top is height_ and
// bottom 0, which means no rows.
Picture::Rows Picture::ChangedSince(uint32_t version) const {
    if (version_ - version > changes_.size()) return {0, height_};
    Rows rows{height_, 0};
    for (uint32_t i = version + 1; i != version_ + 1; i++) {
        const Rows& change = changes_[i % changes_.size()];
        rows = {std::min(rows.top, change.top), std::max(rows.bottom, change.bottom)};
    }
    return rows;
}

bool Picture::IsOpaque() {
    // Notes the current version and compares the one noted before, so the pixels are scanned at
    // most once per version.
    if (std::exchange(opaqueVersion_, version_) == version_) return isOpaque_;
    const size_t count = static_cast<size_t>(width_) * static_cast<size_t>(height_);
    isOpaque_ = std::all_of(pixels_.get(), pixels_.get() + count, [](Color pixel) { return pixel.a == 255; });
    return isOpaque_;
}

// Keeps the grey copy until the version changes. Then it makes a new picture instead of painting
// over the old one, which others may still hold.
Ref<Picture> Picture::Grey() {
    if (grey_ && greyVersion_ == version_) return grey_;
    grey_ = Make<Picture>(width_, height_);
    greyVersion_ = version_;
    for (int y = 0; y < height_; y++) std::transform(Row(y), Row(y) + width_, grey_->Row(y), std::mem_fn(&Color::Grey));
    return grey_;
}

// The area may reach over the edges; only the part inside is copied. With x = -2 and a width of 5,
// columns 2 to 4 receive the source columns 0 to 2, if the picture is that wide.
Ref<Picture> Picture::Cut(int x, int y, int width, int height) const {
    auto part = Make<Picture>(width, height);
    for (int row = std::max(0, -y); row < std::min(height, height_ - y); row++)
        for (int column = std::max(0, -x); column < std::min(width, width_ - x); column++)
            part->Row(row)[column] = Row(y + row)[x + column];
    return part;
}

} // namespace platform
