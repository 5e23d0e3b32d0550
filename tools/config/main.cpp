// config_tool FOLDER: creates the archives and the manifest from the tables in FOLDER/json, and checks them. If
// FOLDER/json doesn't exist, only checks the archives in FOLDER, such as downloaded ones.
#include "base/Files.h"
#include "config/Checker.h"
#include "config/DataConfigLogger.h"
#include "config/MessagePackConverter.h"

#include <cstdio>
#include <filesystem>
#include <mutex>
#include <set>

namespace fs = std::filesystem;

namespace {

// Reports each error once, because most of them occur in several groups. Unreadable tables are reported as errors of
// the configuration.
class Faults final : public config::IDataConfigLogger {
public:
    void Info(const std::string&) override {}
    void Warning(const std::string&) override {}
    void Error(const std::string& fault) override {
        const std::lock_guard lock(mutex_);
        if (told_.insert(fault).second) std::fprintf(stderr, "%s\n", fault.c_str());
    }
    bool Any() const { return !told_.empty(); }

private:
    std::mutex mutex_;
    std::set<std::string> told_;
};

// Returns the base group, and the numbers at the end of the names in the folder: "3", or "data3.zip".
std::set<int32_t> GroupsIn(const fs::path& folder) {
    std::set<int32_t> groups = {0};
    for (const auto& entry : fs::directory_iterator(folder)) {
        const std::string name = entry.path().stem();
        size_t start = name.find_last_not_of("0123456789") + 1;
        if (start == name.size()) continue;
        if (start > 0 && name[start - 1] == '-') start--;
        groups.insert(std::stoi(name.substr(start)));
    }
    return groups;
}

int Run(const fs::path& folder) {
    const bool hasSources = fs::exists(folder / "json");
    if (hasSources) {
        config::Config::MessagePackConverter(folder).ConvertJsonToMessagePack();
        base::WriteFile(folder / "manifest.json", R"({"Path": "data.zip"})");
    }

    const auto load = [&](std::string_view name, std::string_view ext) {
        return base::ReadFile(folder / (std::string(name) + (ext.starts_with('.') ? "" : ".") + std::string(ext)));
    };
    const auto faults = std::make_shared<Faults>();
    config::DataConfigLogger::InitLogger(faults);
    for (const int32_t group : GroupsIn(hasSources ? folder / "json" : folder)) {
        config::Config tables;
        tables.Init(load, group);
        for (const std::string& fault : config::Check(tables)) faults->Error(fault);
    }
    return faults->Any();
}

} // namespace

int main(int argc, char** argv) {
    if (argc != 2) {
        std::fprintf(stderr, "config_tool FOLDER\n");
        return 2;
    }
    try {
        return Run(argv[1]);
    } catch (const std::exception& exception) {
        std::fprintf(stderr, "%s\n", exception.what());
        return 1;
    }
}
