// What a resource bar shows for each kind of item. Where more can be had is defined by the feature that offers it, in
// its own source file:
//
//   BAR_ADD_BUTTON(Fodder) { return CanBuy(stuff.ID) ? Action(&ShowOffer) : Action(); }     without one, no button
#pragma once

#include "base/Delegate.h"
#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"
#include "config/enums/Token.h"

#include <optional>
#include <string>

namespace client {

namespace BarButtons {
using Find = Action (*)(const StuffData& stuff);
// For BAR_ADD_BUTTON.
bool Add(config::GoodsType type, Find find);
} // namespace BarButtons

class GeneralBarHelper : public Object {
public:
    // The helper for a token, fodder or hero experience. Null, with a log line, for an item that has no bar.
    static Ref<GeneralBarHelper> Create(StuffData& stuff);

    explicit GeneralBarHelper(Ref<StuffData> stuff) : stuff_(std::move(stuff)) {}

    StuffData& Stuff() const { return *stuff_; }
    virtual int32_t Num();
    virtual std::optional<int32_t> MaxNum() const { return std::nullopt; }
    bool ToAbbr() const { return stuff_->NumToAbbr(); }
    std::string Icon() const { return stuff_->Icon(IconType::MiniIcon); }
    bool ShowAdd() const { return AddButton() != nullptr; }
    virtual bool ShowAddRedDot() const { return false; }
    virtual std::string Tips() const = 0;
    void OnAddBtnClicked();

    // True for resources that recover over time. Their bar opens a tip with the two countdowns below.
    virtual bool Recovers() const { return false; }
    virtual std::string NextRecoverTime() const { return {}; }
    virtual std::string AllRecoverTime() const { return {}; }

private:
    Action AddButton() const;

    Ref<StuffData> stuff_;
};

class TokenBarHelper : public GeneralBarHelper {
public:
    explicit TokenBarHelper(config::Token token);

    // The first read leaves out what was gained in a run and has yet to fly in.
    int32_t Num() override;
    std::string Tips() const override;

    const config::Token Token;

private:
    std::optional<int32_t> startNum_;
};

} // namespace client

#define BAR_ADD_BUTTON(type) \
    static ::base::Action AddButtonOf##type(const ::client::StuffData& stuff); \
    [[maybe_unused]] static const bool type##_button_is_registered = \
        ::client::BarButtons::Add(::config::GoodsType::type, &AddButtonOf##type); \
    static ::base::Action AddButtonOf##type(const ::client::StuffData& stuff)
