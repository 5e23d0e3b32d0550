/*
 * Draws the small pieces that several cells and cards have in common: a skill icon, the hero who
 * wears an item, and a 3D box.
 */
#include "client/features/items/cells/CellParts.h"

#include "client/features/heroes/roster/HeroData.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/ui/common/HostedModel.h"
#include "ui/General.h"

namespace client {

void ShowSkillIcon(ui::Loader& loader, std::string_view iconUrl) {
    // The next line reaches into the component that this URL loads, so the URL must be set first.
    loader.SetUrl(ui::General::UI_SkillIcon::URL);
    loader.Content<ui::General::UI_SkillIcon>()->m_LoaderIcon->SetUrl(iconUrl);
}

void ShowWearer(Maybe<ui::Controller> hasHero, ui::Loader& icon, const HeroData* hero) {
    SelectPage(hasHero, hero != nullptr);
    if (hero) icon.SetUrl(hero->Icon(IconType::MiniIcon));
}

bool ShowBoxModel(HostedModel& model, ui::Graph* graph, std::string_view name) {
    if (!name.empty())
        return model.Show(graph, name, {.scale = ARPGBasicConfig::Instance().GeneralRewardsBoxScale, .yaw = 210});
    // Nothing to load counts as success; clearing drops the model of an item shown before.
    model.Clear();
    return true;
}

} // namespace client
