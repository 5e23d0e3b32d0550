/*
 * Play looks up the sprite and empties it, then OnUpdate fills it in step with time and lets go of
 * it when full.
 */
#include "client/presentation/effects/CountdownEffect.h"

#include "platform/render/SpriteRenderer.h"
#include "platform/time/Time.h"

namespace client {

void CountdownEffect::Play(float duration) {
    const auto child = Owner().FindChild(settings.filledImage);
    filling_ = child ? child->Get<SpriteRenderer>().Get() : nullptr;
    if (filling_) filling_->FillAmount = 0;
    timer_ = 0;
    duration_ = duration;
}

void CountdownEffect::OnUpdate() {
    if (!filling_) return;
    timer_ += Time::Delta();
    // A duration of 0 gives 1 at once, without dividing.
    filling_->FillAmount = timer_ < duration_ ? timer_ / duration_ : 1;
    if (timer_ >= duration_) filling_ = nullptr;
}

} // namespace client
