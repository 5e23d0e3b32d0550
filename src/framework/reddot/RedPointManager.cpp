/*
 * Resolves slash-separated paths to nodes of the tree and applies the operation there. Search
 * stops with null at the first missing name, while GetOrAdd creates what is missing, so its result
 * needs no null check. Both share Walk and differ only in the step taken for each name.
 */
#include "framework/reddot/RedPointManager.h"

#include "base/Logger.h"

namespace framework {

namespace {

// For "Mail/Important" the first round takes "Mail" and leaves "Important". In the last round find
// returns npos, and both min calls clamp to the length, so the path becomes empty and the loop
// ends.
template <class Step>
RedPoint* Walk(RedPoint* node, std::string_view path, Step next) {
    while (node && !path.empty()) {
        const size_t end = std::min(path.find('/'), path.size());
        node = next(*node, path.substr(0, end));
        path.remove_prefix(std::min(end + 1, path.size()));
    }
    return node;
}

} // namespace

RedPoint* RedPointManager::Search(std::string_view path) const {
    return Walk(root_, path, [](const RedPoint& node, std::string_view name) { return node.Find(name); });
}

RedPoint* RedPointManager::GetOrAdd(std::string_view path) {
    return Walk(root_, path, [](RedPoint& node, std::string_view name) { return node.GetOrAddChild(name); });
}

bool RedPointManager::Active(std::string_view path, bool active) {
    RedPoint* node = Search(path);
    if (node) node->SetActive(active);
    return node != nullptr;
}

void RedPointManager::SetUnlock(std::string_view path, bool isUnlocked) {
    RedPoint* node = GetOrAdd(path);
    node->SetUnlock(isUnlocked);
    GAME_LOG_T("红点", "{0}节点{1}", node->Name(), isUnlocked ? "解锁" : "上锁");
}

void RedPointManager::Unsubscribe(std::string_view path, const RedPoint::ChangeAction& action) {
    if (RedPoint* node = Search(path)) node->UnSubscribe(action);
}

bool RedPointManager::IsActive(std::string_view path) const {
    const RedPoint* node = Search(path);
    return node && node->Active();
}

bool RedPointManager::IsAnyActive(std::string_view path, bool isBefore) const {
    const RedPoint* node = Search(path);
    if (!node || !node->Parent()) return false;
    // Siblings stand in the order they were added. The node itself counts for neither side, hence
    // at + 1.
    const auto& siblings = node->Parent()->Children();
    const auto at = std::ranges::find(siblings, node);
    const auto isActive = [](const auto& sibling) { return sibling->Active(); };
    return isBefore ? std::any_of(siblings.begin(), at, isActive) : std::any_of(at + 1, siblings.end(), isActive);
}

} // namespace framework
