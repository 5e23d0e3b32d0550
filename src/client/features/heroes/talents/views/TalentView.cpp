/*
 * Runs the window around one hero's talent tree, with the list of heroes, the top bar and the
 * reset button, and also the window that presents a newly activated talent. OnShow takes the hero
 * from the parameter and a click on the list changes it; both then call RefreshAll, which redraws
 * everything for heroID_. Commands redraw only the parts they touch. The refresh methods use
 * Hero() without a check, so OnShow and OnCmd test it before they call them.
 */
#include "client/features/heroes/talents/views/TalentView.h"

#include "base/Logger.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroDataHelper.h"
#include "client/features/heroes/talents/TalentController.h"
#include "client/features/heroes/talents/TalentEvents.h"
#include "client/features/heroes/talents/views/ResetPreviewBox.h"
#include "client/features/heroes/talents/views/TalentCell.h"
#include "client/features/heroes/talents/views/TalentTreeCom.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/DataTableManager.h"
#include "config/records/HeroDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

#include <algorithm>

namespace client {

// The commands named here are the two that OnCmd handles, so the two places have to stay in step.
VIEW(TalentView, UICMD::ResetTalent, UICMD::TalentActivated)
VIEW(TalentActiveWndView)

using config::MessageType;

namespace {

// The player's own heroes first.
std::vector<int32_t> VisibleHeroes() {
    std::vector<int32_t> ids;
    for (const config::HeroDefine& row : config::DataTableManager::Instance().ConfigData()->Hero)
        if (row.IsVisible) ids.push_back(row.ID);
    std::ranges::sort(ids, {}, [](int32_t id) {
        // False sorts before true, so the negation puts activated heroes first, and the ID orders
        // each group. With 2 and 3 activated and 1 not, the result is 2, 3, 1.
        return std::pair(!HeroDataHelper::IsActivated(HeroController::Instance().TryGetHeroData(id)), id);
    });
    return ids;
}

} // namespace

void TalentView::Show(int32_t heroID) {
    UIManager::Instance().Show<TalentView>(heroID);
}

void TalentView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Talent::UI_TalentMain>();
    main_->m_BtnQuit->OnClick().Set(Bind<&TalentView::CloseSelf>(this));
    main_->m_BtnReset->OnClick().Set(Bind<&TalentView::OnBtnResetClicked>(this));
    main_->m_ListHeroes->SetVirtual();
    main_->m_ListHeroes->ScrollPane()->SetClickWhileScrolling(true);
    // Rows are reused for other heroes, so each drawing sets the handler anew with the ID that now
    // belongs to the row.
    main_->m_ListHeroes->SetItemRenderer(Bind(this, [this](int index, ui::Element* item) {
        const int32_t heroID = heroIDSet_[static_cast<size_t>(index)];
        item->As<ui::Talent::UI_HeroItem>()->Refresh(heroID, heroID == heroID_);
        item->OnClick().Set(Bind(this, [this, heroID] { OnHeroItemClicked(heroID); }));
    }));
}

Maybe<HeroData> TalentView::Hero() const {
    return HeroController::Instance().GetHeroData(heroID_);
}

void TalentView::OnShow() {
    heroID_ = Param<int32_t>(0);
    heroIDSet_ = VisibleHeroes();
    if (!Hero()) return;
    RefreshAll();
    const auto shown = std::ranges::find(heroIDSet_, heroID_);
    // A hero who isn't in the visible list is still shown; only the scrolling is left out.
    if (shown != heroIDSet_.end())
        main_->m_ListHeroes->ScrollToMiddleView(static_cast<int>(shown - heroIDSet_.begin()));
}

void TalentView::OnHide() {
    if (Hero()) TalentController::Instance().TrackLeaveTalentUI(Hero()->ActiveTalentNum());
    background_.Clear();
    main_->m_TalentTreeCom->OnClose();
}

void TalentView::OnCmd(const ViewCmd& cmd) {
    if (!Hero()) return;
    // RefreshTopBar also updates the reset button, which the first paid talent enables. The tree
    // needs nothing here, as it redraws itself when its own request is answered.
    if (cmd.Cmd == UICMD::TalentActivated) RefreshTopBar();
    if (cmd.Cmd == UICMD::ResetTalent) {
        RefreshResetBtn();
        // A reset can take back the selected talent's activation, so the tree is set up afresh and
        // picks its selection again.
        main_->m_TalentTreeCom->InitAndRefresh(heroID_);
    }
}

