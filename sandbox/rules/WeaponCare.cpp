// On weekends, a weapon or stone can be exchanged for another one of the same quality. The exchange can be undone once.
#include "sandbox/Answers.h"
#include "sandbox/Clock.h"
#include "sandbox/rules/Pieces.h"

#include "base/Text.h"
#include "config/Global.h"
#include "config/WeekendExchange.h"
#include "config/records/GlobalDefine.h"

namespace sandbox {

namespace {

bool IsWeekend() {
    const int32_t day = Clock::WeekdayOf(Clock::DayOf(Clock::Seconds()));
    return day == 0 || day == 6;
}

// Identifies a piece for the undo. Restore compares the note of the current piece with the stored
// one, so a changed Id or ascension blocks the undo, while strengthening or morphing doesn't.
template <class Kind>
WeaponSkillCareItem Note(const typename Kind::Piece& piece) {
    return {.Type = static_cast<int32_t>(Kind::Type), .Id = piece.Id, .AscendId = Kind::Ascension(piece)};
}

constexpr std::string_view Given = "given in exchange"; // the piece that comes back with an undo

// By kind, what a stone has been. Exchanged back and forth, it would get new affixes for free otherwise.
std::string FormerStones(int64_t uid) {
    return base::Format("exchanged for stone {0}", uid);
}

// Whether the heroes who use the piece could use the other one in its place.
template <class Kind>
bool SuitsWearers(Account& account, int64_t uid, const typename Kind::Piece& wanted) {
    // Only heroes who have this uid in a slot are asked, so a piece that nobody wears passes. The
    // wanted piece needs a config row, because it is dereferenced here.
    return std::ranges::all_of(account.Get<StuffCollection>().Hero.OrEmpty().OwnList, [&](const Hero& hero) {
        const bool isWorn = Kind::Type == GoodsType::Weapon
                                ? hero.Weapon == uid || hero.SecondWeapon == uid
                                : std::ranges::any_of(hero.Stone, [&](const auto& slot) { return slot.second == uid; });
        return !isWorn || CanWear(hero.Id, *Kind::Config(wanted));
    });
}

// The new piece replaces the old one, also for the hero who wears it.
template <class Kind>
void Exchange(Account& account, int64_t uid, const typename Kind::Piece& piece) {
    // The history moves along with the stone. If stone 1 of id A becomes stone 2 of id B, the
    // record of stone 2 holds A, and a later exchange of stone 2 back to A finds the old affixes
    // there. This must happen before RemovePiece, as the old stone is still read.
    if constexpr (std::is_same_v<Kind, Stones>) {
        SkillStoneData former = account.Get<SkillStoneData>(FormerStones(uid));
        const SkillStone& old = *FindPiece<Stones>(account, uid);
        former.Own[old.Id] = old;
        account.Change<SkillStoneData>(FormerStones(piece.Uid)) = former;
    }
    MovePayments(account, uid, piece.Uid);
    // Slots get the new uid before the old piece is removed, so no hero keeps the uid of a piece
    // that is gone.
    for (Hero& hero : account.Change<StuffCollection>().Hero.Make().OwnList) {
        for (int64_t* slot : {&hero.Weapon, &hero.SecondWeapon})
            if (Kind::Type == GoodsType::Weapon && *slot == uid) *slot = piece.Uid;
        for (auto& [slot, stone] : hero.Stone)
            if (Kind::Type == GoodsType::SkillStone && stone == uid) stone = piece.Uid;
    }
    // The new piece must be a copy outside the collection, as both callers pass it, because it is
    // stored only after this removal.
    RemovePiece<Kind>(account, uid);
    Kind::Own(account.Change<StuffCollection>())[piece.Uid] = piece;
    Collect(account, Kind::Type, piece.Id, piece.Uid);
}

// Makes all checks before the first change, so a refused exchange leaves the pieces as they were.
template <class Kind>
Code Replace(Account& account, int64_t uid, int32_t id, std::vector<Stuff>& granted) {
    const typename Kind::Piece* old = FindPiece<Kind>(account, uid);
    const typename Kind::Piece wanted{.Id = id};
    if (!old || !Kind::Config(*old) || !Kind::Config(wanted) || old->Id == id) return Code::ParamError;
    if (!Kind::AreAlike(*old, wanted) ||
        !config::WeekendExchange::CanBecome(Tables(), Kind::Type, id, Kind::Ascension(*old)) ||
        !SuitsWearers<Kind>(account, uid, wanted))
        return Code::WeaponSkillCareFail;
    // The goods for the old piece's morph level are given to the player below, so the copy kept
    // for the undo drops to level 0. Otherwise an undo would bring back the level on top of the
    // goods.
    const GoodsList back = MorphingOf(Kind::Config(*old)->MorphID, old->MorphLv);
    typename Kind::Piece given = *old;
    given.MorphLv = 0;
    // The new piece has its own uid and takes over the strengthening, ascension and lock, but not
    // the morph level.
    typename Kind::Piece piece{.Uid = account.Count("uid"), .Id = id, .StrengthenLv = given.StrengthenLv};
    Kind::Ascension(piece) = Kind::Ascension(given);
    Kind::Locked(piece) = Kind::Locked(given);
    if constexpr (std::is_same_v<Kind, Stones>) {
        // If the stone has had this id before, its former InitAffixes are put back before
        // RollAffixes runs.
        piece.InitAffixes = account.Get<SkillStoneData>(FormerStones(uid)).Own.GetOr(id).InitAffixes;
        RollAffixes(piece);
    }
    Exchange<Kind>(account, uid, piece);
    granted.push_back(Kind::ToStuff(piece));
    Give(account, back, granted);
    // Records what an undo needs: both notes, the full old piece under the Given key, and the uid
    // of the new piece. Each exchange overwrites them, so only the latest one can be undone.
    GetWeaponSkillCareInfoS2C& care = account.Change<GetWeaponSkillCareInfoS2C>();
    care.From = Note<Kind>(given);
    care.To = Note<Kind>(piece);
    account.Change<typename Kind::Piece>(Given) = given;
    account.Change<WeaponSkillCareRestoreC2S>().Uid = piece.Uid;
    return Code::Success;
}

// Expects From and To to be set, which the WeaponSkillCareRestore answer checks before it calls
// this.
template <class Kind>
Code Restore(Account& account, int64_t uid, std::vector<Stuff>& granted) {
    GetWeaponSkillCareInfoS2C& care = account.Change<GetWeaponSkillCareInfoS2C>();
    const typename Kind::Piece* piece = FindPiece<Kind>(account, uid);
    typename Kind::Piece given = account.Get<typename Kind::Piece>(Given);
    const bool isReceived = uid == account.Get<WeaponSkillCareRestoreC2S>().Uid;
    // The piece must still exist, be the one received in the last exchange and have the same Id
    // and ascension as then. The null check comes first because Note dereferences the piece.
    if (!piece || !isReceived || Note<Kind>(*piece) != *care.To || given.Uid == 0)
        return Code::WeaponSkillCareRestoreNotFound;
    if (!SuitsWearers<Kind>(account, uid, given)) return Code::WeaponSkillCareFail; // another hero uses it by now
    const GoodsList back = MorphingOf(Kind::Config(*piece)->MorphID, piece->MorphLv);
    // Progress made since the exchange is kept: a piece exchanged at StrengthenLv 10 and raised to
    // 12 comes back as the old one at 12. Its morph level is paid back in goods instead.
    given.StrengthenLv = piece->StrengthenLv;
    Kind::Locked(given) = Kind::Locked(*piece);
    Exchange<Kind>(account, uid, given);
    granted.push_back(Kind::ToStuff(given));
    Give(account, back, granted);
    // Replacing the whole record clears From and To, which rules out a second undo, and starts the
    // cooldown for the next exchange.
    care = {.LastRestoreTime = Clock::Seconds()};
    return Code::Success;
}

} // namespace

NEW_DAY(WeaponCare) {
    // A time ahead of the clock would make the elapsed time in WeaponSkillCareReplace negative and
    // prolong the cooldown.
    Clock::LimitToNow(account.Change<GetWeaponSkillCareInfoS2C>().LastRestoreTime);
}

ANSWER(GetWeaponSkillCareInfo) {
    reply = account.Get<GetWeaponSkillCareInfoS2C>();
    return Code::Success;
}

ANSWER(WeaponSkillCareReplace) {
    if (!IsWeekend()) return Code::WeaponSkillCareNotOpen;
    const int64_t last = account.Get<GetWeaponSkillCareInfoS2C>().LastRestoreTime;
    // The cooldown runs from the last undo, not from the last exchange. With a cooldown of 100 and
    // an undo at 1000, exchanges are possible again from 1100.
    if (Clock::Seconds() - last < config::Global::Define()->WeaponSkillCareCD) return Code::WeaponSkillCareCooldown;
    if (GoodsType{request.Type} == GoodsType::Weapon)
        return Replace<Weapons>(account, request.Uid, request.ReplaceId, reply.Stuffs);
    if (GoodsType{request.Type} == GoodsType::SkillStone)
        return Replace<Stones>(account, request.Uid, request.ReplaceId, reply.Stuffs);
    return Code::ParamError;
}

// An undo depends on neither the weekend nor the cooldown. The kind comes from the stored note,
// not from the request, and anything but a weapon is a stone, since Replace runs for these two
// kinds only.
ANSWER(WeaponSkillCareRestore) {
    const GetWeaponSkillCareInfoS2C& care = account.Get<GetWeaponSkillCareInfoS2C>();
    if (!care.From || !care.To) return Code::WeaponSkillCareRestoreNotFound;
    return GoodsType{care.To->Type} == GoodsType::Weapon ? Restore<Weapons>(account, request.Uid, reply.Stuffs)
                                                         : Restore<Stones>(account, request.Uid, reply.Stuffs);
}

} // namespace sandbox
