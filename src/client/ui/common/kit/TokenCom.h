// The cell of a currency: its icon in the colour of its quality, and how much of it.
#pragma once

#include "client/features/items/StuffData.h"
#include "ui/General.h"

namespace platform::ui::General {

class UI_TokenCom : public UI_TokenComBase {
public:
    struct Options {
        bool defaultClick = false;    // a tap tells more about it
        bool showOwned = false;       // what the player has, beside the count
        bool showEnoughState = false; // whether that is enough
        bool changeableType = false;
    };
    void RefreshAsGeneral(base::Ref<client::StuffData> stuff, Options options);
    // With two numbers of the caller's own.
    void RefreshAsGeneral(base::Ref<client::StuffData> stuff, bool defaultClick, int32_t left, int32_t right,
                          bool showEnoughState);
    // Of what it shows already: the count beside what the player has, or the count alone.
    void RefreshMultipleNum(bool changeableType);
    void RefreshNum();

private:
    void RefreshStuff(base::Ref<client::StuffData> stuff, bool defaultClick);
    int32_t Owned() const;
    std::string NumberText(int32_t number) const;
    void OnDefaultClickCall();

    base::Ref<client::StuffData> stuff_;
};

} // namespace platform::ui::General
