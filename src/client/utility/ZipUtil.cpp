/*
 * Packs files and bytes into zip archives in memory and unpacks them, and does the same for single
 * LZMA streams. Writing a zip goes through Pack and reading one through Unpack, while both
 * directions of LZMA use Coder once its stream is set up. With compressTwice an entry holds an
 * LZMA stream, so its content must go through DecompressLzma after unzipping. Library failures and
 * oversized content throw IOException by way of Fail; unsuitable arguments throw
 * ArgumentException. No state is kept between calls.
 */
#include "client/utility/ZipUtil.h"

#include "base/Exceptions.h"
#include "base/Files.h"
#include "config/ZipHandles.h"

#include <lzma.h>

#include <fstream>
#include <memory>

namespace client::ZipUtil {

using config::Zip;
using config::ZipFile;
using config::ZipSource;

namespace {

constexpr std::string_view ZipMagic("PK\3\4", 4);
// The 18 bytes after the signature are zero, so the record counts no entries.
constexpr char EmptyZip[22] = "PK\5\6"; // only the end-of-directory record
// Literal context 3, literal position 0, position 2; and the dictionary's 4 MiB.
constexpr std::string_view LzmaMagic("\x5D\0\0\x40\0", 5);
// 13 bytes: five of LzmaMagic and eight for the length of the content.
constexpr size_t LzmaHeader = LzmaMagic.size() + sizeof(int64_t);

[[noreturn]] void Fail(const std::string& what) {
    throw base::IOException(what);
}

struct Entry {
    std::string name;
    std::string bytes;
};

std::string ReadAll(zip_source_t* source) {
    zip_stat_t stat;
    if (zip_source_stat(source, &stat) != 0 || zip_source_open(source) != 0) Fail("the zip archive can't be read back");
    std::string bytes(stat.size, '\0');
    // One read has to deliver everything; a shorter count is a failure. The source is closed
    // before that is reported, so it doesn't stay open.
    const bool isWhole = zip_source_read(source, bytes.data(), bytes.size()) == static_cast<int64_t>(bytes.size());
    zip_source_close(source);
    if (!isWhole) Fail("the zip archive can't be read back");
    return bytes;
}

std::string Pack(const std::vector<Entry>& entries, uint32_t level, const std::string& password) {
    if (entries.empty()) return std::string(EmptyZip, sizeof EmptyZip); // the library can't write an empty archive
    zip_error_t error;
    zip_error_init(&error);
    const ZipSource buffer(zip_source_buffer_create(nullptr, 0, 0, &error));
    if (!buffer) Fail("no memory for a zip archive");
    // The archive takes over one reference when it is opened. This second one keeps the written
    // bytes readable after zip_close.
    zip_source_keep(buffer.get());
    Zip zip(zip_open_from_source(buffer.get(), ZIP_TRUNCATE, &error));
    if (!zip) Fail(std::string("the zip archive can't be written: ") + zip_error_strerror(&error));
    const auto check = [&](bool isDone) {
        if (!isDone) Fail(std::string("the zip archive can't be written: ") + zip_strerror(zip.get()));
    };
    for (const Entry& entry : entries) {
        // The bytes aren't copied, and the library reads them as late as zip_close, so `entries`
        // must stay unchanged until then.
        zip_source_t* content = zip_source_buffer(zip.get(), entry.bytes.data(), entry.bytes.size(), 0);
        // Files from different folders can share a name, which zip_file_add would refuse. A second
        // "a.txt" becomes "_a.txt" and a third "__a.txt".
        std::string name = entry.name;
        while (zip_name_locate(zip.get(), name.c_str(), 0) >= 0) name.insert(name.begin(), '_');
        const int64_t index = zip_file_add(zip.get(), name.c_str(), content, ZIP_FL_ENC_UTF_8);
        check(index >= 0);
        const auto at = static_cast<uint64_t>(index);
        check(zip_set_file_compression(zip.get(), at, ZIP_CM_DEFLATE, level) == 0);
        if (!password.empty()) check(zip_file_set_encryption(zip.get(), at, ZIP_EM_TRAD_PKWARE, password.c_str()) == 0);
    }
    // This does the compressing and writes into `buffer`. Success also frees the archive, so the
    // handle must let go of it without freeing it again; after a failure it still owns it.
    check(zip_close(zip.get()) == 0);
    (void)zip.release();
    return ReadAll(buffer.get());
}

Entry EntryOf(const std::filesystem::path& file) {
    auto bytes = base::ReadFile(file);
    if (!bytes) Fail("the file " + file.string() + " can't be read");
    // The folder is left out, so the archive is flat.
    return {file.filename().string(), std::move(*bytes)};
}

// Unpacks at most `most` entries, in order.
std::vector<std::string> Unpack(std::string_view archive, int64_t most) {
    zip_error_t error;
    zip_error_init(&error);
    // The library reads straight from the caller's bytes, which must outlive `zip`. If opening
    // fails, the source still belongs to this function and is freed by its handle.
    ZipSource source(zip_source_buffer_create(archive.data(), archive.size(), 0, &error));
    const Zip zip(source ? zip_open_from_source(source.get(), ZIP_RDONLY, &error) : nullptr);
    if (!zip) Fail(std::string("the zip archive can't be opened: ") + zip_error_strerror(&error));
    (void)source.release(); // now owned by the archive

    std::vector<std::string> contents;
    // Counts over all entries together, so many small ones can reach the limit too.
    size_t total = 0;
    for (int64_t i = 0; i < std::min(most, zip_get_num_entries(zip.get(), 0)); i++) {
        const ZipFile file(zip_fopen_index(zip.get(), static_cast<uint64_t>(i), 0));
        if (!file) Fail(std::string("an entry of the zip archive can't be read: ") + zip_strerror(zip.get()));
        std::string& content = contents.emplace_back();
        char part[1 << 16];
        for (int64_t count; (count = zip_fread(file.get(), part, sizeof part)) != 0;) {
            if (count < 0) Fail("an entry of the zip archive is damaged");
            // Counts the bytes that really come out, not the sizes stated in the archive, and
            // stops before they are appended.
            if ((total += static_cast<size_t>(count)) > LargestContent) Fail("the zip archive is far too large");
            content.append(part, static_cast<size_t>(count));
        }
    }
    return contents;
}

// Holds one liblzma stream for one run. An encoder or decoder must be set up on the stream before
// Run is called.
struct Coder {
    lzma_stream stream = LZMA_STREAM_INIT;
    // Frees the codec's memory also when Fail throws.
    ~Coder() { lzma_end(&stream); }

