#include "platform/draw/Picture.h"

#include <algorithm>
#include <bit>
#include <vector>

namespace platform {

namespace {

constexpr int MostRadius = 128; // more would overflow the 16 bits of a channel's sum

// The sums of the four channels, in 16 bits each.
using Sum = uint64_t;

Sum ToSum(Color color) {
    const Sum bytes = std::bit_cast<uint32_t>(color);
    const Sum pairs = (bytes | bytes << 16) & 0x0000FFFF0000FFFF;
    return (pairs | pairs << 8) & 0x00FF00FF00FF00FF;
}

// Replaces pixels by the mean of those up to `radius` away. The edge counts as if it went on.
class RunningMean {
public:
    explicit RunningMean(int radius)
        : radius_(radius), share_((1u << 16) / (static_cast<uint32_t>(radius) * 2 + 1) + 1) {}

    void AlongRow(Color* row, int width) {
        const auto padding = static_cast<size_t>(radius_);
        line_.assign(static_cast<size_t>(width) + padding * 2 + 1, row[width - 1]);
        std::copy_n(row, width, line_.begin() + radius_);
        std::fill_n(line_.begin(), radius_, row[0]);
        const Color* leaving = line_.data();
        const Color* entering = leaving;
        Sum sum = 0;
        while (entering <= leaving + padding * 2) sum += ToSum(*entering++);
        for (int x = 0; x < width; x++) {
            row[x] = Mean(sum, share_);
            sum += ToSum(*entering++) - ToSum(*leaving++);
        }
    }

    // Row by row, with a sum for each column: walking down a column would miss the cache at each pixel.
    void AlongColumns(const Picture& from, Picture& to) {
        const int height = from.Height();
        const auto width = static_cast<size_t>(from.Width());
        const auto row = [&](int y) { return from.Row(std::clamp(y, 0, height - 1)); };
        sums_.assign(width, 0);
        Sum* const sums = sums_.data();
        const uint64_t share = share_;
        for (int y = -radius_; y <= radius_; y++)
            for (size_t x = 0; x < width; x++) sums[x] += ToSum(row(y)[x]);
        for (int y = 0; y < height; y++) {
            const Color* leaving = row(y - radius_);
            const Color* entering = row(y + radius_ + 1);
            Color* result = to.Row(y);
            for (size_t x = 0; x < width; x++) {
                result[x] = Mean(sums[x], share);
                sums[x] += ToSum(entering[x]) - ToSum(leaving[x]);
            }
        }
    }

private:
    // One multiplication serves every other channel, which has 32 bits to itself.
    static Color Mean(Sum sum, uint64_t share) {
        constexpr Sum everyOther = 0x0000FFFF0000FFFF;
        const Sum even = (sum & everyOther) * share >> 16 & 0x000000FF000000FF;
        const Sum odd = (sum >> 16 & everyOther) * share >> 16 & 0x000000FF000000FF;
        const Sum pairs = even | odd << 8;
        return std::bit_cast<Color>(static_cast<uint32_t>((pairs & 0xFFFF) | pairs >> 16));
    }

    int radius_;
    uint64_t share_; // a multiplication is cheaper than a division
    std::vector<Color> line_;
    std::vector<Sum> sums_;
};

} // namespace

// Three passes of a running mean along rows, then along columns, come close to a soft lens.
Ref<Picture> Picture::Blurred(int radius) const {
    Ref<Picture> blurred = Cut(0, 0, width_, height_);
    if (radius < 1 || width_ < 1 || height_ < 1) return blurred;
    RunningMean mean(std::min(radius, MostRadius));
    for (int y = 0; y < height_; y++)
        for (int i = 0; i < 3; i++) mean.AlongRow(blurred->Row(y), width_);
    auto other = base::Make<Picture>(width_, height_);
    for (int i = 0; i < 3; i++) {
        mean.AlongColumns(*blurred, *other);
        std::swap(blurred, other);
    }
    return blurred;
}

} // namespace platform
