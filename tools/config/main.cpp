// config_tool FOLDER: makes the archives and the manifest out of the tables in FOLDER/json, and checks them.
#include "base/Exceptions.h"
#include "base/Files.h"
#include "config/Checker.h"
#include "config/MessagePackConverter.h"

#include <cstdio>
#include <filesystem>
#include <set>

namespace fs = std::filesystem;

namespace {

int Run(const fs::path& folder) {
    config::Config::MessagePackConverter(folder).ConvertJsonToMessagePack();
    base::WriteFile(folder / "manifest.json", R"({"Path": "data.zip"})");

    const auto load = [&](std::string_view name, std::string_view ext) {
        return base::ReadFile(folder / (std::string(name) + (ext.starts_with('.') ? "" : ".") + std::string(ext)));
    };
    std::set<std::string> faults; // most are in several groups
    for (const auto& entry : fs::directory_iterator(folder / "json")) {
        config::Config group;
        group.Init(load, std::stoi(entry.path().filename()));
        for (const std::string& fault : config::Check(group))
            if (faults.insert(fault).second) std::fprintf(stderr, "%s\n", fault.c_str());
    }
    return !faults.empty();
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
