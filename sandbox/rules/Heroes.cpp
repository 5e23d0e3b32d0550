// Heroes, and what they wear.
#include "sandbox/Answers.h"
#include "sandbox/rules/Inventory.h"

#include "config/Global.h"
#include "config/records/FodderDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/HeroDefine.h"
#include "config/records/HeroGrowDefine.h"
#include "config/records/SkillStoneDefine.h"
#include "config/records/SkillStoneGrowDefine.h"
#include "config/records/WeaponDefine.h"
#include "config/records/WeaponGrowDefine.h"

#include <algorithm>
#include <cmath>

namespace sandbox {

namespace {

constexpr int32_t Gold = static_cast<int32_t>(Token::Gold);

// Puts a thing into a slot. Another hero who wore it gets what was there.
template <class SlotOf>
void Wear(Account& account, int32_t heroId, int64_t uid, SlotOf&& slotOf) {
    const int64_t before = slotOf(ChangeHero(account, heroId));
    for (Hero& hero : account.Change<StuffCollection>().Hero.Make().OwnList)
        if (hero.Id != heroId && slotOf(hero) == uid) slotOf(hero) = before;
    slotOf(ChangeHero(account, heroId)) = uid;
}

// One level after the other, as long as they can be paid; the client reckons the same way.
template <class Grow>
Code Strengthen(Account& account, int32_t& level, int32_t fodder, bool isQuick, Code atTop, Code tooPoor, Grow&& grow) {
    int32_t steps = 0;
    do {
        const auto cost = grow(level);
        if (!cost || !grow(level + 1)) {
            if (steps == 0) return atTop;
            break;
        }
        const bool canPay = Owned(account, GoodsType::Token, Gold) >= cost->CostGoldNum &&
                            Owned(account, GoodsType::Fodder, fodder) >= cost->CostFodderNum;
        if (!canPay) {
            if (steps == 0) return tooPoor;
            break;
        }
        Take(account, GoodsType::Token, Gold, cost->CostGoldNum);
        Take(account, GoodsType::Fodder, fodder, cost->CostFodderNum);
        level++;
        steps++;
    } while (isQuick);
    return Code::Success;
}

} // namespace

ANSWER(SetFightHero) {
    if (!FindHero(account, request.Id)) return Code::TalentHeroNotFound;
    account.Change<StuffCollection>().Hero.Make().Current = request.Id;
    return Code::Success;
}

ANSWER(UnlockHero) {
    const auto hero = Tables().GetHeroByID(request.Id);
    if (!hero || FindHero(account, request.Id)) return Code::ParamError;
    if (!Take(account, GoodsType::Fodder, hero->ActivationFodderID, hero->ActivationFodderNum))
        return Code::RecycleHeroFodderNotEnough;
    reply.Stuffs = Give(account, GoodsType::Hero, request.Id, 1);
    return Code::Success;
}

ANSWER(UpgradeHero) {
    const auto fodder = Tables().GetFodderByID(request.FodderId);
    if (!fodder || !FindHero(account, request.Id) || request.Num <= 0) return Code::ParamError;
    if (!Take(account, GoodsType::Fodder, request.FodderId, request.Num)) return Code::RecycleHeroFodderNotEnough;
    Hero& hero = ChangeHero(account, request.Id);
    hero.CurExp += request.Num * fodder->Exp;
    for (auto grow = Tables().GetHeroGrowByLevel(hero.Level); grow && grow->Exp > 0 && hero.CurExp >= grow->Exp;
         grow = Tables().GetHeroGrowByLevel(hero.Level)) {
        if (!Tables().GetHeroGrowByLevel(hero.Level + 1)) break;
        if (!Take(account, GoodsType::Token, Gold, grow->CostGold)) return Code::StrengthenCostNotEnough;
        hero.CurExp -= grow->Exp;
        hero.Level++;
    }
    reply.Lv = hero.Level;
    reply.Exp = hero.CurExp;
    return Code::Success;
}

ANSWER(PurchaseHeroUpgradeFodder) {
    if (request.FodderNum <= 0 || !Tables().GetFodderByID(request.FodderId)) return Code::ParamError;
    const double price =
        std::ceil(config::Global::Define()->BuyHeroExp_Con_GoldCoe * static_cast<double>(request.FodderNum));
    if (price > Owned(account, GoodsType::Token, Gold)) return Code::StrengthenCostNotEnough;
    Take(account, GoodsType::Token, Gold, static_cast<int32_t>(price));
    reply.Stuff = Give(account, GoodsType::Fodder, request.FodderId, request.FodderNum).at(0);
    return Code::Success;
}

ANSWER(AwakenHero) {
    const auto config = Tables().GetHeroByID(request.HeroId);
    const Hero* hero = FindHero(account, request.HeroId);
    if (!config || !hero || hero->AwakenIdx + 1 >= config->AwakenID.Count()) return Code::ParamError;
    ChangeHero(account, request.HeroId).AwakenIdx++;
    return Code::Success;
}

ANSWER(SetHeroSkin) {
    const bool isOwned =
        request.SkinId == 0 || account.Get<StuffCollection>().Hero.OrEmpty().OwnSkin.Contains(request.SkinId);
    if (!FindHero(account, request.HeroId) || !isOwned) return Code::ParamError;
    ChangeHero(account, request.HeroId).Skin = request.SkinId;
    return Code::Success;
}

// --- weapons

ANSWER(WeaponTakeOn) {
    if (!FindHero(account, request.HeroId)) return Code::ParamError;
    if (!account.Get<StuffCollection>().Weapon.OrEmpty().Own.Contains(request.WeaponUid)) return Code::WeaponNotFound;
    const bool isMain = request.WeaponType == WeaponEquipType::Main;
    Wear(account, request.HeroId, request.WeaponUid,
         [&](Hero& hero) -> int64_t& { return isMain ? hero.Weapon : hero.SecondWeapon; });
    return Code::Success;
}

ANSWER(WeaponLock) {
    Weapon* weapon = account.Change<StuffCollection>().Weapon.Make().Own.Find(request.WeaponUid);
    if (!weapon) return Code::WeaponNotFound;
    weapon->Locked = request.Lock;
    return Code::Success;
}

ANSWER(WeaponStrengthen) {
    Weapon* weapon = account.Change<StuffCollection>().Weapon.Make().Own.Find(request.Uid);
    const auto config = weapon ? Tables().GetWeaponByID(weapon->Id) : nullptr;
    if (!config) return Code::WeaponNotFound;
    return Strengthen(account, weapon->StrengthenLv, config->GrowCostFodderID, request.IsQuick,
                      Code::WeaponStrengthenLvMax, Code::WeaponStrengthenCostNotEnough,
                      [](int32_t level) { return Tables().GetWeaponGrowByLevel(level); });
}

// --- skill stones

ANSWER(SetSkillStone) {
    const SkillStone* stone = account.Get<StuffCollection>().SkillStone.OrEmpty().Own.Find(request.Stone);
    const auto config = stone ? Tables().GetSkillStoneByID(stone->Id) : nullptr;
    if (!config) return Code::SkillStoneNotFound;
    if (!FindHero(account, request.Hero)) return Code::ParamError;
    const auto slot = static_cast<int32_t>(config->Type);
    Wear(account, request.Hero, request.Stone, [&](Hero& hero) -> int64_t& { return hero.Stone[slot]; });
    return Code::Success;
}

ANSWER(LockSkillStone) {
    SkillStone* stone = account.Change<StuffCollection>().SkillStone.Make().Own.Find(request.Uid);
    if (!stone) return Code::SkillStoneNotFound;
    stone->Lock = request.Lock;
    return Code::Success;
}

ANSWER(SkillStoneStrengthen) {
    SkillStone* stone = account.Change<StuffCollection>().SkillStone.Make().Own.Find(request.Uid);
    const auto config = stone ? Tables().GetSkillStoneByID(stone->Id) : nullptr;
    if (!config) return Code::SkillStoneNotFound;
    return Strengthen(account, stone->StrengthenLv, config->GrowCostFodderID, request.IsQuick,
                      Code::SkillStoneStrengthenLvMax, Code::SkillStoneStrengthenCostNotEnough,
                      [](int32_t level) { return Tables().GetSkillStoneGrowByLevel(level); });
}

// --- nothing to merge, as long as merging has no rules here

ANSWER(WeaponQuickAscend) {
    reply.Weapon = account.Get<StuffCollection>().Weapon.OrEmpty();
    return Code::Success;
}
ANSWER(SkillStoneQuickAscend) {
    reply.SkillStone = account.Get<StuffCollection>().SkillStone.OrEmpty();
    return Code::Success;
}
ANSWER(RetinueQuickAscend) {
    reply.Retinue = account.Get<StuffCollection>().Retinue.OrEmpty();
    return Code::Success;
}

// --- equipment and retinues

ANSWER(AttachEquip) {
    const Equip* equip = account.Get<StuffCollection>().Equip.OrEmpty().Own.Find(request.Uid);
    if (!equip || !FindHero(account, request.HeroId)) return Code::EquipmentIdErr;
    const int32_t part = equip->Part;
    for (Hero& hero : account.Change<StuffCollection>().Hero.Make().OwnList)
        if (hero.AttachedEquips.GetOr(part) == request.Uid) hero.AttachedEquips.Remove(part);
    ChangeHero(account, request.HeroId).AttachedEquips[part] = request.Uid;
    return Code::Success;
}

ANSWER(DetachEquip) {
    const Equip* equip = account.Get<StuffCollection>().Equip.OrEmpty().Own.Find(request.Uid);
    const Hero* hero = FindHero(account, request.HeroId);
    if (!equip || !hero || hero->AttachedEquips.GetOr(equip->Part) != request.Uid) return Code::EquipmentIdErr;
    ChangeHero(account, request.HeroId).AttachedEquips.Remove(equip->Part);
    return Code::Success;
}

ANSWER(LockEquip) {
    EquipData& equips = account.Change<StuffCollection>().Equip.Make();
    if (!equips.Own.Contains(request.Uid)) return Code::EquipmentIdErr;
    if (request.IsLocked)
        equips.Locked[request.Uid] = true;
    else
        equips.Locked.Remove(request.Uid);
    return Code::Success;
}

ANSWER(SetRetinue) {
    RetinueData& retinues = account.Change<StuffCollection>().Retinue.Make();
    const int32_t slots = 1 + config::Global::Define()->HelpsRetinueNum;
    if (request.RetinueIndex < 0 || request.RetinueIndex >= slots) return Code::ParamError;
    if (request.RetinueUid != 0 && !retinues.Own.Contains(request.RetinueUid)) return Code::RetinueNotFound;
    retinues.Retinue[request.RetinueIndex] = request.RetinueUid;
    return Code::Success;
}

} // namespace sandbox
