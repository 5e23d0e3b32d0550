/*
 * Looks views up in the table from AllViews, where a row's index is the view's id. Searches scan
 * from the first row and give -1 if nothing matches. Look-ups by id check the range first, so that
 * -1 can be passed on and gives null, false or no value.
 */
#include "framework/mvc/ViewTable.h"

#include "base/EngineLog.h"
#include "base/Text.h"

#include <algorithm>

namespace framework::UIID {

namespace {

template <class Test>
int32_t FindID(Test test) {
    const auto views = AllViews();
    const auto found = std::ranges::find_if(views, test);
    return found == views.end() ? -1 : static_cast<int32_t>(found - views.begin());
}

} // namespace

const ViewDeclaration* GetMeta(int32_t id) {
    const auto views = AllViews();
    return id >= 0 && static_cast<size_t>(id) < views.size() ? &views[static_cast<size_t>(id)] : nullptr;
}

int32_t GetIDByName(std::string_view name) {
    return FindID([&](const ViewDeclaration& view) { return view.Name == name; });
}

int32_t GetID(std::string_view packageAndComponentName) {
    // "Common/Help" splits at 6 into Common and Help. Without a slash, the whole text becomes the
    // package and the component is empty; the second min keeps substr from throwing.
    const size_t slash = std::min(packageAndComponentName.find('/'), packageAndComponentName.size());
    const std::string_view package = packageAndComponentName.substr(0, slash);
    const std::string_view component =
        packageAndComponentName.substr(std::min(slash + 1, packageAndComponentName.size()));
    return FindID([&](const ViewDeclaration& view) {
        return view.Attribute.PackageName == package && view.Attribute.ComponentName == component;
    });
}

bool HasFlag(int32_t id, uint8_t flag) {
    const ViewDeclaration* view = GetMeta(id);
    return view && (view->Attribute.Flag & flag) != 0;
}

std::optional<LayerOrder> TryGetLayerOrder(int32_t id) {
    if (const ViewDeclaration* view = GetMeta(id)) return view->Attribute.LayerOrder;
    base::EngineLog::Error(base::Format("No meta data for ui, id: {0}", id));
    return std::nullopt;
}

} // namespace framework::UIID
