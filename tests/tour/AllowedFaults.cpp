/*
 * Decides whether a fault is a deliberate exception by comparing it with the rows of allowed.tsv.
 * The table is read at the first question and then kept for the process, so a missing file or a
 * malformed row throws from IsAllowedFault, not at the start of the program.
 */
#include "tour/AllowedFaults.h"

#include "base/Files.h"
#include "base/Split.h"
#include "base/Text.h"
#include "client/Names.h"

#include <algorithm>
#include <filesystem>
#include <stdexcept>
#include <string>
#include <vector>

#include <fnmatch.h>

namespace client {

namespace {

struct AllowedFault {
    std::string view;
    std::string kind;
    std::string element;
};

std::vector<AllowedFault> ReadAllowedFaults() {
    // The program is build/PRESET/bin/tour.
    const auto file = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "../../../tests/tour/allowed.tsv";
    const auto text = base::ReadFile(file);
    if (!text) throw std::runtime_error(file.string() + " is missing");
    std::vector<AllowedFault> all;
    for (const std::string_view line : Split(*text, "\n")) {
        if (line.empty() || line.starts_with('#')) continue;
        const auto cells = Split(line, "\t");
        // The reason is required but not kept: a row with three cells or an empty fourth one
        // throws.
        if (cells.size() != 4 || cells[3].empty())
            throw std::runtime_error(base::Format("allowed.tsv needs view, kind, element and reason in: {0}", line));
        all.push_back({std::string(cells[0]), std::string(cells[1]), std::string(cells[2])});
    }
    return all;
}

} // namespace

bool IsAllowedFault(std::string_view view, std::string_view kind, std::string_view element) {
    static const std::vector<AllowedFault> all = ReadAllowedFaults();
    // Without flags, fnmatch lets * match slashes too, so "ListMails*" covers "ListMails/0/Title".
    // The kind has no patterns and must be equal.
    const auto matches = [](const std::string& pattern, std::string_view text) {
        return fnmatch(pattern.c_str(), std::string(text).c_str(), 0) == 0;
    };
    return std::ranges::any_of(all, [&](const AllowedFault& one) {
        return one.kind == kind && matches(one.view, view) && matches(one.element, element);
    });
}

} // namespace client
