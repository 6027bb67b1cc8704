#include "story/TimeLineControl.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"

REGISTER_CLASS(TimeLineControl);

void TimeLineControl::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("PlotRoot", PlotRoot);
}
