/*
 * Turns the text of a shader into GL programs and holds the shaders that are built in. The
 * constructor splits the text into settings and parts of GLSL. Prepare reduces the keywords to
 * those the code mentions and finds or compiles one program for each such set, while Compile wraps
 * the parts in common code and notes where each value goes. The painter relies on the order of
 * those values. Prepare needs a current GL context.
 */
#include <GLES3/gl3.h>
#include <fmt/format.h>

#include "engine/base/errors.h"
#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "engine/graphics/driver/kept_programs.h"
#include "engine/graphics/driver/program.h"

namespace engine::graphics {

namespace {

// GLSL wants the version before anything else, so this piece has to stay in front of the keywords
// and uniforms that Compile adds.
constexpr std::string_view common_head = "#version 300 es\nprecision highp float;\nuniform mat4 to_screen;\n";

// What each corner brings, and what it hands on.
constexpr std::string_view before_place = R"(
layout(location = 0) in vec3 in_position;
layout(location = 1) in vec4 in_color;
layout(location = 2) in vec2 in_uv0;
layout(location = 3) in vec2 in_uv1;
layout(location = 4) in vec2 in_uv2;
layout(location = 5) in vec2 in_uv3;
layout(location = 6) in vec2 in_uv4;
layout(location = 7) in vec3 in_normal;
layout(location = 8) in vec4 in_tangent;
out vec4 color, tangent;
out vec3 position, normal;
out vec2 uv0, uv1, uv2, uv3, uv4;
)";
// Place() runs after the inputs are copied and before the position is projected, so a shader can
// move a corner or change its colour and coordinates by assigning to the outputs.
constexpr std::string_view after_place = R"(
void main() {
    position = in_position, color = in_color, normal = in_normal, tangent = in_tangent;
    uv0 = in_uv0, uv1 = in_uv1, uv2 = in_uv2, uv3 = in_uv3, uv4 = in_uv4;
    Place();
    gl_Position = to_screen * vec4(position, 1.0);
}
)";
// The driver joins the two stages by name and type, so these have to match the outputs declared in
// before_place.
constexpr std::string_view before_paint = R"(
in vec4 color, tangent;
in vec3 position, normal;
in vec2 uv0, uv1, uv2, uv3, uv4;
out vec4 painted;
)";
constexpr std::string_view after_paint = "\nvoid main() { painted = Paint(); }\n";

// The words are views into the text and last only as long as it does. Each round relies on Trimmed
// to drop the blanks in front: a word that began with a space would have length 0 and the loop
// would not end. "one  zero" gives "one", then "zero".
std::vector<std::string_view> Words(std::string_view text) {
    std::vector<std::string_view> words;
    while (!(text = Trimmed(text)).empty()) {
        const size_t end = std::min(text.find(' '), text.size());
        words.push_back(text.substr(0, end));
        text.remove_prefix(end);
    }
    return words;
}

// A part that fails is logged and still returned. The link then fails too, and Compile finds that
// out with IsLinked.
GLuint CompilePart(GLenum part, const std::string& code, const std::string& name) {
    const GLuint shader = glCreateShader(part);
    const char* text = code.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint worked = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &worked);
    if (!worked) {
        char message[2000] = "";
        glGetShaderInfoLog(shader, sizeof message, nullptr, message);
        LogError("graphics.Shader", fmt::format("{} does not compile: {}", name, message));
    }
    return shader;
}

GLuint Link(const std::string& place, const std::string& paint, const std::string& name) {
    const GLuint program = glCreateProgram();
    for (const GLuint part :
         {CompilePart(GL_VERTEX_SHADER, place, name), CompilePart(GL_FRAGMENT_SHADER, paint, name)}) {
        glAttachShader(program, part);
        // An attached shader is only marked for deletion here, and goes when the program does.
        glDeleteShader(part);
    }
    // The hint counts only for a link that comes after it.
    glProgramParameteri(program, GL_PROGRAM_BINARY_RETRIEVABLE_HINT, GL_TRUE);
    glLinkProgram(program);
    return program;
}

// The caller owns the program it gets, which may be one that failed to link. The joined code
// includes the keywords and uniforms, so it differs for each set of them.
GLuint RestoreOrLink(const std::string& place, const std::string& paint, const std::string& name) {
    const std::string code = place + paint;
    const GLuint kept = glCreateProgram();
    if (driver::RestoreProgram(kept, code)) return kept;
    const GLuint linked = Link(place, paint, name);
    // One that was linked holds on to the compiler's notes; its kept copy does not.
    const bool is_kept = driver::KeepProgram(linked, code) && driver::RestoreProgram(kept, code);
    // Two programs exist by now, and just one of them leaves this function.
    glDeleteProgram(is_kept ? linked : kept);
    return is_kept ? kept : linked;
}

} // namespace

