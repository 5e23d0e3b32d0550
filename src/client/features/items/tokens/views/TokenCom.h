// The cell of a currency: its icon on its quality's colour, and an amount.
#pragma once

#include "client/features/items/stuff/StuffData.h"
#include "ui/General.h"

namespace platform::ui::General {

class UI_TokenCom : public UI_TokenComBase {
public:
    struct Options {
        bool defaultClick = false;    // a tap opens its details
        bool showOwned = false;       // shows the owned amount beside the count
        bool showEnoughState = false; // shows whether the owned amount is enough
        bool changeableType = false;
    };
    void RefreshAsGeneral(base::Ref<client::StuffData> stuff, Options options);
    // Shows two numbers given by the caller.
    void RefreshAsGeneral(base::Ref<client::StuffData> stuff, bool defaultClick, int32_t left, int32_t right,
                          bool showEnoughState);
    // Refreshes the count of the current item, with or without the owned amount.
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
