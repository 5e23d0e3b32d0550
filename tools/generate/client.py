#!/usr/bin/env python3
"""Generates EventTracker, one function for each analytics event, and the event table from data/analytics/."""
import sys

import tables

# A property's type: the parameter's C++ type (None: no parameter), and the expression that is stored.
TYPES = {
    "int32": ("int32_t", "{}"),
    "int64": ("int64_t", "{}"),
    "float": ("float", "{}"),
    "bool": ("bool", "{}"),
    "string": ("std::string_view", "std::string({})"),
    "address": ("std::string_view", "platform::WithoutCredentials({})"),
    "secret": ("std::string_view", "std::string()"),
    "device": (None, "UserUtility::PublicDeviceId()"),
}
property_types = {row["name"]: row["type"] for row in tables.read("analytics/properties.tsv")}
events = tables.read("analytics/events.tsv")


def camel_case(name: str) -> str:
    first, *rest = name.split("_")
    return first + "".join(word.capitalize() for word in rest)


declarations, definitions, rows = [], [], []
for event in events:
    name, value, flags = event["name"], event["value"], event["flags"].split()
    parameters, setters = [], []
    for key in event["properties"].split():
        if key not in property_types:
            sys.exit(f"data/analytics/events.tsv: error: {name} has the unknown property {key}")
        kind = property_types[key]
        cpp_type, stored = TYPES.get(kind, (kind, "static_cast<int32_t>({})"))  # any other type is an enumeration
        if cpp_type:
            parameters.append(f"{cpp_type} /* {key} */" if kind == "secret" else f"{cpp_type} {camel_case(key)}")
        setters.append(f'    record.Set("{key}", {stored.format(camel_case(key))});\n')
    create = f'EventRecord::CreateFromCommon("{value}", &Common)'
    signature = f"Track{name}({', '.join(parameters)})"
    declarations.append(f"    static void {signature};\n")
    definitions.append(f"void EventTracker::{signature} {{\n    EventRecord record = {create};\n{''.join(setters)}"
                       "    SDKManager::Instance().TrackEvent(record);\n}\n")
    if "timed" in flags:
        declarations.append(f"    static void StartTrack{name}();\n")
        definitions.append(f"void EventTracker::StartTrack{name}() {{\n    SDKManager::Instance().StartTimeEvent({create});\n}}\n")
    rows.append((value, f'        {{"{value}", SDKChannel::{event["channel"]}, {str("first-only" in flags).lower()}}},\n'))

tables.write({
    "analytics/EventTracker.h": f"""// Reports analytics events. Generated from data/analytics/; see docs/sdk.md.
#pragma once

#include "client/analytics/AnalyticsEnums.h"

#include <cstdint>
#include <string_view>

namespace client {{

class EventTracker {{
public:
{"".join(declarations)}}};

}} // namespace client
""",
    "analytics/EventTracker.cpp": f"""#include "client/analytics/EventTracker.h"

#include "client/analytics/SDKManager.h"
#include "client/analytics/UserEventCommon.h"
#include "client/utility/Utility.h"
#include "platform/http/HttpClient.h"

namespace client {{

static const UserEventCommon Common;

std::span<const EventDefinition> EventDefinitions() {{
    static constexpr EventDefinition Table[] = {{
{"".join(row for _, row in sorted(rows))}    }};
    return Table;
}}

{chr(10).join(definitions)}
}} // namespace client
""",
})
