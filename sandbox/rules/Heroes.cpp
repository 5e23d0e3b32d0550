// Heroes, and the weapons and stones that they equip.
#include "sandbox/Answers.h"
#include "sandbox/rules/Idle.h"
#include "sandbox/rules/Inventory.h"
#include "sandbox/rules/Pieces.h"
#include "sandbox/rules/Quests.h"
#include "sandbox/rules/Unlocks.h"

#include "config/Global.h"
#include "config/records/FodderDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/HeroAwakenDefine.h"
#include "config/records/HeroDefine.h"
#include "config/records/HeroGrowDefine.h"

#include <algorithm>
#include <cmath>

namespace sandbox {

using config::QuestConditionType;
using config::QuestOccasion;

// An unknown hero can't wear anything.
bool CanWear(int32_t heroId, const config::WeaponDefine& weapon) {
    const auto hero = Tables().GetHeroByID(heroId);
    return hero && hero->WearWeaponType.Contains(weapon.WeaponType);
}
// A dedicated stone ignores the element: one dedicated to hero 7 fits hero 7 alone, whatever
// elements that hero can use. The element decides only if the dedication is 0.
bool CanWear(int32_t heroId, const config::SkillStoneDefine& stone) {
    const auto hero = Tables().GetHeroByID(heroId);
    return hero && (stone.DedicatedToHeroID != 0 ? stone.DedicatedToHeroID == heroId
                                                 : hero->WearSkillStoneElementType.Contains(stone.ElementType));
}

namespace {

constexpr int32_t Gold = static_cast<int32_t>(Token::Gold);

// Equips an item. If another hero was using it, that hero gets the previous item. Returns false, and changes nothing,
// if a hero can't use what it would get.
template <class Kind, class SlotOf>
bool Wear(Account& account, int32_t heroId, int64_t uid, SlotOf&& slotOf) {
    // An item that the player doesn't own or that has no table entry counts as unwearable. The
    // test is used in both directions of an exchange.
    const auto canWear = [&account](int32_t hero, int64_t item) {
        const auto* piece = FindPiece<Kind>(account, item);
        return piece && Kind::Config(*piece) && CanWear(hero, *Kind::Config(*piece));
    };
    if (!FindHero(account, heroId) || !canWear(heroId, uid)) return false;
    int64_t& slot = slotOf(ChangeHero(account, heroId));
    // Looks for the hero who has the item in the same slot. If hero 1 holds 10 and takes 20 from
    // hero 2, hero 2 gets 10 here and hero 1 gets 20 after the loop. The slot must be written
    // last, because the other hero needs its old value.
    for (Hero& hero : account.Change<StuffCollection>().Hero.Make().OwnList) {
        if (hero.Id == heroId || slotOf(hero) != uid) continue;
        if (!canWear(hero.Id, slot)) return false;
        slotOf(hero) = slot;
    }
    slot = uid;
    return true;
}

} // namespace

ANSWER(SetFightHero) {
    if (!FindHero(account, request.Id)) return Code::TalentHeroNotFound;
    account.Change<StuffCollection>().Hero.Make().Current = request.Id;
    SettleIdle(account);
    return Code::Success;
}

ANSWER(UnlockHero) {
    const auto hero = Tables().GetHeroByID(request.Id);
    // Tested before Take, so no fodder is spent on a hero who is hidden or already owned.
    if (!hero || !hero->IsVisible || FindHero(account, request.Id)) return Code::ParamError;
    if (!Take(account, GoodsType::Fodder, hero->ActivationFodderID, hero->ActivationFodderNum))
        return Code::RecycleHeroFodderNotEnough;
    reply.Stuffs = Give(account, GoodsType::Hero, request.Id, 1);
    return Code::Success;
}

ANSWER(UpgradeHero) {
    const auto fodder = Tables().GetFodderByID(request.FodderId);
    const Hero* before = FindHero(account, request.Id);
    if (!fodder || !before || request.Num <= 0) return Code::ParamError;
    if (const auto config = Tables().GetHeroByID(request.Id); config && config->LevelUpFodderID != request.FodderId)
        return Code::ParamError;
    const int32_t highest = HighestHeroLevel(account);
    // Both the cap and the tables must allow another level. This is tested before anything is
    // taken.
    if (before->Level >= highest || !Tables().GetHeroGrowByLevel(before->Level + 1)) return Code::StrengthenLvMax;
    if (!Take(account, GoodsType::Fodder, request.FodderId, request.Num)) return Code::RecycleHeroFodderNotEnough;
    // Fetched again, because Take has changed the account since the first lookup. The changes are
    // made on this copy and stored together at the end.
    Hero hero = *FindHero(account, request.Id);
    // A request costs the gold for its starting level, however many levels it gains.
    const auto current = Tables().GetHeroGrowByLevel(hero.Level);
    if (!current || !Take(account, GoodsType::Token, Gold, current->CostGold)) return Code::StrengthenCostNotEnough;
    // Counts units of fodder, not experience, because RecycleHeroExp returns that many units.
    hero.RecycleExp += request.Num;
    // In 64 bits, as the product of amount and experience can exceed 32.
    int64_t exp = hero.CurExp + int64_t{request.Num} * fodder->Exp;
    // With 20 experience at level 3 and 200 more, the total is 220. If level 3 takes 100 and level
    // 4 takes 150, the hero reaches level 4 and keeps 120. A row that asks for no experience ends
    // the loop instead of giving a free level.
    for (auto grow = Tables().GetHeroGrowByLevel(hero.Level);
         grow && grow->Exp > 0 && exp >= grow->Exp && hero.Level < highest;
         grow = Tables().GetHeroGrowByLevel(hero.Level)) {
        if (!Tables().GetHeroGrowByLevel(hero.Level + 1)) break;
        exp -= grow->Exp;
        hero.Level++;
    }
    // Experience that can't be turned into levels at the cap is kept up to the largest 32-bit
    // value.
    hero.CurExp = static_cast<int32_t>(std::min<int64_t>(exp, INT32_MAX));
    ChangeHero(account, request.Id) = hero;
    reply.Lv = hero.Level;
    reply.Exp = hero.CurExp;
    Happened(account, QuestOccasion::HeroUpgrade,
             {{QuestConditionType::HeroID, hero.Id}, {QuestConditionType::HeroLvAfter, hero.Level}});
    return Code::Success;
}

// Returns all invested fodder, but not the gold, and removes that much experience.
ANSWER(RecycleHeroExp) {
    const auto global = config::Global::Define();
    const auto config = Tables().GetHeroByID(request.HeroId);
    const Hero* hero = FindHero(account, request.HeroId);
    if (!config || !hero) return Code::GetHeroCfgError;
    const int32_t fed = hero->RecycleExp;
    // Tested before the fee is paid, so a hero without recorded fodder costs nothing.
    if (fed <= 0) return Code::RecycleHeroFodderFail;
    if (!Pay(account, {Of(global->ReturnHeroExp_CostType, global->ReturnHeroExp_CostNum)}))
        return Code::RecycleHeroFodderNotEnough;
    reply.Recycle = Give(account, GoodsType::Fodder, config->LevelUpFodderID, fed).at(0);
    const auto fodder = Tables().GetFodderByID(config->LevelUpFodderID);
    Hero& reset = ChangeHero(account, request.HeroId);
    // Undoes the sum made in UpgradeHero, so the result is negative if levels were gained. At
    // level 4 with 120, removing 200 leaves -80. The loop goes down to level 3, adds its 100 and
    // stops at 20.
    int64_t exp = reset.CurExp - int64_t{fed} * (fodder ? std::max(1, fodder->Exp) : 1);
    while (exp < 0 && reset.Level > 1)
        if (const auto grow = Tables().GetHeroGrowByLevel(--reset.Level)) exp += grow->Exp;
    reset.RecycleExp = 0;
    // At level 1 there is nothing left to go down to, so a remaining debt is dropped.
    reset.CurExp = static_cast<int32_t>(std::max<int64_t>(0, exp));
    reply.HeroId = request.HeroId;
    reply.HeroLv = reset.Level;
    reply.HeroCurExp = reset.CurExp;
    return Code::Success;
}

ANSWER(PurchaseHeroUpgradeFodder) {
    if (request.FodderNum <= 0 || !Tables().GetFodderByID(request.FodderId)) return Code::ParamError;
    // Only fodder that levels up at least one hero is for sale.
    const bool isForHeroes = Contains(Tables().Hero, request.FodderId, &config::HeroDefine::LevelUpFodderID);
    if (!isForHeroes) return Code::ParamError;
    // In single precision, to match the price shown by the client.
    const double price =
        std::ceil(config::Global::Define()->BuyHeroExp_Con_GoldCoe * static_cast<float>(request.FodderNum));
    // Compared before the conversion to an integer, so a price beyond what the player owns never
    // reaches the cast. It also means that Take below can pay the full price.
    if (price > Owned(account, GoodsType::Token, Gold)) return Code::StrengthenCostNotEnough;
    Take(account, GoodsType::Token, Gold, static_cast<int64_t>(price));
    reply.Stuff = Give(account, GoodsType::Fodder, request.FodderId, request.FodderNum).at(0);
    return Code::Success;
}

ANSWER(AwakenHero) {
    const auto config = Tables().GetHeroByID(request.HeroId);
    const Hero* hero = FindHero(account, request.HeroId);
    // AwakenIdx is the index of the last step taken, so the next one is 1 higher and must still be
    // in the list.
    if (!config || !hero || hero->AwakenIdx + 1 >= config->AwakenID.Count()) return Code::ParamError;
    const auto step = Tables().GetHeroAwakenByID(config->AwakenID[hero->AwakenIdx + 1]);
    if (!step || !IsUnlocked(account, step->UnlockCondition, step->UnlockConditionOperation)) return Code::ParamError;
    if (!Pay(account, GoodsOf(step->NeedGoodsType, step->NeedGoodsID, step->NeedGoodsNum)))
        return Code::StrengthenCostNotEnough;
    // The count is 1 more than the index: going from index 1 to 2 reports 3 steps.
    const int32_t count = ++ChangeHero(account, request.HeroId).AwakenIdx + 1;
    account.Change<GuideData>().Hero.Make().AwakenActiveCounts[request.HeroId]++;
    Happened(account, QuestOccasion::AwakenActive,
             {{QuestConditionType::AwakenID, step->ID}, {QuestConditionType::AwakenActiveCountAfter, count}});
    return Code::Success;
}

ANSWER(SetHeroSkin) {
    const auto config = Tables().GetHeroByID(request.HeroId);
    if (!config || !FindHero(account, request.HeroId)) return Code::ParamError;
    // Skin 0 can always be chosen, without being owned or listed for the hero. Others need both.
    const bool isOwned =
        request.SkinId == 0 || account.Get<StuffCollection>().Hero.OrEmpty().OwnSkin.Contains(request.SkinId);
    if (!isOwned || (request.SkinId != 0 && !config->CanUseSkin.Contains(request.SkinId))) return Code::ParamError;
    ChangeHero(account, request.HeroId).Skin = request.SkinId;
    return Code::Success;
}

// --- equipment

ANSWER(WeaponTakeOn) {
    const Weapon* weapon = FindPiece<Weapons>(account, request.WeaponUid);
    if (!weapon || !Weapons::Config(*weapon)) return Code::WeaponNotFound;
    const bool isMain = request.WeaponType == WeaponEquipType::Main;
    // Returns a reference, because Wear both reads and writes the slot. An exchange stays within
    // one kind of slot: a main weapon is only swapped with another hero's main weapon.
    const auto slotOf = [isMain](Hero& one) -> int64_t& { return isMain ? one.Weapon : one.SecondWeapon; };
    if (!Wear<Weapons>(account, request.HeroId, request.WeaponUid, slotOf)) return Code::ParamError;
    // The guide counts equipped weapons by quality, so one whose ascension isn't on the ladder is
    // left out.
    if (const auto row = LadderOf<Weapons>().Find(weapon->AscendLv))
        account.Change<GuideData>().Weapon.Make().WeaponsTakeOnCounts[static_cast<int32_t>(row->Quality)]++;
    Happened(account, QuestOccasion::WeaponReplacement);
    return Code::Success;
}

ANSWER(WeaponLock) {
    if (!FindPiece<Weapons>(account, request.WeaponUid)) return Code::WeaponNotFound;
    ChangePiece<Weapons>(account, request.WeaponUid).Locked = request.Lock;
    return Code::Success;
}

ANSWER(SetSkillStone) {
    const SkillStone* stone = FindPiece<Stones>(account, request.Stone);
    const auto config = stone ? Stones::Config(*stone) : nullptr;
    if (!config) return Code::SkillStoneNotFound;
    const auto slot = static_cast<int32_t>(config->Type);
    const auto slotOf = [slot](Hero& one) -> int64_t& { return one.Stone[slot]; };
    const bool isWorn = Wear<Stones>(account, request.Hero, request.Stone, slotOf);
    // Looking up a slot with [] adds an entry of 0 for each hero that lacked one. They are removed
    // before the result is tested, because a refused request leaves them behind as well.
    for (Hero& one : account.Change<StuffCollection>().Hero.Make().OwnList) Vacate(one.Stone, 0);
    if (!isWorn) return Code::ParamError;
    Happened(account, QuestOccasion::WearSkillStone, {{QuestConditionType::SkillStoneType, slot}});
    return Code::Success;
}

ANSWER(LockSkillStone) {
    if (!FindPiece<Stones>(account, request.Uid)) return Code::SkillStoneNotFound;
    ChangePiece<Stones>(account, request.Uid).Lock = request.Lock;
    return Code::Success;
}

ANSWER(SetRetinue) {
    RetinueData& retinues = account.Change<StuffCollection>().Retinue.Make();
    // One slot besides those for support. If HelpsRetinueNum is 2, the indices 0 to 2 are valid.
    const int32_t slots = 1 + config::Global::Define()->HelpsRetinueNum;
    if (request.RetinueIndex < 0 || request.RetinueIndex >= slots) return Code::ParamError;
    // A uid of 0 needs no retinue, as it empties the slot.
    if (request.RetinueUid != 0 && !retinues.Own.Contains(request.RetinueUid)) return Code::RetinueNotFound;
    Vacate(retinues.Retinue, request.RetinueUid); // a retinue can only be in one slot
    retinues.Retinue[request.RetinueIndex] = request.RetinueUid;
    // An emptied slot was just stored as 0, so its entry is removed.
    Vacate(retinues.Retinue, 0);
    return Code::Success;
}

} // namespace sandbox
