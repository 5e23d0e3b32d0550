// The red dots of the hall's hero button, the hero screen's tabs, the retinue bag and the shared talent tree.
#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/features/heroes/equipment/EquipmentController.h"
#include "client/features/heroes/equipment/EquipmentEvents.h"
#include "client/features/heroes/retinues/RetinueEvents.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroDataHelper.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/heroes/roster/HeroUnlockers.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/stones/SkillStoneEvents.h"
#include "client/features/heroes/talents/PublicTalentController.h"
#include "client/features/heroes/talents/TalentEvents.h"
#include "client/features/heroes/talents/TalentNodeData.h"
#include "client/features/heroes/talents/TalentSetData.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/heroes/weapons/WeaponEvents.h"
#include "client/features/items/stuff/FodderEvents.h"
#include "client/features/items/stuff/StuffEvents.h"
#include "client/features/items/tokens/TokenEvents.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/features/progress/reddots/RedPointHandler.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/session/SessionEvents.h"
#include "framework/reddot/RPath.h"

#include <algorithm>

namespace client {

namespace {

// Lights the button if any one of the conditions holds. Equipment is judged for the fighting hero
// alone, while activation and retinues count whoever is fighting.
void CheckHeroButton() {
    const HeroController& heroes = HeroController::Instance();
    RedPointController& dots = RedPointController::Instance();
    const int32_t hero = heroes.FightHeroID();
    // The fighting hero is tested first: without one the dot goes out and the other conditions
    // aren't asked.
    dots.Active(RPath::HallHeroBtn, heroes.GetFightHeroData() &&
                                        (heroes.HasFreeEquip(hero) || heroes.HasCanStrengthenEquip(hero) ||
                                         heroes.HasAnyHeroCanActivate() || HeroController::HasAnyRetinueRedPoint() ||
                                         dots.IsActive(RPath::Retinue_Strong)));
    HeroController::Instance().SendCmd(UICMD::RefreshHeroItemRedPoint);
}

// A free piece fits into an empty slot, or the fighting hero's pieces can be strengthened.
bool CanImproveEquipment(int32_t heroID) {
    const HeroController& heroes = HeroController::Instance();
    const auto hero = heroes.TryGetHeroData(heroID);
    // A hero not yet activated gets no equipment dot, even when selected on the hero screen.
    if (!hero || hero->ActiveState == HeroActiveState::Inactivated) return false;
    const EquipmentController& equipment = EquipmentController::Instance();
    // Looks for an empty slot and a free piece of the same type. A slot that is already filled
    // doesn't count here, whatever free pieces there are.
    const auto canFill = [&](const EnumValue& one) {
        const auto type = static_cast<config::EquipType>(one.value);
        return !equipment.GetWearEquip(heroID, type) && EquipmentBagController::Instance().HasFreeEquipByType(type);
    };
    // One type that can be filled is enough. For a selected hero who isn't the fighting one,
    // pieces that could be strengthened don't light the dot; only an empty slot does.
    return std::ranges::any_of(ValuesOf<config::EquipType>(), canFill) ||
           (heroID == heroes.FightHeroID() && heroes.HasCanStrengthenEquip(heroID));
}

void CheckHeroTabs() {
    const HeroController& heroes = HeroController::Instance();
    RedPointController& dots = RedPointController::Instance();
    const auto tabs = UnlockManager::Instance().GetUnlocker<HeroViewUnlocker>();
    // While the ability tab is locked, its two dots aren't written and keep their last state. The
    // equipment dot below is written in any case and goes out while its tab is locked.
    if (tabs && tabs->AbilityUnlockState) {
        const bool hasHero = heroes.GetFightHeroData() != nullptr;
        dots.Active(RPath::HallHeroBtn_TabAbility_Strong, hasHero && HeroDataHelper::HeroAbilityTabShowStrongRedDot());
        dots.Active(RPath::HallHeroBtn_TabAbility_New, hasHero && HeroDataHelper::HeroAbilityTabShowNewTag());
    }
    // The hero selected on the screen takes precedence, and the fighting hero stands in when none
    // is selected. This is why the handler also listens for changes of the selection.
    const auto selected = heroes.CurSelectedHeroData();
    dots.Active(RPath::HallHeroBtn_TabEquip,
                tabs && tabs->EquipUnlockState && CanImproveEquipment(selected ? selected->ID : heroes.FightHeroID()));
    // Both commands follow the dots, so that views which answer them read the new states.
    HeroController::Instance().SendCmd(UICMD::RefreshHeroItemRedPoint);
    HeroController::Instance().SendCmd(UICMD::RefreshHeroAbilityTabRedDot);
}

// Retinue_Strong is also an input of CheckHeroButton, so a change to what it means here changes
// the hall's hero button too.
void CheckRetinueBag() {
    RedPointController& dots = RedPointController::Instance();
    dots.Active(RPath::Retinue_New, HeroDataHelper::RetinueBagShowNewTag());
    dots.Active(RPath::Retinue_Strong, HeroDataHelper::RetinueBagShowStrongTag());
}

// False as long as there is no talent set. Otherwise a single node that can be activated now is
// enough.
bool HasAffordableSharedTalent() {
    const auto talents = PublicTalentController::Instance().TalentSetData();
    return talents && std::ranges::any_of(talents->NodeDataList(), &TalentNodeData::CanActivateNow);
}

} // namespace

// The events have to cover whatever CheckHeroButton reads. A new condition there needs its event
// here as well, or the dot stays out of date until one of the others happens to fire.
RED_POINT_HANDLER(HeroPointHandler) {
    handler
        .Check(&CheckHeroButton, Recheck::EndOfFrame) // after the retinue bag's dot, which it reads
        .On(EventDef::OnHeroEquipChanged)
        .On(EventDef::HeroUpgrade)
        .On(EventDef::NewStuff)
        .On(EventDef::StrengthenWeapon)
        .On(EventDef::DevSyncStuff)
        .On(EventDef::OnTokenChanged)
        .On(EventDef::OnFodderChanged)
        .On(EventDef::RefreshRetinueRedDot);
}

// The list is longer than the hall button's because these dots depend on weapons and skill stones
// as well as equipment, and on which hero and tab the screen shows.
RED_POINT_HANDLER(HeroBtnTabPointHandler) {
    handler.Check(&CheckHeroTabs, Recheck::EndOfFrame)
        .On(EventDef::OnFodderChanged)
        .On(EventDef::OnTokenChanged)
        .On(EventDef::OnFightHeroChanged)
        .On(EventDef::OnHeroWeaponChange)
        .On(EventDef::OnHeroSkillStoneChanged)
        .On(EventDef::RefreshSkillStoneStrongRedDot)
        .On(EventDef::RefreshWeaponStrongRedDot)
        .On(EventDef::StrengthenWeapon)
        .On(EventDef::OnHeroEquipChanged)
        .On(EventDef::OnHeroViewSelectTabChanged)
        .On(EventDef::OnHeroViewSelectHeroChanged)
        .On(EventDef::SkillStoneAdded)
        .On(EventDef::SkillStoneRemoved)
        .On(EventDef::WeaponAdded)
        .On(EventDef::WeaponRemoved);
    // Their replies bring the check back.
    WeaponController::Instance().RequestWeaponIDFirstUID();
    SkillStoneController::Instance().RequestStoneIDFirstUID();
}

// Adding or removing a retinue can change either dot, so both are worked out again each time.
RED_POINT_HANDLER(RetinueRedPointHandler) {
    handler.Check(&CheckRetinueBag)
        .On(EventDef::RefreshRetinueRedDot)
        .On(EventDef::RetinueAdded)
        .On(EventDef::RetinueRemoved);
}

// The handler is given a yes-or-no function and sets the dot itself, unlike the checks above,
// which write their own dots. Tokens and fodder are watched because they decide what is
// affordable. An activated talent is announced as a UI command and not as an event, so it is
// hooked up through OnCommand.
RED_POINT_HANDLER(PublicTalentRedPointHandler) {
    handler.Dot(RPath::PublicTalent, &HasAffordableSharedTalent, Recheck::LateUpdate)
        .On(EventDef::OnTokenChanged)
        .On(EventDef::OnFodderChanged)
        .OnCommand(UICMD::TalentActivated);
}

} // namespace client
