// Lets a picture wave in the wind, its left side fastened. From 0 to 1 a wave goes through it once.
uniform float _Wave;

vec4 draw(vec2 place) {
    return seen(place + vec2(0.0, 0.08 * place.x * sin((place.x - _Wave) * 6.2832)));
}
