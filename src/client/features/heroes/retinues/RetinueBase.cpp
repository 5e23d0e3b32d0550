/*
 * Answers questions about a retinue by combining its two ids with the config tables and with the
 * line-up held by RetinueController. The retinue id leads to its own row and through that to the
 * role, while the ascend id leads to the step with quality, level, costs and number of open
 * affixes. Nothing is cached, so the answers follow an ascension or a change of line-up at once.
 * Most getters dereference their table row directly and therefore need ids that exist in the
 * tables, which IsConfigured tests.
 */
#include "client/features/heroes/retinues/RetinueBase.h"

#include "battle/config/ConfigManager.h"
#include "client/features/heroes/retinues/RetinueController.h"
#include "client/ui/common/IconLookup.h"
#include "config/AscendLadder.h"
#include "config/DataTableManager.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "config/records/RetinueAscendDefine.h"
#include "config/records/RetinueDefine.h"
#include "config/records/RoleDefine.h"
#include "framework/localization/LocalizationManager.h"

#include <algorithm>

namespace client {

namespace {

config::AscendLadder<config::RetinueAscendDefine> RetinueLadder() {
    return config::AscendLadder(config::DataTableManager::Instance().ConfigData()->RetinueAscend);
}

void AppendAffixIDs(std::vector<int32_t>& ids, const std::vector<RetinueBase::Affixes>& affixes) {
    for (const RetinueBase::Affixes& affix : affixes) ids.push_back(affix.ID);
}

} // namespace

RetinueBase::RetinueBase(int64_t uid, int32_t retinueID, int32_t ascendID)
    : IconStuff(config::GoodsType::Retinue, retinueID), retinueID_(retinueID), ascendID_(ascendID) {
    UID = uid;
}

Maybe<const config::RetinueDefine> RetinueBase::Define() const {
    return config::DataTableManager::Instance().ConfigData()->GetRetinueByID(retinueID_);
}

Maybe<const config::RetinueAscendDefine> RetinueBase::AscendDefine() const {
    return config::DataTableManager::Instance().ConfigData()->GetRetinueAscendByID(ascendID_);
}

Maybe<const config::RoleDefine> RetinueBase::RoleDefine() const {
    // Reads the role id from the retinue's row, so that row must exist. IsConfigured checks Define
    // before it calls this.
    return config::DataTableManager::Instance().ConfigData()->GetRoleByID(Define()->RoleID);
}

config::RetinueType RetinueBase::RetinueType() const {
    return Define()->RetinueType;
}

config::ElementType RetinueBase::ElementType() const {
    return Define()->ElementType;
}

std::string RetinueBase::ModelName() const {
    const auto character = battle::ConfigManager::Instance().GetCharacterConfig(RoleDefine()->Show);
    // A role without a battle character yields an empty name instead of failing.
    return character ? character->modelName : "";
}

std::string RetinueBase::Name() const {
    return LocalizedStr(RoleDefine()->NameText);
}

std::string RetinueBase::Describe() const {
    return LocalizedStr(Define()->DecText);
}

config::Quality RetinueBase::Quality() const {
    return AscendDefine()->Quality;
}

std::string RetinueBase::Icon(IconType) const {
    return GetIconUrl(Define()->Icon);
}

bool RetinueBase::IsFightRetinue() const {
    const Maybe<RetinueData> fighting = RetinueController::Instance().FightRetinue();
    // Compared by UID, not by retinue id, because the player can own several copies of the same
    // retinue.
    return fighting && fighting->UID == UID;
}

bool RetinueBase::IsSupportRetinue() const {
    return std::ranges::any_of(RetinueController::Instance().SupportRetinues(),
                               [this](const Ref<RetinueData>& one) { return one && one->UID == UID; });
}

bool RetinueBase::IsNew() const {
    // The mark is kept by the controller, not in the item, so reading and setting it both go
    // there.
    return RetinueController::Instance().IsNew(*this);
}

void RetinueBase::SetNew(bool isNew) {
    if (isNew)
        RetinueController::Instance().AddNew(*this);
    else
        RetinueController::Instance().RemoveNewState(*this);
}

// --- ascension

int32_t RetinueBase::AscendLevel() const {
    return AscendDefine()->Level;
}

bool RetinueBase::NeedSameRetinueID() const {
    return AscendDefine()->NeedSameRetinueID;
}

int32_t RetinueBase::NeedRetinueAscendID() const {
    return AscendDefine()->NeedRetinueAscendID;
}

bool RetinueBase::IsMaxAscendID() const {
    return RetinueLadder().IsTop(ascendID_);
}

AscensionNeeds RetinueBase::Needs() const {
    const auto step = AscendDefine();
    return {step->NeedRetinueAscendID, step->NeedNum, step->NeedSameRetinueID, step->GeneralNeedFodderID};
}

bool RetinueBase::CanAscend() const {
    // The top step is ruled out first; only below it are the needs of the current step checked
    // against the owned retinues.
    return !IsMaxAscendID() && RetinueController::Instance().Model().Index().CanAscend(Key(), Needs());
}

bool RetinueBase::CanQuickAscend() const {
    // Steps whose id lies above the configured limit are left to a manual ascension, even if
    // enough copies are owned.
    if (ascendID_ > config::Global::Define()->RetinueAutoAscendMaxID || IsMaxAscendID()) return false;
    const RetinueController& retinues = RetinueController::Instance();
    const Maybe<RetinueData> fighting = retinues.FightRetinue();
    // Passes the fighting retinue's UID as a list of one, or an empty list when none fights, so
    // that it is not used up as material. The span points into the fighting retinue's data and is
    // meant for this call alone.
    return retinues.Model().Index().CanQuickAscend(
        Key(), Needs(), std::span<const int64_t>(fighting ? &fighting->UID : nullptr, fighting ? 1 : 0));
}

int32_t RetinueBase::GetMinResetLevel() const {
    // Looks up the first step with the current quality. If that step has level 4 and the retinue
    // stands at level 6, a reset is possible and leads back to 4; at level 4 there is nothing to
    // reset.
    return RetinueLadder().FirstOf(Quality())->Level;
}

int32_t RetinueBase::GetMinResetAscendID() const {
    return RetinueLadder().FirstOf(Quality())->ID;
}

// --- affixes

config::List<int32_t> RetinueBase::AffixesID() const {
    return Define()->AffixesID;
}

int32_t RetinueBase::UnlockAffixesNum() const {
    return AscendDefine()->AffixesNum;
}

std::vector<RetinueBase::Affixes> RetinueBase::UnlockedAffixes(std::optional<config::AffixesEffectType> scope) const {
    const auto row = Define();
    // The ids and effect types are parallel lists, so the shortest length limits the loop: 4
    // unlocked, 5 ids and 3 effect types give 3 affixes.
    const int32_t count = std::min({UnlockAffixesNum(), row->AffixesID.Count(), row->AffixesEffectType.Count()});
    std::vector<Affixes> affixes;
    // Without a scope, all unlocked affixes are taken; otherwise just those with that effect type,
    // in table order.
    for (int32_t i = 0; i < count; i++)
        if (!scope || row->AffixesEffectType[i] == *scope)
            affixes.push_back({row->AffixesID[i], row->AffixesEffectType[i]});
    return affixes;
}

std::vector<int32_t> RetinueBase::ActiveToHeroAffixesID() const {
    std::vector<int32_t> ids;
    // Of the unlocked affixes, the hero receives those with the global scope, whether the retinue
    // fights or supports.
    if (IsFightRetinue() || IsSupportRetinue()) AppendAffixIDs(ids, GlobalAffixes());
    return ids;
}

// Builds on the hero's list: global affixes come first, then those for the team from any retinue
// in the line-up. The ones with the self scope are added only when this retinue is the one that
// fights.
std::vector<int32_t> RetinueBase::ActiveToFightRetinueAffixesID() const {
    std::vector<int32_t> ids = ActiveToHeroAffixesID();
    if (IsFightRetinue() || IsSupportRetinue()) AppendAffixIDs(ids, TeamAffixes());
    if (IsFightRetinue()) AppendAffixIDs(ids, SelfAffixes());
    return ids;
}

std::vector<RetinueBase::AffixViewData> RetinueBase::AffixesViewData() const {
    std::vector<AffixViewData> rows;
    // The index serves both as the affix's type and as its lock test: with 3 unlocked out of 5,
    // indexes 0 to 2 get lock state 0, and 3 and 4 get 1.
    for (int32_t i = 0; i < AffixesID().Count(); i++)
        rows.push_back({static_cast<config::AffixesType>(i), AffixesID()[i], i >= UnlockAffixesNum() ? 1 : 0});
    return rows;
}

int32_t RetinueBase::NormalAffixes() const {
    // The table stores a position in the affix list, not an affix id; the two getters below work
    // alike with their own positions.
    return AffixesID().Get(Define()->ShowAffixesIDSubscript1);
}

int32_t RetinueBase::FightAffixes() const {
    return AffixesID().Get(Define()->ShowAffixesIDSubscript2);
}

int32_t RetinueBase::AdvanceAffixes() const {
    return AffixesID().Get(Define()->ShowAffixesIDSubscript3);
}

// --- attributes

const std::vector<config::Attribute>& RetinueBase::AttributeTypeList() const {
    // The role in the line-up decides which attributes are listed, so the results of
    // BaseAttributes and TotalRetinueAttr change with it.
    return IsFightRetinue() ? RetinueController::FightRetinueAttributes()
                            : RetinueController::SupportRetinueAttribute();
}

std::vector<RetinueAttr> RetinueBase::BaseAttributes() const {
    return RetinueController::GetAttributeByIDAndAscendID(retinueID_, ascendID_, AttributeTypeList());
}

std::vector<RetinueAttr> RetinueBase::TotalRetinueAttr() const {
    std::vector<RetinueAttr> supporting;
    // Collects the rates of all supporters in one flat list, where the same attribute can occur
    // once for each of them.
    for (const Ref<RetinueData>& supporter : RetinueController::Instance().SupportRetinues())
        if (supporter) std::ranges::copy(supporter->BaseAttributes(), std::back_inserter(supporting));

    std::vector<RetinueAttr> total;
    for (const config::Attribute type : AttributeTypeList()) {
        float sum = 0;
        for (const RetinueAttr& one : supporting)
            if (one.AttributeType == type) sum += one.SupportValue;
        // The retinue's rate, which depends on whether it fights, is scaled by the factor of its
        // ascend step.
        const float own = RetinueController::GetRetinueAttributeValue(retinueID_, type, IsFightRetinue()) *
                          RetinueController::GetAscendAttributeValue(ascendID_, type);
        // The scaling applies to the own rate alone; the role's value and the supporters' sum are
        // added unscaled. With a rate of 0.5, a factor of 1.2, a role value of 0.1 and supporters
        // adding 0.1, FightValue is 0.8 and SupportValue 0.6.
        total.push_back({type, sum + (own + RetinueController::GetRoleAttributeValue(Define()->RoleID, type)), own});
    }
    return total;
}

} // namespace client
