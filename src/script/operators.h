// The operators of the expression language.
#pragma once

#include "script/scriptvalue.h"

#include <span>

// The result may be kept in the place of an operand.
struct Operator {
    int token; // 10 to 99
    const char16_t *text;
    int priority; // a higher one binds more strongly
    void (*apply)(ScriptValue &result, const ScriptValue &left, const ScriptValue &right);
};

constexpr int notToken = 33; // the one operator with a single operand, the left one

std::span<const Operator> allOperators();
const Operator &operatorOf(int token);

// Throws ScriptError for a text longer than any form needs.
constexpr qsizetype longestText = 10'000'000;
void checkTextLength(double length);

int compareTexts(const QString &left, const QString &right); // 0 is equal without regard to letter case
