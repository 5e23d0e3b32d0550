// Downloads pictures from the web, each once, and keeps them until the process ends.
//
//   TextureManager::Instance().GetTexture(address, onSuccess, onError);    called at once when it is there
//   TextureManager::Instance().Return(picture);                            when the picture is no longer shown
#pragma once

#include "base/Delegate.h"
#include "base/OwnerScope.h"
#include "client/Names.h"
#include "engine/core/Singleton.h"
#include "platform/draw/Picture.h"

#include <map>
#include <string>
#include <vector>

namespace client {

class TextureManager final : public engine::Singleton<TextureManager, engine::InClient> {
public:
    using OnSuccess = Delegate<void(const std::string& url, Ref<Picture> texture)>;
    using OnError = Delegate<void(const std::string& url)>;

    void GetTexture(const std::string& url, OnSuccess onSuccess, OnError onError);
    void Return(const Picture* texture);
    // The number of users of the picture.
    int32_t RefCount(const std::string& url) const;

private:
    struct ExternalTexture {
        Ref<Picture> texture;
        int32_t refCount = 0;
    };
    struct Waiting {
        OnSuccess onSuccess;
        OnError onError;
    };

    Task<> LoadTexture(std::string url);
    static Ref<Picture> AddRef(ExternalTexture& entry);

    std::map<std::string, ExternalTexture> cache_;
    std::map<std::string, std::vector<Waiting>> waiting_; // a download is under way
    OwnerScope downloads_;
};

} // namespace client
