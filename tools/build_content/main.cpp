/*
 * Hands three or four path arguments to BuildContent, prints each problem it returns to stderr,
 * and exits with 0, 1 for problems or 2 for wrong usage.
 */
#include <iostream>

#include "tools/build_content/build.h"

int main(int count, char** arguments) {
    if (count != 4 && count != 5) {
        std::cerr << "usage: build_content CONTENT_FOLDER TYPES_FILE OUTPUT_FOLDER [GENERATED_RESOURCES_FOLDER]\n";
        return 2;
    }
    const auto problems =
        build_content::BuildContent(arguments[1], arguments[2], arguments[3], count == 5 ? arguments[4] : "");
    for (const auto& problem : problems) std::cerr << problem << '\n';
    return problems.empty() ? 0 : 1;
}
