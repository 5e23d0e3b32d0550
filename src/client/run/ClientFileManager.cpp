/*
 * Loads behaviour trees synchronously and keeps the paths of the open ones in loaded_, so that a
 * second FileOpen of a path fails until FileRelease or ReleaseAll drops it. Both methods build the
 * path with PackedName and must be given the same name and extension.
 */
#include "client/run/ClientFileManager.h"

#include "base/Logger.h"
#include "framework/resource/ResLoaderManager.h"

namespace client {

namespace {

// Binary trees are packed as plain bytes.
std::pair<std::string, std::string_view> PackedName(const std::string& filePath, std::string_view ext) {
    if (ext == ".bson") return {filePath + ".bson", "bytes"};
    return {filePath, ext.starts_with('.') ? ext.substr(1) : ext};
}

} // namespace

std::optional<std::string> ClientFileManager::FileOpen(const std::string& filePath, std::string_view ext) {
    const auto [path, packedExt] = PackedName(filePath, ext);
    if (loaded_.contains(path)) {
        GAME_ERROR("重复加载, filePath: {0}", path);
        return std::nullopt;
    }
    try {
        auto file = framework::ResLoaderManager::Instance().LoadBehaviourTreeSync(path, packedExt);
        // Only a successful load counts as open, so a file that failed can be tried again without
        // a release.
        if (file) loaded_.insert(path);
        return file;
    } catch (const std::exception& error) {
        GAME_WARNING("FileManager::FileOpen exception:'{0}'{1}", path, error.what());
        return std::nullopt;
    }
}

void ClientFileManager::FileRelease(const std::string& filePath, std::string_view ext) {
    const std::string path = PackedName(filePath, ext).first;
    if (loaded_.erase(path) == 0) GAME_WARNING("不存在或已被释放, filePath: {0}", path);
}

} // namespace client
