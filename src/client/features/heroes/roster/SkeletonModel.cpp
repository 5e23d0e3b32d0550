/*
 * Scans all rows, since several may share a node, and returns pointers to them; no match gives an
 * empty vector.
 */
#include "client/features/heroes/roster/SkeletonModel.h"

namespace client {

MODEL(SkeletonModel)

std::vector<const SkeletonData*> SkeletonModel::GetByNode(std::string_view node) const {
    std::vector<const SkeletonData*> found;
    for (const SkeletonData& row : rows_)
        if (std::string_view(row.Node) == node) found.push_back(&row);
    return found;
}

} // namespace client
