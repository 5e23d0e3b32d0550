// Corrections of the client's code that came after its release. Each is applied only as its publisher signed it
// (framework/resource/PatchSeal.h).
//
// This edition has no runtime that could take them in: a genuine patch is reported as one that failed.
#pragma once

#include "base/Delegate.h"
#include "engine/core/Singleton.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace client {

class HotPatchManager final : public engine::Singleton<HotPatchManager, engine::InClient> {
public:
    HotPatchManager();

    // Patches that developers left in the temporary folder, first thing at the start.
    void TryPatchByTemporary();
    // Those that were downloaded, unless there was one of the other kind.
    void TryPatchFormally();
    static constexpr bool CheckPatchAvailable() { return true; }
    // The names of either kind, in the order in which they are applied. Reads their version too.
    std::vector<std::string> GetPatchFileList(bool isInternal);

    bool IsInternal() const { return isInternal_; }
    const std::string& PatchVersion() const { return patchVersion_; }
    // Of the last patch that failed; empty when all went in.
    const std::string& InjectException() const { return injectException_; }
    void SetInjectException(std::string text) { injectException_ = std::move(text); }
    const std::vector<std::string>& PatchFiles() const { return patchFiles_; }

    // Takes a patch into the running program, or throws.
    base::Delegate<void(std::string_view bytes)> Load;

private:
    // Only what is known to be genuine.
    void ApplyPatch(const std::optional<std::string>& bytes, const std::string& name);
    void Fail(std::string reason);

    bool isInternal_ = false;
    std::string patchVersion_;
    std::string injectException_;
    std::vector<std::string> patchFiles_;
};

} // namespace client
