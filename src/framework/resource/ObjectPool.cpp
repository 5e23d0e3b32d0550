/*
 * Lends out objects and takes them back, keeping an idle and an in-use list for each url.
 * totalCount_ covers both lists and changes when an entry is created or ended, not when it moves
 * between them. Assign and Free make those moves and stamp the url's lastUse, which MakeRoom
 * compares to choose what to evict. Entries that fail IsWhole are ended instead of being reused or
 * stored.
 */
#include "framework/resource/ObjectPool.h"

#include "base/Logger.h"
#include "platform/loop/Loop.h"

namespace framework {

using base::Logger;
using base::Ref;
using platform::Loop;

ObjectPool::ObjectPool(PoolSettings settings) : settings_(settings) {
    if (!settings_.behaviorImplementation)
        throw base::ArgumentNullException("the behaviorImplementation can't be null.");
    GAME_ASSERT(settings_.capacity > 0, "the capacity of the pool can't be zero.");
}

int32_t ObjectPool::FreeCount() const {
    size_t count = 0;
    for (const auto& [name, url] : urls_) count += url.free.size();
    return static_cast<int32_t>(count);
}

// Creates the url's lists if needed. A counter instead of a clock gives each use a distinct rank.
ObjectPool::Url& ObjectPool::Use(std::string_view url) {
    Url& used = urls_[std::string(url)];
    used.lastUse = ++uses_;
    return used;
}

// Evicts until one more object fits, or returns false if all are in use. With capacity 3, one idle
// object of A (lastUse 4) and two of B (lastUse 7), adding a fourth ends the one of A.
bool ObjectPool::MakeRoom() {
    while (totalCount_ >= Capacity()) {
        Url* oldest = nullptr;
        for (auto& [name, url] : urls_)
            if (!url.free.empty() && (!oldest || url.lastUse < oldest->lastUse)) oldest = &url;
        if (!oldest) return false;
        const Ref<Recyclable> last = std::move(oldest->free.back());
        oldest->free.pop_back();
        // `oldest` dangles after the removal, so the url is read from the entry, which `last`
        // keeps alive.
        if (oldest->free.empty() && oldest->assigned.empty()) urls_.Remove(last->Url());
        End(last);
    }
    return true;
}

// The caller must already have taken the entry out of its list; otherwise it would be counted out
// but still found.
void ObjectPool::End(const Ref<Recyclable>& entry) {
    totalCount_--;
    entry->res = nullptr;
    Loop::Fence(entry->Url(), [&] { settings_.behaviorImplementation->OnReleasing(*entry); });
}

bool ObjectPool::Add(int32_t type, std::string_view url, Ref<base::Object> obj) {
    if (!MakeRoom()) {
        GAME_WARNING("the pool is going out of the range while adding url:{0}", url);
        return false;
    }
    totalCount_++;
    // The temporary reference lasts until the end of the statement, by which time Free has stored
    // its own.
    Free(*base::Make<Recyclable>(std::string(url), std::move(obj), type));
    return true;
}

Ref<Recyclable> ObjectPool::AddAndGet(int32_t type, std::string_view url, Ref<base::Object> obj) {
    if (!MakeRoom()) return nullptr;
    totalCount_++;
    return Assign(url, base::Make<Recyclable>(std::string(url), std::move(obj), type));
}

Ref<Recyclable> ObjectPool::Get(std::string_view name) {
    Url* url = urls_.Find(std::string(name));
    if (!url) return nullptr;
    while (!url->free.empty()) {
        Ref<Recyclable> last = std::move(url->free.back());
        url->free.pop_back();
        if (settings_.behaviorImplementation->IsWhole(*last)) return Assign(name, std::move(last));
        End(last);
    }
    // Room is checked before OnClone, so that no copy is made in vain.
    if (!settings_.enableClone || url->assigned.empty() || !HasFreeSpace()) return nullptr;
    const Ref<Recyclable> original = url->assigned.front();
    Ref<base::Object> copy = settings_.behaviorImplementation->OnClone(*original);
    if (!copy) return nullptr;
    Ref<Recyclable> entry = AddAndGet(original->PoolType(), name, std::move(copy));
    // The copy gets its own handle, so the asset stays loaded even if the original ends first.
    if (entry && original->res) entry->res = original->res->Copy();
    return entry;
}

Ref<Recyclable> ObjectPool::Assign(std::string_view url, Ref<Recyclable> entry) {
    Use(url).assigned.push_back(entry);
    Loop::Fence(url, [&] { settings_.behaviorImplementation->OnReusing(*entry); });
    return entry;
}

void ObjectPool::Free(Recyclable& entry) {
    Use(entry.Url()).free.emplace_back(&entry);
    Loop::Fence(entry.Url(), [&] { settings_.behaviorImplementation->OnReturning(entry); });
}

void ObjectPool::Return(Recyclable* entry) {
    Url* url = entry ? urls_.Find(entry->Url()) : nullptr;
    if (!url) return;
    // Erasing may drop the last reference, and the entry is still needed below. A second Return of
    // the same entry erases nothing and stops there.
    const Ref<Recyclable> held = entry;
    if (std::erase(url->assigned, held) == 0) return;
    if (settings_.behaviorImplementation->IsWhole(*held))
        Free(*held);
    else
        End(held);
}

void ObjectPool::Release() {
    // Emptied first, so a Return made from OnReleasing, or later by a holder of an entry, finds no
    // url and is ignored. Idle entries end before those in use, the newest of each list first.
    const auto urls = std::exchange(urls_, {});
    for (const auto role : {&Url::free, &Url::assigned})
        for (const auto& [name, url] : urls)
            for (auto entry = (url.*role).rbegin(); entry != (url.*role).rend(); ++entry) End(*entry);
}

} // namespace framework
