// Where packaged assets come from. The client installs one loader at start-up (ResLoaderManager.h).
//
// An asset lies at a path without its extension, and the extension without its dot. A handle comes back also for an
// asset that is missing: it is empty.
#pragma once

#include "base/Task.h"
#include "framework/resource/IRes.h"

#include <string_view>

namespace framework {

class IResLoader {
public:
    virtual ~IResLoader() = default;
    // Without loading it.
    virtual bool Exist(std::string_view path, std::string_view extName) = 0;
    virtual base::Ref<IRes> LoadSync(std::string_view path, std::string_view extName) = 0;
    // Completes on the main thread.
    virtual base::Task<base::Ref<IRes>> LoadAsync(std::string path, std::string extName) = 0;
    // Unloads what no handle holds any more.
    virtual void ReleaseUnusedAssets() = 0;
};

} // namespace framework
