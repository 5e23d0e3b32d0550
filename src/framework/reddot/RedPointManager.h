// The tree of red dots. A node is addressed by its path: the names from the root, joined with "/" (see RPath.h).
//
//   dots.Active(RPath::Mail_Important);                                 the mail button above shows a dot too
//   dots.Subscribe(RPath::Mail, Bind<&MailButton::ShowDot>(this));      works before or after the dot is activated
//   dots.Lock(RPath::HallChallengeBtn);                                 hides the dot of a feature that isn't unlocked
//
// The empty path is the root. Missing nodes of a path are created on demand.
#pragma once

#include "framework/reddot/RedPoint.h"

namespace framework {

class RedPointManager {
public:
    // Null if the node doesn't exist yet.
    RedPoint* Search(std::string_view path) const;
    RedPoint* GetOrAdd(std::string_view path);
    bool Insert(std::string_view path) { return GetOrAdd(path) != nullptr; }

    void Active(std::string_view path) { GetOrAdd(path)->SetActive(true); }
    void InActive(std::string_view path) { GetOrAdd(path)->SetActive(false); }
    // Returns false and does nothing if the node doesn't exist.
    bool Active(std::string_view path, bool active);
    void Lock(std::string_view path) { SetUnlock(path, false); }
    void Unlock(std::string_view path) { SetUnlock(path, true); }

    void Subscribe(std::string_view path, RedPoint::ChangeAction action) {
        GetOrAdd(path)->Subscribe(std::move(action));
    }
    void Unsubscribe(std::string_view path, const RedPoint::ChangeAction& action);

    bool IsActive(std::string_view path) const;
    // Whether a dot shows beside the node, before or after it.
    bool IsLeftActive(std::string_view path) const { return IsAnyActive(path, true); }
    bool IsRightActive(std::string_view path) const { return IsAnyActive(path, false); }

    void Uninitialize() { root_->Clear(); }

private:
    void SetUnlock(std::string_view path, bool isUnlocked);
    bool IsAnyActive(std::string_view path, bool isBefore) const;

    base::Ref<RedPoint> root_ = base::Make<RedPoint>("root");
};

} // namespace framework
