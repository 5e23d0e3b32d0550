/*
 * Keeps track of which heroes are activated, which one fights and which one is selected, and
 * answers questions about their gear. The heroes live in the model, while the fighting and
 * selected ids are fields here that must agree with it. Requests change local state only once the
 * server has answered, and then tell the other controllers and views. New heroes pass through
 * ModifyHeroRelativeModel, which stores them before anyone is notified. The hero dictionary also
 * holds heroes not yet activated, so many loops here test for that.
 */
#include "client/features/heroes/roster/HeroController.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "base/Text.h"
#include "client/features/daily/idle/AfkController.h"
#include "client/features/heroes/attributes/AttributeUtility.h"
#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/features/heroes/equipment/EquipmentController.h"
#include "client/features/heroes/equipment/EquipmentEvents.h"
#include "client/features/heroes/retinues/RetinueController.h"
#include "client/features/heroes/roster/HeroDataHelper.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/heroes/roster/HeroPreviewData.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffKinds.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/services/NamedSteps.h"
#include "config/DataTableManager.h"
#include "config/records/HeroDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/ModelEvent.h"

#include <algorithm>

namespace client {

CONTROLLER(HeroController)

NAMED_STEP_WITH(HeroController, InitByHeroData, protocol::InitGameInventoryDataS2C) {
    // Missing parts of the message become empty data, so the model is initialised in any case.
    HeroController::Instance().InitByHeroData(data.Stuff.OrEmpty().Hero.OrEmpty());
}

using config::ItemChangeReason;
using protocol::MessageID;

namespace {

Ref<StuffData> HeroFromMessage(const protocol::Stuff& stuff) {
    return stuff.Hero ? Make<HeroData>(*stuff.Hero) : nullptr;
}

// Takes a hero into the roster. Returns false for one that is already activated, for an object
// that isn't a HeroData, or if ActivateHero declines.
bool StoreHero(StuffData& stuff, ItemChangeReason reason, const ItemChangeArgs&) {
    HeroController& heroes = HeroController::Instance();
    if (HeroDataHelper::IsActivated(heroes.TryGetHeroData(stuff.ID))) {
        GAME_ERROR("重复添加英雄, HeroID: {0}", stuff.ID);
        return false;
    }
    HeroData* hero = AsOwnedStuff<HeroData>(stuff);
    return hero && heroes.ActivateHero(hero, reason);
}

// These items came with the hero or are worn already, so they shouldn't be announced as new.
void UnsetNewMarksOfWornItems(const HeroData& hero) {
    SkillStoneController::Instance().RequestUnsetSkillStoneStuffNewState(
        {hero.SmashStoneUID(), hero.SpecialStoneUID()});
    WeaponController::Instance().RequestUnsetWeaponStuffNewState({hero.CurEquippedWeaponUID()});
}

} // namespace

STUFF_KIND(
    Hero, .Make = &MakeStuff<HeroPreviewData>, .FromMessage = &HeroFromMessage, .Store = &StoreHero,
    .Count = [](int32_t id) -> int32_t {
        // A hero is owned once or not at all, so the bool serves as the count: 1 or 0.
        return HeroDataHelper::IsActivated(HeroController::Instance().TryGetHeroData(id));
    })

void HeroController::OnModuleUninitialize() {
    // Pending requests go first, so that no late reply writes to the fields reset below.
    requests_.Cancel();
    fightHeroID_ = curSelectedHeroID_ = preSelectedHeroID_ = TestFightHeroID = 0;
    TestFightHeroTab = HeroWndTab::Ability;
}

void HeroController::InitByHeroData(const protocol::HeroData& data) {
    // Must come first, because the look-up of the current hero below reads the model.
    model_->InitByHeroData(data);
    const Maybe<HeroData> current = TryGetHeroData(data.Current);
    // Only an activated hero can fight; otherwise the id stays 0, which means none. The selection
    // below takes the server's id either way.
    fightHeroID_ = HeroDataHelper::IsActivated(current) ? data.Current : 0;
    if (fightHeroID_ != 0) current->ActiveState = HeroActiveState::Fight;
    curSelectedHeroID_ = data.Current;
    // Sent last, so that listeners find the ids already set.
    model_->SendEvent(ModelEvent::OnHeroChanged);
}

void HeroController::HandleNewPlayer() {
    for (const auto& [id, hero] : HeroIDToDataDic())
        if (hero->IsActivated()) UnsetNewMarksOfWornItems(*hero);
}

// --- look-ups

Maybe<HeroData> HeroController::GetHeroData(int32_t heroID) const {
    // Like TryGetHeroData, but logs a warning for an unknown id. Use that one where a missing hero
    // is normal.
    const Maybe<HeroData> hero = TryGetHeroData(heroID);
    if (!hero) GAME_WARNING("不存在该ID：{0}的英雄", heroID);
    return hero;
}

// Goes from the hero's table row to its role by `RoleID`. It reads only the tables, so it works
// for heroes the player doesn't own.
Maybe<const config::RoleDefine> HeroController::GetRoleCfgByHeroID(int32_t heroID) {
    const auto tables = config::DataTableManager::Instance().ConfigData();
    const auto hero = tables->GetHeroByID(heroID);
    return hero ? tables->GetRoleByID(hero->RoleID) : nullptr;
}

// The weapons come grouped by type, in the order in which the hero's table row lists the types.
// Empty for an unknown hero.
std::vector<Ref<Weapon>> HeroController::GetWeaponsByHero(int32_t heroID) const {
    std::vector<Ref<Weapon>> weapons;
    if (const Maybe<HeroData> hero = GetHeroData(heroID))
        for (const config::WeaponType type : hero->HeroCfg()->WearWeaponType)
            std::ranges::copy(WeaponController::Instance().GetWeaponsByType(type), std::back_inserter(weapons));
    return weapons;
}

Maybe<HeroData> HeroController::GetWeaponWearer(int64_t weaponUID) const {
    if (weaponUID == 0) return nullptr; // a preview; 0 is also the slot of a hero who never had an owned weapon
    for (const auto& [id, hero] : HeroIDToDataDic())
        if (hero->IsActivated() && hero->CurEquippedWeaponUID() == weaponUID) return hero;
    return nullptr;
}

Maybe<HeroData> HeroController::GetStoneWearer(int64_t stoneUID) const {
    for (const auto& [id, hero] : HeroIDToDataDic())
        if (hero->HasEquippedStone(stoneUID)) return hero;
    return nullptr;
}

int32_t HeroController::GetActiveHeroNum() const {
    return static_cast<int32_t>(
        std::ranges::count_if(HeroIDToDataDic(), [](const auto& entry) { return entry.second->IsActivated(); }));
}

float HeroController::GetTotalHeroRating() const {
    const CharacterController& character = CharacterController::Instance();
    // The rating is 0 until the character's data has arrived, and for a new character.
    if (!character.HasInitModel() || character.IsNew()) return 0;
    float rating = 0;
    for (const auto& [id, hero] : HeroIDToDataDic())
        if (hero->IsActivated()) rating += AttributeUtility::GetHeroFightCapacity(id);
    return rating;
}

void HeroController::SetCurSelectedHero(int32_t heroID) {
    if (!GetHeroData(heroID)) return;
    // The old selection becomes the previous one: with 3 selected, a call with 5 leaves 5 selected
    // and 3 as previous. An unknown id has already returned above and changes neither.
    preSelectedHeroID_ = std::exchange(curSelectedHeroID_, heroID);
    EventDispatcher::TriggerEvent(EventDef::OnHeroViewSelectHeroChanged);
}

// --- the fighting hero

int32_t HeroController::HeroLevel() const {
    const Maybe<HeroData> hero = GetFightHeroData();
    // Without a fighting hero the level counts as 1.
    return hero ? hero->Level : 1;
}

void HeroController::RequestSwitchFightingHero(int32_t heroID, Action callback) {
    // The state changes first, so that the command, the callback and the events all find the new
    // hero fighting. A failed request changes nothing.
    const auto apply = [=, this](const auto& reply) {
        if (!reply) return;
        SwitchFightingHero(heroID);
        SendCmd(UICMD::SwitchFightingHero);
        if (callback) callback();
        EventDispatcher::TriggerEvent(EventDef::OnHeroEquipChanged);
        GuideManager::Trigger(GuideOccasion::UIChanged);
    };
    requests_.Ask<MessageID::SetFightHero>({.Id = heroID}, apply, {.failureLog = "切换出战英雄失败, code: {0}"});
}

void HeroController::SwitchFightingHero(int32_t heroID) {
    for (const auto& [id, hero] : HeroIDToDataDic()) {
        if (!hero->IsActivated()) continue;
        // Resets every other activated hero, so that at most one is marked as fighting.
        hero->ActiveState = id == heroID ? HeroActiveState::Fight : HeroActiveState::Activated;
        if (id != heroID) continue;
        // Set before the calls below, whose receivers may ask for the fighting hero.
        fightHeroID_ = heroID;
        AfkController::Instance().OnFightHeroChange();
        EventDispatcher::TriggerEvent(EventDef::OnFightHeroChanged);
    }
}

// --- activation

void HeroController::RequestActivateHero(int32_t heroID) {
    // Spares the server a request that the local data already rules out, including one for an
    // unknown hero.
    if (!HeroDataHelper::CanActivate(GetHeroData(heroID))) return;
    requests_.Ask<MessageID::UnlockHero>({.Id = heroID}, [this, heroID](const auto& reply) {
        if (reply) return OnUnlockHeroCallback(*reply, heroID);
        // A duplicate isn't a failure, so it is not logged.
        if (!reply.IsDuplicate)
            EngineLog::Error(Format("激活英雄失败, code: {0}, msg is NULL? {1}", reply.Code, !reply.Get()));
    });
}

void HeroController::OnUnlockHeroCallback(const protocol::UnlockHeroS2C& reply, int32_t heroID) {
    // The hero and whatever else the reply brings go through the common path for gained items.
    SettlementController::Instance().AddStuffs(StuffTranslator::ToGamePlay(reply.Stuffs), ItemChangeReason::Other);
    const auto row = GetHeroData(heroID)->HeroCfg();
    // The activation cost is booked here as a negative gain: a cost of 50 adds -50. The hero's id
    // goes along as a detail of the change.
    FodderController::Instance().Add(row->ActivationFodderID, -row->ActivationFodderNum,
                                     ItemChangeReason::HeroActivateConsume, {Value(heroID)});
    SendCmd(UICMD::ActivateHeroSuccess);
}

// Returns true only if the hero is newly activated. A null hero or an id missing from the model
// changes nothing.
bool HeroController::ActivateHero(HeroData* hero, ItemChangeReason reason) {
    if (!hero) {
        EngineLog::Error("激活的英雄为空");
        return false;
    }
    const Maybe<HeroData> known = TryGetHeroData(hero->ID);
    if (!known) return false;
    if (known->IsActivated()) {
        // An activated hero only gets its data replaced. It is no gain, so nothing is tracked and
        // no unlock condition is triggered.
        model_->Put(*hero);
        return false;
    }
    ModifyHeroRelativeModel(*hero);
    ItemChange{reason, "", config::GoodsType::Hero, hero->ID, 1, 0, 1}.TrackGain();
    // Comes after the hero is in the model, so that conditions on owned heroes already count it.
    UnlockManager::TriggerUnlockConditionChanged(config::UnlockConditionType::OwnHero);
    return true;
}

// For a hero that arrives as a message. Other goods types are ignored. Unlike the overload above,
// it neither tracks a gain nor triggers unlock conditions.
void HeroController::ActivateHero(const protocol::Stuff& stuff) {
    if (static_cast<config::GoodsType>(stuff.Type) != config::GoodsType::Hero) return;
    const Ref<StuffData> item = StuffTranslator::ToGamePlay(stuff);
    if (auto* hero = dynamic_cast<HeroData*>(item.Get())) ModifyHeroRelativeModel(*hero);
}

void HeroController::ModifyHeroRelativeModel(HeroData& hero) {
    // The hero must be in the model before the calls below, which pass only its id or lead others
    // to look it up. The event comes last, when the equipment, quests and marks have been dealt
    // with.
    model_->Put(hero);
    EquipmentController::Instance().WhenActivateHeroCallback(hero.ID);
    QuestController::Instance().RequestSyncQuest(HeroDataHelper::GetHeroStoryQuestIDList(&hero));
    UnsetNewMarksOfWornItems(hero);
    model_->SendEvent(ModelEvent::OnHeroChanged);
}

// --- red dots

bool HeroController::HasAnyHeroCanActivate() const {
    return std::ranges::any_of(HeroIDToDataDic(),
                               [](const auto& entry) { return HeroDataHelper::CanActivate(entry.second.Get()); });
}

bool HeroController::HasAnyRetinueRedPoint() {
    const RetinueController& retinues = RetinueController::Instance();
    return retinues.HasAnyStrongRedDot() || retinues.HasCanQuickAscend();
}

bool HeroController::HasFreeEquip(int32_t heroID) const {
    const Maybe<HeroData> hero = GetHeroData(heroID);
    return hero && std::ranges::any_of(HeroData::GearSlots,
                                       [&](config::EquipType type) { return HasFreeEquipByType(*hero, type); });
}

// True only for a slot in which the hero wears nothing while the bag has a free piece of that
// type. A better piece for a filled slot doesn't count.
bool HeroController::HasFreeEquipByType(const HeroData& hero, config::EquipType type) {
    const EquipmentBagController& bag = EquipmentBagController::Instance();
    return !bag.EquipIsWearByType(type, hero.ID) && bag.HasFreeEquipByType(type);
}

// Looks only at what the hero wears, not at the bag. False for an unknown hero.
bool HeroController::HasCanStrengthenEquip(int32_t heroID) const {
    const Maybe<HeroData> hero = GetHeroData(heroID);
    return hero &&
           std::ranges::any_of(hero->Equipments(), [](const Ref<EquipData>& equip) { return equip->CanStrengthen(); });
}

} // namespace client