// Lines before the first "---" are settings, and later ones belong to the part whose heading came
// last. Errors are thrown again with the shader's name and the line number in front, as in
// "Letters:3: ...".
Shader::Shader(std::string name, std::string_view text) {
    // The parameter hides the member and has been moved from, hence this->name from here on.
    this->name = std::move(name);
    std::string* part = nullptr;
    for (int number = 1; !text.empty(); ++number) {
        const size_t end = std::min(text.find('\n'), text.size());
        const std::string_view line = text.substr(0, end), content = Trimmed(line);
        // The last line may lack a newline; then end is already the size, and one more would go
        // past the text.
        text.remove_prefix(std::min(end + 1, text.size()));
        try {
            if (content.starts_with("---")) {
                const std::string_view title = Trimmed(content.substr(3));
                part = title == "both" ? &both_ : title == "place" ? &place_ : title == "paint" ? &paint_ : nullptr;
                if (!part) throw FormatError("a part is both, place or paint");
                *part = fmt::format("#line {}\n", number + 1);
            } else if (part) {
                // Lines go in untrimmed, and empty ones too, to keep that count right.
                part->append(line).append("\n");
            } else if (!content.empty()) {
                const size_t colon = content.find(':');
                if (colon == std::string_view::npos) throw FormatError("expected \"name: value\"");
                ReadSetting(Trimmed(content.substr(0, colon)), Trimmed(content.substr(colon + 1)));
            }
        } catch (const FormatError& error) {
            throw FormatError(fmt::format("{}:{}: {}", this->name, number, error.what()));
        }
    }
    // Only a missing heading leaves a part empty, since each heading writes its #line.
    if (paint_.empty()) throw FormatError(this->name + ": the part \"paint\" is missing");
    if (place_.empty()) place_ = "void Place() {}\n";
}

// Defined here, where Program is complete, because programs_ deletes its elements.
Shader::~Shader() = default;

// "blend" and "depth" set how the shader is drawn; other names declare a uniform whose kind
// follows from the setting. "_Alpha: 1" becomes a number that is 1 by default.
void Shader::ReadSetting(std::string_view name, std::string_view setting) {
    const std::vector<std::string_view> words = Words(setting);
    if (name == "blend") {
        if (words.size() != 2) throw FormatError("blend wants a source and a destination");
        // A word with an underscore names a value that is looked up at each draw. The others are
        // fixed numbers, which BlendFactor in the painter turns into GL's: "one one_minus_alpha"
        // gives 1 and 10.
        const auto factor = [](std::string_view word) -> Blend {
            if (word.starts_with('_')) return {0, ValueName(word)};
            if (word == "zero") return {0, {}};
            if (word == "one") return {1, {}};
            if (word == "one_minus_alpha") return {10, {}};
            throw FormatError(fmt::format("blend knows no \"{}\"", word));
        };
        source_ = factor(words[0]), destination_ = factor(words[1]);
        return;
    }
    if (name == "depth") {
        tests_depth_ = std::ranges::count(words, "test") > 0;
        writes_depth_ = std::ranges::count(words, "write") > 0;
        return;
    }

    std::vector<float> numbers;
    for (std::string_view word : words)
        if (const auto number = ParseNumber<float>(word)) numbers.push_back(*number);
    const ValueName value(name);
    // Both counts have to agree: "1 x" has one number but two words, and ends in the error below.
    if (numbers.size() == 1 && words.size() == 1) {
        reads_.emplace_back(value, Kind::Number);
        defaults_.Set(value, numbers[0]);
    } else if (numbers.size() == 4 && words.size() == 4) {
        reads_.emplace_back(value, Kind::Vector);
        defaults_.Set(value, Vector4{numbers[0], numbers[1], numbers[2], numbers[3]});
    } else if (setting == "white") {
        reads_.emplace_back(value, Kind::Texture);
        defaults_.Set(value, PlacedTexture{Texture::White()});
    } else if (setting == "number" || setting == "vector" || setting == "matrix" || setting == "texture") {
        // A kind alone leaves no default, so the painter's search goes on to the global values. A
        // value with a default never gets that far.
        reads_.emplace_back(value, setting == "number"   ? Kind::Number
                                   : setting == "vector" ? Kind::Vector
                                   : setting == "matrix" ? Kind::Matrix
                                                         : Kind::Texture);
    } else {
        throw FormatError("a value is one number, four, \"white\", or a kind: number, vector, matrix, texture");
    }
}

// The program belongs to programs_ and is null if the driver refused it. Refused ones stay in the
// list, so they are not compiled again at each draw.
const Shader::Program* Shader::Prepare(const std::vector<std::string>& keywords) {
    std::vector<std::string> wanted;
    for (const std::vector<std::string>* list : {&keywords, &std::as_const(GlobalKeywords())})
        for (const std::string& keyword : *list)
            if ((both_ + place_ + paint_).find(keyword) != std::string::npos && !std::ranges::count(wanted, keyword))
                wanted.push_back(keyword);
    // Sorted, so that the same keywords in another order find the same program.
    std::ranges::sort(wanted);
    // Ids mean nothing in another window, so these have to go before the search.
    std::erase_if(programs_, [](const auto& program) { return program->program.window != driver::CurrentWindow(); });
    const auto known = std::ranges::find(programs_, wanted, [](const auto& program) { return program->keywords; });
    Program* program = known != programs_.end() ? known->get() : programs_.emplace_back(Compile(wanted)).get();
    return program->program.id ? program : nullptr;
}

