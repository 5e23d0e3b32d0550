/*
 * Reveals a text by raising the field's number of shown letters. Run sets a timer for Next, which
 * takes one Step and sets the following timer. Start and Cancel drop the pending timer, so two
 * runs never overlap.
 */
#include "platform/ui/TypingEffect.h"

#include "platform/ui/Root.h"

namespace platform::ui {

void TypingEffect::Start(int from) {
    waiting_.Cancel();
    from_ = shown_ = from;
    isTyping_ = true;
    if (field_) field_->SetShownLetters(from);
}

bool TypingEffect::Step() {
    if (!field_ || shown_ >= field_->LetterCount()) return false;
    field_->SetShownLetters(++shown_);
    return true;
}

void TypingEffect::Cancel() {
    waiting_.Cancel();
    isTyping_ = false;
    if (field_) field_->SetShownLetters(-1);
}

void TypingEffect::Run(float secondsPerLetter, float tailDelay, int from, bool isLoop) {
    Start(from);
    interval_ = secondsPerLetter;
    tail_ = tailDelay;
    isLoop_ = isLoop;
    waiting_ = Root::Inst().CallLater(interval_, Bind<&TypingEffect::Next>(this));
}

void TypingEffect::Next() {
    if (Step()) {
        waiting_ = Root::Inst().CallLater(interval_, Bind<&TypingEffect::Next>(this));
    } else if (isLoop_) {
        Run(interval_, tail_, from_, true);
    } else {
        // All letters are visible now, but IsTyping stays true until the final delay is over.
        waiting_ = Root::Inst().CallLater(tail_, Bind(this, [this] { isTyping_ = false; }));
    }
}

} // namespace platform::ui
