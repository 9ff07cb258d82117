namespace Pax.Desktop;

/// <summary>Shaders of the city. Light comes from the sky, and from a warm sun that shines from the left, as the camera sees it.</summary>
internal static class WorldShaders
{
    /// <summary>
    /// Shader code for the constant AWAY: how far a shadow reaches over the ground for each metre of height. As the camera sees it, shadows fall to
    /// the right.
    /// </summary>
    private const string ShadowPerHeight = "const vec2 AWAY = vec2(0.42, -0.46);";

    /// <summary>
    /// Moves the corners of a mesh to their place, and computes one light for each face: its colour in the shade, what the sun adds, and its
    /// own glow.
    /// </summary>
    public const string ThingVertex = """
        #version 330
        layout(location = 0) in vec3 position; layout(location = 1) in vec4 color; layout(location = 2) in vec2 partAndSway;
        layout(location = 3) in vec4 toX; layout(location = 4) in vec4 toY; layout(location = 5) in vec4 toZ;
        layout(location = 6) in vec4 cover; layout(location = 7) in float shownParts; layout(location = 8) in vec3 facing;
        uniform mat4 view; uniform vec3 eye; uniform float clear; uniform float time; uniform vec3 sheet;
        flat out vec3 shaded; flat out vec3 sunny; flat out vec3 glow; flat out float foot; out float height; out float haze; out vec2 ground;
        const vec3 SUN = vec3(-0.3563, 0.8483, 0.3902);
        vec3 vivid(vec3 seen) { return mix(vec3(dot(seen, vec3(0.30, 0.59, 0.11))), seen, 1.14); }
        void main() {
            vec4 local = vec4(position, 1.0);
            vec3 at = vec3(dot(toX, local), dot(toY, local), dot(toZ, local));
            at.xz += partAndSway.y / 255.0 * 0.05 * vec2(sin(time * 1.1 + at.x * 0.6 + at.y), sin(time * 1.4 + at.z * 0.5));
            vec3 normal = normalize(vec3(dot(cross(toY.xyz, toZ.xyz), facing), dot(cross(toZ.xyz, toX.xyz), facing),
                dot(cross(toX.xyz, toY.xyz), facing)));
            vec3 paint = mix(color.rgb, cover.rgb, cover.a);
            vec3 sky = mix(vec3(0.84, 0.74, 0.70), vec3(0.59, 0.60, 0.71), normal.y * 0.5 + 0.5);
            shaded = vivid(paint * sky) * color.a;
            sunny = vivid(paint * vec3(0.49, 0.435, 0.29)) * color.a * clamp(dot(normal, SUN) * 0.78 + 0.22, 0.0, 1.0);
            glow = paint * (1.0 - color.a);
            foot = normal.y < 0.85 ? 0.8 : 1.0;
            height = at.y;
            haze = 0.42 * smoothstep(clear + 3.0, clear + 26.0, distance(at, eye));
            ground = (at.xz - sheet.xy) / sheet.z;
            bool isShown = ((int(shownParts) >> int(partAndSway.x)) & 1) == 1;
            gl_Position = isShown ? view * vec4(at, 1.0) : vec4(2.0, 2.0, 2.0, 1.0);
        }
        """;

    public const string ThingFragment = """
        #version 330
        flat in vec3 shaded; flat in vec3 sunny; flat in vec3 glow; flat in float foot; in float height; in float haze; out vec4 color;
        void main() {
            vec3 seen = (shaded + sunny) * clamp(0.8 + height * 0.4, foot, 1.0) + glow;
            color = vec4(mix(seen, vec3(0.93, 0.95, 0.88), haze), 1.0);
        }
        """;

    /// <summary>Draws faces that lie flat on the ground, with the shadows that fall there.</summary>
    public const string GroundFragment = """
        #version 330
        flat in vec3 shaded; flat in vec3 sunny; flat in vec3 glow; in float height; in float haze; in vec2 ground; out vec4 color;
        uniform sampler2D shade;
        void main() {
            vec2 dark = texture(shade, ground).ra * (height < 0.125 ? 1.0 : 0.0);
            vec3 seen = (shaded + sunny * (1.0 - dark.x * 0.92)) * (1.0 - dark.y * 0.30) + glow;
            color = vec4(mix(seen, vec3(0.93, 0.95, 0.88), haze), 1.0);
        }
        """;

