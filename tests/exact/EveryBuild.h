// Checks that a battle has the same result in every build: with each compiler and optimisation level.
//
//   exact::ExpectSameInEveryBuild("run", battle.ActionLog());
//
// `./test matrix` sets EXACT_LOGS to a folder: the first build writes its results there, the others compare theirs.
#pragma once

#include "base/Files.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <string>

namespace exact {

inline void ExpectSameInEveryBuild(const std::string& name, const std::string& text) {
    const char* folder = std::getenv("EXACT_LOGS");
    if (!folder) return;
    const std::filesystem::path file = std::filesystem::path(folder) / name;
    const auto first = base::ReadFile(file);
    if (!first) {
        std::filesystem::create_directories(folder);
        base::WriteFile(file, text);
        return;
    }
    const auto differs = std::ranges::mismatch(*first, text).in2;
    const auto line = std::find(std::make_reverse_iterator(differs), text.rend(), '\n').base();
    EXPECT_TRUE(*first == text) << name << " differs from " << file
                                << " in: " << std::string(line, std::find(line, text.end(), '\n'));
}

} // namespace exact
