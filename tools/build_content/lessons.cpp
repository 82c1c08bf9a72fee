/*
 * Turns lessons into the graph configs that the game reads, and enters them in the configs that
 * start and list them. A lesson in the short form first goes through Sequence, which writes it as
 * named nodes; from then on both forms take the same path through GraphNode and TypedBlock, and
 * the names are checked in the finished graph. What is made here is Yaml again, and each made part
 * carries a line of the lesson, so that a later refusal can point to it. Defaults are added with
 * Ensure, which keeps a value that is already there.
 */
#include "tools/build_content/lessons.h"

#include "engine/base/text.h"
#include "tools/build_content/lesson_names.h"

namespace build_content {
namespace {

// --- making text as if somebody had written it on a line ---

Yaml Word(const Line& line, std::string text) { return {Yaml::Text, line, std::move(text)}; }
Yaml ListOf(const Line& line, std::vector<Yaml> items) {
    return {.kind = Yaml::List, .line = line, .items = std::move(items)};
}
Yaml Fields(const Line& line, std::vector<YamlEntry> entries = {}) {
    return {.kind = Yaml::Mapping, .line = line, .entries = std::move(entries)};
}
// "{ WaitBlock: { time: 1 } }"
Yaml Said(const Line& line, const std::string& text) {
    Yaml said = ReadYaml(text, *line.file);
    // ReadYaml counts lines within the short text, so each part is moved to the given line. A
    // lambda can't name itself, hence `self`.
    const auto move = [&](const auto& self, Yaml& part) -> void {
        part.line = line;
        for (Yaml& item : part.items) self(self, item);
        for (YamlEntry& entry : part.entries) self(self, entry.value);
    };
    move(move, said);
    return said;
}

// The value of the key; `otherwise` becomes that when there is none.
Yaml& Ensure(Yaml& fields, const std::string& key, Yaml otherwise) {
    // A key with nothing after its colon counts as an empty mapping.
    if (fields.kind == Yaml::Nothing) fields.kind = Yaml::Mapping;
    if (fields.kind != Yaml::Mapping) Refuse(fields, "fields expected");
    const auto found = std::ranges::find(fields.entries, key, &YamlEntry::key);
    // Adding another key to the same mapping can move the entries, so the reference must not be
    // used after that.
    return (found != fields.entries.end() ? *found : fields.entries.emplace_back(key, std::move(otherwise))).value;
}
std::optional<Yaml> TakeOut(Yaml& fields, std::string_view key) {
    const Yaml* const found = fields.Find(key);
    if (!found) return std::nullopt;
    // Copied before the erasing, because `found` points into the entries.
    Yaml value = *found;
    std::erase_if(fields.entries, [&](const YamlEntry& entry) { return entry.key == key; });
    return value;
}

void AllowOnly(const Yaml& fields, const std::vector<std::string>& keys, const std::string& owner) {
    for (const auto& [key, value] : fields.entries)
        if (std::ranges::count(keys, key) == 0) Refuse(value, owner + " has no " + key + Hint(key, keys));
}

// Arguments are written as `{ source: skip_steps }`, and read as a list of keys and values.
void SpellOutArguments(Yaml& fields, std::string_view key) {
    const auto arguments = std::ranges::find(fields.entries, key, &YamlEntry::key);
    // Arguments that are already a list stay as they are. `{ source: skip_steps }` becomes `[{
    // key: source, value: skip_steps }]`, and `{}` an empty list.
    if (arguments == fields.entries.end() || arguments->value.kind != Yaml::Mapping) return;
    Yaml list = ListOf(arguments->value.line, {});
    for (const auto& [name, value] : arguments->value.entries)
        list.items.push_back(Fields(value.line, {{"key", Word(value.line, name)}, {"value", value}}));
    arguments->value = std::move(list);
}

// --- the short form: a plain sequence, which becomes nodes as the long form has them ---

Yaml VisualStep(Yaml step) {
    const Line line = step.line;
    const Yaml yes = Word(line, "yes");
    // One target serves three times: as what to tap, as where the hand points and as the hole in
    // the mask. This has to come before the loop over the parts, which then finds the new
    // hand_config and shows the hand.
    if (const auto target = TakeOut(step, "tap")) {
        Ensure(step, "target_click_elements", *target);
        Ensure(Ensure(step, "hand_config", Fields(line)), "touch_element_id", *target);
        Yaml hole = Said(line, "{ mask_type: SquareRounded, size_multiplier: 1.08 1.14 }");
        Ensure(hole, "masked_element_id", *target);
        Ensure(step, "masked_elements", hole);
    }
    // `after: 2` with a bubble gives mask_delay 2 and a delay of 2 in bubble_config. Either keeps
    // its own value if the lesson has one.
    const auto delay = TakeOut(step, "after");
    if (delay) Ensure(step, "mask_delay", *delay);

    // A part that is described is shown.
    constexpr std::pair<const char*, const char*> parts[]{{"hand_config", "show_hand"},
                                                          {"message_box_config", "show_message_box"},
                                                          {"bubble_config", "show_bubble"},
                                                          {"tap_to_continue_config", "tap_to_continue"}};
    for (const auto& [config, flag] : parts) {
        if (!step.Find(config)) continue;
        Ensure(step, flag, yes);
        if (delay) Ensure(Ensure(step, config, {}), "delay", *delay);
    }
    if (step.Find("move_config")) Ensure(step, "move_hand", yes);
    // Written last, these fill in only what the step leaves open; `blackout: no` in a lesson
    // stays.
    Ensure(step, "blackout", yes);
    Ensure(step, "mask_type", Word(line, "Hard"));
    Ensure(step, "skip_steps", yes);
    return step;
}

// Writes the steps as a chain of nodes. What stands between two shown steps is collected and
// becomes the blocks of the next step_N. For the steps A, show, B with a window: step_0 holds A,
// then come step_0_check, step_0_show and step_0_wait, then step_1 holds B and links to leave. The
// lesson is kept by reference and must outlive the object.
class Sequence {
public:
    explicit Sequence(const Yaml& lesson) : lesson_(lesson), line_(lesson.line), nodes_(Fields(line_)) {
        if (const Yaml* const window = lesson.Find("window")) window_ = window->text;
    }

