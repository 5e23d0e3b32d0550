/*
 * Fills a list with one dot per page and marks a single one by its controller page. Init has to
 * run before Switch, which takes its valid range from the dots already in the list.
 */
#include "client/features/shop/giftbags/views/IndicatorCom.h"

#include "base/Logger.h"
#include "client/ui/common/FillList.h"
#include "platform/ui/Completion.h"

namespace platform::ui::GiftBagHero {

COMPONENT(UI_IndicatorCom)

void UI_IndicatorCom::Init(int count) {
    GAME_ASSERT(count > 0, base::Format("数量需要大于0, count: {0}", count));
    const auto show = [](UI_Indicate& dot, int, int index) { dot.m_CtrlSelected->SetSelectedIndex(index == 0); };
    // A negative count becomes 0 here, as the cast to size_t would turn -1 into a huge length. The
    // zeros in the vector carry nothing, since show looks just at the index.
    client::FillList<UI_Indicate>(m_ListIndicate, std::vector<int>(static_cast<size_t>(std::max(0, count))), show,
                                  {.url = UI_Indicate::URL});
}

void UI_IndicatorCom::Switch(int index) {
    const int count = m_ListIndicate->NumChildren();
    GAME_ASSERT(index >= 0 && index < count, base::Format("数组越界, index: {0}, count: {1}", index, count));
    if (index < 0 || index >= count) return;
    for (int i = 0; i < count; i++)
        dynamic_cast<UI_Indicate&>(*m_ListIndicate->GetChildAt(i)).m_CtrlSelected->SetSelectedIndex(i == index);
}

} // namespace platform::ui::GiftBagHero
