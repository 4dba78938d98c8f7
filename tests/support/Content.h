#pragma once
// The folders of the game's content: as the tools have made it, and its sources. This header is precompiled for all
// tests, so they don't include it.
extern const char *const CONTENT_MADE, *const CONTENT_SOURCES;
