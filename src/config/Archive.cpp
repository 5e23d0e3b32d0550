#include "config/Archive.h"

#include "base/Exceptions.h"
#include "config/Parallel.h"

#include <strings.h>
#include <zip.h>

#include <algorithm>
#include <memory>

namespace config {

namespace {

// All tables together are a tenth of this; an archive that unpacks to more is no configuration.
constexpr uint64_t LargestContent = 1024 * 1024 * 1024;

struct Discard {
    void operator()(zip_t* zip) const { zip_discard(zip); }
    void operator()(zip_source_t* source) const { zip_source_free(source); }
    void operator()(zip_file_t* file) const { zip_fclose(file); }
};
using Zip = std::unique_ptr<zip_t, Discard>;
using Source = std::unique_ptr<zip_source_t, Discard>;

[[noreturn]] void Fail(const std::string& what) {
    throw base::IOException("the configuration archive can't be " + what);
}

Zip Open(std::string_view archive) {
    zip_error_t error;
    zip_error_init(&error);
    Source source(zip_source_buffer_create(archive.data(), archive.size(), 0, &error));
    Zip zip(source ? zip_open_from_source(source.get(), ZIP_RDONLY, &error) : nullptr);
    const std::string why = zip ? "" : zip_error_strerror(&error);
    zip_error_fini(&error);
    if (!zip) Fail("opened: " + why);
    (void)source.release(); // the archive's own by now
    return zip;
}

struct Entry {
    uint64_t index;
    uint64_t size;
    std::string* content;
};

void Unpack(std::string_view archive, const Entry& entry) {
    const Zip zip = Open(archive);
    const std::unique_ptr<zip_file_t, Discard> file(zip_fopen_index(zip.get(), entry.index, 0));
    if (!file) Fail(std::string("read: ") + zip_strerror(zip.get()));
    entry.content->resize(entry.size);
    uint64_t done = 0;
    while (done < entry.size) {
        const int64_t count = zip_fread(file.get(), entry.content->data() + done, entry.size - done);
        if (count <= 0) Fail("unpacked: " + std::string(zip_get_name(zip.get(), entry.index, 0)) + " is damaged");
        done += static_cast<uint64_t>(count);
    }
    // The end is where the checksum is compared.
    char more;
    if (zip_fread(file.get(), &more, 1) != 0)
        Fail("unpacked: " + std::string(zip_get_name(zip.get(), entry.index, 0)) + " is damaged");
}

} // namespace

Config::TableMap ReadArchive(std::string_view archive) {
    constexpr std::string_view ending = ".bytes";
    Config::TableMap tables;
    std::map<std::string, Entry> entries;
    const Zip zip = Open(archive);
    uint64_t total = 0;
    for (int64_t i = 0; i < zip_get_num_entries(zip.get(), 0); i++) {
        zip_stat_t stat;
        if (zip_stat_index(zip.get(), static_cast<uint64_t>(i), 0, &stat) != 0)
            Fail(std::string("read: ") + zip_strerror(zip.get()));
        std::string_view name = stat.name;
        if (name.size() < ending.size() || strcasecmp(name.data() + name.size() - ending.size(), ending.data()) != 0)
            continue;
        name.remove_suffix(ending.size());
        name.remove_prefix(name.find_last_of("/\\") + 1);
        if ((total += stat.size) > LargestContent) Fail("unpacked: it is far too large");
        // A later entry with the same key takes the place of an earlier one.
        std::string& content = tables[std::string(name)];
        entries[std::string(name)] = {static_cast<uint64_t>(i), stat.size, &content};
    }

    std::vector<Entry> work;
    for (const auto& [name, entry] : entries) work.push_back(entry);
    std::sort(work.begin(), work.end(), [](const Entry& a, const Entry& b) { return a.size > b.size; });
    ForEachInParallel(work.size(), [&](size_t i) { Unpack(archive, work[i]); });
    return tables;
}

std::string WriteArchive(const Config::TableMap& tables) {
    zip_error_t error;
    zip_error_init(&error);
    const Source source(zip_source_buffer_create(nullptr, 0, 0, &error));
    if (!source) Fail("written");
    zip_source_keep(source.get());
    Zip zip(zip_open_from_source(source.get(), ZIP_TRUNCATE, &error));
    if (!zip) Fail(std::string("written: ") + zip_error_strerror(&error));
    for (const auto& [key, bytes] : tables) {
        zip_source_t* content = zip_source_buffer(zip.get(), bytes.data(), bytes.size(), 0);
        const int64_t index = zip_file_add(zip.get(), (key + ".bytes").c_str(), content, ZIP_FL_ENC_UTF_8);
        constexpr uint16_t midnight = 0, newYear1980 = 1 << 5 | 1;
        if (index < 0 || zip_file_set_dostime(zip.get(), static_cast<uint64_t>(index), midnight, newYear1980, 0) != 0)
            Fail(std::string("written: ") + zip_strerror(zip.get()));
    }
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
