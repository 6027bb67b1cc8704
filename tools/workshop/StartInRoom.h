#pragma once

#include "engine/task/Task.h"

#include <string>

// Leads from the title straight into a room, with the first investigator of the library. The room is named by its key in
// a stage, or by the path of its template: so one can be tried that no stage has yet.
//
// A timeline, by its path, is played there at once.
//
// Throws std::invalid_argument, with all the keys there are, for a room that nobody knows, and for a timeline that isn't there.
Task<> StartInRoom(std::string name, std::string timeline = "");
