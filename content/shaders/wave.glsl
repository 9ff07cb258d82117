// Makes a picture wave like a flag that is fastened at its left side.
// While this value goes from 0 to 1, one wave passes through the picture.
uniform float _Wave;

vec4 draw(vec2 place) {
    return seen(place + vec2(0.0, 0.08 * place.x * sin((place.x - _Wave) * 6.2832)));
}
