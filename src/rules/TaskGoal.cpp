#include "rules/TaskGoal.h"

#include "gds/DailyTask.h"
#include "gds/MainTask.h"
#include "gds/TaskTypeNew.h"

TaskGoal::TaskGoal(const Ovren::GDS::MainTask& task)
    : kind(task.GetTaskTarget()), parameters(task.GetTaskTargetParameter()) {}
TaskGoal::TaskGoal(const Ovren::GDS::DailyTask& task) : kind(task.GetTaskType()), parameters(task.GetParameter()) {}

size_t TaskGoal::PlaceOfAmount() const {
    const auto row = TaskTypeNewManager::Instance()->GetDataByID(kind);
    return row ? static_cast<size_t>(row->GetParameterPosition() - 1) : 0;
}

int TaskGoal::Amount() const {
    const size_t place = PlaceOfAmount();
    return place < parameters.size() ? parameters[place] : 1;
}
