#include "client/features/adventure/pointsrace/views/BattleDeployMainView.h"

#include "base/EngineLog.h"
#include "battle/config/ConfigData.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/views/StartFightBtnDecorator.h"
#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/adventure/pointsrace/PointsRaceEvents.h"
#include "client/features/adventure/pointsrace/views/RaceRoyalItems.h"
#include "client/features/adventure/pointsrace/views/SeasonClearViews.h"
#include "client/features/heroes/attributes/AttributeUtility.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/features/heroes/roster/views/AttributePopupView.h"
#include "client/features/items/cards/RelicCard.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/SwitchManager.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/GameDefEnumExtension.h"
#include "config/records/AttributeDefaultValueDefine.h"
#include "config/records/LevelChallengeDefine.h"
#include "config/records/RelicDefine.h"
#include "config/records/TrophyScoreChallengeDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/UIManager.h"

#include <algorithm>

namespace client {

VIEW(BattleDeployMainView, UICMD::RaceRoyalCardRelicChanged, UICMD::RaceRoyalHeroFightConfigChanged,
     UICMD::BattleDeployMainCheckRelicInfo)

using config::Attribute;
using ui::RaceRoyal::UI_ComCardItem;
using ui::RaceRoyal::UI_ComFightSlot;

namespace {

enum Tab { RelicTab, HeroTab };

float ValueOf(const AttributeUtility::Properties& properties, Attribute attribute) {
    const auto found = std::ranges::find(properties, attribute, &PlayerPropertyData::Type);
    return found == properties.end() ? 0 : found->Value;
}

} // namespace

void BattleDeployMainView::Show() {
    UIManager::Instance().Show<BattleDeployMainView>();
}

void BattleDeployMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::RaceRoyal::UI_BattleDeployMain>();
    main_->m_BtnClose->OnClick().Set(Bind<&BattleDeployMainView::CloseSelf>(this));
    main_->m_BtnGo->OnClick().Set(Bind<&BattleDeployMainView::OnBtnGoClicked>(this));
    main_->m_CheckMask->OnClick().Set(Bind(this, [this] { main_->m_CtrlShowRelicInfo->SetSelectedIndex(0); }));
    main_->m_CtrlTab->OnChanged().Add(Bind(this, [this] {
        SelectHero(PointsRaceController::Instance().Model().HeroFightConfigDic.GetOr(FightSlot::Default));
        curSelectSlot_ = FightSlot::Default;
        RefreshTab();
        GuideManager::Trigger(GuideOccasion::UIChanged);
    }));
    stand_.Init(main_->m_Model->m_Model, main_->m_Touch);
    InitAttributePanel();
}

void BattleDeployMainView::InitAttributePanel() {
    main_->m_AttributeDetail->OnClick().Set(
        Bind(this, [this] { AttributePopupView::ShowAttributeInfoFromAll(curSelectHeroID_); }));
    const auto init = [](ui::RaceRoyal::UI_ComAttri& row, Attribute attribute) {
        row.m_LoaderIcon->SetUrl(ItemUtility::GetAttributeIconURL(attribute, IconType::MiniIcon));
        row.m_TxtAttriName->SetText(LocalizedStr(config::GameDefEnumExtension::Text(attribute)));
    };
    init(*main_->m_AttriMaxHP, Attribute::MaxHP);
    init(*main_->m_AttriArmor, Attribute::Armor);
    init(*main_->m_AttriAttack, Attribute::Attack);
    init(*main_->m_AttriScoreRate, Attribute::RoleScoreRate);
}

