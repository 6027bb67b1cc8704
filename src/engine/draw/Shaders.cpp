/*
 * Holds the shaders as GLSL ES text and joins the pieces of a program on request. All programs
 * share one vertex shader. A fragment shader is the head, then one of two ways to read textures,
 * then the body that the enum selects. The order matters: the head brings the version line and the
 * declarations that the rest uses, and the bodies call Texel without knowing which way was chosen.
 * Colours are premultiplied by alpha throughout, so a body that changes alpha has to scale the
 * colour with it.
 */
#include "engine/draw/Shaders.h"

namespace {

// The version has to be the very first thing in the text, so no line break may slip in before it.
// Corner colours come in plain and are multiplied here: (1, 0.5, 0) at alpha 0.5 becomes (0.5,
// 0.25, 0). The slot is flat because whole numbers can't be interpolated. The locations are fixed,
// and the vertex layout has to use the same ones.
constexpr const char* Vertices = R"(#version 300 es
layout(location = 0) in vec2 at;
layout(location = 1) in vec2 cornerUv;
layout(location = 2) in vec4 cornerColor;
layout(location = 3) in uint cornerSlot;
uniform vec4 view; // scale and offset
out vec2 uv;
out vec4 color;
flat out uint slot;
void main()
{
    gl_Position = vec4(at * view.xy + view.zw, 0.0, 1.0);
    uv = cornerUv;
    color = vec4(cornerColor.rgb * cornerColor.a, cornerColor.a);
    slot = cornerSlot;
}
)";

// The values are the sixteen floats of a pass in rows of four, so what Passes adds itself lies in
// values[3]. Hash gives the same number for the same place, which keeps patterns still from frame
// to frame. Noise blends the hashes at the four corners of a cell; its curve is flat at both ends,
// so no seams show between cells. The weights of Grey add up to 1, which leaves white white.
constexpr const char* Head = R"(#version 300 es
precision highp float;
uniform sampler2D pictures[4];
uniform vec4 values[4];
in vec2 uv;
in vec4 color;
flat in uint slot;
out vec4 pixel;

float Hash(vec2 p)
{
    vec3 q = fract(vec3(p.xyx) * 0.1031);
    q += dot(q, q.yzx + 33.33);
    return fract((q.x + q.y) * q.z);
}
// Soft clouds from 0 to 1.
float Noise(vec2 p)
{
    vec2 cell = floor(p), f = fract(p);
    f = f * f * (3.0 - 2.0 * f);
    return mix(mix(Hash(cell), Hash(cell + vec2(1, 0)), f.x),
               mix(Hash(cell + vec2(0, 1)), Hash(cell + vec2(1, 1)), f.x), f.y);
}
float Grey(vec3 c) { return dot(c, vec3(0.299, 0.587, 0.114)); }
)";

// For draws with a single picture. Both variants must offer the same two functions, or the bodies
// that use them won't compile. TexelSize lets a body step in pixels: 1 / 256 for a picture 256
// wide.
constexpr const char* OneTexture = R"(
vec4 Texel(vec2 p) { return texture(pictures[0], p); }
vec2 TexelSize() { return 1.0 / vec2(textureSize(pictures[0], 0)); }
)";

// An if for each texture, because GLSL ES 3.00 allows only constant indices into an array of
// samplers. The slopes are taken before the branches, where they are still defined, and passed on
// to pick the mip level. They come from uv rather than p, which fits as long as a body shifts p by
// a constant. A slot above 3 reads the last texture.
constexpr const char* ManyTextures = R"(
vec4 Texel(vec2 p)
{
    vec2 dx = dFdx(uv), dy = dFdy(uv); // neighbours may read another texture
    if (slot == 0u) return textureGrad(pictures[0], p, dx, dy);
    if (slot == 1u) return textureGrad(pictures[1], p, dx, dy);
    if (slot == 2u) return textureGrad(pictures[2], p, dx, dy);
    return textureGrad(pictures[3], p, dx, dy);
}
vec2 TexelSize()
{
    if (slot == 0u) return 1.0 / vec2(textureSize(pictures[0], 0));
    if (slot == 1u) return 1.0 / vec2(textureSize(pictures[1], 0));
    if (slot == 2u) return 1.0 / vec2(textureSize(pictures[2], 0));
    return 1.0 / vec2(textureSize(pictures[3], 0));
}
)";

// Bodies for single drawings come first. Highlight finds its rim by comparing alpha with four
// neighbours: inside, 4 - 4 gives 0; with one neighbour clear, 4 - 3 gives a full rim. Its colour
// is capped at alpha to stay premultiplied. Dissolve compares its value with clouds from 0 to 1:
// at value 1 at least 0.18 is left, beyond the ember's reach of 0.1, and at 0 everything is below
// zero and gone. PointLight halves its strength because Lit doubles it again, and writes no alpha.
constexpr const char* Normal = R"(
void main() { pixel = Texel(uv) * color; }
)";

