// The content of a message box and its possible answers.
#pragma once

#include "base/Delegate.h"
#include "base/Enum.h"
#include "base/Task.h"
#include "base/Value.h"
#include "client/Names.h"
#include "config/enums/MessageShowType.h"
#include "config/enums/MessageType.h"
#include "config/enums/TextShowType.h"

#include <optional>
#include <string>
#include <vector>

namespace client {

enum class MsgBoxChoice : uint8_t { No = 1, Yes = 2, Close = 4 };
BASE_ENUM(MsgBoxChoice, No, Yes, Close)
enum class MsgBoxBtnStyle : int32_t { CancelAndConfirm, Confirm };
BASE_ENUM(MsgBoxBtnStyle, CancelAndConfirm, Confirm)

struct MessageInfo : Object {
    config::MessageType Type{};
    Action OnYes;
    Action OnNo;
    Action OnClose;       // if set, the box has a close button
    int32_t Priority = 0; // higher ones are shown first
    config::MessageShowType ShowType = config::MessageShowType::Window;
    config::TextShowType TxtShowType = config::TextShowType::Short;
    std::string Title;
    std::string Content;
    std::string YesTitle;
    std::string NoTitle;
    int32_t YesBtnTypeIdx = 0; // pages of the buttons
    int32_t NoBtnTypeIdx = 0;
    int32_t ButtonType = 0;
    MsgBoxBtnStyle BtnStyle = MsgBoxBtnStyle::CancelAndConfirm;
    std::optional<TaskSource<MsgBoxChoice>> Choice; // who awaits the answer

    int CompareTo(const MessageInfo& other) const {
        return Priority < other.Priority ? -1 : Priority > other.Priority ? 1 : 0;
    }
};

// One tip of several.
struct TipsInfo {
    config::MessageType Type;
    std::vector<Value> Values;
};

} // namespace client
