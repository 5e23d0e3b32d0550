// Zip archives and LZMA files, used for snapshots, records and playbacks.
//
//   std::string packed = ZipUtil::CompressData(json);
//   std::optional<std::string> json = ZipUtil::DecompressData(packed);
//
// Read and write failures throw IOException. Content that unpacks to more than LargestContent is refused.
#pragma once

#include <cstddef>
#include <filesystem>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace client::ZipUtil {

inline constexpr size_t LargestContent = 256 << 20;

// Entries get the files' names without folders; a duplicate name gets a "_" prefix. The password uses the format's old,
// weak encryption.
void ZipFiles(const std::filesystem::path& zip, std::span<const std::filesystem::path> files,
              const std::string& password = {});
// With compressTwice each entry is itself an LZMA file, with that extension.
std::string ZipFilesToStream(std::span<const std::filesystem::path> files, bool compressTwice,
                             const std::string& password = {});

// An archive with one named entry, compressed as far as possible.
std::string ZipEntry(const std::string& name, std::string_view bytes);
// Packs bytes as the only entry of an archive; the reverse returns the first entry, if any.
std::string CompressData(std::string_view bytes);
std::optional<std::string> DecompressData(std::string_view zip);
std::vector<std::string> UnzipToByteArray(std::string_view zip);

std::string CompressLzma(std::string_view bytes);
std::string DecompressLzma(std::string_view lzma);

bool IsZipFile(const std::filesystem::path& file);
// Throws ArgumentException if there are too few bytes to decide.
bool IsZipFile(std::string_view bytes);
// Recognises only files as CompressLzma writes them.
bool IsLzmaFile(std::string_view bytes);

} // namespace client::ZipUtil
