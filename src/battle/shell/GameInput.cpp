/*
 * Rounds the vectors of an input and lets its record carry a short integer array instead of them.
 * The length is kept as an ordinary number in vector0.x, the items as raw bits in the five floats
 * after it. Set and Get check against that length, so SetArrayLength must come first.
 */
#include "battle/shell/GameInput.h"

#include "base/Exceptions.h"
#include "base/Text.h"

#include <bit>
#include <cmath>

namespace battle {

namespace {

// Computed in double. For example, -0.0625 gives -62.5, is cut to -62, and the remaining 0.5 moves
// it to -63, hence -0.063.
float Rounded(float value) {
    const double thousandths = static_cast<double>(value) * 1000;
    const double whole = std::trunc(thousandths);
    const double rounded = std::abs(thousandths - whole) >= 0.5 ? whole + (value < 0 ? -1 : 1) : whole;
    return static_cast<float>(rounded / 1000);
}

// The array elements are stored after the length.
float* ItemOf(InputArguments& arguments, int32_t index) {
    float* const items[] = {&arguments.vector0.y, &arguments.vector0.z, &arguments.vector1.x, &arguments.vector1.y,
                            &arguments.vector1.z};
    return index >= 0 && index < InputArguments::ARRAY_MAX_LEN ? items[index] : nullptr;
}

// A negative index passes here; ItemOf then returns null, so Get yields 0 and Set does nothing.
void CheckIndex(int32_t index, int32_t length) {
    if (index >= length) throw ArgumentOutOfRangeException("index out of array.");
}

} // namespace

void FVector3::Round() {
    x = Rounded(x);
    y = Rounded(y);
    z = Rounded(z);
}

bool FVector3::IsFinite() const {
    return std::isfinite(x) && std::isfinite(y) && std::isfinite(z);
}

std::string ToText(const FVector3& vector) {
    return Format("x:{0} y:{1} z:{2}", vector.x, vector.y, vector.z);
}

int32_t InputArguments::ArrayLength() const {
    return FP(vector0.x).ToInt();
}

void InputArguments::SetArrayLength(int32_t length) {
    vector0.x = static_cast<float>(length);
}

int32_t InputArguments::Get(int32_t index) const {
    CheckIndex(index, ArrayLength());
    const float* item = ItemOf(const_cast<InputArguments&>(*this), index);
    return item ? std::bit_cast<int32_t>(*item) : 0;
}

void InputArguments::Set(int32_t index, int32_t value) {
    CheckIndex(index, ArrayLength());
    // Copies the bits instead of converting, because a float can't represent every integer above
    // 16777216 exactly.
    if (float* item = ItemOf(*this, index)) *item = std::bit_cast<float>(value);
}

void InputArguments::Round() {
    vector0.Round();
    vector1.Round();
}

} // namespace battle
