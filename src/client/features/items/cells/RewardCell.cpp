/*
 * Draws an item of any kind from the answers of a RewardComHelper, for two layouts that share this
 * template. Filling stores the helper and the tap choice, and RefreshView() redraws from them, so
 * it can be called again without arguments. Cells are reused, so a missing or unknown item is
 * drawn as an error rather than left alone. The order of steps matters where two of them write the
 * same controller.
 */
#include "client/features/items/cells/RewardCell.h"

#include "base/Logger.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/cells/StuffLooks.h"
#include "client/features/items/stuff/StuffDataUtility.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "platform/ui/Completion.h"

namespace platform::ui::General {

using client::SelectPage;

template <class Base>
void RewardCell<Base>::RefreshView(std::optional<client::RewardComHelper> helper, bool defaultClick) {
    comHelper_ = std::move(helper);
    isDefaultClick_ = defaultClick;
    RefreshView();
}

template <class Base>
void RewardCell<Base>::RefreshView() {
    if (!comHelper_) {
        GAME_ERROR("未设置stuffData或者refresher");
        return ShowUnknown(); // a pooled cell would show the reward that it had before
    }
    const client::StuffData& stuff = comHelper_->Stuff();
    if (!stuff.IsConfigured()) return ShowUnknown();

    // Comes before RefreshAscendLv, which may hide the count again through the same controller.
    SetNumVisible(comHelper_->ShowNum());
    RefreshPreview();
    SetQuality(stuff.Quality());
    SelectPage(this->m_CtrlRarityColor, stuff.RarityColor());
    SelectPage(this->m_CtrlSideMark, client::StuffLooks::Of(stuff.Type).sideMark);
    if (const auto mark = this->GetChild("kind"); mark && stuff.Type == config::GoodsType::Hero)
        client::UiToolkitExtension::Set(mark->template As<TextField>(), stuff.Name());
    RefreshAscendLv();
    SelectPage(this->m_CtrlOriginQuality, stuff.OriginQuality());
    SelectPage(this->m_CtrlIsRewarded, comHelper_->IsReceived());
    SetPopupWnd(isDefaultClick_);
    SelectPage(this->m_CtrlIsChoiceGiftPack, client::StuffDataUtility::IsChoiceGiftPack(&stuff));
    SelectPage(this->m_CtrlLocked, comHelper_->IsLocked());
    if constexpr (HasAllMarks) {
        SelectPage(this->m_CtrlShowS, stuff.ShowS());
        RefreshOwner();
    }
}

template <class Base>
void RewardCell<Base>::ShowUnknown() {
    box3DModel_.Clear();
    // This puts the cell's controllers on page 0, which for m_CtrlShowNum is the quality star, so
    // page 2 has to be selected afterwards. Without a helper Stuff() is null, and the call accepts
    // that.
    client::StuffLooks::ShowUnknown(*this, Stuff());
    SelectPage(this->m_CtrlShowNum, 2);
}

template <class Base>
void RewardCell<Base>::SetNumVisible(bool isVisible) {
    if (!comHelper_) return;
    // Page 1 is the number, 0 the star and 2 neither. On a fill, five tokens give 1, a piece of
    // equipment 0 and a single token 2.
    SelectPage(this->m_CtrlShowNum, isVisible ? 1 : comHelper_->ShowQualityStar() ? 0 : 2);
    if (isVisible) this->m_TxtNum->SetText(comHelper_->DisplayNum());
}

template <class Base>
void RewardCell<Base>::RefreshPreview() {
    if (comHelper_->PreviewType() == client::PreviewType::Icon) return SetPreviewIconUrl(comHelper_->Icon());
    if (comHelper_->PreviewType() != client::PreviewType::Model) return;
    this->m_CtrlIconType->SetSelectedPageSilently("3Dmodel");
    // An empty model name clears the graph and isn't an error.
    if (!client::ShowBoxModel(box3DModel_, this->m_model, comHelper_->Model()))
        GAME_ERROR("加载模型失败, state: {0}", "Error");
}

template <class Base>
void RewardCell<Base>::SetPreviewIconUrl(std::string_view url) {
    this->m_CtrlIconType->SetSelectedPageSilently("icon");
    // Otherwise the box of an earlier item would stay loaded behind the icon.
    box3DModel_.Clear();
    // Stuff() may be null, as this setter is public and can run before the first fill. A stone's
    // picture sits inside the skill icon component, so it can't go straight into the loader.
    if (Stuff() && Stuff()->Type == config::GoodsType::SkillStone)
        client::ShowSkillIcon(*this->m_LoaderIcon, url);
    else
        this->m_LoaderIcon->SetUrl(url);
}

template <class Base>
void RewardCell<Base>::SetQuality(config::Quality quality) {
    SelectPage(this->m_StarCom1->m_CtrlQuality, quality);
}

template <class Base>
void RewardCell<Base>::RefreshAscendLv() {
    const bool isLeftOut = !HasAllMarks && Stuff()->Type == config::GoodsType::Retinue;
    const std::optional<int32_t> level = isLeftOut ? std::nullopt : comHelper_->AscendLv();
    SelectPage(this->m_CtrlShowAscendLv, level.value_or(0) > 0);
    // No level means that the kind has no ascension here, and the count stays as set. Level 0
    // differs: the mark is off, but the count is hidden all the same.
    if (!level) return;
    client::UiToolkitExtension::RefreshValue(this->m_TxtSkillStoneAscendLv, "level", *level);
    SelectPage(this->m_CtrlShowNum, 2);
}

template <class Base>
void RewardCell<Base>::RefreshOwner() {
    // ShowWearer takes a null hero as no wearer, so the result needs no check.
    const auto hero = client::HeroController::Instance().TryGetHeroData(comHelper_->OwnerHeroID());
    client::ShowWearer(this->m_CtrlShowHeroIcon, *this->m_LoaderHero, hero);
}

// Leaves isDefaultClick_ alone, so the next RefreshView() brings back the choice made at the last
// fill.
template <class Base>
void RewardCell<Base>::SetPopupWnd(bool opensPopup) {
    // The handler holds its own copy of the helper, so it neither points into the cell nor changes
    // when comHelper_ is replaced.
    if (opensPopup && comHelper_)
        this->OnClick().Set([helper = *comHelper_] { helper.ClickCallback(); });
    else
        this->OnClick().Clear();
}

template <class Base>
void RewardCell<Base>::Dispose() {
    box3DModel_.Clear();
    Base::Dispose();
}

// These must follow the definitions above, since other source files rely on them through the
// header's extern declarations. Every member function is compiled for both bases, so a control
// named outside `if constexpr` must exist in both layouts.
template class RewardCell<UI_GeneralRewardComBase>;
template class RewardCell<UI_ComPackRewardPreviewBase>;

COMPONENT(UI_GeneralRewardCom)
COMPONENT(UI_ComPackRewardPreview)

} // namespace platform::ui::General
