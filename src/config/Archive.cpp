/*
 * Converts between a zip archive in memory and a map of tables. Reading has two phases: one thread
 * walks the directory and copies the packed bytes of the wanted entries out of the library, then
 * the entries are unpacked in parallel without the zip handle. Sizes are checked against budgets
 * that shrink with each entry, before memory is allocated for it. Writing lets the library build
 * the archive in a memory source that outlives the handle, and then reads that source back.
 */
#include "config/Archive.h"

#include "base/Exceptions.h"
#include "config/Parallel.h"
#include "config/ZipHandles.h"

#include <strings.h>
#include <zlib.h>

#include <algorithm>
#include <memory>
#include <new>

namespace config {

namespace {

// Ten times the size of all tables. Larger archives are rejected.
constexpr uint64_t LargestContent = 1024 * 1024 * 1024;
// The highest compression ratio of deflate. Entries that claim more are rejected before memory is allocated.
constexpr uint64_t BestPacking = 1032;

[[noreturn]] void Fail(const std::string& what) {
    throw base::IOException("the configuration archive can't be " + what);
}

// The archive's bytes aren't copied, so they must outlive the returned handle.
Zip Open(std::string_view archive) {
    if (archive.empty()) Fail("opened: it is empty"); // the library would accept it as an archive without entries
    zip_error_t error;
    zip_error_init(&error);
    ZipSource source(zip_source_buffer_create(archive.data(), archive.size(), 0, &error));
    Zip zip(source ? zip_open_from_source(source.get(), ZIP_RDONLY, &error) : nullptr);
    // The text belongs to the error object, so it is copied before that is cleaned up.
    const std::string why = zip ? "" : zip_error_strerror(&error);
    zip_error_fini(&error);
    if (!zip) Fail("opened: " + why);
    (void)source.release(); // now owned by the archive
    return zip;
}

// What is kept of an entry between the two phases. `content` points into the result map and stays
// null until ReadArchive has collected all entries.
struct Entry {
    std::string name;
    std::string packed;
    uint16_t method;
    uint64_t size;
    uint32_t checksum;
    std::string* content;
};

Entry Read(zip_t* zip, const zip_stat_t& stat) {
    Entry entry{stat.name, std::string(stat.comp_size, '\0'), stat.comp_method, stat.size, stat.crc, nullptr};
    // This flag gives the raw bytes, so the library neither inflates them nor compares the
    // checksum. Unpack does both.
    const ZipFile file(zip_fopen_index(zip, stat.index, ZIP_FL_COMPRESSED));
    if (!file || zip_fread(file.get(), entry.packed.data(), stat.comp_size) != static_cast<int64_t>(stat.comp_size))
        Fail("read: " + entry.name + " is cut");
    return entry;
}

// Runs on several threads, each with its own entry. A method other than the two below leaves
// `isWhole` false and is reported as damage.
void Unpack(Entry& entry) {
    bool isWhole = false;
    if (entry.method == ZIP_CM_STORE) {
        *entry.content = std::move(entry.packed);
        isWhole = entry.content->size() == entry.size;
    } else if (entry.method == ZIP_CM_DEFLATE) {
        entry.content->resize(entry.size);
        z_stream stream = {};
        stream.next_in = reinterpret_cast<Bytef*>(entry.packed.data());
        stream.avail_in = static_cast<uInt>(entry.packed.size());
        stream.next_out = reinterpret_cast<Bytef*>(entry.content->data());
        // Fits, because ReadArchive allows no more than 1 GiB for all entries together.
        stream.avail_out = static_cast<uInt>(entry.size);
        // Zip entries contain deflate data without the zlib header, which a negative window size
        // announces.
        constexpr int bareStream = -MAX_WBITS;
        if (inflateInit2(&stream, bareStream) != Z_OK) throw std::bad_alloc();
        // The output buffer has exactly the claimed size: a longer stream can't reach its end, and
        // a shorter one fails the comparison.
        isWhole = inflate(&stream, Z_FINISH) == Z_STREAM_END && stream.total_out == entry.size;
        inflateEnd(&stream);
        entry.packed = {};
    }
    const auto* bytes = reinterpret_cast<const Bytef*>(entry.content->data());
    if (!isWhole || crc32(0, bytes, static_cast<uInt>(entry.content->size())) != entry.checksum)
        Fail("unpacked: " + entry.name + " is damaged");
}

} // namespace

Config::TableMap ReadArchive(std::string_view archive) {
    constexpr std::string_view ending = ".bytes";
    Config::TableMap tables;
    std::map<std::string, Entry> entries;
    const Zip zip = Open(archive);
    uint64_t packedLeft = archive.size(), unpackedLeft = LargestContent;
    for (int64_t i = 0; i < zip_get_num_entries(zip.get(), 0); i++) {
        zip_stat_t stat;
        if (zip_stat_index(zip.get(), static_cast<uint64_t>(i), 0, &stat) != 0)
            Fail(std::string("read: ") + zip_strerror(zip.get()));
        std::string_view name = stat.name;
        if (name.size() < ending.size() || strcasecmp(name.data() + name.size() - ending.size(), ending.data()) != 0)
            continue;
        name.remove_suffix(ending.size());
        // Without a folder the search returns npos, and npos + 1 is 0, so nothing is removed.
        // "a/b\Role.BYTES" becomes "Role".
        name.remove_prefix(name.find_last_of("/\\") + 1);
        // An entry that claims 10320 bytes from 9 packed ones is refused, as 10320 / 1032 = 10.
        // Checking first also keeps the subtractions below from wrapping.
        if (stat.comp_size > packedLeft || stat.size > unpackedLeft || stat.size / BestPacking > stat.comp_size)
            Fail(std::string("unpacked: ") + stat.name + " is far too large");
        packedLeft -= stat.comp_size;
        unpackedLeft -= stat.size;
        // If a key occurs twice, the later entry wins.
        entries.insert_or_assign(std::string(name), Read(zip.get(), stat));
    }

    std::vector<Entry*> work;
    for (auto& [key, entry] : entries) {
        // All keys are added here, before the threads start. Map nodes don't move, so the pointers
        // stay valid.
        entry.content = &tables[key];
        work.push_back(&entry);
    }
    std::sort(work.begin(), work.end(), [](const Entry* a, const Entry* b) { return a->size > b->size; });
    ForEachInParallel(work.size(), [&](size_t i) { Unpack(*work[i]); });
    return tables;
}

// The map's order and a fixed time stamp keep the result independent of when it is written.
std::string WriteArchive(const Config::TableMap& tables) {
    // The library doesn't write empty archives, so return the end record with an entry count of 0.
    if (tables.empty()) return "PK\x05\x06" + std::string(18, '\0');

    zip_error_t error;
    zip_error_init(&error);
    const ZipSource source(zip_source_buffer_create(nullptr, 0, 0, &error));
    if (!source) Fail("written");
    // Closing the archive gives up one reference to the source. This second one keeps the written
    // bytes readable.
    zip_source_keep(source.get());
    Zip zip(zip_open_from_source(source.get(), ZIP_TRUNCATE, &error));
    if (!zip) Fail(std::string("written: ") + zip_error_strerror(&error));
    for (const auto& [key, bytes] : tables) {
        // The bytes aren't copied; `tables` must stay unchanged until zip_close has packed them.
        zip_source_t* content = zip_source_buffer(zip.get(), bytes.data(), bytes.size(), 0);
        const int64_t index = zip_file_add(zip.get(), (key + ".bytes").c_str(), content, ZIP_FL_ENC_UTF_8);
        // A DOS date has the day in the low 5 bits, then the month, then the years since 1980: 1
        // << 5 | 1 is January 1.
        constexpr uint16_t midnight = 0, newYear1980 = 1 << 5 | 1;
        if (index < 0 || zip_file_set_dostime(zip.get(), static_cast<uint64_t>(index), midnight, newYear1980, 0) != 0)
            Fail(std::string("written: ") + zip_strerror(zip.get()));
    }
    // Success frees the handle, hence the release below. After a failure it still exists and can
    // give the reason.
    if (zip_close(zip.get()) != 0) Fail(std::string("written: ") + zip_strerror(zip.get()));
    (void)zip.release();

    zip_stat_t stat;
    zip_source_stat(source.get(), &stat);
    std::string archive(stat.size, '\0');
    if (zip_source_open(source.get()) != 0 ||
        zip_source_read(source.get(), archive.data(), archive.size()) != static_cast<int64_t>(archive.size()))
        Fail("written");
    zip_source_close(source.get());
    return archive;
}

} // namespace config
