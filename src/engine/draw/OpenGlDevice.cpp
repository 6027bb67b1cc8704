/*
 * Draws quads through OpenGL ES 3, and keeps the textures, shader programs and buffers this takes.
 * SetTarget comes first, because its size and kind decide how Clip and Draw reckon; Upload then
 * replaces the vertices, and each Draw picks a run of quads from them. Textures go by the numbers
 * of the base class and are looked up at drawing. Programs are built when first asked for, which
 * Prepare does ahead of time, spread over many frames. Colours are expected already multiplied by
 * their alpha.
 */
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/draw/Device.h"
#include "engine/draw/Shaders.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cstddef>
#include <unordered_map>
#include <utility>

namespace {

// A name of 0 means not built yet, or given up if it is broken. OpenGL ignores values set at
// location -1, so a shader may lack one of these.
struct Program
{
    GLuint Name = 0;
    GLint View = -1, Values = -1;
    bool IsBroken = false;
};

struct Surface
{
    GLuint Texture = 0, Frame = 0; // the frame of those that are drawn into
    bool HasSmaller = false;
    bool IsChanged = false; // since the smaller copies were made
};

// Gives back the shader even when compiling failed. Linking then fails too, and Get deals with it
// there.
GLuint Compile(GLenum kind, const std::string& source)
{
    GLuint shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint isFine = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isFine);
    if (!isFine) {
        char message[1024]{};
        glGetShaderInfoLog(shader, sizeof message, nullptr, message);
        Log::Error(std::string("Shader: ") + message);
    }
    return shader;
}

class OpenGlDevice : public Device
{
public:
    OpenGlDevice();
    ~OpenGlDevice() override;

    uint32_t CreateTexture(int width, int height, EPixels kind, bool isTarget) override;
    void UpdateTexture(uint32_t texture, EPixels kind, int x, int y, int width, int height, const uint8_t* pixels) override;
    void DeleteTexture(uint32_t texture) override;
    bool TakesPixels() const override { return true; }
    int MaximumTextureSize() const override { return _maximumSize; }

    void SetTarget(uint32_t texture, int width, int height) override;
    void Clear(Color color) override;
    void Upload(std::span<const Vertex> vertices) override;
    void Draw(const DrawCall& call, Rect view) override;
    void Prepare() override;
    Picture Read(uint32_t texture, int width, int height) override;

private:
    const Program& Get(EShader shader, bool hasSlots);
    void Bind(const DrawCall& call);
    void Clip(Rect clip, Rect view);
    void GrowIndices(size_t quads);

    std::unordered_map<uint32_t, Surface> _surfaces; // number 0 is plain white
    // The second index tells whether the shader chooses among several textures by the slot of a
    // vertex.
    Program _programs[static_cast<int>(EShader::Count)][2];
    GLuint _array = 0, _vertices = 0, _indices = 0;
    size_t _quads = 0; // for which there are indices
    GLint _maximumSize = 2048;
    int _preparing = 0; // frames
    bool _isScreen = true;
    // Remembered so that CreateTexture can bind it again after using a frame of its own.
    GLuint _frame = 0;
    int _width = 0, _height = 0; // of the target
};

OpenGlDevice::OpenGlDevice()
{
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &_maximumSize);
    _maximumSize = std::min(_maximumSize, 8192);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    // Rows are packed without gaps. At the usual alignment of 4, a one-channel picture 5 pixels
    // wide would come out slanted.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);

    glGenVertexArrays(1, &_array);
    // Stays bound for good, and so do both buffers: Upload and GrowIndices fill whatever is bound.
    // The array also remembers the index buffer and the layout below, which has to match Vertex.
    glBindVertexArray(_array);
    glGenBuffers(1, &_vertices);
    glGenBuffers(1, &_indices);
    glBindBuffer(GL_ARRAY_BUFFER, _vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _indices);
    auto at = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
    glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, At)));
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, Uv)));
    // Bytes arrive in the shader as 0 to 1, in the order in which Pack lays them.
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), at(offsetof(Vertex, Color)));
    glVertexAttribIPointer(3, 1, GL_UNSIGNED_INT, sizeof(Vertex), at(offsetof(Vertex, Slot)));
    for (GLuint i = 0; i < 4; ++i)
        glEnableVertexAttribArray(i);

    auto& white = _surfaces[0].Texture;
    glGenTextures(1, &white);
    glBindTexture(GL_TEXTURE_2D, white);
    const uint8_t pixel[]{255, 255, 255, 255};
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixel);
    // The usual filter wants smaller copies. Without them the texture would count as incomplete
    // and show black instead of white.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
}

