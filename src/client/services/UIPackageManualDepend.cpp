/*
 * Looks up extra packages in a fixed table by a linear search. The result refers to the table's
 * own storage, so callers get a view that they neither own nor free.
 */
#include "client/services/UIPackageManualDepend.h"

#include <algorithm>
#include <vector>

namespace client::UIPackageManualDepend {

namespace {

struct Dependency {
    std::string_view key;
    std::vector<std::string_view> packages;
};

// Each key should appear once, since the search stops at the first match.
const Dependency Dependencies[] = {
    {"PreLoad/MaintenanceAnnouncer", {"Announcer"}},
    {"Manual/CardRelicBrochureMain", {"General_Relic"}},
    {"Level/CardRelicUnlockShowWnd", {"General_Relic"}},
    {"Level/InfiniteModeMainWnd", {"General_Relic"}},
    {"Level/InfiniteModeRelicSelectorWnd", {"General_Relic"}},
    {"Level/InfiniteModeResumeWnd", {"General_Relic"}},
    {"Share/ShareMainWnd", {"General_Relic"}},
    {"BattleInside", {"General_Relic"}},
    {"Hall", {"ShopView", "Challenge", "Adventure", "Hero", "PublicTalent", "Talent", "Gacha"}},
    {"ZoneBranchLevel", {"Level"}},
    {"ZonePlotLevel", {"Level"}},
    {"PlayerInfo/PlayerInfoMain", {"General_Relic"}},
};

} // namespace

// Keys are compared whole: "Level/InfiniteModeMainWnd" finds General_Relic, while "Level" alone
// finds nothing, because no entry has exactly that key.
std::span<const std::string_view> Find(std::string_view key) {
    const auto* found = std::ranges::find(Dependencies, key, &Dependency::key);
    return found == std::end(Dependencies) ? std::span<const std::string_view>() : found->packages;
}

} // namespace client::UIPackageManualDepend
