// Owners of the zip library's objects. What isn't closed is discarded.
#pragma once

#include <zip.h>

#include <memory>

namespace config {

struct ZipDiscard {
    void operator()(zip_t* zip) const { zip_discard(zip); }
    void operator()(zip_source_t* source) const { zip_source_free(source); }
    void operator()(zip_file_t* file) const { zip_fclose(file); }
};
using Zip = std::unique_ptr<zip_t, ZipDiscard>;
using ZipSource = std::unique_ptr<zip_source_t, ZipDiscard>;
using ZipFile = std::unique_ptr<zip_file_t, ZipDiscard>;

} // namespace config
