// The files in content/lessons become the graphs of the tutorial; docs/tutorial.md says how they are written.
#pragma once

#include "tools/build_content/values.h"

namespace build_content {

struct Lesson {
    std::string path; // "lessons/map"
    const Yaml* text;
};

// The fields of its graph.GraphConfig. Refuses a block, link, window, element, lesson or text that is not there.
Yaml GraphOfLesson(const Lesson& lesson, const Vocabulary& words);

// The two configs that list all lessons: with what starts each, and with the lessons alone.
Yaml WithLessonStarts(Yaml config, const std::vector<Lesson>& lessons);
Yaml WithAllLessons(Yaml config, const std::vector<Lesson>& lessons);

} // namespace build_content