void BattleDeployMainView::OnShow() {
    PointsRaceModel& race = PointsRaceController::Instance().Model();
    race.CheckFightSlotInitial();
    race.LoadFightDeploy();
    race.RefreshAdventureLevelID();
    main_->m_CtrlShowRelicInfo->SetSelectedIndex(0);
    main_->m_CtrlShowTips->SetSelectedIndex(0);
    int page = 1;
    for (const auto& slot : {main_->m_DefaultFightSlot, main_->m_BackupFightSlot, main_->m_BossFightSlot}) {
        const auto toggle = [this, page](bool isOn) { main_->m_CtrlShowTips->SetSelectedIndex(isOn ? page : 0); };
        Shown().Add(SwitchManager::Instance().Add(slot->m_BtnHelp, Bind(this, toggle)));
        slot->m_BtnHelp->OnClick().Add([](ui::EventContext& context) { context.StopPropagation(); });
        page++;
    }
    RefreshCardRelicList();
    RefreshHelp();
    SelectHero(race.HeroFightConfigDic.GetOr(FightSlot::Default));
    RefreshTab();
    RefreshEnergyCost();
}

void BattleDeployMainView::OnHide() {
    stand_.Clear();
}

void BattleDeployMainView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::RaceRoyalCardRelicChanged) OnCardRelicChanged(cmd.Arg(UICMD::RaceRoyalCardRelicChanged));
    if (cmd.Cmd == UICMD::BattleDeployMainCheckRelicInfo) PopRelicView(cmd.Arg(UICMD::BattleDeployMainCheckRelicInfo));
    if (cmd.Cmd == UICMD::RaceRoyalHeroFightConfigChanged) {
        RefreshHeroSlots();
        SelectSlot(curSelectSlot_);
    }
}

void BattleDeployMainView::RefreshTab() {
    if (main_->m_CtrlTab->SelectedIndex() == HeroTab) {
        RefreshHeroSlots();
        SelectSlot(curSelectSlot_);
    } else {
        RefreshCardRelicList();
    }
}

void BattleDeployMainView::RefreshEnergyCost() {
    const auto level =
        AdventureController::Instance().GetLevelData(PointsRaceController::Instance().Model().CurAdventureLevelID());
    const auto button = ComponentDecorator::Create<StartFightBtnDecorator>(main_->m_BtnGo);
    button->Rfs(config::GoodsType::Token, static_cast<int32_t>(level->EnergyCostType()), level->ActualEnergyCost());
    main_->m_BtnGo->m_CtrlCost->SetSelectedIndex(level->ActualEnergyCost() > 0);
    TopBar()->InitAsToken({level->EnergyCostType(), config::Token::Gold});
    TopBar()->RefreshView();
}

// --- relics

std::vector<UI_ComCardItem*> BattleDeployMainView::Cards() const {
    std::vector<UI_ComCardItem*> cards;
    for (const auto& child : main_->m_ListCardItems->Children())
        if (const auto card = child->As<UI_ComCardItem>()) cards.push_back(card);
    return cards;
}

void BattleDeployMainView::RefreshCardRelicList() {
    struct Offer {
        const config::LevelChallengeDefine* challenge;
        int32_t maxLevel;
    };
    std::vector<Offer> offers;
    if (const auto budget = PointsRaceModel::GetCurrentTrophyScoreChallengeDefine())
        for (int32_t i = 0; i < budget->LevelChallengeID.Count(); i++) {
            const int32_t id = budget->LevelChallengeID[i];
            const auto challenge = battle::ConfigData().GetLevelChallenge1(id, 1);
            const int32_t relicID = challenge ? RelicOf(*challenge) : 0;
            if (relicID != 0 && battle::ConfigData().GetRelicByID(relicID))
                offers.push_back({challenge, budget->LevelChallengeIDMaxLv.Get(i)});
            else
                EngineLog::Error(
                    Format("已解锁奖杯赛挑战，但该挑战无配置对应可调配的卡牌，请检查LevelChallenge表的Influen"
                           "ce数组和Relic表,LevelChallengeID:{0} Level:{1},圣物ID:{2}",
                           id, 1, relicID));
        }
    FillList<UI_ComCardItem>(
        main_->m_ListCardItems, offers,
        [](UI_ComCardItem& card, const Offer& offer) { card.Init(*offer.challenge, offer.maxLevel); },
        {.url = UI_ComCardItem::URL});
    main_->m_CtrlLock->SetSelectedIndex(!offers.empty());
    RefreshCardRelicCost();
}

