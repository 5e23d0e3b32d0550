/*
 * Serves pictures by url from a cache and downloads the missing ones. Requests for a url that is
 * still loading join its list in waiting_, and LoadTexture answers the whole list at the end. Each
 * picture handed out raises its count and Return lowers it, but the count frees nothing.
 */
#include "client/utility/TextureManager.h"

#include "base/EngineLog.h"
#include "platform/http/HttpClient.h"
#include "platform/loop/Background.h"

namespace client {

namespace {
constexpr size_t LargestPicture = 8 << 20; // bytes
constexpr int32_t ManyReferences = 100;
} // namespace

void TextureManager::GetTexture(const std::string& url, OnSuccess onSuccess, OnError onError) {
    if (const auto found = cache_.find(url); found != cache_.end()) {
        onSuccess(url, AddRef(found->second));
        return;
    }
    std::vector<Waiting>& waiting = waiting_[url];
    waiting.push_back({std::move(onSuccess), std::move(onError)});
    // Just the first in the list starts a download; the others wait for its result.
    if (waiting.size() == 1) downloads_.Run(LoadTexture(url));
}

// The url is taken by value, since the caller's string may be gone when the coroutine resumes.
Task<> TextureManager::LoadTexture(std::string url) {
    const HttpRequest request{.uri = url, .largestResponse = LargestPicture};
    HttpResponse response = co_await HttpClient::Send(request);
    const bool isThere = response.status >= 200 && response.status < 400;
    const auto decode = [body = std::move(response.body), url] {
        return Picture::Decode(body, WithoutCredentials(url));
    };
    Ref<Picture> texture;
    if (isThere) texture = co_await InBackground(decode);
    if (!isThere)
        EngineLog::Error("The picture " + WithoutCredentials(url) + " can't be downloaded: " +
                         (response.error.empty() ? std::to_string(response.status) : response.error));
    // A null texture is not cached, so a later request tries again.
    if (texture) cache_[url].texture = texture;
    // The list is emptied before the callbacks run, so a callback may call GetTexture for the same
    // url: after a success it finds the cache, and after a failure it starts a new download.
    for (const Waiting& one : std::exchange(waiting_[url], {}))
        if (texture)
            one.onSuccess(url, AddRef(cache_[url]));
        else if (one.onError)
            one.onError(url);
}

Ref<Picture> TextureManager::AddRef(ExternalTexture& entry) {
    if (++entry.refCount > ManyReferences) EngineLog::Error("自定义Gloader的图片的引用一直在增大,可能有内存泄漏的问题");
    return entry.texture;
}

void TextureManager::Return(const Picture* texture) {
    for (auto& [url, entry] : cache_)
        if (entry.texture.Get() == texture) entry.refCount--;
}

int32_t TextureManager::RefCount(const std::string& url) const {
    const auto found = cache_.find(url);
    return found == cache_.end() ? 0 : found->second.refCount;
}

} // namespace client