// values: how much; the colour of the rim. Paper held before a lamp: light bleeds in over the edges.
constexpr const char* Highlight = R"(
void main()
{
    vec4 here = Texel(uv);
    vec2 reach = TexelSize() * 2.0;
    float around = Texel(uv + vec2(reach.x, 0)).a + Texel(uv - vec2(reach.x, 0)).a +
                   Texel(uv + vec2(0, reach.y)).a + Texel(uv - vec2(0, reach.y)).a;
    float rim = clamp(4.0 * here.a - around, 0.0, 1.0);
    vec3 lit = here.rgb * 1.15 + values[1].rgb * (0.12 * here.a + rim * 0.9);
    pixel = vec4(mix(here.rgb, min(lit, vec3(here.a)), values[0].x), here.a) * color;
}
)";

// values: 1 whole to 0 gone; the colour of the burning edge.
constexpr const char* Dissolve = R"(
void main()
{
    vec4 here = Texel(uv);
    vec2 p = uv / TexelSize();
    float paper = Noise(p / 22.0) * 0.6 + Noise(p / 7.0) * 0.3 + Noise(p / 2.5) * 0.1;
    paper = smoothstep(0.2, 0.8, paper);
    float left = values[0].x * 1.2 - 0.02 - paper;
    float ember = 1.0 - smoothstep(0.0, 0.1, left);
    float stays = smoothstep(0.0, 0.02, left);
    vec3 burnt = mix(here.rgb, here.rgb * 0.3 + values[1].rgb * here.a * ember, ember);
    pixel = vec4(burnt, here.a) * color * stays;
}
)";

// values: how much.
constexpr const char* GreyMaterial = R"(
void main()
{
    vec4 here = Texel(uv) * color;
    pixel = vec4(mix(here.rgb, vec3(Grey(here.rgb)), values[0].x), here.a);
}
)";

// The uv run from -1 to 1 over the light's square. values: where the full light ends, how fast it falls from there; its colour.
constexpr const char* PointLight = R"(
void main()
{
    float away = clamp((length(uv) - values[0].x) / max(1.0 - values[0].x, 0.001), 0.0, 1.0);
    float soft = pow(1.0 - smoothstep(0.0, 1.0, away), values[0].y);
    pixel = vec4(values[1].rgb * soft * 0.5, 0.0);
}
)";

// The picture under its lights, which are stored at half their strength so that lamps can be brighter than white. A
// grain too fine to see keeps long gradients from showing steps.
constexpr const char* Lit = R"(
void main()
{
    vec4 here = texture(pictures[0], uv);
    vec3 light = texture(pictures[1], uv).rgb * 2.0;
    float grain = (Hash(gl_FragCoord.xy) - 0.5) / 160.0;
    vec3 lit = here.rgb * light;
    // What is brighter than the screen can be keeps its hue and pales a little.
    float over = max(max(lit.r, max(lit.g, lit.b)), 1.0);
    lit = mix(lit / over, vec3(1.0), 0.5 * (1.0 - 1.0 / over));
    pixel = vec4(lit + grain * here.a, here.a);
}
)";

// From here on the bodies work on whole pictures. Vignette clamps before pow, which is undefined
// below zero; at intensity 1 a corner gives 1 - 2.42 and so turns to ink. The weights of Blur add
// up to 1 and keep the brightness; its uneven offsets lie between pixels, so that linear filtering
// reads two at once. Glitch holds its random choices for a beat, a twelfth of a second at
// frequency 1, and clamps its reads to the picture. Wave fades its sway to nothing at the borders,
// so that no outside shows there.
constexpr const char* Copy = R"(
void main() { pixel = texture(pictures[0], uv); }
)";

// values: intensity, smoothness.
constexpr const char* Vignette = R"(
void main()
{
    vec4 here = texture(pictures[0], uv);
    vec2 away = abs(uv - 0.5) * values[0].x * 2.2;
    float light = pow(clamp(1.0 - dot(away, away), 0.0, 1.0), max(values[0].y, 0.01) * 5.0);
    vec3 ink = vec3(0.03, 0.022, 0.02) * here.a;
    pixel = vec4(mix(ink, here.rgb, light), here.a);
}
)";

// values: one step of the blur, along one axis.
constexpr const char* Blur = R"(
void main()
{
    vec2 near = values[0].xy * 1.4117647, far = values[0].xy * 3.2941176, last = values[0].xy * 5.1764706;
    pixel = texture(pictures[0], uv) * 0.1964825501511404 +
            (texture(pictures[0], uv + near) + texture(pictures[0], uv - near)) * 0.2969069646728344 +
            (texture(pictures[0], uv + far) + texture(pictures[0], uv - far)) * 0.09447039785044732 +
            (texture(pictures[0], uv + last) + texture(pictures[0], uv - last)) * 0.010381362401148057;
}
)";