    // Processes the whole input; the output is limited to `largest` bytes.
    std::string Run(std::string_view input, size_t largest) {
        std::string output;
        stream.next_in = reinterpret_cast<const uint8_t*>(input.data());
        stream.avail_in = input.size();
        while (true) {
            uint8_t part[1 << 16];
            stream.next_out = part;
            stream.avail_out = sizeof part;
            // The whole input is there from the start, hence LZMA_FINISH in the first call.
            // Further calls fetch the output in parts of 64 KiB.
            const lzma_ret result = lzma_code(&stream, LZMA_FINISH);
            // Appended before the result is looked at, because the last bytes arrive together with
            // LZMA_STREAM_END.
            output.append(reinterpret_cast<const char*>(part), sizeof part - stream.avail_out);
            if (result == LZMA_STREAM_END) return output;
            // Input that breaks off ends here as well: the library can't go on and reports
            // LZMA_BUF_ERROR. The size is tested after appending, so the output passes the limit
            // by one part at most.
            if (result != LZMA_OK || output.size() > largest) Fail("the LZMA data are damaged");
        }
    }
};

} // namespace

void ZipFiles(const std::filesystem::path& zip, std::span<const std::filesystem::path> files,
              const std::string& password) {
    // The archive is complete in memory before the target is written, so an unreadable input file
    // leaves the target untouched.
    base::WriteFile(zip, ZipFilesToStream(files, false, password));
}

std::string ZipFilesToStream(std::span<const std::filesystem::path> files, bool compressTwice,
                             const std::string& password) {
    std::vector<Entry> entries;
    for (const auto& file : files) {
        Entry& entry = entries.emplace_back(EntryOf(file));
        if (!compressTwice) continue;
        const std::string extension = file.extension().string();
        // An empty extension would match at every position, and the loop below would never end.
        if (extension.empty()) throw base::ArgumentException("the file " + entry.name + " has no extension to replace");
        constexpr std::string_view packed = ".lzma";
        // Moving past the inserted text keeps the loop finite for an extension such as ".l", which
        // ".lzma" itself contains.
        for (size_t at = 0; (at = entry.name.find(extension, at)) != std::string::npos; at += packed.size())
            entry.name.replace(at, extension.size(), packed);
        entry.bytes = CompressLzma(entry.bytes);
    }
    return Pack(entries, 6, password);
}

std::string ZipEntry(const std::string& name, std::string_view bytes) {
    // Level 9 is the strongest and slowest of deflate.
    return Pack({{name, std::string(bytes)}}, 9, {});
}

std::string CompressData(std::string_view bytes) {
    // Level 3 favours speed over size. The name is arbitrary, because DecompressData takes the
    // first entry whatever it is called.
    return Pack({{"entry", std::string(bytes)}}, 3, {});
}

std::optional<std::string> DecompressData(std::string_view zip) {
    std::vector<std::string> contents = Unpack(zip, 1);
    // An archive without entries gives nullopt, while an empty entry gives an empty string.
    return contents.empty() ? std::nullopt : std::optional(std::move(contents[0]));
}

std::vector<std::string> UnzipToByteArray(std::string_view zip) {
    return Unpack(zip, INT64_MAX);
}

std::string CompressLzma(std::string_view bytes) {
    lzma_options_lzma options;
    // The preset fills in all options, so it has to come before the changes below.
    lzma_lzma_preset(&options, LZMA_PRESET_DEFAULT);
    // The options must agree with LzmaMagic: (2 * 5 + 0) * 9 + 3 = 93 = 0x5D for the preset's
    // contexts and positions, and 4 << 20 = 0x400000 for the dictionary, lowest byte first.
    options.dict_size = 4 << 20;
    options.ext_flags = 0; // no end marker: the header has the length
    lzma_set_ext_size(options, bytes.size());
    const lzma_filter filters[] = {{LZMA_FILTER_LZMA1EXT, &options}, {LZMA_VLI_UNKNOWN, nullptr}};
    Coder coder;
    if (lzma_raw_encoder(&coder.stream, filters) != LZMA_OK) Fail("no LZMA encoder");
    // The raw encoder writes no header, so it is put together here.
    std::string packed(LzmaMagic);
    // Lowest byte first: a length of 300 becomes 2C 01 and six zero bytes.
    for (size_t i = 0; i < sizeof(int64_t); i++) packed += static_cast<char>(bytes.size() >> (8 * i));
    return packed + coder.Run(bytes, SIZE_MAX);
}

std::string DecompressLzma(std::string_view lzma) {
    // Makes sure that the eight bytes of the length can be read below.
    if (lzma.size() < LzmaHeader) Fail("the LZMA data are cut");
    uint64_t length = 0;
    for (size_t i = 0; i < sizeof length; i++)
        length |= static_cast<uint64_t>(static_cast<uint8_t>(lzma[LzmaMagic.size() + i])) << (8 * i);
    // Refuses a large stated length before any decoding. The number isn't used further, as the
    // decoder reads the header again itself.
    if (length > LargestContent) Fail("the LZMA data claim to be far too large");
    Coder coder;
    // Here the limit is for the decoder's memory; in Run it is for the output.
    if (lzma_alone_decoder(&coder.stream, LargestContent) != LZMA_OK) Fail("no LZMA decoder");
    return coder.Run(lzma, LargestContent);
}

bool IsZipFile(const std::filesystem::path& file) {
    std::ifstream stream(file, std::ios::binary);
    if (!stream) Fail("the file " + file.string() + " can't be read");
    // A file with fewer than four bytes leaves zeros here and gives false, whereas the overload
    // for bytes throws.
    char bytes[ZipMagic.size()] = {};
    stream.read(bytes, sizeof bytes);
    return std::string_view(bytes, sizeof bytes) == ZipMagic;
}

bool IsZipFile(std::string_view bytes) {
    if (bytes.size() < ZipMagic.size())
        throw base::ArgumentException("too few bytes to tell whether it is a zip archive");
    // An archive without entries starts with the bytes of EmptyZip, so the answer for it is false.
    return bytes.starts_with(ZipMagic);
}

bool IsLzmaFile(std::string_view bytes) {
    if (bytes.size() < LzmaMagic.size()) throw base::ArgumentException("too few bytes to tell whether it is LZMA");
    // Recognizes the settings that CompressLzma writes. A stream with another dictionary size
    // gives false, although DecompressLzma doesn't ask for these settings.
    return bytes.starts_with(LzmaMagic);
}

} // namespace client::ZipUtil
