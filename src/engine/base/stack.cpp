#include "engine/base/stack.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <fcntl.h>
#include <link.h>
#include <sys/mman.h>
#include <unistd.h>

#include <map>
#include <mutex>

#ifndef NDEBUG
// GCC's libbacktrace. Clang links it, but does not look into the folder in which its header lies.
extern "C" {
struct backtrace_state;
using backtrace_error = void(void* data, const char* message, int number);
using backtrace_line = int(void* data, std::uintptr_t place, const char* file, int line, const char* function);
backtrace_state* backtrace_create_state(const char* program, int is_threaded, backtrace_error*, void* data);
int backtrace_pcinfo(backtrace_state*, std::uintptr_t place, backtrace_line*, backtrace_error*, void* data);
}
#endif

namespace engine {
namespace {

// Of the running program; empty when they were stripped.
struct Symbols {
    std::span<const ElfW(Sym)> all;
    const char* names = nullptr;
};

Symbols ReadSymbols() {
    const int file = open("/proc/self/exe", O_RDONLY | O_CLOEXEC);
    if (file < 0) return {};
    const void* const mapped = mmap(nullptr, std::size_t(lseek(file, 0, SEEK_END)), PROT_READ, MAP_PRIVATE, file, 0);
    close(file);
    if (mapped == MAP_FAILED) return {};
    const auto* const bytes = static_cast<const char*>(mapped);
    const auto* const header = static_cast<const ElfW(Ehdr)*>(mapped);
    const std::span sections(reinterpret_cast<const ElfW(Shdr)*>(bytes + header->e_shoff), header->e_shnum);
    for (const auto& section : sections)
        if (section.sh_type == SHT_SYMTAB)
            return {
                {reinterpret_cast<const ElfW(Sym)*>(bytes + section.sh_offset), section.sh_size / sizeof(ElfW(Sym))},
                bytes + sections[section.sh_link].sh_offset};
    return {};
}

std::string Readable(const char* symbol) {
    char* const demangled = abi::__cxa_demangle(symbol, nullptr, nullptr, nullptr);
    std::string name = demangled ? demangled : std::string(symbol) + "()";
    std::free(demangled);
    static constexpr std::pair<std::string_view, std::string_view> shorter[]{
        {"std::__cxx11::basic_string<char, std::char_traits<char>, std::allocator<char> >", "string"},
        {"std::basic_string_view<char, std::char_traits<char> >", "string_view"},
        {"(anonymous namespace)::", ""},
        {"::", "."}};
    for (const auto& [from, to] : shorter)
        for (std::size_t at = 0; (at = name.find(from, at)) != name.npos; at += to.size())
            name.replace(at, from.size(), to);
    return name;
}

std::string NameInLibrary(const void* place) {
    Dl_info found{};
    if (!dladdr(place, &found)) return "<unknown>";
    return found.dli_sname ? Readable(found.dli_sname)
                           : "<" + std::filesystem::path(found.dli_fname).filename().string() + ">";
}

// " in src/game/sudoku/board/cell.cpp:line 12". Only a development build knows it.
std::string FileAndLine(std::uintptr_t place) {
    std::string text;
#ifndef NDEBUG
    static constexpr auto no_debug_information = [](void*, const char*, int) {};
    static backtrace_state* const state = backtrace_create_state(nullptr, false, no_debug_information, nullptr);
    // Where calls were inlined, the last answer is for the function that the symbols name.
    static constexpr auto answer = [](void* text, std::uintptr_t, const char* file, int line, const char*) {
        if (!file) return 0;
        // The compiler names sources as seen from the build folder.
        std::string_view path = file;
        if (const std::size_t up = path.rfind("../"); up != path.npos) path.remove_prefix(up + 3);
        static_cast<std::string*>(text)->assign(" in ").append(path).append(":line ").append(std::to_string(line));
        return 0;
    };
    if (state) backtrace_pcinfo(state, place, answer, no_debug_information, &text);
#endif
    return text;
}

using Names = std::map<std::uintptr_t, std::string>;

// All in one walk through the symbols, of which there are some hundred thousand.
Names LookUp(const std::vector<std::uintptr_t>& sorted_places) {
    static const Symbols symbols = ReadSymbols();
    const std::uintptr_t program = ProgramAddress();
    Names names;
    for (const auto& symbol : symbols.all) {
        if (ELF64_ST_TYPE(symbol.st_info) != STT_FUNC) continue;
        const std::uintptr_t begin = program + symbol.st_value;
        for (auto place = std::ranges::lower_bound(sorted_places, begin);
             place != sorted_places.end() && *place < begin + symbol.st_size; ++place)
            names[*place] = Readable(symbols.names + symbol.st_name);
    }
    for (const std::uintptr_t place : sorted_places)
        if (!names.contains(place)) names[place] = NameInLibrary(reinterpret_cast<const void*>(place));
    for (auto& [place, name] : names) name += FileAndLine(place);
    return names;
}

// The place to return to may lie behind the end of a function whose last call never returns.
std::uintptr_t PlaceOfCall(void* frame) { return reinterpret_cast<std::uintptr_t>(frame) - 1; }

} // namespace

[[gnu::noinline]] std::vector<void*> CaptureStack(int skipped, int most) {
    // This function's own place comes first, and before it that of a sanitizer that watches the call.
    constexpr int own_places = 2;
    std::vector<void*> frames(std::size_t(own_places + std::max(skipped, 0) + std::max(most, 0)));
    frames.resize(std::size_t(backtrace(frames.data(), int(frames.size()))));
    const auto caller = std::ranges::find(frames, __builtin_return_address(0));
    const auto first = std::ranges::next(caller, std::max(skipped, 0), frames.end());
    return {first, std::ranges::next(first, std::max(most, 0), frames.end())};
}

std::string StackText(std::span<void* const> frames) {
    // Never freed: the last lines are written while the program ends.
    static auto& lock = *new std::mutex;
    static auto& known = *new Names;
    const std::scoped_lock locked(lock);

    std::vector<std::uintptr_t> unknown;
    for (void* const frame : frames)
        if (!known.contains(PlaceOfCall(frame))) unknown.push_back(PlaceOfCall(frame));
    std::ranges::sort(unknown);
    if (!unknown.empty()) known.merge(LookUp(unknown));

    std::string text;
    for (void* const frame : frames) text.append("  at ").append(known[PlaceOfCall(frame)]) += '\n';
    return text;
}

std::uintptr_t ProgramAddress() {
    std::uintptr_t address = 0;
    // The program is the first that is named.
    dl_iterate_phdr(
        [](dl_phdr_info* part, std::size_t, void* found) {
            *static_cast<std::uintptr_t*>(found) = part->dlpi_addr;
            return 1;
        },
        &address);
    return address;
}

} // namespace engine
