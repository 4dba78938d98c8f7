#include "tests/support/Content.h"

const char *const CONTENT_MADE = MADE, *const CONTENT_SOURCES = SOURCES;
