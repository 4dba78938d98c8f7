#include "engine/Engine.h"

int main() {
  engine::Engine engine({.Headless = true, .Data = {}, .Content = {CONTENT_MADE, CONTENT_SOURCES}});
  engine.Frame(0);
}
