/*
 * Describes the buttons at the sides of the hall and builds them. A static table ties each entry
 * type to its component name, red dot path, unlock condition and, for some gifts, a function that
 * makes several buttons. Position, priority and hiding come from the configuration record found by
 * type. A caller gets the managers from Of or OfSide, then calls GetEntries with a factory; each
 * component is initialized before it is returned.
 */
#include "client/features/hall/home/EntryManager.h"

#include "base/Exceptions.h"
#include "client/features/daily/activities/ActivityEntries.h"
#include "client/features/daily/exposure/ExposurePositionActivityController.h"
#include "client/features/hall/bag/KnapsackController.h"
#include "client/features/hall/home/IEntry.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/shop/firstcharge/GiftBagFirstChargeController.h"
#include "client/features/shop/growthfund/GrowthRewardController.h"
#include "client/features/shop/offers/TriggerGiftController.h"
#include "client/features/shop/piggybank/PiggyBankController.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/social/chat/ChatController.h"
#include "client/features/social/community/CommunityController.h"
#include "client/ui/common/IconLookup.h"
#include "config/DataTableManager.h"
#include "config/enums/AutoEjectType.h"
#include "config/records/HallEntranceBtnControlDefine.h"
#include "framework/reddot/RPath.h"
#include "platform/ui/Component.h"

#include <algorithm>

