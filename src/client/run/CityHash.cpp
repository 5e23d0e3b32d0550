// The constants and the order of the steps are fixed by the hash's definition.
#include "client/run/CityHash.h"

#include "client/services/BuildInfoUtility.h"

#include <bit>
#include <utility>

namespace client::SyncProtocol {

namespace {

using std::rotr;

// Puts the word together with the lowest byte first, whatever the machine's own byte order, and at
// any alignment. The bytes 01 02 00 00 give 0x0201. The cast to uint8_t keeps a byte from 0x80 up
// from spreading its sign into the higher ones.
template <class Word>
Word FetchWord(const char* at) {
    Word word = 0;
    for (size_t i = 0; i < sizeof(Word); i++) word |= Word{static_cast<uint8_t>(at[i])} << (8 * i);
    return word;
}
constexpr auto Fetch32 = FetchWord<uint32_t>;
constexpr auto Fetch64 = FetchWord<uint64_t>;

// --- 32 bits

constexpr uint32_t C1 = 0xcc9e2d51;
constexpr uint32_t C2 = 0x1b873593;

uint32_t Scramble(uint32_t word) {
    return rotr(word * C1, 17) * C2;
}
uint32_t Stir(uint32_t hash, int rotation = 19) {
    return rotr(hash, rotation) * 5 + 0xe6546b64;
}
uint32_t Mur(uint32_t word, uint32_t hash) {
    return Stir(hash ^ Scramble(word));
}
// Shifts bind tighter than ^, so this is hash ^ (hash >> 16). The shifts bring high bits down to
// the low ones, which a multiplication can't do.
uint32_t FinalMix(uint32_t hash) {
    hash = (hash ^ hash >> 16) * 0x85ebca6b;
    hash = (hash ^ hash >> 13) * 0xc2b2ae35;
    return hash ^ hash >> 16;
}

// Takes up to 24 bytes, in three ranges of size. From 5 bytes up, words are read from both ends
// and may overlap, so no size needs padding.
uint32_t Hash32UpTo24(const char* s, uint32_t size) {
    if (size <= 4) {
        uint32_t b = 0;
        uint32_t c = 9;
        for (uint32_t i = 0; i < size; i++) {
            // Bytes count as signed: 0xff adds 0xffffffff, not 255. An unsigned cast would give
            // other hashes.
            b = b * C1 + static_cast<uint32_t>(static_cast<int8_t>(s[i]));
            c ^= b;
        }
        return FinalMix(Mur(b, Mur(size, c)));
    }
    if (size <= 12) {
        const uint32_t first = Mur(size + Fetch32(s), size * 5);
        // size >> 1 & 4 is 0 for sizes 5 to 7 and 4 for sizes 8 to 12, so the word read there ends
        // within the input.
        return FinalMix(Mur(9 + Fetch32(s + (size >> 1 & 4)), Mur(size * 5 + Fetch32(s + size - 4), first)));
    }
    uint32_t hash = size;
    // Six words cover 13 to 24 bytes. Size 13 reads at 2, 4, 5, 6, 0 and 9, with overlaps; size 24
    // reads at 8, 4, 16, 12, 0 and 20, each byte once.
    for (const uint32_t offset : {size / 2 - 4, 4u, size - 8, size / 2, 0u, size - 4})
        hash = Mur(Fetch32(s + offset), hash);
    return FinalMix(hash);
}

// --- 64 and 128 bits

constexpr uint64_t K0 = 0xc3a5c85c97cb3127;
constexpr uint64_t K1 = 0xb492b66fbe98f273;
constexpr uint64_t K2 = 0x9ae16a3b2f90404f;

using WordPair = std::pair<uint64_t, uint64_t>;

uint64_t ShiftMix(uint64_t value) {
    return value ^ value >> 47;
}
// Folds two words into one. They aren't interchangeable, since v enters a second time.
uint64_t HashWords(uint64_t u, uint64_t v, uint64_t factor = 0x9ddfea08eb382d69) {
    return ShiftMix((v ^ ShiftMix((u ^ v) * factor)) * factor) * factor;
}

uint64_t Hash64UpTo16(const char* s, size_t size) {
    // K2 is odd and the size is doubled, so the factor stays odd. Multiplying by an odd number
    // modulo 2^64 loses no information.
    const uint64_t factor = K2 + size * 2;
    if (size >= 8) {
        const uint64_t a = Fetch64(s) + K2;
        const uint64_t b = Fetch64(s + size - 8);
        return HashWords(rotr(b, 37) * factor + a, (rotr(a, 25) + b) * factor, factor);
    }
    if (size >= 4) return HashWords(size + (uint64_t{Fetch32(s)} << 3), Fetch32(s + size - 4), factor);
    if (size == 0) return K2;
    const auto byte = [s](size_t i) { return uint64_t{static_cast<uint8_t>(s[i])}; };
    // The first, middle and last byte: for size 1 all three are byte 0, for size 2 they are bytes
    // 0, 1 and 1.
    return ShiftMix((byte(0) + (byte(size / 2) << 8)) * K2 ^ (size + (byte(size - 1) << 2)) * K0) * K2;
}

uint64_t Hash64UpTo32(const char* s, size_t size) {
    const uint64_t factor = K2 + size * 2;
    const uint64_t a = Fetch64(s) * K1;
    const uint64_t b = Fetch64(s + 8);
    const uint64_t c = Fetch64(s + size - 8) * factor;
    const uint64_t d = Fetch64(s + size - 16) * K2;
    return HashWords(rotr(a + b, 43) + rotr(c, 30) + d, a + rotr(b + K2, 18) + c, factor);
}

// For 33 to 64 bytes: the first 32 and the last 32. At size 40 those are bytes 0 to 31 and 8 to
// 39.
uint64_t Hash64UpTo64(const char* s, size_t size) {
    const uint64_t factor = K2 + size * 2;
    const uint64_t a = Fetch64(s) * K2;
    const uint64_t b = Fetch64(s + 8);
    const uint64_t c = Fetch64(s + size - 24);
    const uint64_t d = Fetch64(s + size - 32);
    const uint64_t e = Fetch64(s + 16) * K2;
    const uint64_t f = Fetch64(s + 24) * 9;
    const uint64_t g = Fetch64(s + size - 8);
    const uint64_t h = Fetch64(s + size - 16) * factor;
    const uint64_t u = rotr(a + g, 43) + (rotr(b, 30) + c) * 9;
    const uint64_t v = ((a + g) ^ d) + f + 1;
    // Carries in a product run upwards, so its high bytes are mixed best. Swapping the bytes
    // brings them to the low end for the next product.
    const uint64_t w = __builtin_bswap64((u + v) * factor) + h;
    const uint64_t x = rotr(e + f, 42) + c;
    const uint64_t y = (__builtin_bswap64((v + w) * factor) + g) * factor;
    const uint64_t z = e + f + c;
    const uint64_t mixed = __builtin_bswap64((x + z) * factor + y) + b;
    return ShiftMix((z + mixed) * factor + d + h) * factor + x;
}

WordPair Hash32Bytes(const char* s, uint64_t a, uint64_t b) {
    const uint64_t last = Fetch64(s + 24);
    const uint64_t first = a + Fetch64(s);
    const uint64_t sum = first + Fetch64(s + 8) + Fetch64(s + 16);
    return {sum + last, rotr(b + first + last, 21) + rotr(sum, 44) + first};
}

// What long inputs keep between their blocks of 64 bytes.
struct BlockState {
    uint64_t x = 0;
    uint64_t y = 0;
    uint64_t z = 0;
    WordPair v;
    WordPair w;

