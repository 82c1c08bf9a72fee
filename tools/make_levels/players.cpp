/*
 * Writes two Markdown tables: how often games are lost or earn three stars in groups of levels,
 * and how many puzzles come back within a year. The first is worked out from the times of each
 * level's puzzles, the second by random simulation. Both number a level by its position in the
 * vector, so the order of the levels matters.
 */
#include "tools/make_levels/players.h"

#include <algorithm>
#include <cmath>
#include <ostream>
#include <random>
#include <set>

namespace make_levels {

namespace {

constexpr int days_of_year = 365;

// Plays many years and counts the puzzles that come again.
class Years {
public:
    explicit Years(const std::vector<PlayedLevel>& levels) : levels_(levels) {}

    // The daily puzzle alone, or a level of the campaign each day, too.
    int KnownPuzzles(bool is_campaign_finished) {
        constexpr int years = 1000;
        int known = 0;
        for (int year = 0; year < years; ++year) {
            std::set<std::pair<int, int>> met;
            const auto play = [&](int level) {
                // A pair met before in the same year makes emplace return false, which adds one.
                // Draw divides by puzzle_count, so it must not be zero.
                known += !met.emplace(level, Draw(static_cast<int>(levels_[level].puzzle_count))).second;
            };
            const int last = static_cast<int>(levels_.size()) - 1;
            for (int day = 0; day < days_of_year; ++day) {
                if (!is_campaign_finished && day <= last) play(day);
                // Indexes start at 0, so day 8 reaches index 9, the tenth level, and brings the
                // first daily puzzle.
                const int reached = is_campaign_finished ? last : std::min(day + 1, last);
                if (reached >= 9) play(DailyLevel(reached));
            }
        }
        return known / years;
    }

private:
    int Draw(int count) { return static_cast<int>(random_() % static_cast<unsigned>(count)); }

    // As the game chooses it.
    int DailyLevel(int reached) {
        const int count = static_cast<int>(levels_.size()), distance = 20 + Draw(30);
        // Looks ahead while the campaign is long enough, otherwise back. With 300 levels, index
        // 299 and distance 30, 329 is too far, so the target is 269 and the window covers 264 to
        // 273.
        const int target = reached + distance < count ? reached + distance : std::max(0, reached - distance);
        std::vector<int> short_ones;
        for (int level = std::max(0, target - 5); level < std::min(count, target + 5); ++level)
            if (levels_[level].max_time <= longest_short_level) short_ones.push_back(level);
        return short_ones.empty() ? target : short_ones[Draw(static_cast<int>(short_ones.size()))];
    }

    const std::vector<PlayedLevel>& levels_;
    // The default seed makes the counts repeatable for the same levels.
    std::mt19937 random_;
};

// This is the median only if the puzzles are ordered by seconds; of four it takes the third. There
// must be at least one.
double MiddleMinutes(const PlayedLevel& level) { return level.puzzles[level.puzzles.size() / 2].seconds / 60; }

} // namespace

void DescribePlayers(const std::vector<PlayedLevel>& levels, std::ostream& out) {
    const auto percent = [](double sum, size_t count) { return std::lround(100 * sum / static_cast<double>(count)); };
    const auto row = [&](const std::string& name, const auto& belongs) {
        double lost = 0, three_stars = 0;
        std::vector<const PlayedLevel*> row;
        for (const PlayedLevel& level : levels) {
            if (!belongs(level)) continue;
            row.push_back(&level);
            // Adds one share per level, so levels weigh the same however many puzzles they have.
            lost += ShareAbove(level.max_time, level.puzzles);
            three_stars += 1 - ShareAbove(0.7 * level.max_time, level.puzzles);
        }
        // Needs at least one level in the row, as the end iterator must not be dereferenced.
        const PlayedLevel& longest =
            **std::ranges::max_element(row, {}, [](auto* level) { return MiddleMinutes(*level); });
        // The row holds pointers into levels, not copies, so subtracting addresses gives the
        // level's index.
        out << "| " << name << " | " << percent(lost, row.size()) << " % | " << percent(three_stars, row.size())
            << " % | " << &longest - levels.data() + 1 << " (`" << longest.type.name << "`), "
            << std::lround(MiddleMinutes(longest)) << " minutes |\n";
    };
    out << "| levels | lost games | three stars | longest level |\n| --- | --- | --- | --- |\n";
    for (const auto& [first, last] : {std::pair{1, 19}, {20, 59}, {60, 149}, {150, 300}})
        row(std::to_string(first) + " to " + std::to_string(last), [&](const PlayedLevel& level) {
            const auto number = &level - levels.data() + 1;
            return number >= first && number <= last;
        });
    for (const std::string name : {"gentle", "easy", "medium", "hard", "expert"})
        row("*" + name + "* from 60", [&](const PlayedLevel& level) {
            return &level - levels.data() >= 59 && level.type.difficulty.name == name;
        });

    Years years(levels);
    out << "\n| a year of | known puzzles |\n| --- | --- |\n"
        << "| a level and the daily puzzle each day, from the first level on | " << years.KnownPuzzles(false) << " |\n"
        << "| daily puzzles after the last level | " << years.KnownPuzzles(true) << " |\n";
}

} // namespace make_levels
