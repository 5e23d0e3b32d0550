// The part of HeroController that deals with skins and skill stone slots.
#include "client/features/heroes/roster/HeroController.h"

#include "base/Logger.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/LevelData.h"
#include "client/features/heroes/attributes/AttributeUtility.h"
#include "client/features/heroes/roster/HeroDataHelper.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/stones/SkillStoneEvents.h"
#include "client/features/items/stuff/StuffKinds.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/quests/QuestController.h"
#include "config/Global.h"
#include "config/enums/QuestOccasion.h"
#include "config/records/GlobalDefine.h"
#include "config/records/HeroDefine.h"
#include "framework/event/EventDispatcher.h"

#include <algorithm>

namespace client {

using config::SkillStoneType;

namespace {

// Returns true even for a skin that AddSkin drops because it is unknown or already owned.
bool StoreHeroSkin(StuffData& stuff, config::ItemChangeReason, const ItemChangeArgs&) {
    HeroController::Instance().AddSkin(stuff.ID, stuff.Num);
    return true;
}

// The floor itself counts: with a required floor of 5, a foremost progress of 5 is enough and 4 is
// not.
bool HasReachedFloor(int32_t levelID, int32_t floor) {
    return AdventureController::Instance().GetLevelData(levelID)->GetForemostProgress() >= floor;
}

} // namespace

STUFF_KIND(HeroSkin, .Make = &MakeStuff<HeroSkin>, .Store = &StoreHeroSkin,
           .IsInChannel = &HeroModel::CheckHeroSkinValidInCurAppChannel)

// --- skins

std::vector<Ref<HeroSkin>> HeroController::GetSkinListByHeroID(int32_t heroID) const {
    // Keeps the order of CanUseSkin and leaves out skins without a record, such as those of other
    // channels. An unknown hero gives an empty list.
    std::vector<Ref<HeroSkin>> skins;
    if (const Maybe<HeroData> hero = GetHeroData(heroID))
        for (const int32_t skinID : hero->HeroCfg()->CanUseSkin)
            if (Ref<HeroSkin> skin = HeroSkins().GetOr(skinID)) skins.push_back(std::move(skin));
    return skins;
}

// The first skin in CanUseSkin is the hero's default one and never counts as new. The lookups in
// the lambda aren't checked because it runs only for a listed skin, and the list has one only if
// the hero exists and CanUseSkin isn't empty.
bool HeroController::HeroHasNewSkin(int32_t heroID) const {
    return std::ranges::any_of(GetSkinListByHeroID(heroID), [&](const Ref<HeroSkin>& skin) {
        return skin->IsNew() && skin->ID != GetHeroData(heroID)->HeroCfg()->CanUseSkin[0];
    });
}

void HeroController::AddSkin(int32_t skinID, int32_t num) {
    const Maybe<HeroSkin> skin = GetHeroSkinBySkinID(skinID);
    if (!skin) return GAME_ERROR("尝试添加一个客户端没有的皮肤ID:{0},数量为:{1}", skinID, num);
    // A skin that is already owned keeps its count and its new mark, and neither the refresh nor
    // the quest sync is sent again.
    if (skin->IsOwned()) return;
    skin->Num = num;
    skin->SetNew(true);
    SendCmd(UICMD::RefreshHeroInfo);
    QuestController::Instance().RequestSyncQuest(config::QuestOccasion::GainedHeroSkin);
}

void HeroController::RequestSetHeroSkin(int32_t heroID, int32_t skinID) {
    // The skin changes only once the server has agreed. The hero is looked up again at that point,
    // not captured, because HeroModel::Put may have replaced the record while the request was
    // under way.
    const auto apply = [=, this](const auto& reply) {
        const Maybe<HeroData> hero = GetHeroData(heroID);
        if (!reply || !hero) return;
        hero->CurrentSkinID = skinID;
        SendCmd(UICMD::OnHeroSkinChanged);
    };
    requests_.Ask<protocol::MessageID::SetHeroSkin>({.HeroId = heroID, .SkinId = skinID}, apply,
                                                    {.failureLog = "穿戴皮肤发生错误,错误代码为:{0}"});
}

// Every owned skin of the hero counts, not just the one being worn. An affix that two skins share
// is listed twice.
std::vector<int32_t> HeroController::GetActiveHeroSkinAffixesByHeroID(int32_t heroID) const {
    std::vector<int32_t> affixes;
    for (const Ref<HeroSkin>& skin : GetSkinListByHeroID(heroID))
        if (skin->IsOwned()) std::ranges::copy(skin->Affixes(), std::back_inserter(affixes));
    return affixes;
}

std::vector<battle::PropertyEffect> HeroController::GetAllActiveHeroSkinProperty(int32_t heroID) const {
    return AttributeUtility::GetPropertyEffectsByAffixIDList(GetActiveHeroSkinAffixesByHeroID(heroID));
}

// --- skill stones

bool HeroController::IsUnlockSmash() {
    return HasReachedFloor(config::Global::Define()->UnlockSmashLevelID, config::Global::Define()->UnlockSmashFloorNum);
}

bool HeroController::IsUnlockSpecial() {
    return HasReachedFloor(config::Global::Define()->UnlockScienceBtnLevelID,
                           config::Global::Define()->UnlockScienceBtnFloorNum);
}

// False for each type other than Smash and Special, amulets included, which is why IsStoneSlotOpen
// deals with amulets before it asks here.
bool HeroController::IsUnlockStoneType(SkillStoneType type) {
    return (type == SkillStoneType::Smash && IsUnlockSmash()) || (type == SkillStoneType::Special && IsUnlockSpecial());
}

// An amulet slot is open from the start. The other two need both a stone in the slot and the
// required floor: with a uid of 0 the slot counts as closed even after the floor has been reached.
bool HeroController::IsStoneSlotOpen(const HeroData& hero, SkillStoneType type) {
    return type == SkillStoneType::Amulet || (hero.GetStoneUID(type) != 0 && IsUnlockStoneType(type));
}

bool HeroController::IsHeroUnlockSmash(int32_t heroID) const {
    const Maybe<HeroData> hero = GetHeroData(heroID);
    return hero && IsStoneSlotOpen(*hero, SkillStoneType::Smash);
}

bool HeroController::IsHeroUnlockSpecial(int32_t heroID) const {
    const Maybe<HeroData> hero = GetHeroData(heroID);
    return hero && IsStoneSlotOpen(*hero, SkillStoneType::Special);
}

bool HeroController::IsHeroEquipSkillStone(int32_t heroID, int64_t stoneUID) const {
    const Maybe<HeroData> hero = GetHeroData(heroID);
    return hero && (hero->SmashStoneUID() == stoneUID || hero->SpecialStoneUID() == stoneUID);
}

std::vector<Ref<SkillStone>> HeroController::GetHeroSkillStones(int32_t heroID, SkillStoneType type) {
    return SkillStoneController::Instance().GetHeroSkillStones(heroID, type);
}

// Empty for a uid that the stone controller doesn't know, so callers have to test the result
// before using it.
std::optional<SkillData> HeroController::GetSkillDataBySkillStoneID(int64_t stoneUID) {
    const Maybe<SkillStone> stone = SkillStoneController::Instance().GetSkillStone(stoneUID);
    if (!stone) return std::nullopt;
    return SkillData(stone->SkillCollectionID());
}

// Checks the change locally, asks the server, and touches the slots only on success. The callback
// runs last, when the slots already hold the new stones; it isn't called if a check or the request
// fails.
void HeroController::RequestAttachSkillStone(int32_t heroID, int64_t stoneUID, Action callback) {
    const Maybe<SkillStone> stone = SkillStoneController::Instance().GetSkillStone(stoneUID);
    if (!stone) return;
    const Maybe<HeroData> hero = GetHeroData(heroID);
    if (!HeroDataHelper::CanEquipSkillStone(hero, stone) || !hero->IsActivated())
        return GAME_WARNING("无法穿戴该技能石");
    // The hero who wears it gets the other one for it.
    const Maybe<HeroData> wearer = GetStoneWearer(stoneUID);
    // If hero A wears stone 11 and B wears 22, a request to give 22 to A also needs B to be able
    // to wear 11. A hero who already wears the stone swaps with nobody, so this test is left out.
    if (wearer && wearer != hero &&
        !HeroDataHelper::CanEquipSkillStone(wearer, hero->GetEquippedSkillStoneByType(stone->SkillStoneType())))
        return GAME_WARNING("无法穿戴该技能石");

    // The server has made the change, so it doesn't wait for the quest sync, which may fail or not run at all.
    const auto apply = [=, this](const auto& reply) {
        if (!reply) return;
        QuestController::Instance().RequestSyncQuest(config::QuestOccasion::WearSkillStone);
        // Works from the ids, so both the hero and the stone are looked up anew and a record
        // replaced in the meantime isn't written to.
        HeroAttachSkillStone(heroID, stoneUID);
        if (callback) callback();
    };
    requests_.Ask<protocol::MessageID::SetSkillStone>({.Hero = heroID, .Stone = stoneUID}, apply,
                                                      {.failureLog = "更换技能石失败, code: {0}"});
}

// Carries out the swap in the local records, without asking the server; RequestAttachSkillStone
// calls it after a successful reply. If the hero or the stone is gone by then, nothing changes and
// no event is sent.
void HeroController::HeroAttachSkillStone(int32_t heroID, int64_t stoneUID) {
    const Maybe<HeroData> hero = GetHeroData(heroID);
    const Maybe<SkillStone> stone = SkillStoneController::Instance().GetSkillStone(stoneUID);
    if (!hero || !stone) return;
    const SkillStoneType slot = stone->SkillStoneType();
    // The wearer must be served first, while the hero's slot still holds the old stone. With A on
    // 11 and B on 22, B gets 11 and then A gets 22; the other way round, B would be handed 22
    // again. If the hero's slot was empty, the wearer's becomes 0. If the wearer is the hero, both
    // writes leave the slot as it was.
    if (const Maybe<HeroData> wearer = GetStoneWearer(stoneUID)) wearer->SetStoneUID(slot, hero->GetStoneUID(slot));
    hero->SetStoneUID(slot, stoneUID);
    // Sent after both heroes have been changed, so that whoever listens reads the finished swap.
    SendCmd(UICMD::SkillFodderChanged, slot);
    EventDispatcher::TriggerEvent(EventDef::OnHeroSkillStoneChanged);
    GuideManager::Trigger(GuideOccasion::SkillStoneReplaceSuccess);
}

} // namespace client
