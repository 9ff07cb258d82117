// Tints a picture by the time of day.
// The time as part of a day: 0 is midnight, 0.25 sunrise and 0.75 sunset.
uniform float _CyclePosition;

vec4 draw(vec2 place) {
    vec4 color = seen(place);
    float sun = sin((_CyclePosition - 0.25) * 6.2832);
    vec3 light = mix(vec3(0.34, 0.40, 0.66), vec3(1.0), smoothstep(-0.6, 0.5, sun));
    light += vec3(0.22, 0.02, -0.14) * (1.0 - smoothstep(0.0, 0.5, abs(sun)));
    return vec4(color.rgb * light, color.a);
}
