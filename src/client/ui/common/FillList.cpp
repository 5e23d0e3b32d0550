/*
 * Holds the error report for FillRow, so that the header's templates need no logging include.
 */
#include "client/ui/common/FillList.h"

#include "base/EngineLog.h"
#include "base/Text.h"

namespace client::list_filling {

void ReportWrongRow(const ui::List& list, std::string_view expected) {
    EngineLog::Error(Format("A row of the list {0} is not a {1}", list.Name(), expected));
}

} // namespace client::list_filling