void BattleDeployMainView::RefreshCardRelicCost() {
    const auto budget = PointsRaceModel::GetCurrentTrophyScoreChallengeDefine();
    int32_t sum = 0;
    for (const UI_ComCardItem* card : Cards()) sum += card->Points();
    UiToolkitExtension::RefreshValues(main_->m_TxtCostProcess, {{"value", sum}, {"max", budget ? budget->PPmax : 0}});
}

// What the chosen relics add to the hero's attributes.
void BattleDeployMainView::RefreshCardRelicEffect() {
    const auto hero = HeroController::Instance().TryGetHeroData(curSelectHeroID_);
    if (!hero) return;
    std::vector<int32_t> affixes;
    for (const UI_ComCardItem* card : Cards())
        if (const auto relic = card->ChallengeLv() > 0 ? card->RelicDefine() : nullptr)
            affixes.push_back(relic->CoreAffix);
    AttributeUtility::Effects effects = AttributeUtility::GetPropertyEffectsByAffixIDList(affixes);
    const auto cultivated = AttributeUtility::GetAllPropertyEffectsFromOutsideCultivate(curSelectHeroID_);
    effects.insert(effects.end(), cultivated.begin(), cultivated.end());
    const auto with = AttributeUtility::GetAllPropertyDataEffectFromExternal(hero, effects);
    const auto base = AttributeUtility::GetPropertiesFromAll(curSelectHeroID_);

    const auto show = [&](ui::RaceRoyal::UI_ComAttri& row, Attribute attribute, Attribute scale) {
        const float value = ValueOf(with, attribute) * ValueOf(with, scale);
        const auto own = std::ranges::find(base, attribute, &PlayerPropertyData::Type);
        row.m_CtrlChanged->SetSelectedIndex(value != ValueOf(base, attribute) * ValueOf(base, scale));
        row.m_TxtAttriValue->SetText(
            AttributeUtility::GetPropertyShowString(attribute, value, own == base.end() ? 0 : own->DefaultValue));
    };
    show(*main_->m_AttriAttack, Attribute::Attack, Attribute::AttackScale);
    show(*main_->m_AttriArmor, Attribute::Armor, Attribute::ArmorScale);
    show(*main_->m_AttriMaxHP, Attribute::MaxHP, Attribute::MaxHPScale);
    const float rate = ValueOf(with, Attribute::RoleScoreRate);
    const float change = rate - ValueOf(base, Attribute::RoleScoreRate);
    const auto define = battle::ConfigData().GetAttributeDefaultValueByType(Attribute::RoleScoreRate);
    main_->m_AttriScoreRate->m_CtrlChanged->SetSelectedIndex(change != 0);
    main_->m_AttriScoreRate->m_TxtAttriValue->SetText(
        AttributeUtility::GetPropertyShowString(Attribute::RoleScoreRate, rate, define ? define->Value : 0));
    UiToolkitExtension::RefreshValue(main_->m_TxtScoreRateAddtition, "value",
                                     AttributeUtility::GetPropertyShowString(Attribute::RoleScoreRate, change));
}

void BattleDeployMainView::OnCardRelicChanged(int32_t levelChallengeID) {
    if (main_->m_CtrlShowRelicInfo->SelectedIndex() == 1) {
        RefreshRelicInfo();
        for (UI_ComCardItem* card : Cards())
            if (card->LevelChallengeID() == levelChallengeID)
                if (const auto first = battle::ConfigData().GetLevelChallenge1(levelChallengeID, 1))
                    card->Init(*first, card->ChallengeMaxLv());
    }
    RefreshCardRelicCost();
    RefreshCardRelicEffect();
}

