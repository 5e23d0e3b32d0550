#include "client/run/TouchInput.h"

#include "base/Logger.h"

#include <algorithm>

namespace client {

using platform::Touch;
using platform::TouchPhase;

namespace {

bool IsUp(const Touch& touch) {
    return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled;
}

void Log(std::string_view text, size_t slot, int32_t finger) {
    GAME_LOG(text, static_cast<DeviceInputType>(slot), finger);
}

} // namespace

void TouchInput::BeginUpdate() {
    for (const Touch& touch : platform::Input::Touches()) {
        if (touch.fingerId < 0 || static_cast<size_t>(touch.fingerId) >= touches_.size()) continue;
        touches_[static_cast<size_t>(touch.fingerId)] = touch;
        if (touch.phase != TouchPhase::Began || touch.isOverUi) continue;
        const size_t slot = fingerID_[0] == None ? 0 : 1;
        fingerID_[slot] = touch.fingerId;
        Log("touch begin type:{0} fingerID:{1}", slot, touch.fingerId);
    }
}

void TouchInput::EndUpdate() {
    const auto& now = platform::Input::Touches();
    for (size_t slot = 0; slot < fingerID_.size(); slot++) {
        if (fingerID_[slot] == None) continue;
        const auto found = std::ranges::find(now, fingerID_[slot], &Touch::fingerId);
        if (found != now.end() && !IsUp(*found)) continue;
        const int32_t finger = std::exchange(fingerID_[slot], None);
        if (found == now.end()) touches_[static_cast<size_t>(finger)].phase = TouchPhase::Ended;
        Log(found == now.end() ? "touch release type:{0} fingerID:{1}" : "touch end type:{0} fingerID:{1}", slot,
            finger);
    }
}

const Touch* TouchInput::Find(DeviceInputType type) {
    const auto [first, second] = fingerID_;
    lastID_ = first;
    if (type == DeviceInputType::Any && first == None) lastID_ = second;
    if (type == DeviceInputType::Slide && (first == None || !IsTheSameID(type, type))) lastID_ = second;
    return lastID_ == None ? nullptr : &touches_[static_cast<size_t>(lastID_)];
}

bool TouchInput::GetTouchDown(DeviceInputType type) {
    const Touch* touch = Find(type);
    return touch && touch->phase == TouchPhase::Began;
}
bool TouchInput::GetTouchUp(DeviceInputType type) {
    const Touch* touch = Find(type);
    return touch && IsUp(*touch);
}
platform::Vector3 TouchInput::GetPosition(DeviceInputType type) {
    const Touch* touch = Find(type);
    return touch ? platform::Vector3{touch->position.x, touch->position.y, 0} : platform::Vector3();
}

std::string TouchInput::Ouput() const {
    return base::Format("finger:[{0}, {1}] state:[{2}, {3}]", fingerID_[0], fingerID_[1],
                        static_cast<int32_t>(touches_[0].phase), static_cast<int32_t>(touches_[1].phase));
}

} // namespace client
