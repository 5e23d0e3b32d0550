// A row of heroes that the player scrolls or taps; the one in the middle is selected.
//
//   carousel_.Attach(main_->m_ListHero->m_ListHero, Bind<&View::UpdateTips>(this));      in OnBind
//   carousel_.Show(heroes);
//   if (const auto hero = carousel_.Selected()) ...
//
// Five slots are visible. Two empty ones at each end let the first and the last hero reach the middle.
#pragma once

#include "base/Delegate.h"
#include "base/Object.h"
#include "client/Names.h"

#include <vector>

namespace battle {
struct HeroProto;
}
namespace platform::ui {
class Element;
class List;
} // namespace platform::ui

namespace client {

class HeroCarousel {
public:
    HeroCarousel();
    HeroCarousel(const HeroCarousel&) = delete;
    HeroCarousel& operator=(const HeroCarousel&) = delete;
    ~HeroCarousel();

    // The list's rows are UI_HeroImageSlot. `onSelected` runs after Show and after each change of the selection.
    void Attach(ui::List* list, Action onSelected);
    // Selects the first hero.
    void Show(const std::vector<Ref<battle::HeroProto>>& heroes);
    // Null without heroes.
    Maybe<battle::HeroProto> Selected() const;
    void SetLocked(bool isLocked);

private:
    Maybe<battle::HeroProto> HeroAt(int index) const;
    void DrawSlot(int item, ui::Element* slot) const;
    void Select(int index);
    float SlotPitch() const;

    Maybe<ui::List> list_;
    Action onSelected_;
    std::vector<WeakRef<battle::HeroProto>> heroes_; // they belong to the run
    int selected_ = 0;
};

} // namespace client
