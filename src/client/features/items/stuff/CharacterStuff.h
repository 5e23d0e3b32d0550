// The player's portraits and avatar frames, whose rows have the same fields.
#pragma once

#include "client/features/items/stuff/IconStuff.h"
#include "config/records/CharacterAvatarframeDefine.h"
#include "config/records/CharacterPortraitDefine.h"
#include "framework/localization/LocalizationManager.h"

namespace client {

// Holds the getters once for both tables. A Row type must offer NameText, DecText, TaleText,
// Quality, Icon and UIJumpWnds under these names, or the class doesn't compile.
template <class Row>
class CharacterStuff : public IconStuff {
public:
    // Null for an id without a row. All getters here except IsConfigured read it unchecked.
    const Maybe<const Row> Config;

    std::string Name() const override { return LocalizedStr(Config->NameText); }
    std::string Describe() const override { return LocalizedStr(Config->DecText); }
    std::string DetailDescribe() const override { return LocalizedStr(Config->TaleText); }
    config::Quality Quality() const override { return Config->Quality; }
    std::string PreviewSourceName() const override { return std::string(Config->Icon); }
    // Copies the row's list, so the caller may change the result without touching the table.
    std::vector<config::UIJumpWnd> UIJumpWnds() const override {
        return {Config->UIJumpWnds.begin(), Config->UIJumpWnds.end()};
    }
    bool IsConfigured() const override { return Config != nullptr; }

protected:
    // The derived class does the lookup, because the table depends on the kind. A null row is
    // accepted here and shows up in IsConfigured.
    CharacterStuff(config::GoodsType type, int32_t id, Maybe<const Row> row) : IconStuff(type, id), Config(row) {}
};

class CharacterPortrait final : public CharacterStuff<config::CharacterPortraitDefine> {
public:
    explicit CharacterPortrait(int32_t id);
    bool ShowChannel() const { return false; }
};

class CharacterAvatarFrame final : public CharacterStuff<config::CharacterAvatarframeDefine> {
public:
    explicit CharacterAvatarFrame(int32_t id);
    // Empty for a frame without a picture.
    std::string Icon(IconType iconType) const override;
};

} // namespace client
