// Loads packaged assets. The client installs one loader at start-up (ResLoaderManager.h).
//
// An asset is addressed by its path without extension, and the extension without the dot. A missing asset gives an
// empty handle.
#pragma once

#include "base/Task.h"
#include "framework/resource/IRes.h"

#include <string_view>

namespace framework {

class IResLoader {
public:
    virtual ~IResLoader() = default;
    // Checks without loading the asset.
    virtual bool Exist(std::string_view path, std::string_view extName) = 0;
    virtual base::Ref<IRes> LoadSync(std::string_view path, std::string_view extName) = 0;
    // Completes on the main thread.
    virtual base::Task<base::Ref<IRes>> LoadAsync(std::string path, std::string extName) = 0;
    // Unloads the assets that have no handle.
    virtual void ReleaseUnusedAssets() = 0;
};

} // namespace framework
