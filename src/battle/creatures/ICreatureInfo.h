// A creature, for the client. The client can keep a reference: a dead creature stays readable.
#pragma once

#include "base/Delegate.h"
#include "battle/Names.h"
#include "engine/shell/ICreature.h"

#include <string>
#include <vector>

namespace engine {
class ITransformInfo;
}

namespace battle {

class ICharacterDoll;
class IHumanBodyInfo;
enum class CharacterGroup : int32_t;
enum class CharacterState : int32_t;
struct CharacterConfig;
struct RelicProto;

class ICreatureInfo : public ICreature {
public:
    using Listener = Delegate<void(ICreatureInfo*)>;

    virtual int32_t CreatureID() const = 0;
    virtual const std::string& ActorName() const = 0;
    virtual CharacterGroup Group() const = 0;
    virtual Maybe<const CharacterConfig> InternalCfg() const = 0;
    virtual Maybe<const RoleDefine> ExternalCfg() const = 0;
    virtual Maybe<ICharacterDoll> Doll() const = 0;
    virtual ITransformInfo* TransformInfo() const = 0;
    virtual Maybe<IHumanBodyInfo> HumanBodyInfo() const = 0;
    // The base properties from the configuration and level, with the current life.
    virtual Maybe<ICreaturePropertyInfo> BasicProperty() const = 0;
    // Including buffs, affixes and equipment. Creates a new object on each call, so don't call it in every frame.
    virtual Ref<ICreaturePropertyInfo> VarietyProperty() const = 0;
    virtual bool IsState(CharacterState state) const = 0;
    virtual bool IsDead() const = 0;
    // Append the ids of the affixes. The second one sorts them by source and omits those that are hidden in the UI.
    virtual void GetAffixeList(std::vector<int32_t>& list) const = 0;
    virtual void GetAffixeListSorted(std::vector<int32_t>& list) const = 0;
    virtual void AddDieAnimationFinishListener(Listener listener) = 0;
    virtual void RemoveDieAnimationFinishListener(const Listener& listener) = 0;
    // There is only one listener; this replaces it.
    virtual void SetAffixeChangedListener(Listener listener) = 0;
    // Returns how often the relic can still fire; -1 if there is no limit, or the creature doesn't hold this copy.
    virtual int32_t GetRelicTriggerCount(const RelicProto& relic) const = 0;
};

} // namespace battle