    // The order counts: x, y and z are renewed from the v and w of the block before. Then v takes
    // in the first 32 bytes and w the last 32, both with the new values.
    void Add(const char* block) {
        x = rotr(x + y + v.first + Fetch64(block + 8), 37) * K1 ^ w.second;
        y = rotr(y + v.second + Fetch64(block + 48), 42) * K1 + v.first + Fetch64(block + 40);
        z = rotr(z + w.first, 33) * K1;
        v = Hash32Bytes(block, v.second * K1, x + w.first);
        w = Hash32Bytes(block + 32, z + w.second, y + Fetch64(block + 16));
        std::swap(z, x);
    }
};

UInt128 Hash128Below128(const char* s, size_t size, const UInt128& seed) {
    uint64_t a = seed.low;
    uint64_t b = seed.high;
    uint64_t c = 0;
    uint64_t d = 0;
    if (size <= 16) {
        a = ShiftMix(a * K1) * K1;
        c = b * K1 + Hash64UpTo16(s, size);
        d = ShiftMix(a + (size >= 8 ? Fetch64(s) : c));
    } else {
        c = HashWords(Fetch64(s + size - 8) + K1, a);
        d = HashWords(b + size, c + Fetch64(s + size - 16));
        a += d;
        // The last 16 bytes have been read above, so the loop may stop with up to 16 left. Size 40
        // runs at 0 and 16, and bytes 24 to 39 came first.
        for (size_t at = 0; at + 16 < size; at += 16) {
            a = (a ^ ShiftMix(Fetch64(s + at) * K1) * K1) * K1;
            b ^= a;
            c = (c ^ ShiftMix(Fetch64(s + at + 8) * K1) * K1) * K1;
            d ^= c;
        }
    }
    a = HashWords(a, c);
    b = HashWords(d, b);
    return {.high = HashWords(b, a), .low = a ^ b};
}

} // namespace

uint32_t CityHash32(std::string_view bytes) {
    const char* s = bytes.data();
    // The hash mixes in just the low 32 bits of the size, while the end pointer uses all of it.
    const auto size = static_cast<uint32_t>(bytes.size());
    if (bytes.size() <= 24) return Hash32UpTo24(s, size);

    const char* end = s + bytes.size();
    uint32_t h = Mur(Fetch32(end - 16), Mur(Fetch32(end - 4), size));
    uint32_t g = Mur(Fetch32(end - 12), Mur(Fetch32(end - 8), C1 * size));
    uint32_t f = Stir(C1 * size + Scramble(Fetch32(end - 20)));
    // Stops with 1 to 20 bytes left, which the five words above have already read. For 45 bytes it
    // runs twice, up to byte 39, and those words cover 25 to 44.
    for (; end - s > 20; s += 20) {
        const uint32_t a0 = Scramble(Fetch32(s));
        const uint32_t a1 = Fetch32(s + 4);
        const uint32_t a4 = Fetch32(s + 16);
        h = Stir(h ^ a0, 18);
        f = rotr(f + a1, 19) * C1;
        g = Stir(g + Scramble(Fetch32(s + 8)), 18);
        h = Stir(h ^ (Scramble(Fetch32(s + 12)) + a1));
        g = __builtin_bswap32(g ^ a4) * 5;
        h = __builtin_bswap32(h + a4 * 5);
        f += a0;
        // Together the two swaps pass the values round: f gets g, g gets h and h gets f.
        std::swap(f, h);
        std::swap(f, g);
    }
    for (const uint32_t word : {g, f}) h = rotr(Stir(h + rotr(rotr(word, 11) * C1, 17) * C1), 17) * C1;
    return h;
}

uint64_t CityHash64(std::string_view bytes) {
    const char* s = bytes.data();
    const size_t size = bytes.size();
    if (size <= 16) return Hash64UpTo16(s, size);
    if (size <= 32) return Hash64UpTo32(s, size);
    if (size <= 64) return Hash64UpTo64(s, size);

    const char* end = s + size;
    BlockState state;
    // These are references into state, so they show what Add changes.
    auto& [x, y, z, v, w] = state;
    x = Fetch64(end - 40);
    y = Fetch64(end - 16) + Fetch64(end - 56);
    z = HashWords(Fetch64(end - 48) + size, Fetch64(end - 24));
    v = Hash32Bytes(end - 64, size, z);
    w = Hash32Bytes(end - 32, y + K1, x);
    x = x * K1 + Fetch64(s);
    // Leaves 1 to 64 bytes, which are part of the last 64 that set up the state above. 130 bytes
    // take two rounds.
    for (; end - s > 64; s += 64) state.Add(s);
    return HashWords(HashWords(v.first, w.first) + ShiftMix(y) * K1 + z, HashWords(v.second, w.second) + x);
}

uint64_t CityHash64(std::string_view bytes, uint64_t seed) {
    return CityHash64(bytes, K2, seed);
}

uint64_t CityHash64(std::string_view bytes, uint64_t seed0, uint64_t seed1) {
    return HashWords(CityHash64(bytes) - seed0, seed1);
}

UInt128 CityHash128(std::string_view bytes) {
    if (bytes.size() < 16) return CityHash128(bytes, {.high = K1, .low = K0});
    // The first 16 bytes become the seed and the rest is hashed. So 140 bytes leave 124, which
    // take the path for less than 128.
    return CityHash128(bytes.substr(16), {.high = Fetch64(bytes.data() + 8) + K0, .low = Fetch64(bytes.data())});
}

UInt128 CityHash128(std::string_view bytes, const UInt128& seed) {
    const char* s = bytes.data();
    if (bytes.size() < 128) return Hash128Below128(s, bytes.size(), seed);

    const char* end = s + bytes.size();
    BlockState state{.x = seed.low, .y = seed.high, .z = bytes.size() * K1};
    auto& [x, y, z, v, w] = state;
    v.first = rotr(y ^ K1, 49) * K1 + Fetch64(s);
    v.second = rotr(v.first, 42) * K1 + Fetch64(s + 8);
    w = {rotr(y + z, 35) * K1 + x, rotr(x + Fetch64(s + 88), 53) * K1};
    for (; end - s >= 128; s += 128) {
        state.Add(s);
        state.Add(s + 64);
    }
    x += rotr(v.first + z, 49) * K0;
    y = y * K0 + rotr(w.second, 37);
    z = z * K0 + rotr(w.first, 27);
    w.first *= 9;
    v.first *= K0;
    // The tail is read backwards in pieces of 32 bytes, of which the last reaches into the blocks.
    for (const char* piece = end; piece > s;) {
        piece -= 32;
        y = rotr(x + y, 42) * K0 + v.second;
        w.first += Fetch64(piece + 16);
        x = x * K0 + w.first;
        z += w.second + Fetch64(piece);
        w.second += v.first;
        v = Hash32Bytes(piece, v.first + z, v.second);
        v.first *= K0;
    }
    x = HashWords(x, v.first);
    y = HashWords(y + z, w.first);
    return {.high = HashWords(x + w.second, y + v.second), .low = HashWords(x + v.second, w.second) + y};
}

} // namespace client::SyncProtocol
