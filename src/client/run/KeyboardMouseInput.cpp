#include "client/run/KeyboardMouseInput.h"

#include "client/run/InputDispacher.h"
#include "client/services/ARPGBasicConfig.h"
#include "platform/input/Input.h"

#include <cmath>

namespace client {

using platform::Input;

bool KeyboardMouseInput::GetTouchDown(DeviceInputType) {
    return Input::IsPointerDown();
}
bool KeyboardMouseInput::GetTouchUp(DeviceInputType) {
    return Input::IsPointerUp();
}
platform::Vector3 KeyboardMouseInput::GetPosition(DeviceInputType) {
    const platform::Vector2 position = Input::PointerPosition();
    return {position.x, position.y, 0};
}

void KeyboardMouseInput::BeginUpdate() {
    const platform::Vector2 stick{Input::Axis("Horizontal"), Input::Axis("Vertical")};
    if (allowed_.move && (stick.x != 0 || stick.y != 0)) {
        isJoyWorkLastFrame_ = true;
        const float length = std::sqrt(stick.x * stick.x + stick.y * stick.y);
        const float speed = length > 1e-5f ? ARPGBasicConfig::Instance().MoveBlendCurve.Evaluate(length) / length : 0;
        InputDispacher::PlayerMove({stick.x * speed, stick.y * speed});
    } else if (std::exchange(isJoyWorkLastFrame_, false)) {
        InputDispacher::PlayerMove({});
    }

    const float x = Input::Axis("RightHorizontal");
    const float z = Input::Axis("RightVertical");
    if (const float length = std::sqrt(x * x + z * z); allowed_.roll && length > 0.5f)
        InputDispacher::PlayerRoll({x / length, 0, z / length});

    if (allowed_.special && Input::IsControllerButtonDown(0)) InputDispacher::PlayerSpecial();
    if (allowed_.smash && Input::IsControllerButtonDown(1)) InputDispacher::PlayerSmash();
    for (int32_t offer = 0; offer < 2; offer++)
        if (allowed_.takeOffer && Input::IsControllerButtonDown(4 + offer)) allowed_.takeOffer(offer);
}

} // namespace client
