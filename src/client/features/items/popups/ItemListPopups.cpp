#include "client/features/items/popups/ItemListPopups.h"

#include "base/Logger.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/stuff/GiftPack.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/General.h"

namespace client {

VIEW(GeneralChoicePackPopupView)
VIEW(GeneralPreviewRewardWnd)

void GeneralChoicePackPopupView::Show(GiftPack& pack, bool isChoice) {
    const Ref<GiftPack> kept = &pack; // it may be one of the items that the window lists now
    if (const auto open = UIManager::Instance().GetUI<GeneralChoicePackPopupView>())
        open->Refresh(*kept, isChoice);
    else
        UIManager::Instance().Show<GeneralChoicePackPopupView>(kept, isChoice);
}

void GeneralChoicePackPopupView::OnShow() {
    if (const auto pack = Param<Ref<GiftPack>>(0)) Refresh(*pack, Param<bool>(1));
}

void GeneralChoicePackPopupView::Refresh(GiftPack& pack, bool isChoice) {
    const auto main = ContentPanel()->As<ui::General::UI_GeneralChoicePackPopup>();
    SelectPage(main->m_CtrlType, !isChoice);
    StuffData* preview = pack.JackpotPreview().Get();
    GeneralStuffShow::RefreshAsReward(main->m_GiftPack, preview ? preview : &pack, {.clickable = false});
    main->m_TxtName->SetText(pack.Name());
    main->m_TxtDesc->SetText(pack.Describe());
    GeneralStuffShow::FillRewards(main->m_listGoods, isChoice ? pack.ChoiceStuff() : pack.FixedStuff());
}

void GeneralPreviewRewardWnd::Show(StuffData::Stuffs items, std::string text) {
    UIManager::Instance().Show<GeneralPreviewRewardWnd>(std::move(items), std::move(text));
}

void GeneralPreviewRewardWnd::OnShow() {
    StuffData::Stuffs items;
    if (!TryGetParam(0, items)) {
        GAME_WARNING("GeneralPreviewRewardWnd传参错误");
        return;
    }
    const auto main = ContentPanel()->As<ui::General::UI_GeneralPreviewRewardWnd>();
    main->m_TxtDesc->SetText(Param<std::string>(1));
    GeneralStuffShow::FillRewards(main->m_ListRewards, items);
}

} // namespace client
