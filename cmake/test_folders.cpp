/*
 * Defines the folder constants; the header's `extern` gives them external linkage.
 */
#include "test_headers.h"

const std::string SOURCE_FOLDER = SOURCE_FOLDER_TEXT;
const std::string CONTENT_FOLDER = CONTENT_FOLDER_TEXT;
