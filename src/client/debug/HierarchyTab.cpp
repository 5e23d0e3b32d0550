/*
 * Lists the active objects of the loaded scenes as text paths and shows the behaviour types of the
 * one that is clicked. Refresh rebuilds the entries from the scenes through the current filter and
 * drops the selection. Draw runs per frame: the filter bar may trigger a refresh, then the list is
 * drawn, and a click fills the details below it. Entries hold no pointers to objects, so a
 * snapshot may outlive what it describes.
 */
#include "client/debug/HierarchyTab.h"

#include "base/Utf8.h"
#include "platform/scene/World.h"

#include <imgui/imgui.h>

#include <algorithm>

namespace client {

DEBUG_TAB(HierarchyTab, "Hierarchy")

namespace {

std::string Cut(std::string_view text, size_t letters) {
    std::string_view rest = text;
    // Whole letters are taken off the front, so the cut never falls inside a multi-byte one. With
    // three letters of three bytes each, a limit of two leaves a rest of 3 bytes and returns the
    // first 6.
    for (size_t i = 0; i < letters && !rest.empty(); i++) TakeLetter(rest);
    return std::string(text.substr(0, text.size() - rest.size()));
}

bool ContainsIgnoringCase(std::string_view text, std::string_view part) {
    const auto lower = [](char letter) { return letter >= 'A' && letter <= 'Z' ? letter - 'A' + 'a' : letter; };
    // Only A to Z are folded. Searching for an empty part yields an empty range, just like a miss,
    // hence the extra test.
    return !std::ranges::search(text, part, {}, lower, lower).empty() || part.empty();
}

void AddPaths(const SceneObject& object, const std::string& parent, std::vector<std::string>& paths) {
    // An inactive object hides its whole subtree, even children that are active themselves.
    if (!object.IsActiveSelf()) return;
    const std::string path = parent.empty() ? object.Name() : parent + "/" + object.Name();
    paths.push_back(path);
    for (const SceneObject* child : object.Children()) AddPaths(*child, path, paths);
}

std::vector<std::string> GetAllHierarchyPath() {
    std::vector<std::string> paths;
    for (const Ref<Scene>& scene : World::Get().Scenes())
        for (const SceneObject* root : scene->Roots()) AddPaths(*root, {}, paths);
    return paths;
}

} // namespace

std::string HierarchyEntry::PathPreview() const {
    return Cut(HierarchyPath, PreviewLength);
}

void HierarchyTab::SetFilter(std::optional<std::string> filter) {
    // Comparing first matters because the filter bar calls this each frame while the box is
    // unticked, and a refresh would clear the selection.
    if (filter_ == filter) return;
    filter_ = std::move(filter);
    Refresh();
}

void HierarchyTab::Refresh() {
    // Taken before the rebuild: a list that stood at its end goes back there, and an earlier
    // request isn't lost.
    goesToEnd_ |= isAtEnd_;
    entries_.clear();
    // The selection is an index into the old entries and means nothing in the new ones.
    selected_ = -1;
    details_.clear();
    for (std::string& path : GetAllHierarchyPath())
        if (!filter_ || ContainsIgnoringCase(path, *filter_)) entries_.push_back({std::move(path)});
}

std::string HierarchyTab::Describe(const HierarchyEntry& entry) {
    std::string text = entry.HierarchyPath + "\n-- Attached Components --";
    // Looked up again by path, so objects that share a path give the same description.
    if (const auto object = SceneObject::Find(entry.HierarchyPath))
        for (const Ref<Behaviour>& behaviour : object->Behaviours()) {
            // typeid on this reference gives the behaviour's actual class instead of Behaviour.
            const Behaviour& one = *behaviour;
            text += "\n" + TypeName(typeid(one));
        }
    return Cut(text, MaxLength);
}

void HierarchyTab::Draw() {
    DrawFilterBar();
    DrawList();
    ImGui::Separator();
    ImGui::BeginChild("details");
    if (std::exchange(areDetailsNew_, false)) ImGui::SetScrollY(0);
    ImGui::TextWrapped("%s", details_.c_str());
    ImGui::EndChild();
}

void HierarchyTab::DrawFilterBar() {
    const bool wasToggled = ImGui::Checkbox("Filter", &isFiltering_);
    if (!isFiltering_) return SetFilter(std::nullopt);
    ImGui::SameLine();
    const bool isTyped = ImGui::InputText("##filter", filterField_, sizeof filterField_);
    const bool isBlank = std::string_view(filterField_).find_first_not_of(" \t") == std::string_view::npos;
    // Typing only blanks lifts the filter. Ticking the box again brings back the text left in the
    // field.
    if (isTyped || wasToggled) SetFilter(isTyped && isBlank ? std::nullopt : std::optional<std::string>(filterField_));
}

void HierarchyTab::DrawList() {
    ImGui::BeginChild("list", {0, ImGui::GetContentRegionAvail().y * 0.7f});
    ImGuiListClipper rows; // only the visible ones are drawn
    rows.Begin(static_cast<int>(entries_.size()));
    while (rows.Step())
        for (int i = rows.DisplayStart; i < rows.DisplayEnd; i++) {
            const HierarchyEntry& entry = entries_[static_cast<size_t>(i)];
            // Paths, and above all their shortened previews, can be equal, so the row number tells
            // them apart.
            ImGui::PushID(i);
            if (ImGui::Selectable(entry.PathPreview().c_str(), i == selected_)) {
                selected_ = i;
                details_ = Describe(entry);
                areDetailsNew_ = true;
            }
            ImGui::PopID();
        }
    // Has to follow the rows, since it scrolls to the current position, which is then the end of
    // the list.
    if (std::exchange(goesToEnd_, false)) ImGui::SetScrollHereY(1);
    // A list that fits without scrolling counts as being at its end.
    isAtEnd_ = ImGui::GetScrollY() >= ImGui::GetScrollMaxY();
    ImGui::EndChild();
}

} // namespace client