OpenGlDevice::~OpenGlDevice()
{
    // OpenGL skips the name 0, so surfaces without a frame and programs that were not built need
    // no test.
    for (auto& [number, surface] : _surfaces) {
        glDeleteTextures(1, &surface.Texture);
        glDeleteFramebuffers(1, &surface.Frame);
    }
    for (auto& variants : _programs)
        for (auto& program : variants)
            glDeleteProgram(program.Name);
    glDeleteBuffers(1, &_vertices);
    glDeleteBuffers(1, &_indices);
    glDeleteVertexArrays(1, &_array);
}

uint32_t OpenGlDevice::CreateTexture(int width, int height, EPixels kind, bool isTarget)
{
    uint32_t number = Device::CreateTexture(width, height, kind, isTarget);
    auto& surface = _surfaces[number];
    glGenTextures(1, &surface.Texture);
    glBindTexture(GL_TEXTURE_2D, surface.Texture);
    surface.HasSmaller = Device::HasSmaller(width, height, kind, isTarget);
    if (kind == EPixels::Color) {
        // Three levels: the full size, a half and a quarter.
        glTexStorage2D(GL_TEXTURE_2D, surface.HasSmaller ? 3 : 1, GL_RGBA8, width, height);
    } else {
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_R8, width, height);
        // One channel stands for all four, so a value of 0.5 reads as white at half strength,
        // already multiplied by its alpha.
        for (GLenum channel : {GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
            glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
    }
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, surface.HasSmaller ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);

    // What a new texture holds is anybody's guess: empty it by drawing nothing into it.
    glGenFramebuffers(1, &surface.Frame);
    glBindFramebuffer(GL_FRAMEBUFFER, surface.Frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, surface.Texture, 0);
    // A clip left over from the last draw would limit the clearing too.
    glDisable(GL_SCISSOR_TEST);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    glBindFramebuffer(GL_FRAMEBUFFER, _frame); // texts may need a new page while a camera draws
    // Only the full size was emptied; the smaller copies get their content when the texture is
    // first bound for drawing.
    surface.IsChanged = true;
    if (!isTarget) {
        glDeleteFramebuffers(1, &surface.Frame);
        surface.Frame = 0;
    }
    return number;
}

void OpenGlDevice::UpdateTexture(uint32_t texture, EPixels kind, int x, int y, int width, int height, const uint8_t* pixels)
{
    auto found = _surfaces.find(texture);
    if (found == _surfaces.end())
        return;
    glBindTexture(GL_TEXTURE_2D, found->second.Texture);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, kind == EPixels::Color ? GL_RGBA : GL_RED, GL_UNSIGNED_BYTE,
                    pixels);
    // The smaller copies wait until the texture is drawn, so many updates in a row cost one
    // rebuild.
    found->second.IsChanged = true;
}

void OpenGlDevice::DeleteTexture(uint32_t texture)
{
    auto found = _surfaces.find(texture);
    if (found == _surfaces.end())
        return;
    Device::DeleteTexture(texture);
    glDeleteTextures(1, &found->second.Texture);
    glDeleteFramebuffers(1, &found->second.Frame);
    _surfaces.erase(found);
}

void OpenGlDevice::SetTarget(uint32_t texture, int width, int height)
{
    // Number 0 means the screen, and so does a number that isn't known.
    auto found = texture ? _surfaces.find(texture) : _surfaces.end();
    _isScreen = found == _surfaces.end();
    _width = width;
    _height = height;
    _frame = _isScreen ? 0 : found->second.Frame;
    glBindFramebuffer(GL_FRAMEBUFFER, _frame);
    glViewport(0, 0, width, height);
}

void OpenGlDevice::Clear(Color color)
{
    // Clearing heeds the clip, and the whole target is meant.
    glDisable(GL_SCISSOR_TEST);
    // Multiplied by alpha, as the blending in Draw expects: red at half alpha is stored as 0.5, 0,
    // 0, 0.5.
    glClearColor(color.R * color.A, color.G * color.A, color.B * color.A, color.A);
    glClear(GL_COLOR_BUFFER_BIT);
}

