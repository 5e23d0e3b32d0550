/*
 * Hands each counter to CountForLog with its message; the two popup counters are optional, so a
 * popup viewed before its tab is entered or after it is left is not logged.
 */
#include "client/features/heroes/roster/HeroScreenVisits.h"

#include "client/analytics/CountForLog.h"

namespace client {

void HeroScreenVisits::TrackViewHero() {
    CountForLog(viewHeroCount_, "查看英雄，当前页面查看英雄次数：{0}");
}

void HeroScreenVisits::ViewAttributePopupViewInAttributeUI() {
    if (attributeTabPopups_) CountForLog(*attributeTabPopups_, "进入武器与技能UI后，当前属性弹窗查看次数：{0}");
}

void HeroScreenVisits::ViewAttributePopupViewInImproveUI() {
    if (improveTabPopups_) CountForLog(*improveTabPopups_, "进入育成UI后，当前属性弹窗查看次数：{0}");
}

void HeroScreenVisits::AddViewAwakenInfoCount() {
    CountForLog(viewAwakenInfoCount_, "当前 查看命格次数：{0}");
}

} // namespace client