    Yaml Nodes() {
        // Those that listen all along come first, so that they hear of an event before the step that waits for it.
        Add("start", {}, window_.empty() ? "next: step_0" : "next: [listen_for_skip, listen_for_close, step_0]");
        std::vector<Yaml> blocks = CellBlocks("yes");
        int number = 0;
        for (const Yaml& step : Items(lesson_.Find("steps"))) {
            // The exchange hands over the collected blocks and leaves an empty list for the next
            // step.
            if (const Yaml* const shown = step.Find("show"))
                AddVisualStep(number++, std::exchange(blocks, {}), *shown);
            else
                blocks.push_back(step);
        }
        // Added even when no blocks are left, because the last shown step links to this number.
        Add("step_" + engine::ToText(number), blocks, window_.empty() ? "next: end" : "next: leave");
        // Only lessons with a window link to skipped and leave, and both need its name.
        if (!window_.empty()) AddWaysOut();
        return nodes_;
    }

private:
    void Add(const std::string& id, std::vector<Yaml> blocks, const std::string& links) {
        // The links are read as YAML, so `links` may be "next: end" as well as "success: a, fail:
        // b".
        Yaml node = Said(line_, "{ " + links + " }");
        Ensure(node, "blocks", ListOf(line_, std::move(blocks)));
        nodes_.entries.push_back({id, std::move(node)});
    }
    Yaml WaitFor(const std::string& event, const std::string& arguments = "") const {
        return Said(line_, "WaitEventBlock: { target_event: " + event + ", args: { " + arguments + " } }");
    }
    Yaml IsWindowOnTop() const {
        return Said(line_, "ConditionBlock: { condition: '[IsCurrentWindow." + window_ + "]' }");
    }
    std::vector<Yaml> CellBlocks(const std::string& is_highlighted) const {
        const Yaml* const cells = lesson_.Find("cells");
        if (!cells) return {};
        Yaml block = Said(cells->line, "HighlightCellViewBlock: { is_highlighted: " + is_highlighted + " }");
        // The block is a mapping with its kind as the single key, so the fields are the value of
        // entry 0.
        Ensure(block.entries[0].value, "cell_indexes", *cells);
        return {block};
    }

