/*
 * Runs the game and turns its result into the exit code: 0 for true, 1 for false.
 */
#include "core/worlds/Launcher.h"

int main() { return Launcher::PlayGame() ? 0 : 1; }
