#include "client/features/shop/gacha/views/BtnGacha.h"

#include "client/features/items/cells/CellParts.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "platform/ui/Completion.h"
#include "platform/ui/List.h"
#include "platform/ui/Loader.h"

namespace platform::ui::Gacha {

COMPONENT(UI_BtnGacha)

void UI_BtnGacha::Refresh(const client::StuffData& price, int32_t times, const client::StuffData* original) {
    using namespace client;
    UiToolkitExtension::RefreshValue(m_TxtGachaTimes, "count", times);
    m_ListConsumeGold->RemoveChildrenToPool();
    const auto item = m_ListConsumeGold->AddItemFromPool()->As<UI_ConsumeItem>();
    SelectPage(item->m_CtrlNotEnough, !ItemUtility::IsEnough(price));
    item->m_icon->SetUrl(price.Icon(IconType::MiniIcon));
    for (const auto& text : {item->m_consume1, item->m_consume2})
        UiToolkitExtension::RefreshValue(text, "Need", price.DisplayNum());
    SelectPage(m_CtrlShowOrigin, original != nullptr);
    if (!original) return;
    m_LoaderToken1->SetUrl(original->Icon(IconType::MiniIcon));
    UiToolkitExtension::Set(m_TxtNum1, original->Num);
    m_TxtNum1->SetStrikethrough(true);
}

} // namespace platform::ui::Gacha