// Replaces all earlier vertices, so FirstQuad counts from the start of this span. Draw what was
// uploaded before calling it again.
void OpenGlDevice::Upload(std::span<const Vertex> vertices)
{
    GrowIndices(vertices.size() / 4);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size_bytes()), vertices.data(), GL_STREAM_DRAW);
}

// The pattern is the same for whatever is drawn, so the indices are rebuilt only when more quads
// come than before.
void OpenGlDevice::GrowIndices(size_t quads)
{
    if (quads <= _quads)
        return;
    // Twice the need leaves room to grow: 5000 quads make indices for 10000, and 10 make them for
    // 4096.
    _quads = std::max<size_t>(quads * 2, 4096);
    std::vector<uint32_t> indices;
    indices.reserve(_quads * 6);
    // Two triangles for each ring of corners; the second quad gets 4, 5, 6 and 4, 6, 7.
    for (uint32_t corner = 0; corner < _quads * 4; corner += 4)
        indices.insert(indices.end(), {corner, corner + 1, corner + 2, corner, corner + 2, corner + 3});
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * 4), indices.data(), GL_STATIC_DRAW);
}

const Program& OpenGlDevice::Get(EShader shader, bool hasSlots)
{
    auto& program = _programs[static_cast<int>(shader)][hasSlots];
    // A broken program isn't tried again, or each draw would compile it anew and fill the log.
    if (program.Name || program.IsBroken)
        return program;

    GLuint vertices = Compile(GL_VERTEX_SHADER, VertexShader());
    GLuint pixels = Compile(GL_FRAGMENT_SHADER, FragmentShader(shader, hasSlots));
    program.Name = glCreateProgram();
    glAttachShader(program.Name, vertices);
    glAttachShader(program.Name, pixels);
    glLinkProgram(program.Name);
    // Attached shaders are only marked here and go away together with the program.
    glDeleteShader(vertices);
    glDeleteShader(pixels);
    GLint isFine = 0;
    glGetProgramiv(program.Name, GL_LINK_STATUS, &isFine);
    if (!isFine) {
        Log::Error("Shader " + ToText(static_cast<int32_t>(shader)) + " doesn't work on this device");
        glDeleteProgram(program.Name);
        program.Name = 0;
        program.IsBroken = true;
        return program;
    }
    program.View = glGetUniformLocation(program.Name, "view");
    program.Values = glGetUniformLocation(program.Name, "values");
    // Uniforms are set on the program in use. These stay with it, so once is enough: picture i
    // reads from texture unit i, where Bind puts it.
    glUseProgram(program.Name);
    const GLint slots[]{0, 1, 2, 3};
    glUniform1iv(glGetUniformLocation(program.Name, "pictures"), 4, slots);
    return program;
}

void OpenGlDevice::Bind(const DrawCall& call)
{
    for (int i = 0; i < call.TextureCount; ++i) {
        auto found = _surfaces.find(call.Textures[i]);
        glActiveTexture(GL_TEXTURE0 + i);
        // A texture that was deleted or never existed shows as plain white.
        auto& surface = found == _surfaces.end() ? _surfaces[0] : found->second;
        glBindTexture(GL_TEXTURE_2D, surface.Texture);
        // The smaller copies are made here, once after a change, while the texture is bound
        // anyway.
        if (std::exchange(surface.IsChanged, false) && surface.HasSmaller)
            glGenerateMipmap(GL_TEXTURE_2D);
    }
    // Creating and updating textures bind to the active unit, so the first one is made active
    // again.
    glActiveTexture(GL_TEXTURE0);
}

void OpenGlDevice::Clip(Rect clip, Rect view)
{
    if (clip == Everywhere) {
        glDisable(GL_SCISSOR_TEST);
        return;
    }
    // Turns a place in the view into a pixel, held within the target: with a view from 0 to 10 on
    // 800 pixels, 2.5 becomes 200.
    auto pixel = [](float at, float start, float size, int pixels) {
        return static_cast<int>(std::lround(std::clamp((at - start) / size, 0.0f, 1.0f) * pixels));
    };
    int left = pixel(clip.X, view.X, view.Width, _width), right = pixel(clip.Right(), view.X, view.Width, _width);
    int bottom = pixel(clip.Y, view.Y, view.Height, _height), top = pixel(clip.Top(), view.Y, view.Height, _height);
    glEnable(GL_SCISSOR_TEST);
    // Textures are drawn upside down, so their clip counts from the other end: with a height of
    // 600, 100 to 250 starts at 100 on the screen but at 350 in a texture. A negative size would
    // be an error and leave the old clip in force, hence the zeros.
    glScissor(left, _isScreen ? bottom : _height - top, std::max(0, right - left), std::max(0, top - bottom));
}