namespace client {

using config::HallSideEntryType;

namespace {

template <config::AutoEjectType Kind>
bool IsGiftOffered() {
    return TriggerGiftController::Instance().IsTriggered(Kind, true);
}

template <config::AutoEjectType Kind>
std::vector<Ref<TriggerGift>> OfferedGifts() {
    // A local list, so the filtering below does not touch the controller's own. A gift stays only
    // if it has the right kind and its entry is triggered.
    std::vector<Ref<TriggerGift>> gifts = TriggerGiftController::Instance().GetAllTriggerGift();
    std::erase_if(gifts, [](const auto& gift) { return gift->Kind() != Kind || !gift->IsTriggeredEntry(); });
    return gifts;
}

template <config::AutoEjectType Kind>
bool IsAnyGiftOffered() {
    return !OfferedGifts<Kind>().empty();
}

// One button for each gift of the kind.
template <config::AutoEjectType Kind>
EntryManager::Entries MakeGiftEntries(const EntryManager& manager, const EntryManager::Factory& create) {
    // Can stay empty, unlike the single button that GetEntries makes without a MakeEntries
    // function.
    EntryManager::Entries entries;
    for (const Ref<TriggerGift>& gift : OfferedGifts<Kind>()) {
        const Ref<ui::Component> component = create(manager.ComponentUrl());
        // The gift is set before InitEntry, so that Init can already use it. A component that is
        // no ITriggerGiftEntry is still initialized, just without a gift.
        if (auto* entry = dynamic_cast<ITriggerGiftEntry*>(component.Get())) entry->Gift = gift;
        manager.InitEntry(*component);
        entries.push_back(component);
    }
    return entries;
}

std::span<const EntryManager> AllEntryManagers() {
    using Gift = config::AutoEjectType;
    using enum HallSideEntryType;
    // Built at the first call and never changed, so the pointers and references handed out by
    // OfSide and Of stay valid. Rows without a fifth value leave MakeEntries empty and get one
    // button. The order of the rows decides between equal priorities.
    static const EntryManager all[] = {
        {FirstCharge, "Btn_FirstCharge", RPath::FirstCharge,
         [] { return GiftBagFirstChargeController::Instance().IsUnlock(); }},
        {FirstCharge2, "Btn_FirstCharge2", RPath::None, &IsGiftOffered<Gift::FirstCharge2>},
        {GiftBagBigMonthCard, "GiftBagBigMonthCard", RPath::GiftBagEntry_GiftBagBigMonthCard,
         &IsGiftOffered<Gift::BigMonthCard>},
        {GiftBagGrowthReward, "GiftBagGrowthReward", RPath::GiftBagEntry_GiftBagGrowthReward,
         [] {
             // Both conditions must hold: the gift is triggered and the growth fund has unlocked
             // its own entry.
             return TriggerGiftController::Instance().IsTriggered(Gift::GrowthReward, false) &&
                    GrowthRewardController::IsEntryUnlocked();
         }},
        {PackageShopEntry, "PackageShopEntry", RPath::PackageShop, &ShopController::IsPackageShopUnlock},
        {GeneralGiftBagHeroCultivation, "GeneralGiftBagHeroCultivationBtn",
         RPath::GiftBagEntry_GeneralGiftBagHeroCultivationBtn, &IsAnyGiftOffered<Gift::HeroCultivation>,
         &MakeGiftEntries<Gift::HeroCultivation>},
        {PiggyBankEntry, "PiggyBankEntry", RPath::GiftBagEntry_PiggyBank,
         [] { return PiggyBankController::Instance().GetActivePiggyBank() != nullptr; }},
        {GeneralGiftBagCharacterLv, "GeneralGiftBagCharacterLvBtn", RPath::GiftBagEntry_GeneralGiftBagCharacterLvBtn,
         &IsAnyGiftOffered<Gift::CharacterLvGift>, &MakeGiftEntries<Gift::CharacterLvGift>},
        {GeneralGiftBagAscend, "GeneralGiftBagAscendBtn", RPath::GiftBagEntry_GeneralGiftBagAscendBtn,
         &IsAnyGiftOffered<Gift::GiftBagAscend>, &MakeGiftEntries<Gift::GiftBagAscend>},
        {GiftBagSkillStone, "GiftBagSkillStone", RPath::GiftBagEntry_GiftBagSkillStone,
         &IsGiftOffered<Gift::SkillStonGift>},
        {EntryKnapsack, "EntryKnapsack", RPath::Knapsack,
         [] { return KnapsackController::Instance().IsKnapsackUnlocked(); }},
        {Social, "BtnSocial", RPath::Social, [] { return LockGate::Of(Feature::Friend).IsOpen(); }},
        {Chat, "BtnChat", RPath::Chat,
         [] { return ChatController::IsUnlockChat() && LockGate::Of(Feature::Chat).IsOpen(); }},
        {CommunityEntry, "BtnCommunityEntry", RPath::None, [] { return CommunityController::Instance().IsShow(); }},
        {ActivityEntry, "BtnThemeActivityEntry", RPath::Activity_FestivalActivity, &ActivityEntries::HasAny},
        {ExposurePosition, "BtnExposurePosition", RPath::ExposurePosition,
         [] {
             return LockGate::Of(Feature::ExposurePosition).IsOpen() &&
                    ExposurePositionActivityController::Instance().HasData();
         }},
        {GiftBagEntry, "BtnGiftBagEntry", RPath::GiftBagEntry,
         [] { return TriggerGiftController::Instance().ShowTriggerGiftEntry(); }},
    };
    return all;
}

} // namespace

const EntryManager& EntryManager::Of(HallSideEntryType type) {
    const auto all = AllEntryManagers();
    const auto found = std::ranges::find(all, type, &EntryManager::Type);
    // A type without a row in the table ends in an exception rather than a null result.
    if (found == all.end()) ThrowOutOfRange(static_cast<int32_t>(type), all.size());
    return *found;
}

std::vector<const EntryManager*> EntryManager::OfSide(config::LeftOrRightType side) {
    std::vector<const EntryManager*> managers;
    // Entries without a configuration record are left out here, before SideType and the sort by
    // Priority dereference it.
    for (const EntryManager& manager : AllEntryManagers())
        if (manager.Define() && manager.SideType() == side) managers.push_back(&manager);
    // Highest priority first. The stable sort keeps table order among equals: priorities 10, 30,
    // 10 become 30, then the first 10, then the second.
    std::ranges::stable_sort(managers, std::greater(), &EntryManager::Priority);
    return managers;
}

// Looks the record up at each call and can return null. SideType, ShowInAll, Priority and
// IsHideInNavItem dereference the result, so callers must know that the record exists, as the
// managers from OfSide did when they were listed.
Maybe<const config::HallEntranceBtnControlDefine> EntryManager::Define() const {
    return config::DataTableManager::Instance().ConfigData()->GetHallEntranceBtnControlByEntryType(Type);
}

config::LeftOrRightType EntryManager::SideType() const {
    return Define()->LeftOrRight;
}

bool EntryManager::ShowInAll() const {
    return Define()->ShowInAll;
}

int32_t EntryManager::Priority() const {
    return Define()->Priority;
}

bool EntryManager::IsHideInNavItem(HallNavItem page) const {
    // The record stores the pages as plain integers, hence the cast; an empty list hides the entry
    // nowhere.
    return std::ranges::count(Define()->HideInNavItem, static_cast<int32_t>(page)) > 0;
}

std::string EntryManager::ComponentUrl() const {
    return FindIconUrl("Hall", EntryComponentName);
}

EntryManager::Entries EntryManager::GetEntries(const Factory& create) const {
    // A MakeEntries function takes over completely, including the call of InitEntry for each
    // button it creates.
    if (MakeEntries) return MakeEntries(*this, create);
    const Ref<ui::Component> component = create(ComponentUrl());
    InitEntry(*component);
    return {component};
}

void EntryManager::InitEntry(ui::Component& component) const {
    // The cast to a reference throws std::bad_cast if the component does not implement IEntry.
    // EntryType is set first, so that Init can read it.
    auto& entry = dynamic_cast<IEntry&>(component);
    entry.EntryType = Type;
    entry.Init();
}

} // namespace client
