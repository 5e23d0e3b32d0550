// A gift pack, and the item that stands for its random contents.
#pragma once

#include "client/features/items/stuff/IconStuff.h"
#include "config/enums/OpenGiftPackType.h"

namespace config {
struct GiftPackBasicsDefine;
}

namespace client {

class JackpotPreviewData final : public IconStuff {
public:
    static constexpr auto PreviewGoodsType = static_cast<config::GoodsType>(-1);

    JackpotPreviewData(int32_t id, std::string name, std::string describe, config::Quality quality,
                       std::string previewSourceName, int32_t num);
    // The copy's OriginData is this preview.
    Ref<JackpotPreviewData> Copy(int32_t num) const;

    std::string Name() const override { return name_; }
    std::string Describe() const override { return describe_; }
    config::Quality Quality() const override { return quality_; }
    std::string PreviewSourceName() const override { return previewSourceName_; }

private:
    std::string name_;
    std::string describe_;
    config::Quality quality_;
    std::string previewSourceName_;
};

// The contents are made once: changing Num doesn't change them.
class GiftPack final : public IconStuff {
public:
    GiftPack(int32_t id, int32_t num);

    bool HasJackpot() const;
    config::OpenGiftPackType OpenType() const;
    // The fixed contents, then the jackpot preview if there is one.
    const Stuffs& FixedStuff() const { return Contents; }
    const Stuffs& NoRandomFixedStuff() const { return NoRandomContents; }
    // The player picks one of these.
    const Stuffs& ChoiceStuff() const { return choiceRewards_; }
    const Stuffs& RandomStuff() const { return randomRewards_; }
    Maybe<JackpotPreviewData> JackpotPreview() const;
    bool CanOpenInBag(bool showTips) const;

    std::string Name() const override;
    std::string Describe() const override;
    std::string DetailDescribe() const override;
    config::Quality Quality() const override;
    std::string PreviewSourceName() const override;
    bool IsConfigured() const override { return giftPackDefine_ != nullptr; }

private:
    struct WithoutJackpot {};
    GiftPack(int32_t id, int32_t num, WithoutJackpot);

    Maybe<const config::GiftPackBasicsDefine> giftPackDefine_;
    Stuffs choiceRewards_;
    Stuffs randomRewards_;
};

} // namespace client