void OpenGlDevice::Draw(const DrawCall& call, Rect view)
{
    Device::Draw(call, view);
    // Only things choose among textures; lights and passes know which is which.
    auto& program = Get(call.Shader, call.TextureCount > 1 && call.Shader <= EShader::Grey);
    // Without a working program the call draws nothing.
    if (!program.Name)
        return;
    glUseProgram(program.Name);
    // Textures have their first row at the top, the screen has it at the bottom.
    float up = _isScreen ? 1.0f : -1.0f;
    // Two factors, then two shifts, bring the view to -1 to 1. A view from 10 to 30 has the factor
    // 0.1 and the shift -2, so 10 becomes -1 and 30 becomes 1.
    glUniform4f(program.View, 2 / view.Width, up * 2 / view.Height, -2 * view.X / view.Width - 1,
                up * (-2 * view.Y / view.Height - 1));
    glUniform4fv(program.Values, 4, call.Values.data());
    // The source counts in full as its alpha is already multiplied in. Added things leave what
    // lies behind undimmed.
    glBlendFunc(GL_ONE, call.IsAdded ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA);
    Bind(call);
    Clip(call.Clip, view);
    // The start is given in bytes, six indices of four bytes for each quad: quad 10 begins at 240.
    glDrawElements(GL_TRIANGLES, call.QuadCount * 6, GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(static_cast<size_t>(call.FirstQuad) * 6 * 4));
}

// Many drivers finish a program when it first draws, so it draws a quad without any size. In between the pictures of the
// start go on moving.
void OpenGlDevice::Prepare()
{
    constexpr int shaders = static_cast<int>(EShader::Count), materials = static_cast<int>(EShader::Grey) + 1;
    constexpr int framesForEach = 8;
    // Works on the first of each eight calls and stops counting once all are done, so later calls
    // return at once.
    if (_preparing == framesForEach * (shaders + materials) || _preparing++ % framesForEach != 0)
        return;
    const int program = _preparing / framesForEach;
    // The first round takes each shader with one texture; the second starts over with the
    // materials and two textures, which selects the variant with slots.
    const auto shader = static_cast<EShader>(program % shaders);
    const int textures = program < shaders ? 1 : 2;
    // This replaces the vertices, so Prepare mustn't come between an Upload and its draws.
    Upload(std::array<Vertex, 4>{});
    Draw({.Shader = shader, .TextureCount = textures, .QuadCount = 1, .IsAdded = shader == EShader::PointLight},
         {0, 0, 1, 1});
}

Picture OpenGlDevice::Read(uint32_t texture, int width, int height)
{
    // The target stays changed afterwards; whoever goes on drawing has to set it again.
    SetTarget(texture, width, height);
    auto picture = Device::Read(texture, width, height);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, picture.Pixels.data());
    size_t row = static_cast<size_t>(width) * 4;
    // The screen is read from its lowest row up, so rows are swapped around the middle; with five
    // rows the third stays. Textures already start at the top.
    for (int y = 0; _isScreen && y < height / 2; ++y)
        std::swap_ranges(picture.Pixels.begin() + y * row, picture.Pixels.begin() + (y + 1) * row,
                         picture.Pixels.begin() + (height - 1 - y) * row);
    // Takes the alpha out of the colours again: 64 at alpha 128 becomes 127. Alpha 0 is left
    // alone, as there is nothing to divide by, and the limit catches colours brighter than their
    // alpha, which added light can leave.
    for (auto *pixel = picture.Pixels.data(), *end = pixel + picture.Pixels.size(); pixel != end; pixel += 4)
        for (int c = 0; c < 3 && pixel[3] && pixel[3] < 255; ++c)
            pixel[c] = static_cast<uint8_t>(std::min(255, pixel[c] * 255 / pixel[3]));
    return picture;
}

} // namespace

std::unique_ptr<Device> CreateOpenGlDevice() { return std::make_unique<OpenGlDevice>(); }
