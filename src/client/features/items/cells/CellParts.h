// Drawing steps that the item cells and the item cards share.
#pragma once

#include "client/Names.h"
#include "platform/ui/Controller.h"

#include <string_view>

namespace platform::ui {
class Graph;
class Loader;
} // namespace platform::ui

namespace client {

class HeroData;
class HostedModel;

// Selects a page by a number, a flag or an enumeration's value, without notifying listeners.
template <class Page>
void SelectPage(Maybe<ui::Controller> controller, Page page) {
    controller->SetSelectedIndexSilently(static_cast<int>(page));
}

// Loads the skill icon component and puts the icon into it.
void ShowSkillIcon(ui::Loader& loader, std::string_view iconUrl);

// Page 1 and the hero's small icon, or page 0 without a hero.
void ShowWearer(Maybe<ui::Controller> hasHero, ui::Loader& icon, const HeroData* hero);

// Returns false if the model can't be loaded. An empty name only clears the graph.
bool ShowBoxModel(HostedModel& model, ui::Graph* graph, std::string_view name);

} // namespace client
