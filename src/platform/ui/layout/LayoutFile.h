// Hand-made layouts: data/ui/<Package>/<Package>_layout.json, item by item.
//
//   "TopBar": {
//       "size": [1080, 120], "skin": "header",
//       "elements": {
//           "BtnSetting": {"at": [980, 20, 80, 80]},
//           "TxtName": {"at": [120, 30, 300, 40], "style": "heading", "text": "Name"},
//           "ListReward": {"at": [40, 500, 1000, 400], "list": {"layout": "FlowDown", "gap": [12, 12]}},
//           "+shine": {"kind": "Graph", "at": [0, 0, 100, 100], "skin": "glass", "pages": {"CtrlNew": [1]}}
//       },
//       "transitions": {"in": {"auto": 1, "tracks": [{"element": "TxtName", "Alpha": [[0, 0], [0.3, 1]]}]}}
//   }
//
// Keys missing from the file keep the generated values. A name with "+" adds an element that only the layout has; it is
// drawn behind the others, or after the one named in "after". docs/ui.md lists all keys.
#pragma once

#include "platform/ui/Package.h"
#include "platform/ui/layout/Design.h"

namespace platform::ui {

void ApplyLayout(ItemDesign& design, const base::Json& layout, const PackageItem& item);
// Applies only the item's or an element's keys, for frames. `item` names the layout in warnings.
void ApplyItemKeys(ItemDesign& design, const base::Json& keys, const std::string& item);
void ApplyElementKeys(ElementDesign& element, const base::Json& keys, const std::string& item);

} // namespace platform::ui
