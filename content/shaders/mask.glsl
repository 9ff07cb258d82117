// Shows only the part of a picture that lies above all four planes. A plane goes through its Position, from (0, 0) at the picture's
// lower left to (1, 1), and its Normal points to the visible side.
uniform vec4 _Plane1Position;
uniform vec4 _Plane1Normal;
uniform vec4 _Plane2Position;
uniform vec4 _Plane2Normal;
uniform vec4 _Plane3Position;
uniform vec4 _Plane3Normal;
uniform vec4 _Plane4Position;
uniform vec4 _Plane4Normal;

float above(vec2 place, vec4 position, vec4 normal) { return dot(place - position.xy, normal.xy); }

vec4 draw(vec2 place) {
    float height = min(
        min(above(place, _Plane1Position, _Plane1Normal), above(place, _Plane2Position, _Plane2Normal)),
        min(above(place, _Plane3Position, _Plane3Normal), above(place, _Plane4Position, _Plane4Normal)));
    vec4 color = seen(place);
    color.a *= clamp(height / max(fwidth(height), 0.0001) + 1.0, 0.0, 1.0); // The edge fades out over one pixel.
    return color;
}
