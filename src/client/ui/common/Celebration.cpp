#include "client/ui/common/Celebration.h"

#include "client/ui/common/FGUIBase.h"
#include "engine/core/Singleton.h"
#include "framework/mvc/UIManager.h"
#include "platform/input/Input.h"
#include "platform/loop/Loop.h"
#include "platform/time/Time.h"
#include "platform/time/Waits.h"
#include "platform/ui/Component.h"

#include <algorithm>

namespace client {

namespace {

constexpr float LeastSeconds = 1.6f;
constexpr float SecondsPerThing = 0.25f;
constexpr float MostSecondsForThings = 3;
constexpr float BytesPerSecond = 16; // of text; a Chinese character has three
constexpr float FadeSeconds = 0.25f;
constexpr float Patience = 20; // seconds without any input, after which nobody may be looking

bool HasInput() {
    return !Input::Touches().empty() || Input::Axis("Horizontal") != 0 || Input::Axis("Vertical") != 0 ||
           Input::IsKeyDown(Key::Escape);
}

// Begins with the first celebration, which follows something that the player has done.
class Attention final : public engine::Singleton<Attention, engine::InClient> {
public:
    bool IsPaid() const { return secondsWithoutInput_ < Patience; }

private:
    void Update() { secondsWithoutInput_ = HasInput() ? 0 : secondsWithoutInput_ + Time::UnscaledDelta(); }

    float secondsWithoutInput_ = 0;
    Subscription update_ = Loop::On(Phase::Update, [this] { Update(); });
};

} // namespace

Task<> Celebration::UntilSeen(const FGUIBase& view, size_t things, std::string text) {
    const float needed = LeastSeconds + std::min(SecondsPerThing * static_cast<float>(things), MostSecondsForThings) +
                         static_cast<float>(text.size()) / BytesPerSecond;
    Attention::CreateInstance();
    for (float seen = 0; seen < needed;) {
        co_await Frames();
        if (!Input::Touches().empty())
            seen = 0; // perhaps to look at one of the things
        else if (Attention::Instance().IsPaid() && UIManager::Instance().PeekUI().Get() == &view)
            seen += Time::UnscaledDelta();
    }
}

Task<> Celebration::CloseOnceSeen(FGUIBase& view, size_t things, std::string text) {
    co_await UntilSeen(view, things, std::move(text));
    // While it fades, it still takes the taps that are meant for it. They must not hit what lies behind.
    const Ref<ui::Component> pane = view.ContentPanel().Get();
    const Subscription opaque([pane] { pane->SetAlpha(1); });
    for (float left = FadeSeconds; left > 0; left -= Time::UnscaledDelta()) {
        pane->SetAlpha(left / FadeSeconds);
        co_await Frames();
    }
    view.CloseSelf();
}

} // namespace client
