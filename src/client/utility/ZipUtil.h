// Zip archives and LZMA files: what the client's snapshots, records and playbacks are packed with.
//
//   std::string packed = ZipUtil::CompressData(json);
//   std::optional<std::string> json = ZipUtil::DecompressData(packed);
//
// Whatever can't be read or written throws IOException. Data from outside may claim any size: what unpacks to more than
// LargestContent is refused.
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

// Entries are called after the files, without their folders; a name that is taken gets a "_" in front. A password
// protects little: it is the format's old one.
void ZipFiles(const std::filesystem::path& zip, std::span<const std::filesystem::path> files,
              const std::string& password = {});
// compressTwice: each entry is an LZMA file itself, and named so.
std::string ZipFilesToStream(std::span<const std::filesystem::path> files, bool compressTwice,
                             const std::string& password = {});

// An archive with one named entry, compressed as far as possible.
std::string ZipEntry(const std::string& name, std::string_view bytes);
// An archive with the bytes as its only entry, and back: the first entry, if there is one.
std::string CompressData(std::string_view bytes);
std::optional<std::string> DecompressData(std::string_view zip);
std::vector<std::string> UnzipToByteArray(std::string_view zip);

std::string CompressLzma(std::string_view bytes);
std::string DecompressLzma(std::string_view lzma);

bool IsZipFile(const std::filesystem::path& file);
// Fewer bytes than it takes to tell throw ArgumentException.
bool IsZipFile(std::string_view bytes);
// Only as CompressLzma writes them.
bool IsLzmaFile(std::string_view bytes);

} // namespace client::ZipUtil
