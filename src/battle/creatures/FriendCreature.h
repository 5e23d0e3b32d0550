// A hired or summoned helper of the players. Its record in the run stores its life and remaining time, so it can be
// restored.
#pragma once

#include "battle/creatures/NPCCreature.h"

namespace battle {

struct NPCProto;

class FriendCreature final : public NPCCreature {
public:
    FriendCreature();
    ~FriendCreature() override;
    Maybe<NPCProto> GetProto() const { return npcProto_; }
    void SetProto(Ref<NPCProto> npcProto); // call before Init

    void Init(const Ref<ICharacterDoll>& doll, const CharacterConfig* internal, const RoleDefine* external,
              const Ref<GeneralProperty>& baseProperty, CharacterGroup group) override;
    CreatureType GetCreatureType() const override {
        return summoner ? CreatureType::FriendToken : CreatureType::Friend;
    }

private:
    void RecordHP(FP curHP);
    void RecordCountdown(FP countdown);

    Ref<NPCProto> npcProto_;
};

} // namespace battle