    /// <summary>Places a rectangle on the ground that is large enough for the shadow of a box.</summary>
    public const string ShadowVertex = $$"""
        #version 330
        layout(location = 0) in vec2 corner;
        layout(location = 1) in vec4 place; layout(location = 2) in vec4 size; layout(location = 3) in vec2 topAndGround;
        uniform mat4 view; uniform float margin; out vec2 at; flat out vec4 box; flat out vec4 form; flat out float top;
        {{ShadowPerHeight}}
        void main() {
            box = place; form = size; top = topAndGround.x;
            vec2 along = normalize(AWAY), across = vec2(-along.y, along.x), aside = vec2(-place.w, place.z);
            float soft = 0.08 + 0.1 * top + margin;
            float reach = abs(dot(along, place.zw)) * size.x + abs(dot(along, aside)) * size.y + soft;
            float wide = abs(dot(across, place.zw)) * size.x + abs(dot(across, aside)) * size.y + soft;
            at = place.xy + along * mix(-reach, reach + length(AWAY) * top, corner.x) + across * mix(-wide, wide, corner.y);
            gl_Position = view * vec4(at.x, topAndGround.y, at.y, 1.0);
        }
        """;

    /// <summary>
    /// Draws a box's shadow. Red is the sun's shadow, softer for higher edges. Green is the dark line where the box meets the ground.
    /// </summary>
    public const string ShadowFragment = $$"""
        #version 330
        in vec2 at; flat in vec4 box; flat in vec4 form; flat in float top; out vec4 color;
        {{ShadowPerHeight}}
        float outside(vec2 from) {
            vec2 past = abs(vec2(dot(from, box.zw), dot(from, vec2(-box.w, box.z)))) - form.xy + form.z;
            return length(max(past, 0.0)) + min(max(past.x, past.y), 0.0) - form.z;
        }
        // How far outside the shadow of the slice at this height, measured in how soft its edge is.
        float past(vec2 from, float y) { return outside(from - AWAY * y) / (0.05 + 0.09 * y); }
        void main() {
            vec2 from = at - box.xy;
            float bottom = form.w, low = bottom, high = top;
            // There is one height that shades this point most: the search closes in on it by golden sections.
            float a = mix(high, low, 0.618), b = mix(low, high, 0.618), pastA = past(from, a), pastB = past(from, b);
            for (int i = 0; i < 9; i++) {
                if (pastA < pastB) { high = b; b = a; pastB = pastA; a = mix(high, low, 0.618); pastA = past(from, a); }
                else { low = a; a = b; pastA = pastB; b = mix(low, high, 0.618); pastB = past(from, b); }
            }
            float shadow = 1.0 - smoothstep(-1.0, 1.0, min(pastA, pastB));
            float contact = bottom < 0.3 ? exp(-max(0.0, outside(from)) / 0.16) * clamp((top - bottom) * 2.2, 0.0, 1.0) : 0.0;
            color = vec4(shadow, contact, 0.0, 1.0);
        }
        """;

    /// <summary>Draws a person's shadow as a rounded strip that darkens the ground.</summary>
    public const string WalkerShadowFragment = $$"""
        #version 330
        in vec2 at; flat in vec4 box; flat in vec4 form; flat in float top; out vec4 color;
        {{ShadowPerHeight}}
        void main() {
            vec2 from = at - box.xy;
            float y = clamp(dot(from, AWAY) / dot(AWAY, AWAY), 0.0, top), soft = 0.06 + 0.09 * y;
            float shadow = 1.0 - smoothstep(-soft, soft, length(from - AWAY * y) - form.x);
            float contact = 1.0 - smoothstep(0.0, form.y + 0.16, length(from));
            color = vec4(mix(vec3(1.0), vec3(0.60, 0.64, 0.78), shadow) * (1.0 - contact * 0.3), 1.0);
        }
        """;
}
