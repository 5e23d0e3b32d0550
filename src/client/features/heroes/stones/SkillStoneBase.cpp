/*
 * Reads a skill stone's properties from table rows, for owned stones and previews alike. The stone
 * row is fetched once in the constructor, while the ascend and grow rows are looked up on each
 * call from AscendID and EnhanceLv. Texts, icon, element and skill switch to the morph's while the
 * stone is morphed. The affix methods join two sources: the subclass says which affix fills a
 * slot, and the ascend row says whether the slot is open. Most getters read their row unchecked,
 * so IsConfigured should hold before they are called.
 */
#include "client/features/heroes/stones/SkillStoneBase.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/stones/SkillStoneHelper.h"
#include "config/AscendLadder.h"
#include "config/DefineExtensions.h"
#include "config/records/MorphDefine.h"
#include "config/records/SkillStoneAscendDefine.h"
#include "config/records/SkillStoneBaseDefine.h"
#include "config/records/SkillStoneDefine.h"
#include "config/records/SkillStoneGrowDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/ui/Package.h"

namespace client {

SkillStoneBase::SkillStoneBase(int32_t id, int32_t stoneID)
    : IMorphable(config::GoodsType::SkillStone, id), stoneID_(stoneID) {
    // A stone ID of 0, which a preview passes when its base row is missing, skips the lookup. The
    // stone then has no row and default morph data, and IsConfigured is false.
    if (stoneID != 0) skillStoneDefine_ = battle::ConfigData().GetSkillStoneByID(stoneID);
    if (skillStoneDefine_) morphData_ = client::MorphData(skillStoneDefine_->MorphID);
}

// Not cached, because the subclasses set AscendID after this class's constructor has run, and it
// can change later.
Maybe<const config::SkillStoneAscendDefine> SkillStoneBase::SkillStoneAscendDefine() const {
    return battle::ConfigData().GetSkillStoneAscendByID(AscendID);
}
Maybe<const config::SkillStoneGrowDefine> SkillStoneBase::SkillStoneGrowDefine() const {
    return battle::ConfigData().GetSkillStoneGrowByLevel(EnhanceLv);
}
// A preview keeps the default EnhanceLv of 1 unless it is changed, so it needs the grow row of
// level 1.
bool SkillStoneBase::IsConfigured() const {
    return skillStoneDefine_ && SkillStoneAscendDefine() && SkillStoneGrowDefine();
}

std::string SkillStoneBase::Name() const {
    return IsMorphed() ? morphData_.MorphName() : LocalizedStr(skillStoneDefine_->NameText);
}
std::string SkillStoneBase::TagText() const {
    return IsMorphed() ? morphData_.MorphTagText() : LocalizedStr(skillStoneDefine_->TagText);
}
std::string SkillStoneBase::Describe() const {
    return IsMorphed() ? morphData_.MorphDesc() : LocalizedStr(skillStoneDefine_->DecText);
}
std::string SkillStoneBase::DetailDescribe() const {
    // Stays the stone's own text while morphed, unlike Describe.
    return LocalizedStr(skillStoneDefine_->TaleText);
}
std::string SkillStoneBase::Icon(IconType) const {
    return IsMorphed() ? morphData_.MorphIcon() : ui::Package::ItemUrl("General", skillStoneDefine_->Icon);
}
std::string SkillStoneBase::PreviewSourceName() const {
    // The bare icon name, not the package URL that Icon builds, and the stone's own even while
    // morphed.
    return std::string(skillStoneDefine_->Icon);
}
config::ElementType SkillStoneBase::ElementType() const {
    return IsMorphed() ? morphData_.MorphElementType() : skillStoneDefine_->ElementType;
}
int32_t SkillStoneBase::SkillCollectionID() const {
    return IsMorphed() ? morphData_.MorphDefine()->SkillCollectionID : skillStoneDefine_->SkillCollectionID;
}
Maybe<const config::SkillCollectionDefine> SkillStoneBase::SkillCfg() const {
    return battle::ConfigData().GetSkillCollectionByID(SkillCollectionID());
}
config::SkillStoneType SkillStoneBase::SkillStoneType() const {
    return skillStoneDefine_->Type;
}
config::Quality SkillStoneBase::Quality() const {
    // Follows the ascension, whereas OriginQuality comes from the stone row and stays fixed.
    return SkillStoneAscendDefine()->Quality;
}
config::Quality SkillStoneBase::OriginQuality() const {
    return skillStoneDefine_->Quality;
}
int32_t SkillStoneBase::DedicatedToHeroID() const {
    return skillStoneDefine_->DedicatedToHeroID;
}

int32_t SkillStoneBase::AscendLevel() const {
    return SkillStoneAscendDefine()->Level;
}
bool SkillStoneBase::IsMaxAscend() const {
    return config::AscendLadder(battle::ConfigData().SkillStoneAscend).IsTop(AscendID);
}
AscensionNeeds SkillStoneBase::Needs() const {
    const config::SkillStoneAscendDefine& row = *SkillStoneAscendDefine();
    // The numeric value of the stone type is the index: type 1 takes GeneralNeedFodderID_1. A
    // value of 3 or more has no column and gives 0 instead of reading past the array.
    const std::array fodderByType{row.GeneralNeedFodderID_0, row.GeneralNeedFodderID_1, row.GeneralNeedFodderID_2};
    const auto type = static_cast<size_t>(SkillStoneType());
    return {row.NeedSkillStoneAscendID, row.NeedNum, row.NeedSameSkillStoneID,
            type < fodderByType.size() ? fodderByType[type] : 0};
}

// The kind of fodder belongs to the stone and is the same at every level; only the amounts come
// from the grow row.
int32_t SkillStoneBase::GrowCostFodderID() const {
    return skillStoneDefine_->GrowCostFodderID;
}
int32_t SkillStoneBase::GrowCostFodderNum() const {
    // The row of the current level holds the price of leaving it: at EnhanceLv 4 the row of level
    // 4 is read.
    return SkillStoneGrowDefine()->CostFodderNum;
}
int32_t SkillStoneBase::GrowCostGoldNum() const {
    return SkillStoneGrowDefine()->CostGoldNum;
}
int32_t SkillStoneBase::MaxEnhanceLv() const {
    // Without an owner's level, 0, the cap follows the player's own character level.
    return ownerCharacterLv_ != 0 ? SkillStoneHelper::SkillStoneMaxEnhanceLv(ownerCharacterLv_)
                                  : SkillStoneController::SkillStoneMaxEnhanceLv();
}

// Looks at the ascension only, so true can also mean an open slot with nothing in it. An unknown
// type is logged and counts as closed.
bool SkillStoneBase::GetAffixActiveStateByType(config::AffixesType type) const {
    if (IsNamed(type))
        return config::SkillStoneAscendExtension::GetAffixActiveStateByType(SkillStoneAscendDefine(), type);
    GAME_ERROR("词缀类型{0}暂未处理", type);
    return false;
}

// With three slots filled and two of them open, the result is 2. It also serves as
// OpenMorphLevels, so it limits the morph level. It calls a pure virtual method and must not be
// reached from this class's constructor.
int32_t SkillStoneBase::GetActiveAffixesNum() const {
    return static_cast<int32_t>(std::ranges::count_if(AffixTypes, [this](config::AffixesType type) {
        return GetAffixInitialIDByType(type) != 0 && GetAffixActiveStateByType(type);
    }));
}

// Hands the row on to the private constructor, so that one lookup serves both the base class and
// the stored row.
SkillStonePreview::SkillStonePreview(int32_t baseID)
    : SkillStonePreview(baseID, battle::ConfigData().GetSkillStoneBaseByID(baseID)) {}

SkillStonePreview::SkillStonePreview(int32_t baseID, Maybe<const config::SkillStoneBaseDefine> row)
    : SkillStoneBase(baseID, row ? row->SkillStoneID : 0), skillStoneBaseDefine_(row) {
    if (row) AscendID = row->AscendID;
}

int32_t SkillStonePreview::GetAffixInitialIDByType(config::AffixesType type) const {
    // Without a base row all slots read as empty, so GetActiveAffixesNum returns 0 before the
    // missing ascend row matters.
    if (!skillStoneBaseDefine_) return 0;
    return config::SkillStoneBaseExtension::GetInitAffixesIDByType(*skillStoneBaseDefine_, type);
}

} // namespace client
