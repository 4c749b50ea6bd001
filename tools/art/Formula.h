#pragma once

#include <map>
#include <string>
#include <string_view>

// Whole numbers by name, such as the width of the picture that is being made.
using Values = std::map<std::string, int, std::less<>>;

// Replaces every "{w-4}" by its number: + - * / ( ) and names. If one is wrong, the answer is false and the
// text holds the formula that is.
bool fillIn(std::string& text, const Values& values);
