#include "tags/JudgeTagConfig.h"

// Tags that let the investigator notice something: by ear, by reading, by looking round.
namespace {

class AudioTagConfig final : public JudgeTagConfig
{
public:
    AudioTagConfig() : JudgeTagConfig(EMapTag::Audio) {}
};
REGISTER_CLASS(AudioTagConfig);

class DataTagConfig final : public JudgeTagConfig
{
public:
    DataTagConfig() : JudgeTagConfig(EMapTag::Data) {}
};
REGISTER_CLASS(DataTagConfig);

class ScoutTagConfig final : public JudgeTagConfig
{
public:
    ScoutTagConfig() : JudgeTagConfig(EMapTag::Scout) { IsNoAwakeOpen = true; }
};
REGISTER_CLASS(ScoutTagConfig);

} // namespace