void TalentView::RefreshAll() {
    // Has to precede the tree, which chooses its selection and draws its cells from the states of
    // the talents.
    HeroController::Instance().RefreshTalentAllState(heroID_);
    RefreshTopBar();
    main_->m_TxtHeroName->SetText(Hero()->Name());
    UiToolkitExtension::RefreshValue(main_->m_TxtLevel, "lv", Hero()->Level);
    main_->m_CurrentHeroIcon->m_LoaderHeadIcon->SetUrl(Hero()->Icon(IconType::MediumIcon));
    main_->m_TalentTreeCom->InitAndRefresh(heroID_);
    // A background that fails to load is only logged, and the window goes on without it.
    if (!background_.Loop(main_->m_fx_bg, "UEF_Talent_Back_00", {.pool = PoolType::INVALID}))
        GAME_WARNING("天赋背景特效加载失败！资源名:{0}", "UEF_Talent_Back_00");
    // Setting the count again also redraws the rows, which moves the mark to the new hero.
    main_->m_ListHeroes->SetNumItems(static_cast<int>(heroIDSet_.size()));
    // Points at an item of the tree's list, so the tree has to be filled first.
    CheckLastCanActivateTalent();
    TalentController::Instance().TrackEnterTalentUI(Hero()->ActiveTalentNum());
}

void TalentView::RefreshTopBar() {
    std::vector<int32_t> fodders = Hero()->TalentSetAllNeedFodderID();
    // Added to the fodder that the talents need, so the player also sees what a reset would use.
    fodders.push_back(Hero()->HeroCfg()->TalentResetFodderID);
    TopBar()->InitAsFodder(fodders);
    TopBar()->RefreshView();
    RefreshResetBtn();
}

void TalentView::RefreshResetBtn() {
    // Only the look changes: a click still arrives, and OnBtnResetClicked answers it with a tip.
    main_->m_BtnReset->SetGreyed(Hero()->GetCostFodderActiveTalentNode() == 0);
}

// The tutorial's marker stands over the next talent.
void TalentView::CheckLastCanActivateTalent() {
    // Stops at the first open talent in list order. If there is none, the marker isn't touched.
    for (const TalentNodeData* node : Hero()->TalentSetData->NodeDataList())
        if (!node->IsEmpty() && node->ActivateState() == ActivateState::CanActivate) {
            guideMarker_.PointAt(main_->m_TalentTreeCom->m_list, main_->m_Guidetanlent, node->GetIndexInList());
            return;
        }
}

void TalentView::OnHeroItemClicked(int32_t heroID) {
    if (heroID == heroID_) return;
    // Tested before heroID_ changes, so a tip for a hero who isn't activated leaves the window on
    // the present one.
    if (!HeroDataHelper::IsActivated(HeroController::Instance().GetHeroData(heroID)))
        return MessageBoxView::ShowTips(MessageType::HeroInactiveInTalentView);
    heroID_ = heroID;
    // Clears the effects of the former hero before the same cells are filled for the next.
    main_->m_TalentTreeCom->UnloadAllEffect();
    RefreshAll();
    main_->m_show->Play();
}

void TalentView::OnBtnResetClicked() {
    if (Hero()->GetCostFodderActiveTalentNode() > 0)
        ResetPreviewBox::Show(heroID_, 0);
    else
        MessageBoxView::ShowTips(MessageType::NoActivatedForTalentReset);
}

// --- the window for an activated talent

void TalentActiveWndView::Show(TalentNodeData& node) {
    UIManager::Instance().Show<TalentActiveWndView>(Ref<TalentNodeData>(&node));
}

void TalentActiveWndView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Talent::UI_TalentActiveWnd>();
    // The light starts when the animation reaches its "fx" label. The hook is set once here,
    // before OnShow plays the animation.
    main_->m_show->SetHook("fx", Bind(this, [this] {
                               if (!light_.Loop(main_->m_fx_light, "UEF_Talent_01"))
                                   GAME_WARNING("成功激活天赋窗口TalentActiveWndView下的特效{0}加载失败",
                                                "UEF_Talent_01");
                           }));
}

void TalentActiveWndView::OnShow() {
    const auto node = Param<Ref<TalentNodeData>>(0);
    main_->m_show->Play();
    if (!node) return GAME_WARNING("TalentActiveWndView传参错误");
    main_->m_TalentIcon->Refresh(node);
    // Has to follow Refresh, which draws the lines of the node's place in the tree. Here the icon
    // stands alone, so default lines replace them.
    DrawTalentLines(*main_->m_TalentIcon, {});
    UiToolkitExtension::Set(main_->m_TxtName, node->Name());
    UiToolkitExtension::Set(main_->m_TxtDesc, node->Desc());
}

void TalentActiveWndView::CloseSelf() {
    // A call while the opening animation plays is ignored, so a quick click can't cut it short.
    if (!main_->m_show->IsPlaying()) FGUIBase::CloseSelf();
}

void TalentActiveWndView::OnHide() {
    light_.Clear();
}

} // namespace client
