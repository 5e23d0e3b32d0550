// An amount of one kind of item that the player can receive, spend or own. Each kind has its own subclass.
#pragma once

#include "base/Object.h"
#include "base/Text.h"
#include "config/enums/GoodsType.h"
#include "config/enums/Quality.h"
#include "config/records/UIJumpWnd.h"

#include <string>
#include <vector>

namespace client {

enum class PreviewType : int32_t { None, Icon, Model };
BASE_ENUM(PreviewType, None, Icon, Model)
enum class IconType : int32_t { MiniIcon, MediumIcon };
BASE_ENUM(IconType, MiniIcon, MediumIcon)

class StuffData : public base::Object {
public:
    using Stuffs = std::vector<base::Ref<StuffData>>;

    int64_t UID = 0; // of a single owned item; 0 for an amount
    config::GoodsType Type{};
    int32_t ID = 0; // within its type
    int32_t Num = 0;
    bool IsSelected = false;
    int32_t JackpotID = 0;           // the jackpot that it was drawn from
    base::Ref<StuffData> OriginData; // the original item, if the server converted it
    Stuffs Contents;                 // of a pack
    Stuffs NoRandomContents;

    virtual std::string Name() const = 0;
    virtual std::string Describe() const = 0;
    virtual std::string DetailDescribe() const = 0;
    virtual config::Quality Quality() const = 0;
    virtual config::Quality OriginQuality() const { return config::Quality::Poor; }
    virtual int32_t RarityColor() const { return static_cast<int32_t>(Quality()); } // a page of its frame
    virtual std::string Icon(IconType iconType) const = 0;                          // an address, or empty
    virtual client::PreviewType PreviewType() const = 0;
    virtual std::string PreviewSourceName() const = 0;
    virtual bool NumToAbbr() const { return false; }
    virtual std::vector<config::UIJumpWnd> UIJumpWnds() const { return {}; } // where it can be got
    virtual bool ShowS() const { return false; }
    virtual bool IsSimilar(const StuffData& other) const { return ID == other.ID && Type == other.Type; }
    // False if a table row that the item needs is missing. Reading its texts or quality then throws.
    virtual bool IsConfigured() const { return true; }

    // The count as cells show it: 123456, or 123.4K.
    std::string DisplayNum() const;
    // For logs.
    std::string Format() const;
    std::string ToString() const override;
};

} // namespace client
