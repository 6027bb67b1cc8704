#pragma once

#include <string>

// What may be written for a class: its fields with what they take and what they are by themselves, the children that it
// needs, and the operations that events can name. Throws std::invalid_argument for an unknown class.
std::string ListFields(const std::string& className);
// The names of all classes.
std::string ListClasses();
