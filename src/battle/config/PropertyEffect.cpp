/*
 * Writes a property effect as text, once for the FP form and once for the table form.
 */
#include "battle/config/PropertyEffect.h"

#include "base/Text.h"

namespace battle {

std::string ToText(const PropertyEffect& effect) {
    return Format("Type:{0} Pos:{1} FormulaParam:{2}", effect.Type, effect.Pos, effect.FormulaParam);
}

// Formats the float itself. The table form converts implicitly to battle::PropertyEffect, so this
// overload keeps it from needing that conversion.
std::string Config::ToText(const PropertyEffect& effect) {
    return Format("Type:{0} Pos:{1} FormulaParam:{2}", effect.Type, effect.Pos, effect.FormulaParam);
}

} // namespace battle
