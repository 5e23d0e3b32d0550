// A hero on offer: videos of the hero, and the pack that brings them. It also only shows the videos of a hero.
#pragma once

#include "client/features/shop/offers/views/OfferView.h"
#include "client/services/VideoResource.h"

#include <memory>

namespace platform::ui::GiftBagHero {
class UI_GiftBagHeroWnd;
}

namespace client {

class HeroPreviewData;

class GiftBagHeroView final : public OfferView {
public:
    // One of the commodity's items is a hero.
    static void Show(Commodity& commodity, Action autoEjectEndCall = {});
    // Only the videos.
    static void Show(int32_t heroID);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void RefreshOffer() override;

    void InitVideo(const HeroPreviewData& hero);
    void PlayVideo(int index);
    void Step(int by);

    struct Video {
        VideoResource clip;
        std::string desc;
    };
    std::vector<std::unique_ptr<Video>> videos_;
    int currentIdx_ = 0;
    Maybe<ui::GiftBagHero::UI_GiftBagHeroWnd> main_;
};

} // namespace client
