// Behaviour trees for tests, by name. Other trees are loaded as before.
//
//   TestTrees trees({{"main", "End"}});
//   trees["later"] = "Wait Seconds=1";
#pragma once

#include "base/behaviour/Workspace.h"

#include <map>
#include <memory>
#include <string>

namespace battle {

// Installs itself as the file manager and puts the previous one back when destroyed, so several of
// these must end in reverse order.
class TestTrees {
public:
    explicit TestTrees(std::map<std::string, std::string> texts = {}) {
        files_->texts = std::move(texts);
        // Fetched before installing; otherwise `others` would be this object, and an unknown name
        // would recurse without end.
        files_->others = base::behaviour::FileManager::Installed();
        base::behaviour::FileManager::Install(files_);
    }
    ~TestTrees() { base::behaviour::FileManager::Install(files_->others); }
    TestTrees(const TestTrees&) = delete;
    TestTrees& operator=(const TestTrees&) = delete;

    // Even reading an unknown name adds an empty text, which then hides the other manager's tree.
    std::string& operator[](const std::string& name) { return files_->texts[name]; }

private:
    struct Files final : base::behaviour::FileManager {
        std::map<std::string, std::string> texts;
        std::shared_ptr<base::behaviour::FileManager> others;
        std::optional<std::string> FileOpen(const std::string& filePath, std::string_view ext) override {
            // The name must match exactly; `ext` is ignored here.
            const auto found = texts.find(filePath);
            if (found != texts.end()) return found->second;
            return others ? others->FileOpen(filePath, ext) : std::nullopt;
        }
    };
    const std::shared_ptr<Files> files_ = std::make_shared<Files>();
};

} // namespace battle
