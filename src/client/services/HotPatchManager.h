// Code patches published after the release. Only patches with a valid signature are accepted
// (framework/resource/PatchSeal.h).
//
// This edition can't load code at run time, so a valid patch is reported as failed.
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

    // Applies patches that developers put into the temporary folder. Runs first at start-up.
    void TryPatchByTemporary();
    // Applies the downloaded patches, unless a developer's patch was found.
    void TryPatchFormally();
    static constexpr bool CheckPatchAvailable() { return true; }
    // The patch names of one kind, in the order of application. Also reads their version.
    std::vector<std::string> GetPatchFileList(bool isInternal);

    bool IsInternal() const { return isInternal_; }
    const std::string& PatchVersion() const { return patchVersion_; }
    // The error of the last failed patch; empty if all were applied.
    const std::string& InjectException() const { return injectException_; }
    const std::vector<std::string>& PatchFiles() const { return patchFiles_; }

    // Loads a patch into the running program, or throws.
    base::Delegate<void(std::string_view bytes)> Load;

private:
    // Applies only verified bytes.
    void ApplyPatch(const std::optional<std::string>& bytes, const std::string& name);
    void Fail(std::string reason);

    bool isInternal_ = false;
    std::string patchVersion_;
    std::string injectException_;
    std::vector<std::string> patchFiles_;
};

} // namespace client
