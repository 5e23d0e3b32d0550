// The rules of skill stones. For a null stone every answer is "no", 0 or empty.
#pragma once

#include "battle/config/PropertyEffect.h"
#include "client/features/heroes/stones/SkillStone.h"

namespace battle {
struct StoneProto;
}

namespace client {
class HeroData;
}

namespace client::SkillStoneHelper {

// The activated hero that wears it.
Maybe<HeroData> Owner(const SkillStone* stone);
std::string OwnerIconUrl(const SkillStone* stone);
bool HasStrongRedDot(const SkillStone* stone);
// A stone of a run. It has no unique id.
Ref<SkillStone> ToSkillStone(const battle::StoneProto& stoneProto);

// --- effects

// The effects of its active affixes, then its attributes.
std::vector<battle::PropertyEffect> GetAllPropertyEffects(const SkillStone* stone);
// Each attribute is (grow.X * ascend.Mul_X + ascend.Add_X) * stone.X.
std::vector<battle::PropertyEffect> GetPropertyEffects(int32_t stoneID, int32_t enhanceLv, int32_t ascendID);

// --- levels

int32_t SkillStoneMaxEnhanceLv(int32_t characterLv);
bool IsMaxEnhanceLv(const SkillStoneBase* stone);
// The table has a further level, whatever the character level allows.
bool HasNextEnhanceLv(const SkillStoneBase* stone);
bool CanEnhance(const SkillStoneBase* stone);
// The highest affordable level and its price, gold first. False, with level 0, if no level is affordable.
bool CanFastForwardEnhance(const SkillStoneBase* stone, StuffData::Stuffs& costStuff, int32_t& fastForwardEnhanceLv);

// --- ascension

int32_t GetAscendGeneralNeedFodderID(const SkillStoneBase* stone);
// Worn and locked stones of the list count.
bool CanAscendByAList(const SkillStone* ascendStone, const std::vector<Ref<SkillStone>>& stoneList,
                      bool useAscendFodder);
// A stone or the general fodder.
bool MeetAscendRequest(const SkillStone* ascendStone, const StuffData* material);
// The slots that open on the way, each with the quality at which it opens.
std::vector<std::pair<config::AffixesType, config::Quality>> GetNewActiveAffixesTypes(int32_t fromAscendID,
                                                                                      int32_t toAscendID);
// The first step of a quality; 0 if no step has it.
int32_t GetMinAscendLevelAtAscendQuality(config::Quality quality);
int32_t GetMinAscendIDAtAscendQuality(config::Quality quality);

// --- resets and re-rolls

bool CanResetAscendID(const SkillStoneBase* stone);
bool CanResetEnhanceLv(const SkillStoneBase* stone);
bool CanReturnResource(const SkillStoneBase* stone);
// What a level reset gives back: the gold, then the fodder.
StuffData::Stuffs GetResetEnhanceLvRecycleStuff(const SkillStoneBase* stone);
bool CanEnterAffixesResetView(const SkillStoneBase* stone);
int32_t GetRandomAffixesCountByAffixesType(const SkillStoneBase* stone, config::AffixesType affixesType);
// Whether the stone has an affix of the type or may get one. Only smash stones have all five.
bool CanHaveAffix(const SkillStoneBase& stone, config::AffixesType affixesType);

} // namespace client::SkillStoneHelper
