#include "client/features/heroes/cards/ModelPopups.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/heroes/cards/CardPopups.h"
#include "client/features/heroes/cards/WeaponCards.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/features/heroes/roster/SkeletonController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/progress/jump/UiJumper.h"
#include "client/ui/common/FGUIUtility.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiFormatExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/HeroDefine.h"
#include "config/records/HeroSkinDefine.h"
#include "config/records/MorphDefine.h"
#include "config/records/RoleDefine.h"
#include "config/records/WeaponDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/resource/ModelResource.h"

namespace client {

VIEW(GeneralWeaponPopupView)
VIEW(GeneralHeroMsgWnd)

namespace {

// Parallel lists of a table row may be shorter than they should be.
template <class T>
T EntryOrDefault(config::List<T> list, size_t index) {
    return index < list.size() ? list[index] : T();
}

std::string WeaponShowModelName(const WeaponData& weapon) {
    const std::string_view nodes =
        weapon.IsMorphed() ? weapon.MorphData().MorphDefine()->WeaponModel : weapon.WeaponDefine()->WeaponModel;
    const auto rows = SkeletonController::Instance().GetByNode(nodes.substr(0, nodes.find('|')));
    return (rows.empty() ? "" : std::string(rows[0]->Res)) + "_Show";
}

void LetWeaponsTurn(bool turns) {
    WeaponController::Instance().Selection.CanRotateModel = turns;
}

} // namespace

void GeneralWeaponPopupView::Show(WeaponPopupType viewType, StuffData& stuff) {
    if (viewType == WeaponPopupType::Instance) return GeneralSkillStonePopupView::Show(&stuff);
    auto* weapon = dynamic_cast<WeaponData*>(&stuff);
    if (weapon && weapon->IsConfigured()) UIManager::Instance().Show<GeneralWeaponPopupView>(Ref<WeaponData>(weapon));
}

void GeneralWeaponPopupView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::General::UI_GeneralWeaponPopup>();
    main_->m_ButtonClose->OnClick().Set(Bind<&GeneralWeaponPopupView::CloseSelf>(this));
    ui::Element* pad = main_->m_WeaponDes->m_Touch;
    model_.TurnByDragging(pad);
    pad->OnTouchBegin().Add([] { LetWeaponsTurn(false); });
    pad->OnTouchEnd().Add([] { LetWeaponsTurn(true); });
}

void GeneralWeaponPopupView::OnShow() {
    const auto weapon = Param<Ref<WeaponData>>(0);
    if (!weapon) return;
    main_->m_WeaponDes->Refresh(*weapon);
    ShowModel(*weapon);
    LetWeaponsTurn(true); // the window may have closed during a drag
    UpdateRunner::Instance().AddFixedUpdate(this);
}

void GeneralWeaponPopupView::OnHide() {
    model_.Clear();
    UpdateRunner::Instance().RemoveFixedUpdate(this);
}

void GeneralWeaponPopupView::ShowModel(const WeaponData& weapon) {
    const config::WeaponDefine& row = *weapon.WeaponDefine();
    ui::Graph* graph = main_->m_WeaponDes->m_Model;
    const float scale = FGUIUtility::GetFloatParam(*graph, "scale") * row.ScalingFactor;
    if (!model_.Show(graph, WeaponShowModelName(weapon), {.scale = scale, .pool = PoolType::HALL_WEAPON})) return;
    model_.Resource()->SetLocalPosition({EntryOrDefault(row.MoveXY, 0), EntryOrDefault(row.MoveXY, 1), 0});
    model_.Resource()->SetRotation(Quaternion::Euler(
        {EntryOrDefault(row.AngleXYZ, 0), EntryOrDefault(row.AngleXYZ, 1), EntryOrDefault(row.AngleXYZ, 2)}));
}

void GeneralWeaponPopupView::FixedUpdate() {
    const auto resource = model_.Resource();
    if (resource && resource->Object()) WeaponController::Instance().Selection.RotateWeaponModel(*resource->Object());
}

void GeneralHeroMsgWnd::Show(const StuffData& hero) {
    if (hero.IsConfigured()) UIManager::Instance().Show<GeneralHeroMsgWnd>(hero.ID);
}

void GeneralHeroMsgWnd::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::General::UI_GeneralHeroMsgWnd>();
    main_->m_BtnClose->OnClick().Set(Bind<&GeneralHeroMsgWnd::CloseSelf>(this));
    model_.TurnByDragging(main_->m_Touch);
    howToWake_ = main_->m_HeroDesc->Text();
}

void GeneralHeroMsgWnd::OnShow() {
    const auto hero = battle::ConfigData().GetHeroByID(Param<int32_t>(0));
    const auto role = hero ? battle::ConfigData().GetRoleByID(hero->RoleID) : nullptr;
    if (!role) return;
    const std::string name = LocalizedStr(role->NameText);
    UiToolkitExtension::RefreshValue(main_->m_HeroName, "name", name);
    const Maybe<HeroData> own = HeroController::Instance().GetHeroData(hero->ID);
    main_->m_HeroDesc->SetText(own && own->IsActivated() ? LocalizedStr(hero->Desc) : howToWake_);
    UiToolkitExtension::RefreshValues(main_->m_HeroDesc, {{"name", name}, {"num", hero->ActivationFodderNum}});
    main_->m_BtnJumpToHero->OnClick().Set(
        [heroID = hero->ID] { UiJumper::Jump({.WndType = config::UIJumpWndType::HeroMain, .HeroID = heroID}); });
    ShowCapabilities(*hero);
    ShowJob(*hero);
    const auto skin = battle::ConfigData().GetHeroSkinByID(EntryOrDefault(hero->CanUseSkin, 0));
    model_.ShowCharacter(main_->m_Model->m_Model, skin ? skin->ShowModel : role->Show);
}

void GeneralHeroMsgWnd::OnHide() {
    model_.Clear();
}

void GeneralHeroMsgWnd::ShowCapabilities(const config::HeroDefine& hero) {
    using Row = ui::General::UI_ComCapability;
    FillList<Row>(main_->m_ListCapabilityLabels, hero.CapabilityLabelType, [&](Row& row, int32_t type, size_t index) {
        SelectPage(row.m_CtrlCapabilityLabel, type);
        row.m_LoaderIcon->SetUrl(UiFormatExtension::IconUrl(EntryOrDefault(hero.CapabilityLabelIcon, index)));
        row.m_title->SetText(LocalizedStr(EntryOrDefault(hero.CapabilityLabelName, index)));
        row.m_desc->SetText(LocalizedStr(EntryOrDefault(hero.CapabilityLabelTxt1, index)));
    });
}

void GeneralHeroMsgWnd::ShowJob(const config::HeroDefine& hero) {
    const ui::Component& job = *main_->m_ComTxtJobDes;
    job.GetChild("TxtJobDes")->SetText(LocalizedStr(hero.JobText));
    job.GetChild("TalentName")->SetText(LocalizedStr(hero.TalentSetName));
    job.GetChild("TalentIcon")->SetIcon(UiFormatExtension::IconUrl(hero.TalentSetIcon));
    job.GetChild("TalentElement")->SetIcon(ItemUtility::GetMiniIconByElementType(hero.Element));
}

} // namespace client
