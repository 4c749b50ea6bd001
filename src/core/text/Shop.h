#pragma once

#include <string_view>

// The answer at a counter. The tag tells price and goods: "buy_150_crystal".
void buyFromShop(std::string_view tag, int choice);
