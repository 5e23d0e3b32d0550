// The retinue that fights beside its player. Its record in the run stores its life.
#pragma once

#include "battle/creatures/NPCCreature.h"

namespace battle {

struct RetinueProto;

class RetinueCreature final : public NPCCreature {
public:
    RetinueCreature();
    ~RetinueCreature() override;
    Maybe<RetinueProto> GetProto() const { return retinueProto_; }
    void SetProto(Ref<RetinueProto> retinueProto); // call before Init

    void Init(const Ref<ICharacterDoll>& doll, const CharacterConfig* internal, const RoleDefine* external,
              const Ref<GeneralProperty>& baseProperty, CharacterGroup group) override;
    CreatureType GetCreatureType() const override {
        return summoner ? CreatureType::FriendToken : CreatureType::Friend;
    }

private:
    void RecordHP(FP curHP);

    Ref<RetinueProto> retinueProto_;
};

} // namespace battle
