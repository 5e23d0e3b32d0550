// What the hero page asks of its three tabs. A tab is a component of the page whose class also derives from HeroTab.
#pragma once

#include <cstdint>

namespace client {

class HeroTab {
public:
    virtual ~HeroTab() = default;

    // Once, with the page.
    virtual void Init() {}
    // Shows the hero: when the tab is opened, and after each change while it is the current one. The hero is activated.
    virtual void Refresh(int32_t heroID) = 0;
    // When the hall closes. Releases effects; the next Refresh loads them again.
    virtual void Hide() {}
};

} // namespace client
