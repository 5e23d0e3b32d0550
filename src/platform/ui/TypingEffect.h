// Reveals a text letter by letter.
//
//   typing_ = Make<ui::TypingEffect>(main->m_text);
//   typing_->Run(0.05f, 1);                          automatic: 0.05 s per letter, and 1 s more at the end
//   while (typing->Step()) ...                       or manually, step by step
#pragma once

#include "base/Subscription.h"
#include "platform/ui/TextField.h"

namespace platform::ui {

class TypingEffect final : public base::Object {
public:
    explicit TypingEffect(TextField* field) : field_(field) {}
    ~TypingEffect() override { Cancel(); }

    // Hides the letters from the given one on.
    void Start(int from = 0);
    // Shows one more letter; returns false if none is left.
    bool Step();
    // Shows the whole text.
    void Cancel();

    // Starts, and continues in real time. A loop restarts at its first letter.
    void Run(float secondsPerLetter, float tailDelay = 0, int from = 0, bool isLoop = false);
    // False once the whole text is shown and the final delay is over.
    bool IsTyping() const { return isTyping_; }

private:
    void Next();

    WeakRef<TextField> field_;
    base::Subscription waiting_;
    int from_ = 0;
    int shown_ = 0;
    float interval_ = 0;
    float tail_ = 0;
    bool isLoop_ = false;
    bool isTyping_ = false;
};

} // namespace platform::ui
