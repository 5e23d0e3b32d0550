#include "client/services/HotPatchManager.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "base/Split.h"
#include "base/Text.h"
#include "client/Names.h"
#include "framework/common/PathUtils.h"
#include "framework/resource/GameResConst.h"
#include "framework/resource/PatchSeal.h"
#include "framework/resource/ResLoaderManager.h"

namespace client {

namespace {

// Names become paths, so only plain names are accepted.
bool IsPlain(std::string_view name) {
    return name.find('/') == name.npos && name.find('\\') == name.npos && !name.starts_with('.');
}

// Reads a file of the temporary folder if its publisher's signature is valid.
std::optional<std::string> ReadSealed(const std::string& name, const std::string& extension) {
    auto bytes = PathUtils::ReadTemporaryBytes("IL/" + name + "." + extension);
    if (!bytes || bytes->empty()) return bytes;
    const auto signature = PathUtils::ReadTemporaryBytes("IL/" + name + ".sig");
    if (!signature || !PatchSeal::IsGenuine(name, *bytes, *signature))
        throw FormatException(name + " isn't signed by the publisher");
    return bytes;
}

} // namespace

HotPatchManager::HotPatchManager()
    : Load([](std::string_view) { throw InvalidOperationException("this edition can't take in patches"); }) {}

std::vector<std::string> HotPatchManager::GetPatchFileList(bool isInternal) {
    const ResLoaderManager& resources = ResLoaderManager::Instance();
    const std::string list =
        (isInternal ? PathUtils::ReadTemporaryText("IL/FileList.txt") : resources.LoadILFileList("FileList"))
            .value_or("");
    patchVersion_ =
        (isInternal ? PathUtils::ReadTemporaryText("IL/Version.txt") : resources.LoadIlVersionFile("Version"))
            .value_or("");
    // A release without patches has no list at all.
    if (list.empty() && !isInternal && resources.Exist(std::string(GameResConst::ILPath) + "FileList", "txt"))
        EngineLog::Error("The list of patches is empty.");

    std::vector<std::string> names;
    for (const std::string_view name : Split(list, "\r\n"))
        if (IsPlain(name))
            names.emplace_back(name);
        else
            EngineLog::Error("No name of a patch: " + std::string(name));
    GAME_LOG("patch files: {0}", static_cast<int32_t>(names.size()));
    return names;
}

void HotPatchManager::TryPatchByTemporary() {
    if (!CheckPatchAvailable()) return;
    isInternal_ = false;
    injectException_.clear();
    patchFiles_ = GetPatchFileList(true);
    for (const std::string& name : patchFiles_) {
        isInternal_ = isInternal_ || PathUtils::ReadTemporaryBytes("IL/" + name + ".bytes").has_value();
        try {
            ApplyPatch(ReadSealed(name, "bytes"), name);
        } catch (const FormatException& error) {
            Fail(error.what());
        }
    }
}

void HotPatchManager::TryPatchFormally() {
    if (!CheckPatchAvailable()) return;
    if (isInternal_) {
        GAME_LOG("an internal patch is applied: the downloaded ones are left out");
        return;
    }
    const ResLoaderManager& resources = ResLoaderManager::Instance();
    injectException_.clear();
    patchFiles_ = GetPatchFileList(false);
    for (const std::string& name : patchFiles_) {
        const std::optional<std::string> patch = resources.LoadILPatch(name);
        if (!patch && resources.Exist(std::string(GameResConst::ILPath) + name, "bytes"))
            Fail(name + " isn't signed by the publisher");
        else
            ApplyPatch(patch, name);
    }
}

void HotPatchManager::ApplyPatch(const std::optional<std::string>& bytes, const std::string& name) {
    if (!bytes || bytes->empty()) {
        if (!Logger::Inst) return;
        GAME_LOG("patch is NULL? {0}", !bytes);
        if (bytes) GAME_LOG("patch length: {0}", bytes->size());
        GAME_LOG("{0} not Exists", name);
        return;
    }
    try {
        Load(*bytes);
        GAME_LOG("patch loaded: {0}", name);
    } catch (const std::exception& error) {
        Fail(error.what());
    }
}

void HotPatchManager::Fail(std::string reason) {
    injectException_ = std::move(reason);
    EngineLog::Error("打补丁失败: " + injectException_);
}

} // namespace client
