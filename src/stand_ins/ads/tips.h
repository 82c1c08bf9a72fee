// The advertisements of the stand-in: a dozen tips for solving sudokus.
#pragma once

#include <string>

namespace stand_ins::ads {

// A tip: the terms of its texts, and the name of its picture.
struct Tip {
    std::string title, text, picture;
};

// The tip of this number. After the last one they begin again.
Tip TipNumber(unsigned number);

} // namespace stand_ins::ads
