// A loader whose assets are defined by the test.
#pragma once

#include "framework/resource/ResLoaderManager.h"
#include "platform/assets/TextAsset.h"

#include <map>
#include <string>
#include <vector>

namespace framework {

// Keeps assets in a map under "path.extension" and records what is asked for and how many handles
// are open. Handles refer to its counter, so it has to outlive them.
struct TestLoader : IResLoader {
    struct Handle : IRes {
        Handle(base::Ref<base::Object> asset, int& open) : asset(std::move(asset)), open(open) { open++; }
        ~Handle() override { open--; }
        base::Object* Asset() const override { return asset; }
        // Shares the asset but counts as a handle of its own.
        base::Ref<IRes> Copy() const override { return base::Make<Handle>(asset, open); }
        base::Ref<base::Object> asset;
        int& open;
    };

    bool Exist(std::string_view path, std::string_view ext) override { return assets.contains(Name(path, ext)); }
    base::Ref<IRes> LoadSync(std::string_view path, std::string_view ext) override {
        // Recorded before the search, so requests for missing assets are listed too.
        asked.push_back(Name(path, ext));
        const auto found = assets.find(asked.back());
        // A missing asset still gives a handle, with null inside, and that handle also counts as
        // open until it is dropped.
        return base::Make<Handle>(found == assets.end() ? nullptr : found->second, open);
    }
    // Completes when the test calls CompleteAll.
    base::Task<base::Ref<IRes>> LoadAsync(std::string path, std::string ext) override {
        const base::TaskSource<> source;
        // The list keeps a copy of the source, through which CompleteAll later resumes this
        // coroutine.
        waiting.push_back(source);
        co_await source.GetTask();
        // The asset is looked up only now, so a test can still add it while the request waits. The
        // strings are taken by value because views might no longer be valid by then.
        co_return LoadSync(path, ext);
    }
    void ReleaseUnusedAssets() override {}
    void CompleteAll() {
        // The list is emptied first. A resumed coroutine may start another load, which then waits
        // for the next call and doesn't disturb this loop.
        for (const auto& source : std::exchange(waiting, {})) source.Complete();
    }
    void AddText(const std::string& name, std::string bytes) {
        // Replaces an earlier asset of that name. Handles already given out keep the old one.
        assets[name] = base::Make<platform::TextAsset>(std::move(bytes));
    }

    static std::string Name(std::string_view path, std::string_view ext) {
        // The extension comes without its dot: "Models/Hero" and "object" give
        // "Models/Hero.object".
        return std::string(path) + "." + std::string(ext);
    }

    std::map<std::string, base::Ref<base::Object>> assets;
    std::vector<std::string> asked;
    std::vector<base::TaskSource<>> waiting;
    int open = 0; // open handles
};

} // namespace framework
