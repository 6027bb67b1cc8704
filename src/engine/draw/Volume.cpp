/*
 * Volumes enter one shared list when enabled and leave it when disabled; erasing keeps the order
 * of the others.
 */
#include "engine/draw/Volume.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"

REGISTER_CLASS(Volume);

namespace {

std::vector<Volume*> running;

} // namespace

const std::vector<Volume*>& Volume::Running() { return running; }

void Volume::OnEnabled() { running.push_back(this); }

void Volume::OnDisabled() { std::erase(running, this); }

FIELDS_OF(Volume, Component, Effects)