    // It waits while a popup lies over its window.
    void AddVisualStep(int number, std::vector<Yaml> blocks_before, Yaml shown) {
        // Checked before anything else: the nodes below put the window's name into their
        // conditions, and `*lesson_.Find("window")` relies on it.
        if (window_.empty()) Refuse(shown, "a lesson that shows something names its window");
        const std::string id = "step_" + engine::ToText(number);
        const std::string next_id = "step_" + engine::ToText(number + 1);
        std::string links = "next: " + id + "_check";
        // only_if belongs to the sequence and is taken out before VisualStep sees the fields. It
        // becomes the last block of step_N, and when it fails, the lesson goes on with step_N+1
        // and shows nothing.
        if (const auto condition = TakeOut(shown, "only_if")) {
            const Line& line = condition->line;
            blocks_before.push_back(Fields(line, {{"ConditionBlock", Fields(line, {{"condition", *condition}})}}));
            links = "success: " + id + "_check, fail: " + next_id;
        }
        Add(id, std::move(blocks_before), links);
        // check, covered and check again form a loop: while another window is on top, the lesson
        // waits until its own is activated and then looks once more.
        Add(id + "_check", {IsWindowOnTop()}, "success: " + id + "_show, fail: " + id + "_covered");
        Add(id + "_covered", {WaitFor("WindowActivated", "scene_name: " + window_)}, "next: " + id + "_check");
        const Yaml fields =
            Fields(shown.line, {{"window_type", *lesson_.Find("window")}, {"step_config", VisualStep(shown)}});
        Add(id + "_show", {Fields(shown.line, {{"AddTutorialVisualStepBlock", fields}})},
            "success: " + id + "_wait, fail: skipped");
        // No arguments here, so this waits for the removal whatever its source, while
        // listen_for_skip asks for skip_steps.
        Add(id + "_wait", {WaitFor("TutorialStepRemoved")}, "next: " + next_id);
    }

    // A lesson whose window closes counts as skipped.
    void AddWaysOut() {
        Add("listen_for_skip", {WaitFor("TutorialStepRemoved", "source: skip_steps")}, "next: skipped");
        // After the window has closed, the second block removes the visual step, with the same
        // source as a skip.
        Add("listen_for_close",
            {WaitFor("WindowClosed", "scene_name: " + window_),
             Said(line_, "RemoveTutorialVisualStepBlock: { source: skip_steps }")},
            "next: skipped");
        Add("skipped", Items(lesson_.Find("when_skipped")), "next: leave");
        // The highlight is taken off only while the window is on top; otherwise the lesson ends
        // directly.
        Add("leave", {IsWindowOnTop()}, "success: tidy_up, fail: end");
        Add("tidy_up", CellBlocks("no"), "next: end");
    }

