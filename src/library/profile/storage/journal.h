// How some texts have changed, told in few bytes however long they are: a step is a list of the pieces that make the
// new text, each either spelled out or a stretch of the text before.
//
//     {"LocalProfile/LocalUserProfile": [{"from": 3735928559, "pieces": [[0, 812], "120", [815, 44210]]}]}
//
// A step knows the checksum of the text that it starts from. So whichever of its versions a file holds after a kill,
// the journal leads from there to the last one, and a file that holds none of them is left alone.
#pragma once

#include "engine/data/value.h"

namespace profile {

class Journal {
public:
    Journal() = default;
    // Empty when the text is none of `ToString`, which begins with a checksum: a damaged journal would replay only some
    // of the texts that changed together.
    explicit Journal(std::string_view text);
    std::string ToString() const;

    // Adds a step. `before` must be the text to which the last step of this name has led.
    void Add(const std::string& name, std::string_view before, std::string_view after);

    std::vector<std::string> Names() const;
    std::string Replay(const std::string& name, std::string text) const;

private:
    engine::Dictionary steps_;
};

} // namespace profile
