/*
 * Walks the tree below a component and fills what its layout left empty: small loaders, lists
 * without rows, large graphs named as models, and bars at zero. Fill picks the treatment by the
 * type of each child and then calls itself for nested components, loaded components and new list
 * rows. The depth limits how far lists grow inside lists, and the seed varies the pictures from
 * row to row.
 */
#include "Sample.h"

#include "platform/scene/Figure.h"
#include "platform/scene/SceneObject.h"
#include "platform/ui/Members.h"
#include "platform/ui/ModelWrapper.h"
#include "platform/ui/Package.h"

#include <cstdio>

namespace gallery {

namespace ui = platform::ui;

namespace {

// Shows a hero in place of a model.
void ShowModel(ui::Graph* graph) {
    platform::SceneObject& hero = platform::SceneObject::Create(graph->Name());
    hero.Add<platform::Figure>();
    // Stays at 170 unless the custom data begins with "scale=" and a number, since sscanf leaves
    // the variable alone when nothing matches.
    float scale = 170;
    std::sscanf(graph->CustomData().c_str(), "scale=%f", &scale);
    hero.GetTransform().SetLocalScale({scale, scale, scale});
    hero.GetTransform().SetLocalRotation(platform::Quaternion::Euler({0, 160, 0}));
    graph->SetNativeObject(base::Make<ui::ModelWrapper>(&hero));
}

// The seed is 0 at the top and the row's number, from 1, inside a list. A loader's picture number
// is the length of the component's name, plus i, plus seed * 7: for a name of 3 letters, i = 2 and
// seed = 2 that is 19.
void Fill(ui::Component* component, int depth, size_t seed) {
    for (size_t i = 0; i < component->Children().size(); i++) {
        ui::Element* child = component->Children()[i];
        if (auto* loader = dynamic_cast<ui::Loader*>(child)) {
            const std::string& name = child->Name();
            // The first letter is left out so that both "Quality" and "quality" match. Frames and
            // button icons stay empty.
            const bool isFrame = name.find("uality") != std::string::npos || name.find("arity") != std::string::npos ||
                                 name.find("rame") != std::string::npos || name.find("Press") != std::string::npos ||
                                 (name == "icon" && component->Kind() == ui::ElementKind::Button);
            if (loader->Url().empty() && !isFrame && child->Width() <= 200)
                loader->SetUrl("art/item" + name + std::to_string(component->Name().size() + i + seed * 7));
        } else if (auto* list = dynamic_cast<ui::List*>(child)) {
            const ui::PackageItem* item = ui::Package::FindByUrl(list->DefaultItem());
            // Skip lists with pages of unknown content.
            const bool isUnknown = list->ScrollPane()->IsPaged() && (!item || item->Name == "GeneralRewardCom");
            // Nothing after the branches applies to a list, so continue skips no other work.
            if (depth > 3 || list->NumChildren() > 0 || isUnknown) continue;
            if (!item) list->SetDefaultItem("ui://General/GeneralRewardCom");
            // Seven rows at depths 0 and 1, three at depths 2 and 3, and none deeper, which keeps
            // nested lists from multiplying.
            list->SetNumItems(depth > 1 ? 3 : 7);
            for (size_t k = 0; k < list->Children().size(); k++)
                if (ui::Component* row = list->Children()[k]->AsComponent()) {
                    // Seven rows ask for the pages 1 to 6 and then 1 again; page 0 is left out.
                    for (const auto& controller : row->Controllers())
                        if (controller->Name().find("uality") != std::string::npos)
                            controller->TrySetSelectedIndex(static_cast<int>(k % 6) + 1);
                    Fill(row, depth + 1, k + 1);
                }
        } else if (auto* graph = dynamic_cast<ui::Graph*>(child)) {
            const bool isModel = child->Name().starts_with("Model") || child->Name().starts_with("model");
            if (isModel && child->Height() > 250 && !graph->NativeObject()) ShowModel(graph);
        } else if (auto* bar = dynamic_cast<ui::ProgressBar*>(child)) {
            // Zero counts as not set; a bar with another value keeps it.
            if (bar->Value() == 0) bar->SetValue(62);
        }
        // Stands after the branches, so it also sees a loader that was given its address just
        // above.
        if (auto* loader = dynamic_cast<ui::Loader*>(child); loader && loader->Component())
            Fill(loader->Component(), depth + 1, seed);
        // Lists are excluded because their rows were filled above, each with its own seed.
        if (ui::Component* inner = child->AsComponent(); inner && !dynamic_cast<ui::List*>(child))
            Fill(inner, depth + 1, seed);
    }
}

} // namespace

void FillWithSamples(ui::Component* component) {
    Fill(component, 0, 0);
}

} // namespace gallery
