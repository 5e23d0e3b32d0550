// The bubble of one sentence in a story. It stands above its speaker, or below where there is no room, types its text,
// waits, and lets the story continue. The first tap completes the text and the second ends the wait.
#pragma once

#include "base/Subscription.h"
#include "client/Names.h"
#include "client/ui/battle/story/DramaLine.h"
#include "platform/math/Vector3.h"
#include "ui/BattleInside.h"

namespace client {
class DramaBubbleDecorator;
}
namespace platform::ui {
class TypingEffect;
}

namespace platform::ui::BattleInside {

class UI_DramaDialogBubble : public UI_DramaDialogBubbleBase {
public:
    UI_DramaDialogBubble();
    ~UI_DramaDialogBubble() override;

    // The sibling inside whose rectangle the bubble stays.
    void SetSaveArea(Element* area) { saveArea_ = area; }
    void Show(client::DramaLine line);
    void Close();

    bool CloseUntilChoose() const { return line_.closeUntilChoose; }
    // The next sentence has been requested.
    bool AllEnd() const { return allEnd_; }

private:
    enum class TargetPosType { Top, Bottom };
    static constexpr float TopBottomChangeCD = 0.1f; // seconds between two flips

    void ShowContent();
    void Update();
    void UpdateTyping();
    void UpdateWaiting();
    void OnScreenTap();

    void UpdatePosition();
    void RequestTargetPosType(TargetPosType type);
    void StayInSaveArea();
    void SlideArrow(Vector2 target);
    Vector2 BackgroundCorner() const;
    Vector2 ViewPoint(Vector3 world) const;

    client::DramaLine line_;
    Ref<client::DramaBubbleDecorator> content_;
    Ref<TypingEffect> typingEffect_; // null when all is typed
    float spanCounter_ = 0;
    float stayTimeCounter_ = 0;
    bool allEnd_ = false;

    Maybe<Element> saveArea_;
    Vector3 head_; // where the speaker was last seen
    Vector3 foot_;
    TargetPosType targetPosType_ = TargetPosType::Top;
    float lastTargetPosTypeSpanTime_ = 2 * TopBottomChangeCD; // so that the first placement is free
    base::Subscription update_;
};

} // namespace platform::ui::BattleInside