// A copy of the card lies over the mask, so that its level can be changed there.
void BattleDeployMainView::PopRelicView(int32_t levelChallengeID) {
    const auto cards = Cards();
    const auto card = std::ranges::find(cards, levelChallengeID, &UI_ComCardItem::LevelChallengeID);
    const auto first = battle::ConfigData().GetLevelChallenge1(levelChallengeID, 1);
    if (card == cards.end() || !first) return;
    main_->m_CtrlShowRelicInfo->SetSelectedIndex(1);
    main_->m_CheckedCardItem->Init(*first, (*card)->ChallengeMaxLv());
    main_->m_CheckedCardItem->m_BtnCardIcon->OnClick().Clear();
    main_->m_CheckedCardItem->SetTopLeft((*card)->LocalTo(main_, {}));
    RefreshRelicInfo();
}

void BattleDeployMainView::RefreshRelicInfo() {
    const auto info = main_->m_RelicInfo->As<ui::General::UI_EquipmentProperty_relic>();
    const auto relic = main_->m_CheckedCardItem->RelicDefine();
    if (!info || !relic) return;
    if (info->RelicID != 0 && info->RelicID != relic->ID) info->m_shine->Play();
    info->RefreshUI(*relic);
}

// Tells what opens the next budget.
void BattleDeployMainView::RefreshHelp() {
    const auto current = PointsRaceModel::GetCurrentTrophyScoreChallengeDefine();
    const auto next = battle::ConfigData().GetTrophyScoreChallengeByID(current ? current->ID + 1 : 1);
    main_->m_BtnHelp->SetVisible(next != nullptr);
    if (next) main_->m_BtnHelp->OnClick().Set([gate = LockGate::Of(*next)] { gate.TryPass(); });
}

// --- heroes

void BattleDeployMainView::RefreshHeroSlots() {
    const auto refresh = [this](UI_ComFightSlot& item, FightSlot slot) {
        item.Refresh(slot, Bind(this, [this, slot] { SelectSlot(slot); }));
    };
    refresh(*main_->m_DefaultFightSlot, FightSlot::Default);
    refresh(*main_->m_BackupFightSlot, FightSlot::Backup);
    refresh(*main_->m_BossFightSlot, FightSlot::Boss);
}

void BattleDeployMainView::SelectSlot(FightSlot slot) {
    curSelectSlot_ = slot;
    const int32_t heroID = PointsRaceController::Instance().Model().HeroFightConfigDic.GetOr(slot);
    if (heroID != 0 && heroID != curSelectHeroID_) SelectHero(heroID);
    main_->m_DefaultFightSlot->m_CtrlSelect->SetSelectedIndex(slot == FightSlot::Default);
    main_->m_BackupFightSlot->m_CtrlSelect->SetSelectedIndex(slot == FightSlot::Backup);
    main_->m_BossFightSlot->m_CtrlSelect->SetSelectedIndex(slot == FightSlot::Boss);
}

void BattleDeployMainView::SelectHero(int32_t heroID) {
    curSelectHeroID_ = heroID;
    RefreshCardRelicEffect();
    if (const auto hero = HeroController::Instance().TryGetHeroData(heroID)) stand_.Show(*hero, hero->CurrentSkinID);
}

// The race shows the end of the last round first.
void BattleDeployMainView::OnBtnGoClicked() {
    PointsRaceController& race = PointsRaceController::Instance();
    if (race.HasSeasonClearingAward() || race.GetCurrentRaceStage() != RaceStage::OnGoing) {
        CloseSelf();
        if (race.HasSeasonClearingAward()) return SeasonClearMainView::Show(); // it has to be claimed first
        return MessageBoxView::ShowTips(config::MessageType::RaceRoyalHasntStarted);
    }
    race.RequestStartFight(
        AdventureController::Instance().GetLevelData(race.Model().CurAdventureLevelID())->ActualEnergyCost());
}

} // namespace client