// values: blend, frequency, interference, noise | scan line, colored, intensity of type 3, lines | scan speed,
// threshold of the lines, exposure, type | seconds, unused, width and height in pixels. pictures[1] is the noise.
constexpr const char* Glitch = R"(
vec4 At(vec2 p) { return texture(pictures[0], clamp(p, 0.0, 1.0)); }
float Random(vec2 p) { return texture(pictures[1], fract(p)).r; }
void main()
{
    float blend = values[0].x, frequency = values[0].y, interference = values[0].z, noise = values[0].w;
    float scanLine = values[1].x, colored = values[1].y, strength = values[1].z, lines = values[1].w;
    float scanSpeed = values[2].x, threshold = values[2].y, exposure = values[2].z, type = values[2].w;
    float time = values[3].x, beat = floor(time * 12.0 * frequency);
    vec4 here = At(uv);
    vec3 torn;
    if (type < 0.5) { // strips torn sideways
        float strip = Random(vec2(floor(uv.y * interference) / interference, beat * 0.137));
        float shift = (strip - 0.5) * noise * step(0.72, strip);
        torn = vec3(At(uv + vec2(shift + colored * 0.012, 0)).r, At(uv + vec2(shift, 0)).g,
                    At(uv + vec2(shift - colored * 0.012, 0)).b);
        torn *= 1.0 - scanLine * 0.12 * step(0.5, fract(uv.y * values[3].w / 4.0));
    } else if (type < 1.5) { // a trembling tube
        float shift = (Random(vec2(uv.y * 3.0, time * scanSpeed * 0.37)) - 0.5) * noise * 0.12;
        torn = At(uv + vec2(shift, 0)).rgb;
        torn = mix(torn, vec3(Grey(torn)) * vec3(0.75, 1.0, 0.85), colored);
        torn *= 1.0 - scanLine * 0.25 * (0.5 + 0.5 * sin(uv.y * lines * 6.2831853 + time * scanSpeed * 6.0));
    } else if (type < 2.5) { // blocks that lost their place
        vec2 block = floor(uv * vec2(9.0, 16.0));
        float loose = step(1.0 - noise, Random(block * 0.071 + beat * 0.213));
        vec2 shift = (vec2(Random(block * 0.113 + beat), Random(block * 0.237 - beat)) - 0.5) * strength * 0.02 * loose;
        torn = vec3(At(uv + shift * (1.0 + colored)).r, At(uv + shift).gb);
    } else { // burning lines that run down
        float line = Random(vec2(floor(uv.y * lines) / lines + time * scanSpeed * 0.05, beat * 0.31));
        torn = here.rgb + vec3(1.0, 0.8, 0.55) * exposure * step(threshold, line) * here.a;
    }
    pixel = vec4(mix(here.rgb, torn, blend), here.a);
}
)";

// values: how much.
constexpr const char* BlackAndWhite = R"(
void main()
{
    vec4 here = texture(pictures[0], uv);
    float grey = Grey(here.rgb);
    grey = mix(grey, smoothstep(0.0, 1.0, grey), 0.5);
    pixel = vec4(mix(here.rgb, vec3(grey), values[0].x), here.a);
}
)";

// values: height in parts of the picture, waves across it, speed | seconds in the last row.
constexpr const char* Wave = R"(
void main()
{
    float time = values[3].x * values[0].z;
    vec2 sway = vec2(sin(uv.y * values[0].y * 6.2831853 + time), cos(uv.x * values[0].y * 4.7 + time * 0.8));
    vec2 edge = smoothstep(vec2(0), vec2(0.06), uv) * smoothstep(vec2(0), vec2(0.06), 1.0 - uv);
    pixel = texture(pictures[0], uv + sway * values[0].x * edge.x * edge.y);
}
)";

// Found by the number of the enum, so the order must be that of EShader. Two bodies in each
// other's place would still compile and draw the wrong effect.
constexpr const char* Bodies[] = {Normal, Highlight, Dissolve, GreyMaterial, PointLight,    Lit,
                                  Copy,   Vignette,  Blur,     Glitch,       BlackAndWhite, Wave};
// Catches a body that was forgotten or is one too many, but not a wrong order.
static_assert(std::size(Bodies) == static_cast<size_t>(EShader::Count));

} // namespace

// Its outputs must match the inputs of the head in name and type, or the program won't link.
std::string VertexShader() { return Vertices; }

// With slots, each corner chooses among four textures, so one draw can mix them; without, the
// branches are spared. The text is put together anew at each call and isn't compiled here. Count
// is no shader and would read past the table.
std::string FragmentShader(EShader shader, bool hasSlots)
{
    return std::string(Head) + (hasSlots ? ManyTextures : OneTexture) + Bodies[static_cast<int>(shader)];
}
