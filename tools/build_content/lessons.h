// The files in content/lessons become the graphs of the tutorial; docs/tutorial.md says how they are written.
#pragma once

#include "tools/build_content/values.h"

namespace build_content {

struct Lesson {
    std::string path; // "lessons/map"
    const Yaml* text;
};

// The lesson as the fields of a graph.GraphConfig. Refuses a block, link, window, element, lesson or text that does not
// exist.
Yaml GraphOfLesson(const Lesson& lesson, const Vocabulary& words);

// Fill in the two configs that list all lessons: the first also says what starts each lesson.
Yaml WithLessonStarts(Yaml config, const std::vector<Lesson>& lessons);
Yaml WithAllLessons(Yaml config, const std::vector<Lesson>& lessons);

} // namespace build_content