    const Yaml& lesson_;
    // Must stay above nodes_, whose initializer reads it.
    const Line line_;
    std::string window_;
    Yaml nodes_;
};

// --- the long form: nodes by name, from "start" to "end" ---

Yaml TypedBlock(const Yaml& text, const Vocabulary& words) {
    // A block is either a bare word or a mapping with exactly one key. Two keys are refused, which
    // catches fields that were not indented below their kind.
    const bool has_fields = text.kind == Yaml::Mapping && text.entries.size() == 1;
    if (!has_fields && text.kind != Yaml::Text) Refuse(text, "a block is its kind, with its fields after a colon");
    const std::string kind = has_fields ? text.entries[0].key : text.text;
    Yaml block = has_fields ? text.entries[0].value : Fields(text.line);
    words.types.Need(text.line, "blocks." + kind, TypeDescription::Record);
    // For `WaitBlock:` with nothing after the colon, this also makes the empty value a mapping.
    Ensure(block, "type", Word(text.line, "blocks." + kind));
    SpellOutArguments(block, "args");
    return block;
}

Yaml GraphNode(const std::string& id, const Yaml& text, const Yaml& nodes, const Vocabulary& words) {
    AllowOnly(text, {"blocks", "next", "success", "fail"}, "a node");
    const Line& line = text.line;
    Yaml blocks = ListOf(line, {}), typed = blocks, inputs = blocks;
    for (const Yaml& block : Items(text.Find("blocks"))) blocks.items.push_back(TypedBlock(block, words));
    // Links under success and fail carry their status; those under next go without one into
    // out_connections.
    for (const auto& [key, status] : {std::pair("success", "Success"), {"fail", "Fail"}})
        for (const Yaml& link : Items(text.Find(key)))
            typed.items.push_back(Fields(link.line, {{"link_id", link}, {"type", Word(link.line, status)}}));
    if (!typed.items.empty() && text.Find("next"))
        Refuse(*text.Find("next"), "beside success or fail, next is never taken");

    // end is never among the nodes, so it is added as a valid target by hand.
    std::vector<std::string> ids{"end"};
    for (const auto& [other_id, other] : nodes.entries) ids.push_back(other_id);
    // The links of all nodes are read for each node, since the incoming ones are written only at
    // their other side. With `next: [a, b]` in start, both a and b get start in in_connections. A
    // node that links here by success and by fail is entered twice.
    for (const auto& [other_id, other] : nodes.entries) {
        for (const char* const key : {"next", "success", "fail"}) {
            for (const Yaml& link : Items(other.Find(key))) {
                if (std::ranges::count(ids, link.text) == 0)
                    Refuse(link, "there is no node " + link.text + Hint(link.text, ids));
                if (link.text == id) inputs.items.push_back(Word(line, other_id));
            }
        }
    }
    return Fields(line, {{"id", Word(line, id)},
                         {"node_type", Word(line, id == "start" ? "Start"
                                                  : id == "end" ? "End"
                                                                : "Node")},
                         {"blocks", blocks},
                         {"in_connections", inputs},
                         {"out_connections_info", typed},
                         {"out_connections", ListOf(line, Items(text.Find("next")))}});
}

// "lessons/first" gives "first".
std::string IdOf(const Lesson& lesson) { return fs::path(lesson.path).filename().string(); }

} // namespace

Yaml GraphOfLesson(const Lesson& lesson, const Vocabulary& words) {
    const Yaml& text = *lesson.text;
    const bool is_long = text.Find("nodes");
    if (is_long)
        AllowOnly(text, {"starts", "is_repeatable", "nodes"}, "a lesson with nodes");
    else
        AllowOnly(text, {"starts", "is_repeatable", "window", "cells", "steps", "when_skipped"}, "a lesson");
    // From here on the two forms are no longer told apart.
    const Yaml nodes = is_long ? *text.Find("nodes") : Sequence(text).Nodes();
    if (!nodes.Find("start") || nodes.Find("end")) Refuse(nodes, "the nodes begin with start; end is only linked to");

    const Yaml id = Word(text.line, IdOf(lesson));
    // The end node is made from empty fields, so it has incoming links only.
    Yaml graph = Fields(text.line, {{"id", id}, {"end", GraphNode("end", Fields(text.line), nodes, words)}});
    Yaml elements = ListOf(text.line, {});
    for (const auto& [name, node] : nodes.entries) {
        Yaml made = GraphNode(name, node, nodes, words);
        // start has a key of its own in the graph; the other nodes go into `elements`.
        name == "start" ? void(Ensure(graph, "start", std::move(made))) : elements.items.push_back(std::move(made));
    }
    Ensure(graph, "elements", std::move(elements));
    // Needs the complete graph, elements included, so that made blocks are checked like written
    // ones.
    CheckNamesInLesson(graph, words);

    Yaml config = Fields(text.line, {{"id", id}, {"graph_data", std::move(graph)}});
    if (const Yaml* const is_repeatable = text.Find("is_repeatable")) Ensure(config, "is_repeatable", *is_repeatable);
    return config;
}

Yaml WithLessonStarts(Yaml config, const std::vector<Lesson>& lessons) {
    Yaml groups = ListOf(config.line, {});
    for (const Lesson& lesson : lessons) {
        const Line& line = lesson.text->line;
        // A lesson without starts still gets its group, with an empty list.
        Yaml starts = ListOf(line, Items(lesson.text->Find("starts")));
        for (Yaml& start : starts.items) {
            // The full path leads to the lesson, while the group below is described by the id
            // alone.
            Ensure(start, "scenario_step", Word(line, lesson.path));
            SpellOutArguments(start, "custom_event_args");
        }
        groups.items.push_back(Fields(line, {{"description", Word(line, IdOf(lesson))},
                                             {"is_enabled", Word(line, "yes")},
                                             {"execute_descriptions", starts}}));
    }
    Ensure(config, "scenarios", Fields(config.line, {{"type", Word(config.line, "Tutorial")}, {"groups", groups}}));
    return config;
}

Yaml WithAllLessons(Yaml config, const std::vector<Lesson>& lessons) {
    // Lessons are appended behind the steps that the config lists itself. The reference stays
    // valid, as no key is added to `config` afterwards.
    Yaml& steps = Ensure(config, "all_steps", ListOf(config.line, {}));
    for (const Lesson& lesson : lessons) steps.items.push_back(Word(lesson.text->line, lesson.path));
    return config;
}

} // namespace build_content
