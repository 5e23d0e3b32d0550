#include "client/support/Growth.h"

#include "client/features/heroes/equipment/EquipData.h"
#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/features/heroes/equipment/EquipmentController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/stones/SkillStoneHelper.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/progress/achievements/AchievementController.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/support/TestGame.h"
#include "config/enums/QuestState.h"

namespace client {

namespace {

void WearBestWeapon(TestGame& game, const HeroData& hero) {
    const Ref<Weapon> held = hero.CurEquippedWeapon();
    Ref<Weapon> best = held;
    for (const Ref<Weapon>& one : HeroController::Instance().GetWeaponsByHero(hero.ID))
        if (!one->EquippedHero() && (!best || one->AscendID > best->AscendID)) best = one;
    if (!best || best == held) return;
    WeaponController::Instance().RequestTakeOnWeapon(hero.ID, best->UID);
    game.Settle();
    if (held && held->UID > 0 && held->CanResetLevel()) WeaponController::Instance().RequestResetLevel(*held);
    game.Settle();
}

void WearBestStones(TestGame& game, const HeroData& hero) {
    for (const config::SkillStoneType type : HeroData::StoneSlots) {
        const Ref<SkillStone> worn = hero.GetEquippedSkillStoneByType(type).Get();
        Ref<SkillStone> better = worn;
        for (const Ref<SkillStone>& one : SkillStoneController::Instance().GetHeroSkillStones(hero.ID, type))
            if (!SkillStoneHelper::Owner(one.Get()) && (!better || one->AscendID > better->AscendID)) better = one;
        if (!better || better == worn) continue;
        HeroController::Instance().RequestAttachSkillStone(hero.ID, better->UID);
        game.Settle();
        if (worn && worn->EnhanceLv > 1) SkillStoneController::Instance().RequestResetSkillStoneEnhanceLv(worn->UID);
        game.Settle();
    }
}

void WearBestEquipment(TestGame& game, const HeroData& hero) {
    if (!LockGate::Of(Feature::HeroEquipTab).IsOpen()) return;
    const auto value = [](const EquipData& piece) { return std::pair(piece.Lv, piece.ValueAttributeList.size()); };
    for (const config::EquipType type : HeroData::GearSlots) {
        const Ref<EquipData> worn = EquipmentController::Instance().GetWearEquip(hero.ID, type).Get();
        Ref<EquipData> best = worn;
        for (const Ref<EquipData>& one : EquipmentBagController::Instance().GetOwnAllEquipByEquipType(type))
            if (!one->IsEquipped() && (!best || value(*one) > value(*best))) best = one;
        if (!best || best == worn) continue;
        EquipmentController::Instance().RequestAttachEquipNoReplaceCall(best.Get(), hero.ID);
        game.Settle();
    }
}

} // namespace

void ClaimQuests(TestGame& game) {
    constexpr int Rounds = 5; // a reward can complete the next quest
    for (int round = 0; round < Rounds; round++) {
        AchievementController& achievements = AchievementController::Instance();
        QuestController::IDs complete;
        bool isComplete = false;
        for (const Ref<QuestData>& quest : QuestController::Instance().AllQuests()) {
            if (quest->State() != config::QuestState::Complete || quest->IsDp) continue;
            isComplete = true;
            if (achievements.GetAchievementPointByQuestID(quest->ID) != 0)
                achievements.RequestRewardQuest(quest->ID); // counts the points, too
            else
                complete.push_back(quest->ID);
        }
        if (!isComplete) break;
        if (!complete.empty()) QuestController::Instance().RequestRewardQuest(complete, {});
        game.Settle();
        game.ReturnToHall();
    }
}

void WearBest(TestGame& game, const HeroData& hero) {
    WearBestWeapon(game, hero);
    WearBestStones(game, hero);
    WearBestEquipment(game, hero);
}

} // namespace client
