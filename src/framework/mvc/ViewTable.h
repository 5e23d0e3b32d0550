// Look-ups in the table of views. A view's id is the position of its row in data/framework/views.tsv.
#pragma once

#include "base/TypeName.h"
#include "framework/mvc/ViewDeclaration.h"

#include <optional>

namespace framework::UIID {

// Returns null for an id outside the table.
const ViewDeclaration* GetMeta(int32_t id);
// Finds a view by its class name; returns -1 if there is none.
int32_t GetIDByName(std::string_view name);
// The id of a view's class. A forward declaration of the class is enough.
template <class View>
int32_t GetID() {
    static const int32_t id = GetIDByName(base::TypeName<View>());
    return id;
}
// Finds a view by "Package/Component", as the tutorial names views. Returns the first match, or -1.
int32_t GetID(std::string_view packageAndComponentName);
bool HasFlag(int32_t id, uint8_t flag);
std::optional<LayerOrder> TryGetLayerOrder(int32_t id);

} // namespace framework::UIID
