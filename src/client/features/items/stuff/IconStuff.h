// Bases of the simple item kinds, which are previewed by their icon.
#pragma once

#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"

namespace config {
struct MetaEnumExtensionDefine;
}

namespace client {

class IconStuff : public StuffData {
public:
    std::string DetailDescribe() const override { return {}; }
    client::PreviewType PreviewType() const override { return client::PreviewType::Icon; }
    // The icon named by PreviewSourceName, in either size.
    std::string Icon(IconType iconType) const override;

protected:
    IconStuff(config::GoodsType type, int32_t id, int32_t num = 0);
};

// An item that is described by the display row of an enumeration's member.
class EnumStuff : public IconStuff {
public:
    std::string Name() const override;
    std::string Describe() const override;
    config::Quality Quality() const override;
    std::string Icon(IconType iconType) const override;
    std::string PreviewSourceName() const override;

protected:
    template <NamedEnum E>
    EnumStuff(config::GoodsType type, int32_t id, E member)
        : IconStuff(type, id), enumeration_(TypeName<E>()), member_(static_cast<int32_t>(member)) {}

private:
    const config::MetaEnumExtensionDefine& DisplayRow() const;

    std::string_view enumeration_;
    int32_t member_;
};

} // namespace client
