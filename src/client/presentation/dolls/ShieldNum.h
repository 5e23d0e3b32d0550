// A counter over the head of a creature without a state bar: how many shield buffs it carries.
#pragma once

#include "client/Names.h"
#include "framework/resource/EffectResource.h"

namespace client {

class ShieldNum {
public:
    ShieldNum();
    // `style` is 0 to 3.
    void UpdateBuffProgShield(bool add, int32_t style);
    void UpdatePos(Vector3 position) { effect_->SetPosition(position); }

private:
    Ref<EffectResource> effect_;
    int32_t shieldBuffCount_ = 0;
};

} // namespace client
