// A creature as the client sees it. It can be kept like any battle object: a dead one stays readable.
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
    // What configuration and growth give, and the life that is left.
    virtual Maybe<ICreaturePropertyInfo> BasicProperty() const = 0;
    // With all that buffs, affixes and equipment add: a new set with each call, so not for every frame.
    virtual Ref<ICreaturePropertyInfo> VarietyProperty() const = 0;
    virtual bool IsState(CharacterState state) const = 0;
    virtual bool IsDead() const = 0;
    // They append the ids of the affixes, sorted by what they came from. Some are left out there.
    virtual void GetAffixeList(std::vector<int32_t>& list) const = 0;
    virtual void GetAffixeListSorted(std::vector<int32_t>& list) const = 0;
    virtual void AddDieAnimationFinishListener(Listener listener) = 0;
    virtual void RemoveDieAnimationFinishListener(const Listener& listener) = 0;
    // There is one: it replaces the last.
    virtual void SetAffixeChangedListener(Listener listener) = 0;
    // How often the relic can still fire; -1 when it isn't attached.
    virtual int32_t GetRelicTriggerCount(const RelicProto& relic) const = 0;
};

} // namespace battle
