// A tab of the developers' panel: the objects of the loaded scenes as paths, and the behaviours of the selected one.
// The list is a snapshot, taken when the tab is shown and when the filter changes.
#pragma once

#include "client/debug/DebugPanel.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace client {

struct HierarchyEntry {
    static constexpr size_t PreviewLength = 180; // letters

    std::string HierarchyPath; // "Root/Child/Object"
    std::string PathPreview() const;
};

class HierarchyTab final : public DebugTab {
public:
    static constexpr size_t MaxLength = 2600; // letters

    void OnShow() override { Refresh(); }
    void Draw() override;

    const std::vector<HierarchyEntry>& Entries() const { return entries_; }
    // Keeps the paths that contain the text, whatever its case. Nullopt keeps all.
    void SetFilter(std::optional<std::string> filter);
    // The path, and the types of the behaviours. The path alone if there is no such object any more.
    static std::string Describe(const HierarchyEntry& entry);

private:
    void Refresh();
    void DrawFilterBar();
    void DrawList();

    std::vector<HierarchyEntry> entries_;
    std::optional<std::string> filter_;
    std::string details_; // of the selected entry
    bool areDetailsNew_ = false;
    int selected_ = -1;
    bool isFiltering_ = false;
    char filterField_[128] = {};
    bool goesToEnd_ = true; // in the next frame
    bool isAtEnd_ = false;
};

} // namespace client
