// What every test has, besides the standard library.
#include <gmock/gmock.h>

// Where the project and its built content are.
extern const std::string SOURCE_FOLDER;
extern const std::string CONTENT_FOLDER;
// Whether LONG_RUNS is set: random tests then run their full length.
extern const bool LONG_RUNS;
