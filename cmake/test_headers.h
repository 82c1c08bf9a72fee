// What every test includes.
#pragma once

#include <gmock/gmock.h>

#include "shared_headers.h"

// Where they find the project and its built content.
extern const std::string SOURCE_FOLDER;
extern const std::string CONTENT_FOLDER;
