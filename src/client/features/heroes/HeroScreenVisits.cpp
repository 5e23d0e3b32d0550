/*
 * Counts how often heroes, attribute popups and awaken details are viewed, and logs the new total
 * after each view.
 */
#include "client/features/heroes/HeroScreenVisits.h"

#include "base/Logger.h"

namespace client {

namespace {

void CountHeroScreenView(int32_t& count, std::string_view logFormat) {
    count++;
    GAME_LOG_T("局外打点", logFormat, count);
}

} // namespace

void HeroScreenVisits::TrackViewHero() {
    CountHeroScreenView(viewHeroCount_, "查看英雄，当前页面查看英雄次数：{0}");
}

// Without a count present for its tab, a popup is neither counted nor logged; the same holds for
// the improve tab below. The other two counters run unconditionally.
void HeroScreenVisits::ViewAttributePopupViewInAttributeUI() {
    if (attributeTabPopups_) CountHeroScreenView(*attributeTabPopups_, "进入武器与技能UI后，当前属性弹窗查看次数：{0}");
}

void HeroScreenVisits::ViewAttributePopupViewInImproveUI() {
    if (improveTabPopups_) CountHeroScreenView(*improveTabPopups_, "进入育成UI后，当前属性弹窗查看次数：{0}");
}

void HeroScreenVisits::AddViewAwakenInfoCount() {
    CountHeroScreenView(viewAwakenInfoCount_, "当前 查看命格次数：{0}");
}

} // namespace client
