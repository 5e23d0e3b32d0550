// A second player for a test: runs a disabled test of the same program in a process of its own.
#pragma once

#include "base/Text.h"

#include <cstdlib>
#include <filesystem>
#include <future>
#include <string>

namespace client {

// `variables` are for the environment of the process, such as "TEST_ROOM=3".
inline std::future<int> StartSecondPlayer(const std::string& test, const std::string& variables,
                                          const std::string& output = "/dev/null") {
    // Relative, since a shell reads it: the project's own path may contain an apostrophe.
    const auto program = std::filesystem::relative(std::filesystem::read_symlink("/proc/self/exe"));
    const std::string command = base::Format("{0} {1} --gtest_also_run_disabled_tests --gtest_filter={2} > '{3}'",
                                             variables, program.string(), test, output);
    return std::async(std::launch::async, [command] { return system(command.c_str()); });
}

} // namespace client
