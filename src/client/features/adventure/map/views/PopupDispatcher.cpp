/*
 * Shows one window with two pages, a warning about a level and a list of what it recommends, and
 * switches between them. The static methods pass the page, the level ID and, for a warning, the
 * action to run as parameters that OnShow reads back by position. type_ keeps the page the window
 * was opened on, while the controller holds the page now visible; CloseSelf compares the two to
 * tell going back from closing. The warning's ignore choice goes to AdventureController.
 */
#include "client/features/adventure/map/views/PopupDispatcher.h"

#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/Int32Range.h"
#include "config/records/LevelDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Completion.h"
#include "ui/Level.h"

namespace platform::ui::Level {

using namespace client;

class UI_LevelWarningPopup : public UI_LevelWarningPopupBase {
public:
    void Refresh(int32_t levelID, Action onYes) {
        levelID_ = levelID;
        const Ref<LevelData> level = AdventureController::Instance().GetLevelData(levelID);
        UiToolkitExtension::RefreshValue(m_TxtMonsterLv, "lv", level->CurrentMonsterLv());
        // Cleared so that a tick from an earlier level doesn't carry over to this one.
        m_BtnIgnore->SetSelected(false);
        m_BtnYes->OnClick().Set(Bind(this, [this, onYes] {
            // The choice is stored before onYes runs, while levelID_ still names this level.
            ApplyIgnore();
            if (onYes) onYes();
        }));
    }

    void ApplyIgnore() {
        if (m_BtnIgnore->IsSelected()) AdventureController::Instance().IgnoreLevelDangerous(levelID_);
    }

private:
    int32_t levelID_ = 0;
};
COMPONENT(UI_LevelWarningPopup)

class UI_RecommendPopup : public UI_RecommendPopupBase {
public:
    void Refresh(int32_t levelID) {
        using Adventure = AdventureController;
        const Ref<LevelData> level = Adventure::Instance().GetLevelData(levelID);
        const config::LevelDefine& define = level->LevelDefine();
        UiToolkitExtension::RefreshValue(m_TxtMonsterLv, "lv", level->CurrentMonsterLv());
        m_ListRecItems->RemoveChildrenToPool();
        // Fetched once, so the lines below measure the same heroes.
        const auto heroes = Adventure::BestHeroes();
        if (define.RecommendHeroNum > 1)
            AddLine(0, &UI_RecommendItem::m_TxtRecHeroNum, define.RecommendHeroNum, static_cast<float>(heroes.size()));

        // The order is that of the pages of m_CtrlRecType from 1 on; page 0 is the number of
        // heroes above. A new entry goes at the end unless the pages move too.
        const struct {
            const config::Int32Range* range;
            Label label;
            Recommendation (*measure)(int32_t, Adventure::Heroes);
        } lines[] = {
            {define.RecommendHeroLv, &UI_RecommendItem::m_TxtRecHeroAverLv, &Adventure::IsHeroAverLvReachTarget},
            {define.RecommendWeaponStrengthenLv, &UI_RecommendItem::m_TxtRecWeaponStrLv,
             &Adventure::IsWeaponAverStrengthenLvReachTarget},
            {define.RecommendEquipStrengthenLv, &UI_RecommendItem::m_TxtRecEquipStrLv,
             &Adventure::IsEquipmentAverStrengthenLvReachTarget},
            {define.RecommendTalentFodderNum, &UI_RecommendItem::m_TxtRecTalentFodderNum,
             &Adventure::IsTalentAverInputNumReachTarget}};
        int page = 0;
        for (const auto& [range, label, measure] : lines) {
            // Counted before the check, so a line left out doesn't shift the others: without a
            // hero level, the weapon line still takes page 2.
            page++;
            if (Adventure::CheckDisplayConstraint(range))
                AddLine(page, label, range->Max, measure(levelID, heroes).Value);
        }
    }

private:
    using Label = Maybe<TextField> UI_RecommendItem::*;

    void AddLine(int page, Label label, int32_t target, float value) {
        UI_RecommendItem& line = *m_ListRecItems->AddItemFromPool()->As<UI_RecommendItem>();
        line.m_CtrlRecType->SetSelectedIndex(page);
        UiToolkitExtension::RefreshValue(line.*label, "num", target);
        line.SetMax(target);
        line.SetValue(value);
    }
};
COMPONENT(UI_RecommendPopup)

} // namespace platform::ui::Level

namespace client {

VIEW(PopupDispatcher)

void PopupDispatcher::ShowLevelWarningPopupView(int32_t levelID, Action onYes) {
    UIManager::Instance().Show<PopupDispatcher>(PopupViewType::Warning, levelID, std::move(onYes));
}

void PopupDispatcher::ShowLevelRecommendPopupView(int32_t levelID) {
    if (AdventureController::Instance().GetLevelData(levelID)->LevelDefine().RecommendHeroNum == 0) return;
    // Counted here for a direct opening; the warning's button counts its own switch.
    RegionController::Instance().AddViewRecommendCultivateTimes();
    UIManager::Instance().Show<PopupDispatcher>(PopupViewType::Recommend, levelID);
}

void PopupDispatcher::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Level::UI_PopupDispatcher>();
    const Action close = Bind<&PopupDispatcher::CloseSelf>(this);
    main_->m_LevelWarning->m_BtnClose->OnClick().Set(close);
    main_->m_LevelWarning->m_BtnCancel->OnClick().Set(close);
    main_->m_Recommend->m_BtnClose->OnClick().Set(close);
    main_->m_LevelWarning->m_BtnRecommend->OnClick().Set(Bind(this, [this] {
        RegionController::Instance().AddViewRecommendCultivateTimes();
        SwitchTo(PopupViewType::Recommend);
    }));
}

void PopupDispatcher::OnShow() {
    type_ = Param<PopupViewType>(0);
    const auto levelID = Param<int32_t>(1);
    SwitchTo(type_);
    // Parameter 2 is passed for a warning only.
    if (type_ == PopupViewType::Warning) main_->m_LevelWarning->Refresh(levelID, Param<Action>(2));
    // Filled for a warning too, since m_BtnRecommend merely turns the page.
    main_->m_Recommend->Refresh(levelID);
}

void PopupDispatcher::SwitchTo(PopupViewType page) {
    main_->m_CtrlPopupType->SetSelectedIndex(static_cast<int>(page));
}

void PopupDispatcher::CloseSelf() {
    // Opened as Warning (1) and switched to Recommend (0), the first close goes back to 1 and the
    // second closes the window.
    if (main_->m_CtrlPopupType->SelectedIndex() != static_cast<int>(type_)) return SwitchTo(type_);
    // A tick counts on cancelling as well, not just on yes.
    if (type_ == PopupViewType::Warning) main_->m_LevelWarning->ApplyIgnore();
    FGUIBase::CloseSelf();
}

} // namespace client
