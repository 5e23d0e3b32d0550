// Rows that appear one after another: each row's entry transition starts the next row at a label.
//
//   RowCascade rows_;                                     a member; the cascade ends with it
//   rows_.Start(count, "next", [this](int index) { return AddRow(index)->m_in.Get(); }, onFinished);
//
// The cascade always reaches its end. Without the label the next row starts when the transition ends, and a row that
// throws or has no transition is passed over.
#pragma once

#include "base/Delegate.h"
#include "base/OwnerScope.h"
#include "client/Names.h"

#include <functional>
#include <string>

namespace platform::ui {
class Transition;
}

namespace client {

class RowCascade {
public:
    // Adds and fills a row, and returns its entry transition without playing it.
    using AddRow = std::function<ui::Transition*(int index)>;

    // Replaces a running cascade. `onFinished` runs once, after the last row's transition; at once without rows.
    void Start(int count, std::string label, AddRow addRow, Action onFinished = {});
    void Stop() { running_.End(); }

private:
    void ShowRow(int index);

    int count_ = 0;
    std::string label_;
    AddRow addRow_;
    Action onFinished_;
    OwnerScope running_;
};

} // namespace client
