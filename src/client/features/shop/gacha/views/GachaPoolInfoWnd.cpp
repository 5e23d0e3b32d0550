#include "client/features/shop/gacha/views/GachaPoolInfoWnd.h"

#include "battle/config/ConfigData.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/stuff/GiftPack.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/shop/gacha/views/WishedItem.h"
#include "client/features/shop/wishes/WishController.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/WishDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Loader.h"
#include "ui/Gacha.h"

#include <algorithm>

namespace client {

VIEW(GachaPoolInfoWnd)

using UiToolkitExtension::RefreshValue;

namespace {

// 0 without one.
int32_t GetPoolConnectWishID(int32_t poolID) {
    for (const config::WishDefine& wish : battle::ConfigData().Wish)
        if (wish.GashaponID == poolID) return wish.ID;
    return 0;
}

} // namespace

void GachaPoolInfoWnd::Show(GashaponPool& pool) {
    UIManager::Instance().Show<GachaPoolInfoWnd>(Ref<GashaponPool>(&pool));
}

void GachaPoolInfoWnd::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Gacha::UI_InfoWnd>();
    main_->m_ButtonClose->OnClick().Set(Bind<&GachaPoolInfoWnd::CloseSelf>(this));
    int page = 0;
    for (const auto& tab : {main_->m_BtnChance, main_->m_BtnDesc, main_->m_BtnOverview})
        SelectPage(tab->m_CtrlType, page++);
}

void GachaPoolInfoWnd::OnShow() {
    pool_ = Param<Ref<GashaponPool>>(0);
    if (!pool_) return CloseSelf();
    SelectPage(main_->m_CtrlHasGrandPrize, pool_->HasGrandPrize());
    UiToolkitExtension::RefreshValues(main_->m_TxtPull, {{"name", pool_->Name()}, {"num", pool_->PullTimes_2}});
    RefreshProbabilityPage();
    RefreshDescPage();
    main_->m_ComOverview->m_TxtOverview->SetText(LocalizedStr(pool_->GachaPoolDefine.DetailText1));
}

// The player's wishes come first.
void GachaPoolInfoWnd::RefreshProbabilityPage() {
    constexpr int32_t Wishes = -1;
    const int32_t wishID = GetPoolConnectWishID(pool_->ID);
    std::vector<int32_t> groups;
    if (wishID != 0) groups.push_back(Wishes);
    for (int32_t i = 0; i < pool_->GachaPoolDefine.ProbabilityShowGoodsType.Count(); i++) groups.push_back(i);
    FillList<ui::Gacha::UI_ComProbabilityInfo>(main_->m_ListProbabilityInfo, groups,
                                               [&](ui::Gacha::UI_ComProbabilityInfo& group, int32_t index) {
                                                   index == Wishes ? ShowWishes(group, wishID) : ShowOdds(group, index);
                                               });
}

void GachaPoolInfoWnd::ShowWishes(ui::Gacha::UI_ComProbabilityInfo& group, int32_t wishID) {
    const std::vector<WishData>& wishes = WishController::Instance().GetWishDataListByID(wishID);
    group.m_TxtProbabilityDes->SetText(LocalizedStr(pool_->GachaPoolDefine.WishText));
    SelectPage(group.m_CtrlShowList, std::ranges::all_of(wishes, &WishData::IsNull));
    FillList<ui::Gacha::UI_ComSlot>(group.m_ListGoods, wishes, [](ui::Gacha::UI_ComSlot& cell, const WishData& wish) {
        SelectPage(cell.m_CtrlWish, !wish.IsNull());
        SelectPage(cell.m_CtrlQuality, config::Quality::Rare);
        SelectPage(cell.m_CtrlSSR, wish.IsSSR());
        cell.m_LoaderIcon->SetUrl(wish.IconUrl());
        cell.OnClick().Set([wish] {
            if (!wish.IsNull()) ShowWishedItem(*wish.Type, *wish.ID);
        });
    });
}

void GachaPoolInfoWnd::ShowOdds(ui::Gacha::UI_ComProbabilityInfo& group, int32_t index) {
    const config::GashaponDefine& row = pool_->GachaPoolDefine;
    SelectPage(group.m_CtrlShowList, 0);
    group.m_TxtProbabilityDes->SetText(LocalizedStr(row.ProbabilityText.Get(index)));
    if (pool_->HasConsolationPrize())
        RefreshValue(group.m_TxtProbabilityDes, "count1", pool_->ConsolationPrizeNeedPullTimes() + 1);
    if (pool_->HasGrandPrize()) RefreshValue(group.m_TxtProbabilityDes, "count2", pool_->GrandNeedPullTimes() + 1);

    const Ref<StuffData> item =
        StuffFactory::Generate(row.ProbabilityShowGoodsType.Get(index), row.ProbabilityShowGoodsID.Get(index), 0);
    const auto* pack = dynamic_cast<const GiftPack*>(item.Get());
    const StuffData::Stuffs items = pack ? pack->FixedStuff() : item ? StuffData::Stuffs{item} : StuffData::Stuffs();
    FillList<ui::Gacha::UI_ComSlot>(group.m_ListGoods, items,
                                    [](ui::Gacha::UI_ComSlot& cell, const Ref<StuffData>& stuff) {
                                        SelectPage(cell.m_CtrlWish, 1);
                                        SelectPage(cell.m_CtrlQuality, stuff->Quality());
                                        SelectPage(cell.m_CtrlSSR, stuff->Quality() > config::Quality::Rare);
                                        cell.m_LoaderIcon->SetUrl(stuff->Icon(IconType::MediumIcon));
                                        cell.OnClick().Set([stuff] { GeneralStuffShow::GeneralClickCallBack(stuff); });
                                    });
}

void GachaPoolInfoWnd::RefreshDescPage() {
    std::vector<std::string> names;
    for (const Ref<StuffData>& featured : pool_->UPStuffData()) names.push_back(featured->Name());
    std::vector<FormatArg> values;
    for (const std::string& name : names) values.push_back(MakeArg(name));
    FillList<ui::Gacha::UI_ComPoolDes>(main_->m_ListDes, std::array{LocalizedStr(pool_->GachaPoolDefine.DetailText)},
                                       [&](ui::Gacha::UI_ComPoolDes& row, const std::string& text) {
                                           row.m_TxtDes->SetText(FormatArgs(text, values));
                                       });
}

} // namespace client
