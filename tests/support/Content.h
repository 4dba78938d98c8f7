#pragma once
// The folders of what the game ships: what tools made of it, and its sources. Every test knows them without an include.
extern const char *const CONTENT_MADE, *const CONTENT_SOURCES;