std::unique_ptr<Shader::Program> Shader::Compile(const std::vector<std::string>& keywords) const {
    std::string head(common_head);
    for (const std::string& keyword : keywords) head += "#define " + keyword + "\n";
    for (const auto& [value, kind] : reads_) {
        const std::string& text = value.Text();
        switch (kind) {
            case Kind::Number:
                head += "uniform float " + text + ";\n";
                break;
            case Kind::Vector:
                head += "uniform vec4 " + text + ";\n";
                break;
            case Kind::Matrix:
                head += "uniform mat4 " + text + ";\n";
                break;
            case Kind::Texture:
                // The placement is only declared here. A shader that wants its texture shifted or
                // scaled has to apply it itself.
                head += "uniform sampler2D " + text + "; uniform vec4 " + text + "_placement;\n";
                break;
        }
    }
    const auto code = [&](std::string_view before, const std::string& part, std::string_view after) {
        return fmt::format("{}{}{}{}{}", head, before, both_, part, after);
    };
    const GLuint id =
        RestoreOrLink(code(before_place, place_, after_place), code(before_paint, paint_, after_paint), name);

    auto program = std::make_unique<Program>();
    program->keywords = keywords;
    program->program = {id, driver::CurrentWindow()};
    if (!driver::IsLinked(id)) {
        driver::DeleteProgram(program->program);
        // Without the current window Prepare would drop this entry and compile the same code
        // again.
        program->program.window = driver::CurrentWindow();
        return program;
    }
    program->to_screen = glGetUniformLocation(id, "to_screen");
    // glUniform1i below writes to the program in use.
    glUseProgram(id);
    int unit = 0;
    for (const auto& [value, kind] : reads_) {
        const std::string& text = value.Text();
        const int location = glGetUniformLocation(id, text.c_str());
        // The driver drops uniforms that the code does not use. Such a texture takes no unit:
        // without SPLIT_ALPHA, Picture has only _MainTex, on unit 0.
        if (location < 0) continue;
        const int placement = kind == Kind::Texture ? glGetUniformLocation(id, (text + "_placement").c_str()) : -1;
        // Units are counted over the textures in values, in their order. Painter::SetUp counts the
        // same way when it binds them, so both have to change together.
        if (kind == Kind::Texture) glUniform1i(location, unit++);
        program->values.push_back({value, kind, location, placement});
    }
    return program;
}

const std::shared_ptr<Shader>& Shader::Picture() {
    // _Alpha scales all four channels, which is how a colour already multiplied by its alpha
    // fades.
    static const auto shader = std::make_shared<Shader>("Sprites/Default", R"(
_MainTex: white
_AlphaTex: white
_Alpha: 1
--- place
void Place() { color *= _Alpha; }
--- paint
vec4 Paint() {
#ifdef SPLIT_ALPHA
    return texture(_MainTex, uv0) * texture(_AlphaTex, uv0).r * color;
#else
    return texture(_MainTex, uv0) * color;
#endif
}
)");
    return shader;
}

// uv1 holds the distance at which a letter ends, and how much the distance changes from one texel to the next. An
// outline is the same letter, ending farther out and drawn before it.
const std::shared_ptr<Shader>& Shader::Letters() {
    // The divisor is the change of distance from one pixel to the next, so the edge is one pixel
    // wide at any size. With 0.5 texels to a pixel and 0.1 to a texel it is 0.05: a sample at the
    // limit gives 0.5, one 0.025 above it gives 1.
    static const auto shader = std::make_shared<Shader>("Letters", R"(
_MainTex: white
_Alpha: 1
--- place
void Place() { color *= _Alpha; }
--- paint
vec4 Paint() {
    float texels = length(dFdx(uv0) * vec2(textureSize(_MainTex, 0)));
    return color * clamp((texture(_MainTex, uv0).r - uv1.x) / (texels * uv1.y) + 0.5, 0.0, 1.0);
}
)");
    return shader;
}

const std::shared_ptr<Shader>& Shader::Solid() {
    static const auto shader = std::make_shared<Shader>("Solid", "--- paint\nvec4 Paint() { return color; }");
    return shader;
}

const std::shared_ptr<Material>& Material::Plain() {
    // The material is shared, so a value set on it shows wherever Plain is used.
    static const auto plain = std::make_shared<Material>(Shader::Solid());
    return plain;
}

} // namespace engine::graphics
